// An icon of the lobby's bar: a picture that stands on the bar, its name in one or two lines, and a badge. With an action it
// works as a button: it gives way a little under the finger.
#pragma once
#include "game/kit/animation_class.h"
#include "game/kit/news_badge.h"

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

class BarIcon {
public:
    BarIcon() = default;
    explicit BarIcon(Group& bar);

    // Its picture, either way.
    void play(std::string_view skeleton, const std::string& clip, float scale = 1);
    void show(const Frame& frame);

    void name(std::string_view line, std::string_view line2 = ""); // a long line is broken at its middle blank
    void rename(std::string_view line, std::string_view line2);    // while it stands in the bar
    void onTap(std::function<void()> action, std::string_view sound = "button_sub");
    void place(float x, float width);
    void nameLike(const BarIcon& other); // and stands where the other one does

    Ref<Group> view;    // its origin is the foot of the bar
    Ref<Group> picture; // around its middle
    std::shared_ptr<AnimationClass> animation;
    NewsBadge badge;
    static constexpr float pictureY = -126;

private:
    std::string label;
    float width = 0;
    Ref<Text> words;
    Ref<Shape> area;
};

// Spreads the icons that show evenly between two places of the bar, with a line between each two.
void spread(Group& lines, std::vector<BarIcon*> icons, float from, float to);
