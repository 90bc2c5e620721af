/*
 * Chooses what the banner in build mode says and when the next hint follows. changeHints first
 * lets whatToDo replace tapBuilding by what the player can really do, then picks one of the hint's
 * lines at random and turns its words and pictures into phrases for the banner. The banner is made
 * when there is none and used again after that. said keeps the hint after the replacement, for
 * lookAgain to compare, and the single timerId means that a new hint calls off what the last one
 * had planned.
 */
#include "game/city/city_build_hint.h"

#include "game/city/build_state.h"
#include "game/city/city_art.h"
#include "game/shell/plural.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

namespace {
constexpr float aboveBottom = 50, hidden = 260, textSize = 58;

enum class Shown { buildIcon, buildButton, claimButton, item, cash }; // a picture of what the words speak of
using Piece = std::variant<std::string, Shown>;

struct Line {
    std::string clip; // Wexley's
    std::vector<Piece> pieces;
    // False for words that are translated already and must not be looked up again.
    bool translate = true;
};

// The number stands between two parts translated on their own. With 3 left and variant 2 it is the
// praise, "3", then what counted gives for "more buildings to complete the city_2" and 3.
Line wellDone(std::string_view praise, int variant) {
    const int left = player().getLockedBuildingCount();
    return {"appreciation_building",
            {translated(praise) + std::to_string(left) +
             counted(fmt::format("more buildings to complete the city_{}", variant), left)},
            false};
}

std::vector<Line> variants(BuildHint hint) {
    switch (hint) {
    case BuildHint::welcome:
        return {{"welcome", {"It's good to see you"}}, {"welcome", {"Welcome"}}, {"welcome", {"Hey there!"}}};
    case BuildHint::tapBuilding:
        return {{"direct1", {"Lets click on the", Shown::buildIcon, "icon to start building_1"}},
                {"direct1", {"Go ahead and click on", Shown::buildIcon, "icon to start building_2"}},
                {"direct2", {"Click on", Shown::buildIcon, "icon to start building_3"}},
                {"direct2", {"Let's get building started, click on", Shown::buildIcon, "icon"}}};
    case BuildHint::pressBuild: return {{"build", {"Click", Shown::buildButton}}};
    case BuildHint::wellDone:
        return {wellDone("Well done! Just_1", 1), wellDone("This is amazing! Just_1", 2),
                wellDone("Aw! It's beautiful! Just_1", 3), wellDone("Great job! Just_1", 4)};
    case BuildHint::pressClaim:
        return {{"appreciation_city", {"Congratulations! Click on", Shown::claimButton, "to claim your rewards"}},
                {"appreciation_city", {"Awesome work! Click on", Shown::claimButton, "to claim your rewards"}}};
    case BuildHint::noItems:
        return {{"angry1", {"You Don’t have enough", Shown::item, ". Play bingo to obtain more", Shown::item}}};
    // Leaves the switch for the return below it, which also serves a value that no case names.
    case BuildHint::noCash: break;
    }
    return {{"angry2", {"You are out of", Shown::cash}}};
}

// A hammer is worth a tap only when its building can be paid. Else he says what every building lacks.
BuildHint whatToDo() {
    const int city = player().getActiveCity();
    bool itemsLack = true;
    for (int building = 1; building <= rules::buildingCount; ++building) {
        if (BuildState::of(city).built(building)) continue;
        const BuildingCost cost(city, building);
        // The first building that can be paid settles it, whatever the others lack.
        if (cost.affordable) return BuildHint::tapBuilding;
        // Stays true only while every building looked at lacks items. With 3 items held, prices of
        // 5 and 2 give true and false, so the answer is noCash: for one of them the items would
        // do.
        itemsLack &= cost.lacksItems;
    }
    return itemsLack ? BuildHint::noItems : BuildHint::noCash;
}

Sign picture(Shown shown) {
    switch (shown) {
    case Shown::buildIcon:
        return [](const Ref<Group>& place) {
            figure(place, "iconfinal", {})->play("icon_animation", {.loop = true});
            return 90.0f;
        };
    case Shown::buildButton: return buttonSign("req_buildup", 1, "Build", ink::green);
    case Shown::claimButton: return buttonSign("claim_up", 0.7f, "Claim", ink::gold);
    case Shown::item: return itemSign();
    case Shown::cash: break;
    }
    return pictureSign(art::cityBuild["cashsmall"], 2);
}

// Keeps the order of the pieces. The size applies to words alone; pictures bring their own.
std::vector<Phrase> phrases(const Line& line, float size) {
    std::vector<Phrase> all;
    for (const Piece& piece : line.pieces)
        if (const auto* words = std::get_if<std::string>(&piece)) all.emplace_back(Words{*words, size, line.translate});
        else all.emplace_back(picture(std::get<Shown>(piece)));
    return all;
}
} // namespace

void CityBuildHint::changeHints(const Ref<Group>& host, BuildHint hint, std::function<void()> followUp) {
    // Before said is set, so that said can become noItems or noCash, the two that lookAgain acts
    // on.
    if (hint == BuildHint::tapBuilding) hint = whatToDo();
    said = hint;
    const auto lines = variants(hint);
    // No hint has an empty list, so the upper end is at least 0. The line is a reference into
    // lines, which has to live until say is done.
    const Line& line = lines[engine().random.whole(0, static_cast<int>(lines.size()) - 1)];
    if (!wexley.view) {
        wexley = WexleyBanner(*host, screen().bottom() - aboveBottom);
        wexley.plate->shield = true; // who taps the picture of a button there closes no window behind it
        wexley.plate->onTouch([](const Touch&) { return true; });
        const Millis barGoes = hint == BuildHint::welcome ? 400ms : 0ms; // the lobby's, which makes room
        // Takes the resting height the banner was built with as the goal and puts it below the
        // screen's edge, from where it slides up.
        const float rest = std::exchange(wexley.view->y, screen().bottom() + hidden);
        move(wexley.view, {.y = rest, .time = 250ms, .delay = barGoes, .ease = Ease::out});
    }
    // This one line in Japanese is set at 58 * 0.8 = 46.4.
    const bool tight = hint == BuildHint::noItems && config.classes.translations->newLang() == "ja";
    wexley.say(line.clip, phrases(line, tight ? textSize * 0.8f : textSize));

    // Otherwise a welcome's timer could replace a newer hint after its two seconds.
    timerId.cancel();
    if (hint == BuildHint::wellDone && followUp) timerId = scope.after(4s, std::move(followUp));
    if (hint == BuildHint::welcome)
        timerId = scope.after(2s, [this] {
            // The banner may be gone by then. Its parent is the host of the first call.
            if (wexley.view) changeHints(wexley.view->parent(), BuildHint::tapBuilding);
        });
}

void CityBuildHint::lookAgain() {
    const bool lacking = said == BuildHint::noItems || said == BuildHint::noCash;
    // Speaks again only when the answer has changed, so an unchanged lack doesn't bring another
    // random line. Passing tapBuilding has the lack worked out afresh: after noItems it can become
    // noCash as well as a building to tap.
    if (wexley.view && lacking && whatToDo() != said) changeHints(wexley.view->parent(), BuildHint::tapBuilding);
}
