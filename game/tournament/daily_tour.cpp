/*
 * Shows one day of the tournament as a popup and keeps it up to date until the player leaves. The
 * constructor builds the day's content through createDailyTourUI(), which ends in update(). From
 * then on watchTheDay() runs every second and on resume: it rebuilds everything when the day's id
 * has changed, otherwise it refreshes buttons and texts and, once the day is over, fetches the
 * next. Rules and results open one at a time through openWindow(), beside this window in the host
 * rather than inside it.
 */
#include "game/tournament/daily_tour.h"

#include "game/connection/connection.h"
#include "game/kit/busy.h"
#include "game/kit/fitted_text.h"
#include "game/kit/reconnect_ui.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/shell/plural.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/store/price.h"
#include "game/tournament/day.h"
#include "game/tournament/pieces.h"
#include "game/tournament/tour_result.h"

using namespace tournament;

namespace {
constexpr float podiumX = -285, scoreX = 525, buttonsY = 350, notesY = 428;

// Looked up anew at each call, so data that anybody has fetched since shows at the next tick.
const Record& today(std::string_view name) { return field(player().getDailyTourData(), name); }

struct Place {
    float x, height; // of its step
};
// First, second and third: the winner in the middle, the others 320 to either side.
constexpr Place places[]{{0, 250}, {-320, 215}, {320, 190}};

void addWinner(Group& step, const Record& row) {
    const auto write = [&](const std::string& words, float y, float size) {
        // 270 wide at most, as the steps stand 320 apart: long names stay clear of their
        // neighbours.
        fitted(step, words, {.y = y, .size = size, .color = ink::panel, .maxWidth = 270, .translate = false});
    };
    write(text(row, "username"), 42, 38);
    write(grouped(whole(row, "coins")), 92, 46);
}

// Takes the row by value because it may overwrite the looks in it. A place without a winner keeps
// the bare face. The callbacks hold their own copy of the face, as pictures may arrive after this
// has returned.
void addFace(Group& step, Record row) {
    const Face face(step, {0, -108}, 220, "avatarmaskdaily1.jpg", whole(row, "isVIP") == 1);
    if (!row.is_object()) return;
    auto& resolver = *config.classes.resolver;
    const auto photo = PlayerPhoto::at(text(row, "pic"));
    if (text(row, "uid") == player().getLocalID()) // who may have changed since the row came
        row.update({{"avatar", player().getCurrentAvatar().value_or(1)}, {"current_frame", player().getCurrentFrame()}});
    if (const auto avatar = wholeFrom(field(row, "avatar")))
        resolver.getAvatarImage(*avatar, photo).then([face](const Frame& picture) { face.setPicture(picture); });
    resolver.getFrameImage(whole(row, "current_frame")).then([face](const Frame& frame) { face.setFrame(frame); });
}

// Empty while no price is known. It is read when the buttons are built, so a price that comes
// later shows only after the next rebuild.
std::string priceOfASet() {
    const auto price = priceOf("daily_tournament");
    return price ? *price + " " + translated("Play Again") + "!" : "";
}
} // namespace

Task DailyTour::show(Ref<Group> host, LobbyBehind behind) {
    DailyTour lobby(host, std::move(behind));
    co_await lobby.left();
    // On the host's scope, since the lobby itself is gone when this returns.
    if (isOver()) host->scope().after(untilNextDay(), [] { fetchDay(); });
}

DailyTour::DailyTour(const Ref<Group>& host, LobbyBehind behind)
    : Popup({.panel = art::dailyTour["tournament_base"], .veil = 0.5f, .parent = host, .sheets = {art::dailyTour}}), host(host),
      behind(std::move(behind)) {
    player().setTutorial("dailyTour");
    addTitle(*this, "DAILY TOURNAMENT");
    pressable(*view, art::dailyTour["info_button"], {88 - panel->width / 2, 80 - panel->height / 2},
              [this] { scope.start(showRules()); });
    createDailyTourUI();
    scope.every(1s, [this] { watchTheDay(); });
    onResume([this] { watchTheDay(); }); // at once: nobody pays for rounds that the new day gives for free
}

// What has opened stands in the host, so it would outlive this window if it were not removed here.
DailyTour::~DailyTour() {
    close();
    opened->remove();
    endWaiting();
}

// On the first call both groups are still empty. Later an open window goes too, because it belongs
// to the day before. update() comes last: it writes to the texts and buttons made above it.
void DailyTour::createDailyTourUI() {
    dailyTourGroup->remove();
    opened->remove();
    dailyTourGroup = view->group();
    // A copy, so that watchTheDay() can tell when the player's data has moved on to another day.
    day = today("timerId");
    dayClosed = endsWithin(199s);

    auto& page = *dailyTourGroup;
    addPodium();
    plate(page, {scoreX, -180}, 530, 285);
    label(page, "Your Score", {.x = scoreX, .y = -255, .size = 56, .room = 480});
    yourScoreText = value(page, "", {.x = scoreX, .y = -140, .size = 116, .room = 480, .color = gold});
    plate(page, {scoreX, 128}, 530, 285);
    label(page, "Round ends in", {.x = scoreX, .y = 53, .size = 56, .room = 480});
    createTimer(value(page, "", {.x = scoreX, .y = 168, .size = 116, .color = gold}));
    addButtons();
    update();
}

