// Two announcements that the chain of rewards has a place for. Both are switched off.
#pragma once
#include "base/task.h"
#include "engine/display.h"

Task avatarMigrationPopup(Ref<Group> host); // old avatars have become new ones
Task halloweenEvent(Ref<Group> host);       // invites to the potion event
