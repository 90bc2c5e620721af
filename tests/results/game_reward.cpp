// What the player holds after a round is what the server holds, whatever happens on the way.
#include "engine/phone.h"
#include "engine/phone/local.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/texture_manager.h"
#include "game/offers/ads_manager.h"
#include "game/results/result_sharing.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "tests/events/event_player.h"
#include "tests/quests/tasks.h"
#include "tests/results/ended_round.h"
#include "tests/support/analytics.h"
#include "tests/support/heard.h"

#include <gtest/gtest.h>

namespace {
using Next = std::shared_ptr<std::optional<AfterRound>>;

// Besides the general comparison, this checks the profile field by field, then the cities and the
// statistics. Each field has its own EXPECT with its name, so a failure tells which value went
// astray.
void expectTheServersWord(Player& player) {
    EXPECT_TRUE(player.agreesWithServer());
    auto& account = player.account();
    const auto& held = ::player().getProfileData();
    for (const char* field :
         {"credits", "coins", "power_ups", "level", "experience", "minXp", "maxXp", "collections", "gifts", "frames", "daubers"})
        EXPECT_EQ(held[field], account.profile()[field]) << field;
    EXPECT_EQ(::player().getUnLockedCities(), account.cities());
    EXPECT_EQ(::player().getStatsData(), account.stats());
}

// Taps whatever leads on.
void goOn(Player& player, const Next& next) {
    // Ends when the screen's callback has filled next, or fails after 300 seconds. It returns at
    // once if next already has a value and nothing is left to tap.
    player.until(
        [&] {
            // The order is a precedence: where several of these are shown, the first in the list
            // is tapped. LATER and NO thus win over Continue, and the offers are declined.
            for (const char* way : {"CLOSE", "Continue to New city", "LATER", "NO", "Continue"})
                if (player.sees(way)) {
                    player.tap(way);
                    // One tap in each turn. A tap may change what is shown, so the next label is
                    // looked for afresh.
                    break;
                }
            return next->has_value();
        },
        300s);
}

// Looks for a text whose middle is less than 2 units to the side of the picture's middle and less
// than 200 below it. For a picture at 500, 300 a text at 501, 450 counts, but not one at 503, 450
// or at 500, 500.
int numberUnder(const Player& player, const Frame& picture) {
    const Point at = player.where(picture).middle();
    for (auto words : player.texts())
        for (const auto& text : player.all(words))
            if (const auto [x, y] = text->bounds().middle(); std::abs(x - at.x) < 2 && y > at.y && y < at.y + 200) {
                // "1,250" becomes 1250. With the comma left in, stoi would stop there and return
                // 1. The loop works on its own copy of the text, so the list isn't changed.
                std::erase(words, ',');
                return std::stoi(words);
            }
    // Returning 0 instead could pass for a real amount, since a counter may rightly show 0.
    throw Lost("there is no number under the picture");
}
} // namespace

TEST(GameReward, leaves_the_player_with_what_the_server_holds) {
    Player player;
    player.toLobby();
    // One account plays all eight rounds in turn, so each round starts from what the earlier ones
    // left. Among them are rounds without a daub, an unknown kind of chest, a leap over several
    // levels and a tournament.
    for (const EndedRound& round : std::initializer_list<EndedRound>{
             {.daubs = 0},
             {.cards = 2, .places = {1, 4}, .chests = {"token", "cash", "item", "powerup"}, .cash = 150},
             {.cards = 8, .daubs = 60, .places = {2, 3, 5}, .chests = {"item", "item"}, .cash = 50, .items = 2, .doubled = true},
             {.places = {1}, .chests = {"item", "potion_red", "something new"}, .tier = 2},
             {.cards = 8, .daubs = 400, .places = {1, 2, 3, 4, 5, 6, 7, 8}, .tier = 3}, // several levels and cities
             {.daubs = 0},
             {.items = 12, .puzzlePieces = 3},
             {.cards = 4, .daubs = 200, .places = {1, 2, 3, 4}, .chests = {"cash"}, .tournament = true}}) {
        const auto next = endRound(player, round);
        goOn(player, next);
        expectTheServersWord(player);
    }
}

