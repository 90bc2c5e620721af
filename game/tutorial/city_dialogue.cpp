// Wexley tells what the cities are about: four lines at the first visit, and two when the first building can be paid for.
#include "base/preferences.h"
#include "engine/engine.h"
#include "game/kit/by_language.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"
#include "game/kit/veil.h"
#include "game/shell/translations.h"
#include "game/tutorial/bubble.h"
#include "game/tutorial/tutorial.h"
#include "game/tutorial/wexley_banner.h"

namespace {
constexpr int welcomeLines = 4, lastLine = 6;
constexpr float dim = 0.8f;

std::vector<Phrase> phrases(int line) {
    const float size = 70 * byLanguage({{"de", 0.95f}}); // before and after the picture
    const auto first = [size](std::string text) { return Words{std::move(text), size}; };
    const auto second = [size](const std::string& text) { return Words{text, size, false}; };
    switch (line) {
    case 1: return {Words{"Hey there! I am Wexley. Welcome to {game}", 70}};
    case 2: return {Words{"Together we are going to build Big Cities", 70}};
    case 3: return {first("To begin with we need"), itemSign(), second(translated("to build"))};
    case 4:
        return {first("You can collect"), itemSign(),
                second(translated("by playing Bingo in") + " " + translated(player().getCityName(player().getActiveCity())))};
    case 5: return {first("Cool! You have enough"), itemSign(), second(translated("now. Let’s start building"))};
    default:
        return {first("Click on the"), buttonSign("build_up", 0.7f, "Build", ink::green),
                second(translated("button to start building"))};
    }
}

void say(WexleyBanner& wexley, int line) { wexley.say(line == lastLine ? "build" : fmt::format("intro{}", line), phrases(line)); }

Task talkOn(WexleyBanner wexley, int line) {
    for (; line < lastLine; ++line) {
        say(wexley, line);
        co_await wait(4s);
    }
    say(wexley, lastLine);
}

// Developers may send the simulator beyond the last city.
int cityToBuild() {
    const bool beyond = config.isSimulator() && asWhole(engine().preferences->get("activeCity")) > rules::cityCount;
    return beyond ? rules::cityCount : player().getActiveCity();
}
} // namespace

Async<bool> Tutorial::cityBuilding(Ref<Group> parent) {
    if (player().getCityTutorial("finished") || player().getCityTutorial("firstOpen")) co_return false;
    // Set before the first line, so a welcome that is broken off doesn't start again.
    player().setCityTutorial("firstOpen");

    Later<> touched;
    Popup dialogue({.veil = dim, .popIn = false, .parent = parent});
    // Drops the touch handling that the popup gave its veil; from here a touch only moves the
    // dialogue on.
    dialogue.veil->clearListeners();
    // A fresh Later is put in place before the old one is set. The loop may resume at once and
    // wait again, and it must then find one that is still open. The guard ties the callback to the
    // dialogue's scope.
    dialogue.veil->onTouch(
        [lifted = dialogue.scope.guard([&] { std::exchange(touched, {}).set(); })](const Touch& touch) mutable {
            // Only lifting the finger counts, so one press makes one step.
            if (touch.phase == Touch::ended) lifted();
            return true;
        });
    WexleyBanner wexley(*dialogue.layer, screen().height * 0.7f);
    const auto hand = pointingHand(*wexley.view, {screen().right() - 130, 130});
    dialogue.scope.every(50ms, [&] { hand->visible = !wexley.typing(); });

    for (int line = 1; line <= welcomeLines; ++line) {
        say(wexley, line);
        // Hidden right away, since the check above may come up to 50ms later.
        hand->visible = false;
        const auto begun = engine().clock.now();
        co_await touched;
        const bool hadTime = line > 1 && engine().clock.now() - begun >= 2s;
        if (wexley.typing() && !hadTime) { // that touch was for the rest of the line
            wexley.showAll();
            co_await touched;
        }
    }
    dialogue.close();
    co_return true;
}

bool Tutorial::canReturn() const {
    if (player().getCityTutorial("finished") || player().getCityTutorial("afterFirstGame")) return false;
    const int city = cityToBuild();
    // Cities count from 1 and the lists from 0, so city 3 reads index 2. A missing list or a city
    // outside it gives a null record, which the check below turns into false.
    const auto entry = [city](const Record& list) {
        return list.is_array() && city >= 1 && city <= static_cast<int>(list.size()) ? list[city - 1] : Record();
    };
    const Record progress = entry(player().getCityBuildingData()), items = entry(field(player().getProfileData(), "collections"));
    if (progress.is_null() || asWhole(progress) < 0 || items.is_null()) return false;
    const auto cashAsked = player().getBuildingReqsCash(city, 1), itemsAsked = player().getBuildingReqsCollection(city, 1);
    // An unknown price means no, and unknown cash counts as 0. Exactly enough will do: 100 cash
    // and 2 items pay for a building that asks for 100 and 2.
    return cashAsked && itemsAsked && *cashAsked <= player().getCash().value_or(0) && *itemsAsked <= asWhole(items);
}

void Tutorial::afterFirstGameCityBuild(Ref<Group> parent, int firstLine, std::function<void()> build) {
    // From here on canReturn() says no, so this invitation comes once.
    player().setCityTutorial("afterFirstGame");
    const auto dialogue = replace(aftFrstGameGrp, parent);
    darken(*dialogue, dim);
    const Point at = screen().middle() + Point{0, 75};
    newButton(*dialogue, {.up = art::cityBuild["build_up"],
                          .down = art::cityBuild["build_down"],
                          .x = at.x,
                          .y = at.y,
                          .onRelease =
                              [this, build = std::move(build)] {
                                  removeAfterFirstGame();
                                  if (build) build();
                              },
                          .txt = {.text = "Build", .size = 60, .outlineColor = ink::green}});
    std::make_shared<DailySpinAnimClass>()->createAnimation(
        {.parent = dialogue, .x = at.x, .y = at.y, .skeleton = "Buildbutton", .clip = "animation", .loop = true});
    // The talk runs in the dialogue's scope, apart from this call, which returns at once. Build
    // can be pressed at any moment, also before the last line.
    dialogue->scope().start(talkOn(WexleyBanner(*dialogue, screen().bottom() - 50), firstLine));
}
