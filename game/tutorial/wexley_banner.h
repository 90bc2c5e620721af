// Wexley and a banner across the screen, on which his lines appear letter by letter.
//
//   WexleyBanner wexley(view, y);
//   wexley.say("build", {Words{"Click on the", 70}, buttonSign("build_up", 0.7f, "Build", ink::green)});
#pragma once
#include "engine/display.h"
#include "game/kit/daily_spin_anim_class.h"

#include <variant>
#include <vector>

struct Words {
    std::string text;
    float size;
    bool translate = true;
};
using Sign = std::function<float(const Ref<Group>&)>; // a picture among the words, around that origin; gives its width
using Phrase = std::variant<Words, Sign>;

Sign pictureSign(const Frame& picture, float scale);
Sign buttonSign(std::string_view frame, float scale, std::string_view label, Color outline); // of build mode
Sign itemSign();                                                                             // what the active city collects

class WexleyBanner { // a handle: what it shows belongs to its group
public:
    WexleyBanner() = default;
    WexleyBanner(Group& parent, float y);

    void say(const std::string& clip, const std::vector<Phrase>& phrases); // in place of the line before
    bool typing() const { return line->mask != nullptr; }
    void showAll() const { line->clearMask(); }

    Ref<Group> view; // its origin is the middle of the banner's left end
    Ref<Image> plate;

private:
    Ref<Group> line;
    std::shared_ptr<DailySpinAnimClass> mascot;
};
