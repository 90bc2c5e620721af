// Pictures and clips that several screens of the cities show.
#pragma once
#include "base/files.h"
#include "engine/engine.h"
#include "game/kit/animation.h"
#include "game/kit/new_button.h"
#include "game/kit/texture_manager.h"
#include "game/shell/regional.h"
#include "game/state/gain.h"

inline Picture packedPicture(const std::string& file) { return loadPicture(engine().files->packs / file); }

inline Frame collectionIcon(int city) { return art::cityBuild[fmt::format("collectionicons/collection{}", city)]; }

// A reward's picture and clips, and its field in a building's reply, all have this name.
inline std::string nameOf(Balance kind) {
    return kind == Balance::cash ? "cash" : kind == Balance::powerUps ? "powerup" : "token";
}

// It goes with its parent. Rounds that end leave it alone.
inline std::shared_ptr<Animation> figure(const Ref<Group>& parent, std::string_view skeleton, Point at, float scale = 1) {
    return Animation::create({.skeleton = skeleton, .parent = parent, .x = at.x, .y = at.y, .scale = scale, .dontClear = true});
}

// Stands in for a button of build mode that can't be pressed now.
inline Ref<NewButton> greyButton(Group& parent, std::string_view frame, Point at, Caption label) {
    const auto grey =
        newButton(parent, {.up = art::cityBuild[frame], .down = art::cityBuild[frame], .x = at.x, .y = at.y, .txt = label});
    grey->setEnabled(false);
    return grey;
}

// "x12" beside a reward.
inline Ref<Text> rewardAmount(Group& parent, int64_t amount, Point at, float size) {
    return parent.text(
        "x" + grouped(amount),
        {.x = at.x, .y = at.y, .size = size, .color = black, .translate = false, .outline = ink::line, .outlineColor = white});
}

// It runs down to nothing, a step every 30 ms, and goes.
inline Task drain(Ref<Text> text, int64_t amount, int steps) {
    for (int left = steps - 1; left >= 0; --left) {
        co_await wait(30ms);
        text->set("x" + grouped(amount * left / steps));
    }
    text->remove();
}
