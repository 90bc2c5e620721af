// A number drawn as a row of digit pictures from a sheet.
#pragma once
#include "engine/display.h"
#include "game/kit/texture_manager.h"

struct DigitsOptions {
    float x = 0, y = 0;
    float gap = 0; // between two pictures; negative moves them together
    float scale = 1;
    Align align = Align::centre;
};

// "12", "$4.99", "X 3" ... One group whose width is the row's. A character without a picture is left out.
Ref<Group> digits(Group& parent, const Art& sheet, std::string_view characters, const DigitsOptions& options = {});
