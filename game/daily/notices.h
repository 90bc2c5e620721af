// Two announcements that the chain of rewards has a place for. Both are switched off.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

Task avatarMigrationPopup(Ref<Group> host); // old avatars have become new ones
Task halloweenEvent(Ref<Group> host);       // invites to the potion event
