/*
 * Plays the round's change in the weekly league on a panel that create fades in. The ranking
 * stored last time, or a made-up one when a week begins, is drawn first; show then takes the
 * current one, stores it and leads from one to the other by counting, travelling and, in a new
 * league, congratulating. countDown runs beside it in the same scope and removes the panel when
 * the time is up. Either of them tells over, for which the caller of create waits. rows follows
 * the order of the list, so places are compared by index.
 */
#include "game/results/weekly_challenge.h"

#include "base/files.h"
#include "engine/engine.h"
#include "game/kit/animation.h"
#include "game/kit/game_logs.h"
#include "game/kit/shine.h"
#include "game/kit/texture_manager.h"
#include "game/results/reward_reveal.h"
#include "game/shell/firebase.h"
#include "game/shell/plural.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

namespace {
constexpr Color brown = rgb(0x873B21), cyan = rgb(0x7FF0FF), green = rgb(0x2BB530), yellow = rgb(0xFFE45C);
constexpr int shownRows = 5;
constexpr float titleY = 105, rewardY = 225, headsY = 318, listY = 385, rowStep = 58, timeY = 700; // on the lowest screen
constexpr float rankX = -285, nameX = -60, bingoX = 250;

std::string guest() { return fmt::format("guest{}", engine().random.whole(1, 1000)); }

// The ranking for a player who hasn't seen one on this device: behind four others, in the place that the lobby has told, or the
// last one at the beginning of a week.
Record firstRanking(int bingosNow) {
    // A standing with more bingos than now counts as one of an earlier week and is dropped.
    // Otherwise rank 12 gives the rows 8 to 12 with the player last, while rank 2 gives 1 to 5
    // with the player second.
    auto own = player().getStandingBefore();
    if (own.bingos > bingosNow) own = {};
    Record list = Record::array();
    for (int rank = std::max(1, own.rank - 4); list.size() < shownRows; ++rank) {
        const bool mine = rank == own.rank;
        const auto uid = mine ? player().getLocalID() : guest(), name = mine ? player().getUserName() : guest();
        list.push_back({{"rank", rank}, {"uid", uid}, {"username", name.empty() ? uid : name}, {"bingo", own.bingos}});
    }
    return {{"leagueId", own.leagueId}, {"list", list}, {"remainingTime", 415207000}};
}

// The guests repeat the last row's bingos, so none stands below a smaller number: three rows
// ending in 7 get ranks 4 and 5 with 7 each. Null becomes five guests with 0.
void fillUp(Record& list) {
    if (!list.is_array()) list = Record::array();
    while (list.size() < shownRows) {
        const auto name = guest();
        const int bingos = list.empty() ? 0 : whole(list.back(), "bingo");
        list.push_back({{"rank", list.size() + 1}, {"uid", name}, {"username", name}, {"bingo", bingos}});
    }
}

const Record& ownRow(const Record& ranking) {
    // Static, as the returned reference needs something that outlives the call when the player
    // isn't in the list. show notices that case by the absent "bingo".
    static const Record none;
    for (const auto& row : field(ranking, "list"))
        if (text(row, "uid") == player().getLocalID()) return row;
    return none;
}

void log(const std::string& event) {
    auto parameters = player().commonEventParams();
    GameLogs::standBeforeRewards(parameters);
    parameters.update({{"league_id", player().getLeagueId().value_or(999)},
                       {"week_day", player().getWeekDay()},
                       {"weekly_cards", player().getWeeklyCards()},
                       {"weekly_games", player().getWeeklyGames()}});
    logEvent(event, parameters);
}

// Longer texts are written smaller.
float sizeFor(const std::string& words, float largest) { return std::max(12.0f, largest - static_cast<float>(words.size())); }
} // namespace

