// The eleven languages to choose from.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

Async<bool> chooseLanguage(Ref<Group> host); // true: the game speaks another language now
