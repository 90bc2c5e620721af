// A sheet of the phone: it lies over the whole game and takes every touch until it closes.
#pragma once
#include "base/task.h"
#include "engine/display.h"

#include <functional>
#include <string>

struct Paint { // of a button or panel
    Color face, lip, outline;
};
inline constexpr Paint greenPaint{rgb(0x4CC93B), rgb(0x147F2B), rgb(0x0B4A20)};
inline constexpr Paint bluePaint{rgb(0x3591EE), rgb(0x0E52B8), rgb(0x0A2B70)};
inline constexpr Paint redPaint{rgb(0xF0505A), rgb(0xA81132), rgb(0x5E0820)};

class PhoneSheet {
public:
    struct Options {
        float width = 1000, height = 700;
        float veil = 0.74f;
        Color panel = rgb(0xFFFAEC);
    };
    PhoneSheet(std::string_view title, Options options);
    ~PhoneSheet(); // closes it
    PhoneSheet(const PhoneSheet&) = delete;
    PhoneSheet& operator=(const PhoneSheet&) = delete;

    Ref<Text> line(std::string_view text, float y, float size = 40); // y counts from the panel's middle
    void button(std::string_view label, Point middle, Paint paint, std::function<void()> action, float width = 300);

    Ref<Group> panel;
    Scope scope;
    const float width, height;

private:
    Ref<Group> whole;
};
