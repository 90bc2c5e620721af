/*
 * Fills the last panel of the reward screen and lets the player leave it. The constructor decides
 * once between league and invitation, and builds the share box and the Continue button hidden. The
 * chosen page then plays its texts or ranking and ends by offering the way on. The visible tick is
 * itself the state of the share choice, read when the screen is left.
 */
#include "game/results/results_panel.h"

#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/kit/by_language.h"
#include "game/kit/texture_manager.h"
#include "game/results/result_sharing.h"
#include "game/results/reward_reveal.h"
#include "game/state/player.h"
#include "rules/gifts.h"

namespace {
constexpr Color gold = rgb(0xFFE45C), green = rgb(0x0B4A20);
constexpr float width = RewardReveal::panelWidth - 90;

// The league page needs an ordinary round, a known league, at least one bingo in the weekly data
// and two unlocked cities. If one is lacking, the invitation is shown.
bool showsLeague(bool isTour) {
    const auto& row = player().getUserWeeklyLeagueData();
    return !isTour && player().getWeeklyChallengeData().contains("leagueId") && whole(row, "bingo") > 0 &&
           player().getUnLockedCities() >= 2;
}

std::string textToShare(bool inLeague) {
    if (!inLeague) return inviteText();
    const auto& row = player().getUserWeeklyLeagueData();
    return leagueText(whole(row, "bingo"), whole(row, "rank", 1), whole(player().getWeeklyChallengeData(), "leagueId", 1));
}
} // namespace

// text is made from inLeague, so inLeague must stay declared before it. Deciding only here keeps
// the box, its text and the page in agreement.
ResultsPanel::ResultsPanel(Ref<Group> screen, bool isTour, float pace)
    : speed(pace), inLeague(showsLeague(isTour)), text(textToShare(inLeague)), view(screen->group()) {
    const float x = RewardReveal::panelX(), y = ::screen().bottom() - 100;
    shareBox = view->group({.x = x - 150, .y = y, .alpha = 0});
    const auto frame = art::game[inLeague ? "share" : "Invite_text"];
    shareBox->image(frame);
    shareBox->rect({.width = frame.area.width(), .height = 120, .alpha = 0.01f}); // what a finger can hit
    shareBox->text(inLeague ? "Share" : "Invite", {.x = -35, .y = -3, .size = 45, .maxWidth = 240, .outline = 0.15f});
    tick = shareBox->image(art::game["checkmark"], {.x = frame.area.width() / 2 - 46, .y = -4, .visible = false});
    shareBox->onTouch([this](const Touch& touch) {
        // Only the end of a touch toggles the tick; reacting to other phases too would flip it
        // more than once per tap.
        if (touch.phase == Touch::ended) tick->visible = !tick->visible;
        return true;
    });
    goOn = newButton(*view, {.up = art::game["continue_off"],
                             .down = art::game["continue_on"],
                             .x = x + 200,
                             .y = y,
                             .onRelease =
                                 [this] {
                                     // Disabled before the answer is given, so that one press is
                                     // all that counts.
                                     goOn->setEnabled(false);
                                     left.set();
                                 },
                             .txt = {.text = "Continue", .size = 46, .outline = 0.15f, .outlineColor = green},
                             .sound = sounds::BUTTON_MISC});
    goOn->alpha = 0;
    // Invisible and out of use until offerToGoOn.
    goOn->setEnabled(false);
}

std::string ResultsPanel::sharedText() const { return tick->visible ? text : ""; }

void ResultsPanel::fadeIn(const Ref<>& object) const {
    // Keeps the pace chosen during the reveal: at speed 3 the 200 ms become 66.
    move(object, {.alpha = 1, .time = Millis(static_cast<int>(200 / speed))});
}

void ResultsPanel::offerToGoOn() {
    fadeIn(shareBox);
    fadeIn(goOn);
    // The league page can call this twice, from the timer and at its end. After Continue was
    // pressed the second call must not bring the button back to life.
    if (!left.ready()) goOn->setEnabled(true);
}

Task ResultsPanel::open() { return inLeague ? league() : invite(); }

Task ResultsPanel::invite() {
    const Point middle{RewardReveal::panelX(), screen().middle().y};
    const Millis time(static_cast<int>(500 / speed));
    // Sharing is the default here, set before the box can be seen.
    tick->visible = true;
    // Each line starts 100 above its place and slides down while it fades in. The move is returned
    // so that the caller can choose which line to wait for.
    const auto line = [&](const char* words, float y, float size, Color color) {
        const auto text = view->text(words, {.x = middle.x,
                                             .y = middle.y + y - 100,
                                             .size = size,
                                             .color = color,
                                             .maxWidth = width,
                                             .outline = 0.15f,
                                             .alpha = 0});
        return move(text, {.y = middle.y + y, .alpha = 1, .time = time, .ease = Ease::out});
    };
    if (!player().getInvitesPay()) {
        co_await line("Share with your Friends", -100, 60, gold);
        co_return offerToGoOn();
    }
    // The heading shrinks from 70 to 52.5 in the three listed languages. It is not awaited, so it
    // moves together with the two lines below, and waiting for the last covers all three.
    line("Invite Friends & Win", -300, 70 * byLanguage({{"ja", 0.75f}, {"de", 0.75f}, {"ru", 0.75f}}), gold);
    static_assert(rules::invitationPowerUps == 25, "the texts of these two lines say so, in every language");
    line("You'll get 25", 100, 40, white);
    co_await line("When your friend", 155, 40, white);
    auto reward = view->group({.x = middle.x, .y = middle.y - 90, .alpha = 0});
    reward->image(art::game["powerups_icon"], {.x = -90, .scale = 1.1f});
    reward->text(fmt::format("x{}", rules::invitationPowerUps), {.x = 60, .size = 80, .outline = 0.15f});
    fadeIn(reward);
    offerToGoOn();
}

Task ResultsPanel::league() {
    if (!player().getSHOWweeklyChal()) co_await introduceLeague();
    // Counts from the end of the introduction. If Continue is pressed before the ranking is there,
    // the tick is still off unless the player has set it, and nothing is shared.
    scope.after(10s, [this] { offerToGoOn(); }); // however long the ranking takes
    ranking = std::make_unique<WeeklyChallenge>(view);
    co_await ranking->create();
    // Set only once the ranking stands.
    tick->visible = true;
    offerToGoOn();
}

// Once on a device.
Task ResultsPanel::introduceLeague() {
    const Point middle{RewardReveal::panelX(), screen().middle().y};
    const auto notice = view->group();
    // The text is laid out 1.4 times as large and scaled down at first: size 50 is set as 70,
    // appears as 50 and grows to 70.
    const auto grow = [&](const char* words, float y, float size, float alpha, Color color) {
        const auto text = notice->text(words, {.x = middle.x,
                                               .y = middle.y + y,
                                               .size = size * 1.4f,
                                               .color = color,
                                               .maxWidth = width,
                                               .outline = 0.15f,
                                               .alpha = alpha});
        text->setScale(1 / 1.4f);
        return move(text, {.scale = 1, .alpha = 1, .time = 250ms, .ease = Ease::outBack});
    };
    grow("You unlocked weekly", -170, 50, 0.2f, gold);
    // Waits for the pair, since the line before it started at the same moment and takes as long.
    co_await grow("Rankings", -90, 50, 0.2f, gold);
    grow("compete with others to get the most", 60, 30, 0.02f, white);
    co_await grow("bingos and earn rewards", 120, 30, 0.02f, white);
    co_await wait(2500ms);
    notice->remove();
    // Stored last, so an introduction that is cut short will be shown again.
    player().setSHOWweeklyChal(1);
}