TEST(GameReward, shows_in_its_counters_what_the_cards_and_chests_brought) {
    Player player;
    player.toLobby();
    const Next next = std::make_shared<std::optional<AfterRound>>();
    // Five chests but only three values: the last two have none, and the last kind is unknown. The
    // screen has to open them all the same.
    const Record chests{{"count", 5}, {"rewards", {"cash", "token", "item", "potion_red", "?"}}, {"value", {100, 7, 5}}};
    GameReward::create({.reward = takeRoundEnd({{"active", 1.5}, {"coins", 370}, {"chests", chests}}),
                        .cb = [next](AfterRound after) { *next = after; }});
    // A weak pointer doesn't keep the sheet of pictures loaded. Only so can the end of the test
    // tell whether the closed screen has let go of it.
    const std::weak_ptr<Sheet> sheet = config.libs.textureManager->getTexture(art::game.key);
    player.until([&] { return player.all("370").size() == 2; }); // beside the cards, and in the counter
    // At this moment the heading for the chests still waits above the upper edge of the screen.
    EXPECT_LT(player.where("Rewards From").middle().y, 0);

    player.until("Continue");
    // A number counts only if the third child of its parent is a picture. The same digits
    // elsewhere are passed over, and if nothing fits, the empty box makes the comparison fail.
    const auto counter = [&](int amount) { // the icon above that number
        for (const auto& number : player.all(std::to_string(amount)))
            if (const auto icon = number->parent()->child(2).as<Image>()) return icon->frame.area;
        return Box{};
    };
    // The stake is 1.5, so the chest with 100 brings 150, on top of the 370 from the cards.
    EXPECT_EQ(counter(370 + 150), art::game["money_icon"].area);
    // 7 times 1.5 is 10.5, which is rounded up to 11.
    EXPECT_EQ(counter(11), art::game["token_icon"].area);
    // One item at a stake of 1.5 makes 2. The 5 listed as its value plays no part.
    EXPECT_EQ(counter(2), art::game["collection1"].area);
    goOn(player, next);
    player.wait(400ms); // it fades
    EXPECT_TRUE(sheet.expired());
}

TEST(GameReward, opens_the_finest_chest_for_a_stake_that_it_does_not_know) {
    Player player;
    player.toLobby();
    const Next next = std::make_shared<std::optional<AfterRound>>();
    GameReward::create(
        {.reward = takeRoundEnd({{"active", 5}, {"chests", {{"count", 1}, {"rewards", {"token"}}, {"value", {3}}}}}),
         .cb = [next](AfterRound after) { *next = after; }});
    player.until("Continue");
    // Even for a stake without a chest of its own the prize is multiplied by it: 3 times 5.
    EXPECT_EQ(numberUnder(player, art::game["token_icon"]), 15);
    goOn(player, next);
}

TEST(GameReward, and_the_window_of_a_new_level_promise_together_what_is_paid) {
    for (const int tier : {1, 2, 3}) {
        SCOPED_TRACE(tier);
        // A new player for each stake, so that every run starts from the same level and the same
        // balances.
        Player player;
        player.toLobby();
        ::player().setOtherInfo({{"invitesLeft", 0}}); // a friend's power-ups would show beside the round's
        const Amounts before = ::player().getBalances();
        endRound(player, {.daubs = 80 * tier, .places = {1}, .chests = {"cash", "token", "powerup"}, .cash = 50, .tier = tier});
        // The balances hold the full pay as soon as endRound returns, before the screen has
        // counted anything. What the windows promise later is measured against this difference.
        const Amounts paid = ::player().getBalances() - before;
        EXPECT_EQ(player.heldDifferences(), "");

        player.until("Continue");
        player.wait(1s);
        Amounts promised{numberUnder(player, art::game["token_icon"]), numberUnder(player, art::game["money_icon"]),
                         numberUnder(player, art::game["powerups_icon"])};
        player.tap("Continue");
        player.until("Congratulations!");
        // The new level pays tokens and cash but no power-ups, so those two are added to the
        // round's figures. Only the sum of both windows has to equal the pay.
        promised.tokens += numberUnder(player, Art("dialogs")["tokens"]);
        promised.cash += numberUnder(player, Art("dialogs")["cash"]);
        EXPECT_EQ(promised, paid);
    }
}

TEST(GameReward, congratulates_only_who_has_won_something) {
    Player player;
    player.toLobby();
    for (const bool won : {false, true}) {
        // Nine daubs are played either way. They alone don't make a winner; the 50 in cash does.
        const auto next = endRound(player, {.daubs = 9, .cash = won ? 50 : 0});
        player.wait(300ms);
        EXPECT_EQ(player.sees("CONGRATULATIONS!"), won);
        EXPECT_EQ(player.sees("Round Over"), !won);
        goOn(player, next);
    }
}

