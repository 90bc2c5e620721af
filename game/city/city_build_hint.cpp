#include "game/city/city_build_hint.h"

#include "game/city/city_art.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

namespace {
constexpr float lineLeft = 300, aboveBottom = 50, gap = 18, textSize = 58;

enum class Sign { buildIcon, buildButton, claimButton, item, cash }; // a picture of what the words speak of
using Piece = std::variant<std::string, Sign>;

struct Line {
    std::string clip; // Wexley's
    std::vector<Piece> pieces;
    bool translate = true;
};

Line wellDone(std::string_view praise, int variant) {
    return {"appreciation_building",
            {translated(praise) + std::to_string(player().getLockedBuildingCount()) +
             translated(fmt::format("more buildings to complete the city_{}", variant))},
            false};
}

std::vector<Line> variants(BuildHint hint) {
    switch (hint) {
    case BuildHint::welcome:
        return {{"welcome", {"It's good to see you"}}, {"welcome", {"Welcome"}}, {"welcome", {"Hey there!"}}};
    case BuildHint::tapBuilding:
        return {{"direct1", {"Lets click on the", Sign::buildIcon, "icon to start building_1"}},
                {"direct1", {"Go ahead and click on", Sign::buildIcon, "icon to start building_2"}},
                {"direct2", {"Click on", Sign::buildIcon, "icon to start building_3"}},
                {"direct2", {"Let's get building started, click on", Sign::buildIcon, "icon"}}};
    case BuildHint::pressBuild: return {{"build", {"Click", Sign::buildButton}}};
    case BuildHint::wellDone:
        return {wellDone("Well done! Just_1", 1), wellDone("This is amazing! Just_1", 2),
                wellDone("Aw! It's beautiful! Just_1", 3), wellDone("Great job! Just_1", 4)};
    case BuildHint::pressClaim:
        return {{"appreciation_city", {"Congratulations! Click on", Sign::claimButton, "to claim your rewards"}},
                {"appreciation_city", {"Awesome work! Click on", Sign::claimButton, "to claim your rewards"}}};
    case BuildHint::noItems:
        return {{"angry1", {"You Don’t have enough", Sign::item, ". Play bingo to obtain more", Sign::item}}};
    case BuildHint::noCash: break;
    }
    return {{"angry2", {"You are out of", Sign::cash}}};
}

// Around the origin of its group. Gives its width.
float draw(const Ref<Group>& place, Sign sign) {
    const auto picture = [&](const Frame& frame, float scale) { return place->image(frame, {.scale = scale})->width * scale; };
    const auto button = [&](std::string_view frame, float scale, std::string_view label, Color outline) {
        const float width = picture(art::cityBuild[frame], scale);
        place->text(label, {.y = -4, .size = 40, .maxWidth = width * 0.84f, .outline = ink::line, .outlineColor = outline});
        return width;
    };
    switch (sign) {
    case Sign::buildIcon: figure(place, "iconfinal", {})->play("icon_animation", {.loop = true}); return 90;
    case Sign::buildButton: return button("req_buildup", 1, "Build", ink::green);
    case Sign::claimButton: return button("claim_up", 0.7f, "Claim", ink::gold);
    case Sign::item: return picture(collectionIcon(player().getActiveCity()), 2);
    case Sign::cash: break;
    }
    return picture(art::cityBuild["cashsmall"], 2);
}

void layOut(Group& row, const Line& line, float size) {
    float x = 0;
    for (const Piece& piece : line.pieces) {
        if (const auto* words = std::get_if<std::string>(&piece)) {
            x += row.text(*words, {.x = x, .size = size, .color = black, .anchor = left, .translate = line.translate})->width +
                 gap;
            continue;
        }
        const auto place = row.group();
        const float width = draw(place, std::get<Sign>(piece));
        place->x = x + width / 2;
        x += width + gap;
    }
    const float room = 1920 - lineLeft - gap; // of the narrowest screen
    row.setScale(std::min(1.0f, room / x));
}

// From left to right, as if he were speaking.
Task uncover(Ref<Group> line) {
    line->setMask(packedPicture("images/mask/tutorialtxtmask.jpg"), -700, 0);
    while (line->mask && line->mask->x < screen().width / 2) {
        line->mask->x += 30;
        co_await wait(50ms);
    }
    line->clearMask();
}
} // namespace

void CityBuildHint::createBase(Group& host, const std::string& clip) {
    hintsGrp = host.group();
    hintsGrp->image(art::cityBuild["tipsframe"],
                    {.x = screen().middle().x, .y = screen().bottom() - aboveBottom, .width = screen().width + 2});
    anim = std::make_shared<DailySpinAnimClass>();
    anim->createAnimation({.parent = hintsGrp,
                           .x = 140,
                           .y = screen().bottom(),
                           .skeleton = "Character_animationfinal",
                           .clip = clip,
                           .loop = true});
}

void CityBuildHint::changeHints(const Ref<Group>& host, BuildHint hint, std::function<void()> followUp) {
    const auto lines = variants(hint);
    const Line& line = lines[engine().random.whole(0, static_cast<int>(lines.size()) - 1)];
    if (hintsGrp) anim->playTut(line.clip);
    else createBase(*host, line.clip);

    txt->remove();
    txt = hintsGrp->group({.y = screen().bottom() - aboveBottom});
    const bool tight = hint == BuildHint::noItems && config.classes.translations->newLang() == "ja";
    layOut(*txt->group({.x = lineLeft}), line, tight ? textSize * 0.8f : textSize);
    txt->scope().start(uncover(txt));

    timerId.cancel();
    if (hint == BuildHint::wellDone && followUp) timerId = scope.after(4s, std::move(followUp));
    if (hint == BuildHint::welcome)
        timerId = scope.after(2s, [this] {
            if (hintsGrp) changeHints(hintsGrp->parent(), BuildHint::tapBuilding);
        });
}

void CityBuildHint::clear() {
    hintsGrp->remove();
    hintsGrp = txt = nullptr;
    anim = nullptr;
}