void DailyTour::addPodium() {
    constexpr float floor = 255;
    plate(*dailyTourGroup, {podiumX, -26}, 1010, 593);
    label(*dailyTourGroup, "Yesterdays top winners", {.x = podiumX, .y = -270, .size = 54, .room = 940});
    const Record winners = listFrom(field(today("previuosRes"), "globalRank"));
    for (size_t i = 0; i < std::size(places); ++i) {
        const auto& place = places[i];
        // The first step, 250 high, has its upper edge at 255 - 250 = 5; the third, 190 high, at
        // 65. All stand on the same floor.
        const auto step = dailyTourGroup->group({.x = podiumX + place.x, .y = floor - place.height}); // from its upper edge
        step->image(art::dailyTour[fmt::format("step{}", i + 1)], {.y = place.height / 2});
        // The upper 118 belong to name and coins; the number is centred in the rest. For the first
        // step: y = (250 + 118) / 2 = 184, size = 132 * 0.7 = 92.4.
        value(*step, std::to_string(i + 1), {.y = (place.height + 118) / 2, .size = (place.height - 118) * 0.7f});
        // With fewer than three winners the steps left over get an empty record.
        const Record row = i < winners.size() ? winners[i] : Record();
        addWinner(*step, row);
        addFace(*step, row);
    }
}

// Play, Buy and the closed button share one spot; update() decides which of them shows.
void DailyTour::addButtons() {
    auto& page = *dailyTourGroup;
    prevDayResButton =
        wideButton(page, "blue_button", {podiumX, buttonsY}, "Previous day result", [this] { scope.start(showRanking()); });
    prevDayResButtonText = value(page, "", {.x = podiumX, .y = notesY, .size = 34, .room = 700});

    constexpr Point at{scoreX, buttonsY};
    playButton = wideButton(page, "green_button", at, "Play Game", [this] { scope.start(play()); });
    playButtonText = value(page, "", {.x = at.x, .y = notesY, .size = 34, .room = 520});
    lockedButton1 = lockedButton(page, at, "Currently Closed");
    buyButton = wideButton(page, "play_green_button", at, "", [this] { scope.start(buy()); });
    value(*buyButton, priceOfASet(), {.y = -5, .size = 50, .room = 380});
}

// Play, Buy or closed.
void DailyTour::update() {
    // Exactly one of the three buttons shows. With no rounds left it is Buy if another set still
    // fits, else the closed one. With 3 left it is Play, unless the day has closed or the next set
    // has to wait.
    const int left = player().getDTRoundsLeft();
    const bool waits = nextSetWaits();
    buyButton->visible = left == 0 && fitsASet();
    lockedButton1->visible = left == 0 ? !fitsASet() : dayClosed || waits;
    playButton->visible = left != 0 && !dayClosed && !waits;
    playButtonText->visible = playButton->visible || waits;
    playButtonText->set(fmt::format("{} {}", left, counted(player().getDTIsFree() ? "free rounds left" : "rounds left", left)));
    prevDayResButton->setEnabled(!dayClosed);
    const int players = asWhole(today("playerCount"));
    prevDayResButtonText->set(dayClosed ? translated("Calculating the Results") + "!"
                                        : grouped(players) + " " + counted("players", players));
    yourScoreText->set(grouped(player().getDTCurrentScore().value_or(0)));
}

// A round belongs to the day on which it began, so the next day waits until the player is back.
void DailyTour::watchTheDay() {
    if (playing) return;
    if (today("timerId") != day) return createDailyTourUI(); // whoever has fetched it
    // Once closed, the day stays closed until createDailyTourUI() looks afresh.
    dayClosed = dayClosed || isClosing();
    update();
    if (isOver() && untilNextDay() == 0ms && !refreshing) scope.start(getNewTimer());
}

Task DailyTour::getNewTimer() {
    // Stays set through the fetch and ten seconds beyond, whether it worked or not; otherwise the
    // tick would start another fetch every second.
    refreshing = true;
    if (co_await fetchDay()) createDailyTourUI();
    co_await wait(10s); // before another try
    refreshing = false;
}

// Replaces whatever was open, so there is at most one window over this one.
Ref<Group> DailyTour::openWindow() {
    opened->remove();
    return opened = host->group();
}

Task DailyTour::showRules() {
    Popup rules({.panel = art::dailyTour["tournament rules_base"], .veil = 0.5f, .parent = openWindow()});
    addTitle(rules, "TOURNAMENT RULES");
    float y = -150;
    for (const char* rule :
         {"The first set of 5 Rounds is FREE", "Your Tournament Score is based on the Coins you earn",
          "Daub Coin Squares & get BINGOS to increase you Score", "Improve your chances by playing more sets of 5 Rounds",
          "Compete against other players every day to win BIG"}) {
        rules.view->image(art::dailyTour["global_rank_token"], {.x = -565, .y = y});
        fitted(*rules.view, rule, {.x = -520, .y = y, .size = 44, .color = ink::brown, .anchor = ::left, .maxWidth = 1110});
        y += 105;
    }
    co_await rules.left();
}

// The reply is only checked for failure here. Without one the player is offered to reconnect; a
// refusal ends quietly and opens nothing. The inner block ends the busy sign before the results
// open.
Task DailyTour::showRanking() {
    logEvent("previous_day_result_button", {{"dayId", player().getNoOfGameDays()}});
    {
        const Busy busy(*dailyTourGroup, {podiumX, buttonsY});
        const auto reply = co_await connection().request("connector.entryHandler.getPreviousData", {{"uid", "ss"}});
        if (!reply) co_return reconnectUI().create(true);
        if (isFailure(*reply)) co_return;
    }
    co_await TourResult::show(openWindow());
}

Task DailyTour::buy() {
    co_await buyTour(buyButton);
    // At once, rather than at the next tick: the rounds left may have changed.
    update();
}
