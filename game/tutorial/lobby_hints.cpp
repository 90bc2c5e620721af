// After the first round the lobby's parts are introduced, one at a time.
#include "engine/engine.h"
#include "game/kit/by_language.h"
#include "game/kit/veil.h"
#include "game/top_bar/top_menu.h"
#include "game/tutorial/bubble.h"
#include "game/tutorial/tutorial.h"

namespace {
struct Hint {
    std::string_view flag; // in the record of what was seen
    BubbleOptions bubble;
    bool applies = true;
    Millis armed = 500ms; // before that a touch wasn't meant for it
    float rest = 1;       // its scale between two wiggles
};

// In the order of Tutorial::Link.
std::vector<Hint> hints(Point timerFrame) {
    const float w = screen().width, h = screen().height;
    const float wordy = byLanguage({{"fr", 0.9f}, {"pt", 0.9f}});
    const Record &collections = field(player().getProfileData(), "collections"), &extra = player().getExtraData();
    const bool rewardTaken = whole(extra, "daily_reward") != 0 || number(extra, "daily_spin_timer") > player().getUTCTime();
    return {
        {.flag = "dailyReward",
         .bubble = {.frame = "hint_dailyreward",
                    .at = timerFrame + Point{210, -170}, // above the bar
                    .lines = {"Your daily reward is ready.", "Collect it now!"},
                    .factors = {byLanguage({{"ja", 0.7f}}), byLanguage({{"ja", 0.9f}})},
                    .words = {0, -18}},
         .applies = !rewardTaken, // perhaps on another device
         .armed = 1s},
        {.flag = "roll",
         .bubble = {.frame = "hint_roll",
                    .at = {w / 2, h / 2 - 50},
                    .lines = {"Play dice game to obtain", "hidden rewards"},
                    .words = {0, -27}},
         .armed = 1s},
        {.flag = "menuButton",
         .bubble = {.frame = "hint_menu",
                    .at = {350, 200},
                    .lines = {"You can access more options", "in this menu"},
                    .words = {0, 19}}},
        {.flag = "unlockCity",
         .bubble = {.frame = "hint_unlockcity",
                    .at = {w - 360, h * 0.7f - 139}, // over the arrow to the next city
                    .lines = {"New cities will unlock when", "you reach higher levels"},
                    .factors = {wordy, wordy},
                    .words = {0, -16}}},
        {.flag = "booster",
         .bubble = {.frame = "hint_booster",
                    .at = {topMenu().boostPlace().x - 232, 222}, // clear of the first day's clock
                    .lines = {"You can activate a booster", "which gives bonuses in game"},
                    .words = {0, 20}}},
        {.flag = "collection",
         .bubble = {.frame = "hint_collection", .at = {550, h - 200}},
         .applies = collections.is_array() && collections.size() > 1},
        {.flag = "navigate",
         .bubble = {.frame = "hint_navigate",
                    .at = {w - 360, h / 2}, // beside the tab of the list
                    .lines = {"You can go to unlocked cities", "easily here"},
                    .words = {-22, -2}},
         .applies = player().getUnLockedCities() > 1,
         .rest = 0.9f},
    };
}

// The touch that dismisses a hint goes on to whatever it has hit.
Task dismissAtTouch(Ref<Group> view, std::string_view flag, Millis armed) {
    co_await wait(armed);
    const auto catcher = blocker(*view, {.color = white});
    catcher->shield = false;
    catcher->clearListeners();
    catcher->onTouch([view = view.get(), flag](const Touch&) {
        player().setTutorial(flag);
        vanish(Ref<>(view->shared_from_this()));
        return false;
    });
}
} // namespace

void Tutorial::dailyReward(Ref<> timerFrame, Ref<Group> parent) {
    if (timerFrame) chain(Link::dailyReward, parent, timerFrame->toStage({}));
}

void Tutorial::chain(Link from, const Ref<Group>& parent, Point timerFrame) {
    if (player().getTutorial("finished") || !player().getTutorial("gameplay") || player().getInGame()) return;
    const auto all = hints(timerFrame);
    const auto due = std::find_if(all.begin() + static_cast<int>(from), all.end(),
                                  [](const Hint& hint) { return hint.applies && !player().getTutorial(hint.flag); });
    if (due == all.end()) return;
    const auto view = replace(chainGrp, parent);
    wiggle(bubble(*view, due->bubble), due->rest);
    view->scope().start(dismissAtTouch(view, due->flag, due->armed));
}
