// How the daily reward and the wheels say that they can't go on.
#pragma once
#include "base/task.h"
#include "engine/display.h"

// Words across the screen that go by themselves. The parent's coordinates are those of the stage.
void flashNotice(const Ref<Group>& parent, std::string_view words, float y, Millis time);
inline constexpr std::string_view noInternet = "No Internet Connection....";
// For a request that came to nothing: no connection, where there is none now; else nobody knows the reason.
std::string_view whyItFailed();
inline constexpr float nearTheTop = 130;
Task tellWhyItFailed(Ref<Group> host); // unless a window says that no answer came