Later<> WeeklyChallenge::create() {
    const auto& now = player().getUserWeeklyLeagueData();
    if (now.is_null()) {
        over.set();
        return over;
    }
    const auto& last = player().getUserOldWeeklyLeagueData();
    const int bingos = whole(now, "bingo");
    // A count below the stored one means that a new week has begun, and the stored ranking would
    // show a loss. With 12 stored and 2 now, a made-up ranking replaces it.
    if (last.is_null() || bingos < whole(last, "bingo")) player().setOldWeeklyChallengeData(firstRanking(bingos));
    const Record before = player().getOldWeeklyChallengeData();

    log("weekly_challenge_game_end");
    view = parent->group({.x = RewardReveal::panelX(), .y = (screen().height - 1080) / 2, .alpha = 0});
    move(view, {.alpha = 1, .time = 200ms});
    const auto head = [&](const char* words, float x) {
        view->text(words, {.x = x, .y = headsY, .size = 40, .color = yellow, .maxWidth = 190, .outline = 0.15f});
    };
    head("Rank", rankX);
    head("Name", nameX);
    head("Bingos", bingoX);
    list = view->group();
    // Centred on the third of five rows, at y 501. The rushing rows of travel hang on this group
    // too, so the mask cuts them off.
    list->setMask(loadPicture(engine().files->packs / "images/mask/ranking_mask.jpg"), 0, listY + 2 * rowStep);
    // The time comes in milliseconds. Without a usable one the count starts at 0, and the panel
    // goes after about two seconds.
    scope.start(countDown(secondsFrom(number(player().getWeeklyChallengeData(), "remainingTime") / 1000).value_or(0)));
    scope.start(show(before, whole(before, "leagueId", 1)));
    return over;
}

WeeklyChallenge::~WeeklyChallenge() { art::weeklyChallenge.release(); }

// before is taken by value: the task outlives create, whose local record a reference would lose.
Task WeeklyChallenge::show(Record before, int leagueBefore) {
    drawLeague(leagueBefore);
    rows = drawRows(field(before, "list"), 1);
    co_await wait(1000ms);

    Record now = player().getWeeklyChallengeData(); // also an answer that has come only now
    // Stored before fillUp, so the next round starts from a ranking without the guests added here.
    player().setOldWeeklyChallengeData(now);
    const int leagueNow = whole(now, "leagueId", 1);
    const bool promoted = leagueNow != leagueBefore && !player().getWeeklyChallLeagueNames(leagueNow).empty();
    fillUp(now["list"]);
    const auto own = std::find_if(rows.begin(), rows.end(), [](auto& row) { return row.own; });
    const Record row = ownRow(now);
    // The player has to be in both lists to have a way between them; otherwise only the league can
    // change.
    if (own != rows.end() && row.contains("bingo")) {
        co_await countGain(*own, whole(row, "bingo"));
        // The index alone isn't enough. Where the list showed ranks 8 to 12 and now shows 3 to 7,
        // a player who went from 12 to 7 is still in the fifth row, yet travels because the rank
        // text differs.
        const auto placeNow = std::ranges::find(now["list"], row) - now["list"].begin();
        const bool moved =
            leagueNow != leagueBefore || grouped(whole(row, "rank")) != own->rank->content() || placeNow != own - rows.begin();
        if (promoted) scope.start(changeLeague(leagueNow)); // its name comes with its list
        if (moved) co_await travel(now, *own);
        else renewOthers(now);
    } else if (promoted) {
        scope.start(changeLeague(leagueNow));
    }
    co_await wait(200ms);
    if (promoted) {
        // Long enough for changeLeague, which isn't awaited and slides the old title away for a
        // second.
        co_await wait(2000ms);
        co_await congratulate();
    } else {
        co_await wait(1000ms);
    }
    over.set();
}

// ---- the league and what it pays at the end of the week

