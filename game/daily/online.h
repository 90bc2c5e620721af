// The daily reward and the wheels start nothing that the server couldn't finish.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

Async<bool> isOnline(); // the game server is there, and so is the network

// Words across the screen that go by themselves. The parent's coordinates are those of the stage.
void flashNotice(const Ref<Group>& parent, std::string_view words, float y, Millis time);
inline constexpr std::string_view noInternet = "No Internet Connection....";
inline constexpr float nearTheTop = 130;
