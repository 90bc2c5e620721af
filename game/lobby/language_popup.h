// The eleven languages to choose from.
#pragma once
#include <functional>

void openLanguagePopup(std::function<void()> changed); // told once the game speaks another language