void WeeklyChallenge::drawLeague(int id) {
    const std::string name(player().getWeeklyChallLeagueNames(id));
    if (name.empty()) return;
    league->remove();
    league = view->group();
    // Has to stay the first child: changeLeague moves and bumps child(0) as the title.
    const auto title = league->group({.y = titleY});
    title->image(art::weeklyChallenge[name + "_title"]);
    title->text(name + " League", {.y = -6, .size = 52, .maxWidth = 420, .outline = 0.15f});

    const auto reward = league->group({.y = rewardY});
    reward->image(art::weeklyChallenge["reward_base"]);
    reward->text("Reward:", {.x = -215, .y = -3, .size = 40, .color = yellow, .maxWidth = 170});
    const auto& worth = player().getWeeklyLeagueInfo()[static_cast<size_t>(id - 1)];
    std::vector<std::pair<const char*, int>> goods{{"powerup", worth.powerUps}, {"token", worth.tokens}, {"cash", worth.cash}};
    std::erase_if(goods, [](auto& good) { return good.second == 0; });
    constexpr float room = 420, from = -120;
    for (size_t i = 0; i < goods.size(); ++i) {
        // The room is split into equal cells with each good in the middle of its own: three stand
        // at 20, 160 and 300, two at -15 and 195, a single one at 90.
        const float x = from + room * (static_cast<float>(i) + 0.5f) / static_cast<float>(goods.size());
        reward->image(art::weeklyChallenge[goods[i].first], {.x = x - 36});
        reward->text(grouped(goods[i].second), {.x = x - 4, .y = -3, .size = 34, .anchor = left, .maxWidth = 90});
    }
}

Task WeeklyChallenge::changeLeague(int id) {
    co_await move(league->child(0), {.y = titleY - 200, .time = 1000ms, .ease = Ease::in});
    drawLeague(id);
    bump(league->child(0), 1.15f);
    burst(*league, {0, titleY}, 2);
}

Task WeeklyChallenge::congratulate() {
    constexpr float middle = 540;
    const auto layer = view->group();
    const auto shade =
        layer->rect({.y = middle, .width = RewardReveal::panelWidth - 46, .height = 330, .color = rgb(0x1E1450), .alpha = 0});
    move(shade, {.alpha = 0.8f, .time = 200ms});
    const auto fireworks = Animation::create({.skeleton = "Congrats_final", .parent = layer, .y = middle});
    fireworks->play("Congratulation_animation");
    const auto words = layer->group({.y = middle});
    words->text("Congratulations!", {.y = -50, .size = 70, .color = yellow, .maxWidth = 560, .outline = 0.15f});
    words->text("You advanced to Next league", {.y = 45, .size = 55, .color = yellow, .maxWidth = 560, .outline = 0.15f});
    log("league_update");
    words->setScale(0.1f);
    co_await move(words, {.scaleX = 1.2f, .scaleY = 1.3f, .time = 500ms, .ease = Ease::out});
    co_await move(words, {.scale = 1, .time = 300ms});
    co_await wait(1500ms);
    move(shade, {.alpha = 0, .time = 500ms});
    co_await move(words, {.scale = 0.1f, .time = 500ms, .ease = Ease::in});
    layer->remove();
    co_await wait(100ms);
}

// ---- the rows

std::vector<WeeklyChallenge::Row> WeeklyChallenge::drawRows(const Record& entries, float alpha) {
    std::vector<Row> drawn;
    for (const auto& entry : entries) {
        Row row{.own = text(entry, "uid") == player().getLocalID()};
        row.view = list->group({.y = listY + rowStep * static_cast<float>(drawn.size()), .alpha = alpha});
        const Color ink = row.own ? brown : white;
        row.view->image(art::weeklyChallenge[row.own ? "user_sleeve" : "oppenent_user sleeve"]);
        const auto write = [&](const std::string& words, float x, float size) {
            return row.view->text(words, {.x = x,
                                          .y = -3,
                                          .size = size,
                                          .color = ink,
                                          .maxWidth = x == nameX ? 330.0f : 110.0f,
                                          .translate = false,
                                          .outline = row.own ? 0 : 0.12f});
        };
        const auto rank = grouped(whole(entry, "rank"));
        const auto name = text(entry, "username", text(entry, "uid", "guest77"));
        // One unit smaller for each byte: a name of 12 bytes is written at 33 instead of 45, one
        // of 40 bytes at the minimum of 12.
        row.rank = write(rank, rankX, sizeFor(rank, 38));
        write(name, nameX, sizeFor(name, 45));
        row.bingo = write(grouped(whole(entry, "bingo")), bingoX, 40);
        drawn.push_back(row);
    }
    return drawn;
}

