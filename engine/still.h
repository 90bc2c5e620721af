// Removes an object, but not for the eye: what it looked like stays in its place as a still picture, which nothing can touch.
//
//   move(leavePicture(window), {.alpha = 0, .time = 200ms}).then(...)
#pragma once
#include "engine/display.h"

Ref<> leavePicture(const Ref<>& object); // null when it didn't stand anywhere
