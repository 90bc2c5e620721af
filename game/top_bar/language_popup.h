// The eleven languages to choose from.
#pragma once
#include "base/task.h"
#include "engine/display.h"

Async<bool> chooseLanguage(Ref<Group> host); // true: the game speaks another language now