TEST(GameReward, brings_cash_for_items_that_nobody_needs_any_more) {
    Player player;
    player.toLobby();
    // Targets too high to reach in two rounds: eight cards of 40, four shadow cards of 10, no
    // bingo. No finished task can thus mix its reward into the sums.
    giveTasks({{DailyQuest::shadowItem, 10}, {DailyQuest::card, 40}, {DailyQuest::bingo, 20}});
    const auto& london = rules::cities.front();
    for (const int missing : {1, 0}) { // the collection is completed in the first round
        // Sets the server's collection to one item short of complete, then to complete. The first
        // turn would complete it anyway, but this keeps both starts exact.
        player.account().profile()["collections"][0] = london.usefulItems() - missing;
        const Amounts before = ::player().getBalances();
        const auto next = endRound(player, {.cards = 4, .daubs = 0, .chests = {"item"}, .items = 2, .doubled = true});
        const Amounts paid = ::player().getBalances() - before;
        player.until("Continue");
        player.wait(1s);
        EXPECT_EQ(numberUnder(player, art::game["collection1"]), missing);
        EXPECT_EQ(numberUnder(player, art::game["money_icon"]), paid.cash);
        // With nothing missing, two shadow cards doubled count as 4 and the chest as 1, which
        // makes 5. With one missing, one shadow card becomes the item, and the other's 2 and the
        // chest's 1 make 3.
        EXPECT_EQ(paid.cash, server::worth::chestCash(1) * (missing ? 3 : 5));
        goOn(player, next);
        expectTheServersWord(player);
    }
    // Two shadow cards in each of two rounds. Neither the doubling nor the item from the chest
    // adds to the task.
    EXPECT_EQ(::player().getDailyProgress()[0].count, 4) << "a shadow card counts whatever it wins";
}

TEST(GameReward, names_the_city_that_gets_the_tournaments_items) {
    Player player;
    player.toLobby();
    ::player().setActiveCity(2);
    // The player is in city 2, but a tournament is settled as a round of city 1. Its item must
    // therefore go to the first collection and be shown with that city's picture.
    const auto next = endRound(player, {.chests = {"item"}, .tournament = true});
    EXPECT_EQ(player.account().profile()["collections"], ::player().getProfileData()["collections"]);
    EXPECT_EQ(player.account().profile()["collections"][0], 1);
    player.until("Continue");
    player.wait(1s);
    EXPECT_EQ(numberUnder(player, art::game["collection1"]), 1);
    goOn(player, next);
}

TEST(GameReward, completes_the_collection_of_a_builder_too) {
    Player player;
    player.toLobby();
    player.account().extended()["city_building"][0] = 12345; // five of London's six items stand built
    for (int round = 0; round < 2; ++round) {
        goOn(player, endRound(player, {.items = 1}));
        expectTheServersWord(player);
        // Expected after both rounds: the first completes the collection together with the built
        // items, and the second must not announce it again.
        EXPECT_EQ(logged("cityCollectionComplete").size(), 1u);
    }
}

TEST(GameReward, colours_the_city_that_then_opens) {
    Player player;
    player.toLobby();
    player.account().profile().update(
        {{"cities", 2}, {"level", 10}, {"experience", 2790}, {"minXp", 2300}, {"maxXp", 2800}}); // after a jump
    // The profile was changed on the server's side only. The restart lets the game take over these
    // values before the round is played.
    player.restart();
    player.toLobby();
    const auto next = endRound(player, {.daubs = 10}); // the next level is that of Paris; Rio and Berlin still wait
    // Experience stands 10 short of the next level, and the round's ten daubs bring the player
    // over it. The third city's picture must then appear, though the account had only two cities.
    player.until([&] { return player.sees(art::game["city3"]); }, 5s);
    EXPECT_FALSE(player.sees(art::game["city5"]));
    goOn(player, next);
    EXPECT_EQ(::player().getUnLockedCities(), 3);
}