Task WeeklyChallenge::countGain(Row own, int bingos) {
    Ref<Text> plus;
    // The old count is read back from the text on the screen. Without a gain no plus is drawn, but
    // the number is still set.
    if (const int gain = bingos - asWhole(own.bingo->content()); gain > 0) {
        plus = own.view->text(fmt::format("+{}", gain), {.x = bingoX + 62, .y = -3, .size = 38, .color = green});
        bump(plus, 1.4f);
    }
    co_await wait(500ms);
    plus->remove();
    own.bingo->set(grouped(bingos));
    bump(own.bingo, 1.4f);
}

// own is a copy because rows is assigned anew on the way, while the old row's view has to stay
// until it has arrived.
Task WeeklyChallenge::travel(const Record ranking, Row own) {
    own.view->toFront();
    for (const auto& row : rows)
        if (!row.own) {
            move(row.view, {.y = 10, .by = true, .time = 200ms});
            move(row.view, {.alpha = 0, .time = 200ms});
        }
    co_await wait(100ms);
    const float middle = listY + 2 * rowStep;
    const auto rushing = Animation::create({.skeleton = "ranking", .parent = list, .y = middle, .scale = 2});
    rushing->getGroup()->toBack();
    rushing->play("scrolling", {.loop = true});
    move(own.view, {.scale = 1.15f, .time = 100ms});
    co_await wait(1000ms);

    for (const auto& row : rows)
        if (!row.own) row.view->remove();
    // The new rows start invisible at their final places; the player's among them tells the old
    // view where to go.
    rows = drawRows(field(ranking, "list"), 0);
    for (const auto& row : rows) {
        move(row.view, {.alpha = 1, .time = 200ms});
        if (row.own) move(own.view, {.y = row.view->y, .time = 200ms, .ease = Ease::out});
    }
    move(own.view, {.scale = 1, .time = 200ms});
    // Takes as long as the moves above, so afterwards the old view lies on the new own row.
    // Removing it then shows no jump and leaves the row with the new rank.
    co_await move(rushing->getGroup(), {.alpha = 0, .time = 200ms});
    rushing->destroy();
    own.view->remove();
    for (const auto& row : rows)
        if (row.own) burst(*view, {bingoX, row.view->y}, 1.2f);
}

// They have played too.
void WeeklyChallenge::renewOthers(const Record& ranking) {
    for (const auto& row : rows)
        if (!row.own) row.view->remove();
    // The old own row stays, since its place and rank are the same and its bingos have just been
    // counted. The newly drawn one would lie on top of it.
    for (const auto& row : drawRows(field(ranking, "list"), 1))
        if (row.own) row.view->remove();
}

// ---- the time left in the week; when it runs out the ranking goes

Task WeeklyChallenge::countDown(double seconds) {
    const auto line = view->text("", {.y = timeY, .size = 40, .color = cyan, .maxWidth = 660});
    view->text("left to_2", {.y = timeY + 50, .size = 36, .color = cyan, .maxWidth = 660});
    int hours = -1;
    // Each pass measures against this fixed end, so that late wake-ups after the waits don't add
    // up.
    const double end = player().getUTCTime() + seconds;
    for (double left = seconds; left >= 0; left = end - player().getUTCTime()) {
        // The text changes only with the hour. 95,400 seconds are 26.5 hours: 1 day and, with the
        // begun hour, 3 hours.
        if (const int whole = static_cast<int>(left / 3600); whole != hours) {
            hours = whole;
            const int days = hours / 24, rest = hours % 24 + 1; // a begun hour counts
            line->set(
                fmt::format("{}{}{}{}{}", days, counted("days ", days), rest, counted("hrs", rest), translated("left to_1")));
        }
        co_await wait(1000ms);
    }
    line->set(translated("0day 00hr") + translated("left to_1"));
    co_await wait(1000ms);
    view->remove();
    // Told before the scope closes, because show runs in it too and may not have got as far as
    // telling.
    over.set();
    scope.close();
}