TEST(GameReward, believes_no_odd_counts) {
    // The count decides and not the list: with 0 chests, the cash listed beside it is ignored.
    EXPECT_TRUE(RoundResult({{"chests", {{"count", 0}, {"rewards", {"cash"}}}}}).chests.empty());
    EXPECT_LT(RoundResult({{"shadow", 2'000'000'000}}).shadowItems, 1000); // each is counted for the tasks by itself
}

TEST(GameReward, changes_nothing_without_the_players_new_values) {
    Player player;
    player.toLobby();
    const Record before = ::player().getProfileData();
    const Next next = std::make_shared<std::optional<AfterRound>>();
    // The record names 5 points of experience but no resulting totals. The screen must not add
    // them to the profile by its own reckoning.
    GameReward::create({.reward = takeRoundEnd({{"xp", 5}}), .cb = [next](AfterRound after) { *next = after; }});
    goOn(player, next);
    EXPECT_EQ(::player().getProfileData(), before);
}

TEST(GameReward, shows_where_the_player_stands_when_the_round_ends_without_a_word) {
    Player player;
    player.toLobby();
    player.account().profile().update({{"level", 10}, {"experience", 2790}, {"minXp", 2300}, {"maxXp", 2800}});
    player.restart();
    player.toLobby();
    GameReward::create({.reward = takeRoundEnd(Record())});
    player.wait(300ms);
    // The bar counts from the start of the level: 2790 - 2300 = 490 of 2800 - 2300 = 500.
    EXPECT_TRUE(player.sees("490/500"));
}

TEST(GameReward, sounds_for_each_chest_and_not_for_what_the_bingos_brought) {
    Player player;
    player.toLobby();
    const Record chests{{"count", 4}, {"rewards", {"cash", "cash", "cash", "cash"}}, {"value", {1, 1, 1, 1}}};
    GameReward::create(
        {.reward = takeRoundEnd({{"bingos", {"1st"}}, {"bingoCash", 90}, {"bingoXp", 9}, {"double", true}, {"chests", chests}})});
    // Both listeners are in place before the bingos' winnings are shown. They must hear nothing up
    // to the moment when the button to skip appears.
    const Heard cash(*player.engine, sounds::REWARD_CASH), xp(*player.engine, sounds::REWARD_MISC2);
    player.until([&] { return player.sees(art::game["fastforword_off"]); });
    EXPECT_EQ(cash.times + xp.times, 0);
    const Heard chest(*player.engine, sounds::INGAME_REWARDSCR_OPEN_APPEAR);
    player.until([&] { return chest.times == 1; });
    // Skipping after the first chest shortens the wait but not the count: the other three must
    // still be heard, within 5 seconds.
    player.tap(art::game["fastforword_off"]);
    player.until([&] { return chest.times == 4; }, 5s);
    // Even when hurried, no two of these sounds may play at the same time.
    EXPECT_EQ(chest.atOnce, 1);
}

TEST(GameReward, keeps_what_the_round_brought_when_it_is_closed_early) {
    Player player;
    player.toLobby();
    player.account().profile().update({{"cities", 3}, {"level", 6}, {"experience", 1050}});
    ::player().setActiveCity(3);
    // The city and the profile were set from outside, so the game is started again to work with
    // them from the beginning.
    player.restart();
    player.toLobby();
    endRound(player, {.daubs = 30, .places = {1}, .chests = {"token"}, .items = 12}); // a level, a city, a frame and a dauber
    player.wait(3s);
    // The balance shown lags behind the one held, which proves that the screen is closed while
    // something is still to be presented.
    EXPECT_LT(::player().getShown(Balance::tokens), player.account().tokens()); // they wait for their popups
    // Removes the topmost layer of the stage without any tap, so none of the usual steps towards
    // the next round is taken.
    stage().child(stage().count() - 1)->remove();
    ASSERT_EQ(player.account().cities(), 4);
    expectTheServersWord(player);
}

TEST(GameReward, leaves_alone_what_comes_while_it_shows) {
    Player player;
    player.toLobby();
    player.server().add("getManualReward", [](server::Request& request) {
        request.account().addTokens(700);
        return Record{{"credits", request.account().tokens()}};
    });
    const auto next = endRound(player, {.daubs = 60, .places = {1}});
    player.wait(1s);
    // This gift arrives after the round was settled. If the screen wrote the round's older balance
    // back on closing, the 700 tokens would be lost.
    connection().requestGoods("connector.entryHandler.getManualReward", {{"pp", 2}});
    goOn(player, next);
    EXPECT_GT(player.account().tokens(), 700);
    expectTheServersWord(player);
}

// Everything after Continue: in its order, each once, also when somebody never answers or the player is impatient.
TEST(GameReward, always_finds_the_way_to_the_next_round) {
    Player player;
    player.toLobby();
    auto& sharing = local<LocalSharing>(player.engine->phone->sharing);
    // The phone's sharing gives no answer from here on. The way to the next round must not depend
    // on one.
    sharing.silent = true;

    const auto next = endRound(player, {.daubs = 1, .puzzlePieces = 1});
    player.until("Continue");
    player.wait(500ms);
    player.tap("Continue");
    // The second tap follows at once. It must not start the steps after Continue again, so the
    // offers and the sharing are each counted once below.
    player.tap("Continue");
    player.until([&] { return next->has_value(); }, 90s);
    EXPECT_EQ(player.offersAsked("game_end"), 1);
    EXPECT_EQ(sharing.shared.size(), 1u);
}

TEST(GameReward, shows_the_league_from_the_second_city_on_and_shares_the_place_in_it) {
    Player player({.language = "de"});
    player.toLobby();
    auto& sharing = local<LocalSharing>(player.engine->phone->sharing);
    ::player().setSHOWweeklyChal(0);
    const Record ranking{{"leagueId", 2},
                         {"remainingTime", 100'000'000},
                         {"list", {{{"rank", 7}, {"uid", ::player().getLocalID()}, {"bingo", 3}}}}};
    ::player().setWeeklyChallengeData(ranking);
    player.server().add("getWeeklyRank", [&](server::Request&) { return ranking; });
    const std::string invitation = translated("Invite Friends & Win"), introduction = translated("You unlocked weekly");
    const std::string place = "Ich habe diese Woche 3 Bingos gewonnen und Rang 7 (Silber) in Pellory erreicht.";
    // The four turns share one player. The introduction to the league is therefore due only in the
    // third, the first ordinary round with two cities, and no longer in the fourth.
    const struct {
        int cities;
        bool isTour, introduced, untick;
        std::string shows, shares;
    } cases[]{{1, false, false, false, invitation, inviteText()},
              {2, true, false, false, invitation, inviteText()},
              {2, false, true, false, translated("silver League"), place},
              {2, false, false, true, translated("silver League"), ""}};
    for (const auto& c : cases) {
        // The distance from the start of the array is the number of the case, so a failure names
        // it, from 0 to 3.
        SCOPED_TRACE(&c - cases);
        sharing.shared.clear();
        ::player().setUnLockedCities(c.cities);
        bool over = false, introduced = false;
        // The callback writes to a variable that lives only for this turn of the loop. The wait
        // for it further down must stay, or a late call would write to a variable that is gone.
        GameReward::create({.isTour = c.isTour, .cb = [&](AfterRound) { over = true; }});
        player.until([&] {
            // The introduction is gone again by the time Continue appears, so every look is added
            // to what was seen before.
            introduced |= player.sees(introduction);
            return player.sees(translated("Continue"));
        });
        player.wait(c.introduced ? 11s : 300ms); // longer than a ranking may take
        EXPECT_EQ(player.all(translated("Continue")).size(), 1u);
        EXPECT_EQ(introduced, c.introduced);
        EXPECT_TRUE(player.sees(c.shows));
        if (c.untick) player.tap(art::game["checkmark"]);
        player.tap(translated("Continue"));
        player.until([&] { return over; });
        // An ASSERT, because the next line reads the first shared text, which must exist. The list
        // was emptied at the start of the turn, so this counts one case only.
        ASSERT_EQ(sharing.shared.size(), c.untick ? 0u : 1u);
        if (!c.untick) EXPECT_TRUE(sharing.shared[0].starts_with(c.shares)) << sharing.shared[0];
    }
}

TEST(GameReward, opens_the_tasks_where_a_reward_waits) {
    WithTasks player;
    // Taps its way forward like goOn, but stops as soon as the window of the tasks is open. The
    // round must not have reported its end by then, for the window belongs to the way there.
    const auto untilTasks = [&](const EndedRound& round) {
        const auto next = endRound(player, round);
        player.until([&] {
            for (const char* way : {"CLOSE", "Continue to New city", "LATER", "NO", "Continue"})
                if (!player.all(way).empty()) return player.tap(way), false;
            return player.sees(art::dailyQuest["dailyframe"]);
        });
        player.wait(1s);
        EXPECT_FALSE(next->has_value());
        return next;
    };
    giveTasks({{DailyQuest::shadowItem, 1}, {DailyQuest::card, 4}, {DailyQuest::bingo, 2}});
    // Four cards, two bingos and one shadow card meet all three targets in a single round. With
    // the reward for all tasks, that gives four claims.
    auto next = untilTasks({.cards = 4, .daubs = 0, .places = {4, 5}, .items = 1});
    EXPECT_TRUE(player.sees("DAILY TASK")) << "the tasks come before the chest";
    ASSERT_EQ(player.claims(), 4u);
    while (player.claims()) player.openClaim(), player.takeReward();
    player.closeTasks();
    goOn(player, next);

    giveTasks({{DailyQuest::round, 2}, {DailyQuest::card, 4}, {DailyQuest::bingo, 2}});
    // One round with one card finishes none of the new tasks. What still waits is the chest earned
    // before, so the window has to open on the weekly page.
    next = untilTasks({.daubs = 0});
    EXPECT_TRUE(player.sees("WEEKLY QUEST"));
    EXPECT_EQ(::player().getDailyProgress()[0].count, 1);
    player.openClaim();
    player.takeReward();
    player.closeTasks();
    goOn(player, next);
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(GameReward, shows_found_pieces_and_has_a_completed_picture_claimed) {
    EventPlayer player;
    // The third picture holds 16 of 20 pieces. This round brings it to 19, and the next one
    // completes it.
    player.holdPuzzles(3, 16, 1, 0);
    auto next = endRound(player, {.daubs = 1, .puzzlePieces = 3});
    player.until("Puzzle piece found!");
    player.wait(2200ms);
    // After its entrance the message has to stand within the panel at the right edge of the
    // screen.
    EXPECT_GT(player.where("Puzzle piece found!").left, screen().right() - RewardReveal::panelWidth);
    goOn(player, next); // no browser stands in the way

    next = endRound(player, {.daubs = 60, .places = {1}, .puzzlePieces = 1}); // with a level and its tokens
    player.until("Puzzle piece found!");
    player.until("Completed", 2s);
    player.until("Continue");
    player.wait(500ms);
    player.tap("Continue");
    player.until([&] { return player.page() == 3; });
    player.claim();
    player.awaitReveal();
    player.skipReveal();
    EXPECT_EQ(player.page(), 4);
    // The claimed picture has given way to the next page, but the round isn't over until the
    // player closes the puzzles.
    EXPECT_FALSE(next->has_value());
    player.closePuzzles();
    goOn(player, next);
    expectTheServersWord(player);
    EXPECT_EQ(::player().getPuzzleStringCal(), "3,20,2,0");
    EXPECT_EQ(::player().getRewardUnlock()["a"], Record{"p_a1"});
}

TEST(GameReward, has_a_picture_claimed_whose_last_pieces_ran_over_into_the_next) {
    EventPlayer player;
    // With 19 pieces held, the first of three completes the picture and the other two go to the
    // fourth page. The finished third page must still be opened first.
    player.holdPuzzles(3, 19, 0, 0);
    auto next = endRound(player, {.daubs = 1, .puzzlePieces = 3});
    player.until("Puzzle piece found!");
    player.until("Continue", 6s);
    player.wait(500ms);
    player.tap("Continue");
    player.until([&] { return player.page() == 3; }, 5s);
    player.claim();
    player.until([&] { return player.page() == 4; }, 3s);
    EXPECT_TRUE(player.onPage("2/20"));
    player.closePuzzles();
    goOn(player, next);
    expectTheServersWord(player);

    player.holdPuzzles(4, 20, 1, 1); // completed earlier: it doesn't come again
    next = endRound(player, {.daubs = 1, .puzzlePieces = 2});
    goOn(player, next);
    // The fourth picture was already full, so both pieces count for the fifth.
    EXPECT_EQ(::player().getPuzzleStringCal(), "5,2,1,1");
}

TEST(GameReward, promises_nothing_for_friends_who_bring_nothing_more) {
    Player player;
    player.toLobby();
    ::player().setOtherInfo({{"invitesLeft", 0}});
    // Without any round behind it, the screen goes straight to the sharing. With no invitations
    // left it may ask to share, but not promise a prize.
    GameReward::create({});
    player.until("Share with your Friends");
    player.until("Continue");
    EXPECT_FALSE(player.sees("power-ups") || player.sees("& Win"));
}
