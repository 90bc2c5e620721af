// A round as the player plays it, with taps only.
#include "game/connection/connection.h"
#include "game/kit/texture_manager.h"
#include "tests/round/seat.h"
#include "tests/round/tournament_cards.h"
#include "tests/support/thread_time.h"

#include <gtest/gtest.h>

namespace {
// Numbers that Daub Alert points at.
int litCells(Group& group) {
    constexpr float corner = 17; // only their light has it
    int lit = 0;
    for (size_t i = 0; i < group.count(); ++i) {
        // A hidden group is passed over with all that is in it, so lights on it don't count.
        if (!group.child(i)->visible) continue;
        // The comparison gives 0 or 1, which is added to the count.
        if (const auto shape = group.child(i).as<Shape>()) lit += shape->corner == corner;
        if (const auto inner = group.child(i).as<Group>()) lit += litCells(*inner);
    }
    return lit;
}
// Of the icons beside the cards.
std::set<std::string> litBoosts(Group& group = stage()) {
    std::set<std::string> lit;
    for (size_t i = 0; i < group.count(); ++i) {
        const auto icon = group.child(i).as<Image>();
        // Icons at rest are paler, so full alpha is part of the test. The picture is recognised by
        // its area in the texture.
        for (const char* name : {"2xxpicon", "doubalert", "autodoubicon", "autobingoicon"})
            if (icon && icon->alpha == 1 && icon->frame.area == art::game[name].area) lit.insert(name);
        // Merging into a set keeps one entry per name, however many cards show the icon.
        if (const auto inner = group.child(i).as<Group>()) lit.merge(litBoosts(*inner));
    }
    return lit;
}
} // namespace

TEST(Playing, one_card_by_hand_to_a_bingo) {
    Seat player;
    ::player().setAutoPowerUp(false); // power-ups would cover numbers too
    for (const int number : player.column(0)) {
        player.call({number});
        // The call by itself covers nothing; with the automatic power-ups off, the tap must do it.
        EXPECT_FALSE(player.covered(number));
        player.daub(number);
        EXPECT_TRUE(player.covered(number)); // before the server has answered
    }
    player.until([&] { return player.card().hasBingo(); });
    player.tap(art::game["Bingo_on"]);
    // The place is given on the server, so this shows that the claim has arrived and was accepted.
    player.until([&] { return player.seat().places.size() == 1; });
    player.until([&] { return !player.sees(art::game["Bingo_on"]); });
    player.until(player.uid()); // among the winners
    // Neither the tap nor the wait for the answer may send a second claim.
    EXPECT_EQ(std::count(player.server().log.begin(), player.server().log.end(), "checkBingo"), 1);
}

TEST(Playing, a_bingo_whose_answer_is_lost_is_claimed_again) {
    Seat player(SeatOptions{.cards = 2}); // the other one plays on
    player.daubColumn();
    // The answer to the first claim gets lost, so the client hears nothing and must ask again by
    // itself.
    player.server().mishap("checkBingo", {server::Mishap::drop});
    // With five numbers to a column, index 14 is column 14 / 5 = 2 and row 14 % 5 = 4: the lowest
    // number of the middle column. The first card's button lies below it. Looking for the button's
    // picture would find the second card, which is in front.
    constexpr size_t underTheMiddle = 14;
    player.tap(player.cell(player.card().numbers[underTheMiddle])->bounds().middle() + Point{0, 125}); // BINGO
    player.until([&] { return player.asked("checkBingo") == 2; }, 12s);
    player.wait(300ms);
    EXPECT_FALSE(player.sees("Bad call!"));
    // Two claims for one bingo must still give one place.
    EXPECT_EQ(player.seat().places.size(), 1u);
}

TEST(Playing, no_bingo_is_called_bad_because_others_were_quicker) {
    Seat player;
    player.daubColumn();
    player.wait(300ms);
    // The column is complete, but the server says no, as it does when the last bingo has gone to
    // others. The client knows its card is good and must not blame the player.
    player.server().mishap("checkBingo", {.kind = server::Mishap::refuse, .refusal = {{"bingo", false}}});
    player.tap(art::game["Bingo_on"]);
    player.wait(1s);
    // The buttons go as well, so the lost bingo can't be claimed again and again.
    EXPECT_FALSE(player.sees("Bad call!") || player.sees(art::game["Bingo_on"]) || player.sees(art::game["Bingo_off"]));
}

TEST(Playing, a_bad_call_takes_the_card_out) {
    Seat player(SeatOptions{.cards = 2});
    const int number = player.column(0)[0];
    player.tap(art::game["Bingo_on"]); // nothing was called yet: the buttons rest
    player.wait(1s);
    EXPECT_FALSE(player.sees("Bad call!"));
    player.call({number});
    player.tap(art::game["Bingo_on"]); // of the second card, which is in front
    player.until("Bad call!");
    EXPECT_TRUE(player.card(1).claimed);
    EXPECT_FALSE(player.card(0).claimed);
    // Taken from the second card, which is out by now. It is called properly, so a refusal to
    // cover it can only come from the bad call.
    const int other = player.column(1, 1)[0];
    player.call({other});
    player.daub(other, 1);
    player.wait(1s);
    EXPECT_FALSE(player.covered(other, 1));
    // The first card is untouched by the bad call and takes its daub as before.
    player.daub(number);
    EXPECT_TRUE(player.covered(number));
}

TEST(Playing, a_number_that_was_not_called_is_only_marked) {
    Seat player;
    player.call({player.column(4)[0]});
    const int number = player.column(1)[2];
    // Counts the daubs sent to the server. A mark stays on the phone, so the count must remain 0
    // until the number is both called and tapped.
    const auto asked = [&] { return std::count(player.server().log.begin(), player.server().log.end(), "activate"); };
    const auto likeADaub = [&] { return player.cell(number)->style().color.r > 0.5f; }; // white digits on a strong colour
    player.daub(number);
    EXPECT_TRUE(player.covered(number));
    EXPECT_FALSE(likeADaub());
    // A second tap takes the mark away again, which a real daub would not allow.
    player.daub(number);
    EXPECT_FALSE(player.covered(number));
    // Marked once more and then called: the call does not turn the mark into a daub. It needs one
    // more tap, and that one is sent.
    player.daub(number);
    player.call({number});
    player.wait(1s);
    EXPECT_FALSE(likeADaub());
    EXPECT_EQ(asked(), 0);
    player.daub(number);
    player.until([&] { return player.marked(number); });
    EXPECT_EQ(asked(), 1);
    EXPECT_TRUE(likeADaub());
}

TEST(Playing, the_automatic_daub_takes_what_was_marked_ahead) {
    Seat player;
    ::player().getActiveBoostTime()["auto_daub"] = (::player().getUTCTime() + 3600) * 1000;
    const auto numbers = player.column(0);
    // Marked before its ball comes. If the automatic daub took the mark for a finished daub, the
    // server would know four of the five numbers and there would be no bingo.
    player.daub(numbers[1]);
    for (const int number : numbers) player.call({number});
    player.until([&] { return player.card().hasBingo(); }, 5s);
}

TEST(Playing, a_refused_daub_is_taken_back) {
    Seat player;
    const int number = player.column(3)[1];
    // The client covers the number at once and hears of the refusal later, so it has to uncover it
    // again.
    player.server().mishap("activate", {.kind = server::Mishap::refuse, .refusal = {{"pickSuccess", false}}});
    player.call({number});
    player.daub(number);
    player.until([&] { return !player.covered(number); });
    EXPECT_FALSE(player.marked(number));
    player.daub(number); // only a mark now
    EXPECT_TRUE(player.covered(number));
    player.wait(1s);
    // The server never accepted this number, and covering it a second time on the phone must not
    // change that.
    EXPECT_FALSE(player.marked(number));
}

TEST(Playing, eight_cards_play_by_themselves_on_all_pages_but_the_first) {
    Seat player(SeatOptions{.cards = 8});
    ::player().setAutoPowerUp(false); // power-ups would win other cards too
    // Card 5 is on the third page: with two cards to a page, cards 0 and 1 are the first, 2 and 3
    // the second, 4 and 5 the third.
    std::vector<int> numbers = player.column(0, 5);
    for (const int number : numbers) player.call({number});
    player.until([&] { return player.card(5).claimed; }); // daubed and claimed without a touch
    EXPECT_EQ(player.seat().places.size(), 1u);
    EXPECT_FALSE(player.sees(art::game["Bingo_on"]));

    // A number of card 2, the first card on the second page. Its place is computed anew at each
    // call because the pages move.
    const auto middle = [&] { return player.cell(player.column(2, 2)[0], 2)->bounds().middle(); };
    EXPECT_FALSE(player.inSight(middle())) << "the second page lies below";
    // The four taps lead to pages 2, 3, 4 and back to the first, so the card is in sight after the
    // first tap and not after the others.
    for (int page = 2; page <= 5; ++page) {
        player.tap(art::game["arrow_down"]);
        player.wait(500ms);
        EXPECT_EQ(player.inSight(middle()), page == 2);
    }
    player.tap(art::game["arrow_up"]); // from the first page to the last
    player.wait(500ms);
    EXPECT_TRUE(player.inSight(player.cell(player.column(2, 7)[0], 7)->bounds().middle()));
    // Going down from the last page leads to the first again.
    player.tap(player.where(art::game["over_frame"]).middle() + Point{0, 10}); // the drum's lower half does as its arrow does
    player.wait(500ms);
    EXPECT_TRUE(player.inSight(player.cell(player.column(2)[0])->bounds().middle()));
}

TEST(Playing, four_cards_change_their_page_with_a_tap_or_a_swipe) {
    Seat player(SeatOptions{.cards = 4});
    player.wait(4s);
    // Waits for the page to come to rest, then tells whether the second one shows. The page number
    // and the arrow are checked along with it, as they must agree with the cards in sight.
    const auto secondPage = [&] {
        player.wait(500ms);
        const bool shows = player.inSight(player.cell(player.column(2, 3)[0], 3)->bounds().middle());
        EXPECT_EQ(player.sees(art::game["pagenumber3-4"]), shows);
        EXPECT_EQ(player.sees(art::game["card_arrow"]), !shows);
        return shows;
    };
    // A positive way moves the finger down and leads back to the first page; a negative one moves
    // it up and leads to the second.
    const auto swipe = [&](float way) {
        const Point between = screen().middle() + Point{0, 100}; // the two cards
        player.engine->press(between);
        player.wait(50ms);
        player.engine->moveFinger(between + Point{0, way});
        player.wait(50ms);
        player.engine->lift();
    };
    EXPECT_FALSE(secondPage());
    player.tap(art::game["pagenumber1-2"]);
    EXPECT_TRUE(secondPage());
    // 80 is too short a way to change the page, while 150 is enough. The cards have to return to
    // where they were.
    swipe(80);
    EXPECT_TRUE(secondPage());
    swipe(150);
    EXPECT_FALSE(secondPage());
    // The way up works like the tap, and the swipe after it shows that the pages still follow the
    // finger.
    swipe(-150);
    EXPECT_TRUE(secondPage());
    swipe(150);
    EXPECT_FALSE(secondPage());
    player.tap(art::game["card_arrow"]);
    EXPECT_TRUE(secondPage());
}

TEST(Playing, a_round_that_runs_begins_with_all_that_was_called) {
    Seat player(SeatOptions{.late = true});
    const auto balls = player.round()->soFar();
    // With fewer balls the test would say little about catching up.
    ASSERT_GE(balls.size(), 3u);
    // The balls called before the player came must all be shown, not just the latest one.
    for (const int ball : balls) player.until([&] { return player.ballShows(ball); });
    const int number = player.column(2)[0];
    // After catching up, the round must go on as usual: a new call can be daubed and the server
    // accepts it.
    player.call({number});
    player.daub(number);
    player.until([&] { return player.marked(number); });
}

TEST(Playing, balls_that_are_called_while_the_screen_is_built_are_not_lost) {
    Seat player(SeatOptions{.begun = [](Seat& player) {
        // Puts the fourth column next in line, so the five balls called below are its numbers and
        // are enough for a bingo.
        player.round()->callNext(player.column(3));
        for (int ball = 0; ball < 5; ++ball)
            player.server().push(player.uid(),
                                 {{"card", {{"number", player.round()->callBall()}, {"type", "g"}}}, {"bingoLeft", 10}});
    }});
    // Each ball must turn up once the screen stands and must count as called; otherwise the tap
    // would leave a mere mark and no bingo would follow.
    for (const int number : player.column(3)) {
        player.until([&] { return player.ballShows(number); });
        player.daub(number);
    }
    player.until([&] { return player.card().hasBingo(); });
}

TEST(Playing, goes_on_when_the_server_counts_more_bingos_than_a_round_can_have) {
    Seat player;
    player.wait(4s);
    const auto tell = [&](const Record& push) { player.server().push(player.uid(), push); };
    // Measures the work of the thread, not the time that passes while waiting.
    const double time = threadTimeOf([&] {
        // The count leaps to 100,000 and then falls to 80. The bar must arrive at 80 without
        // working its way through all the numbers between.
        tell({{"done", true}, {"left", 100'000}});
        tell({{"card", {{"number", player.round()->callBall()}, {"type", "g"}}}, {"bingoLeft", 80}});
        player.until([&] { return !player.all("80").empty(); });
    });
    EXPECT_LT(time, 5000);
}

TEST(Playing, boosts_daub_and_claim_but_not_in_tournaments) {
    const auto boosted = [](server::Account&) {
        auto& times = ::player().getActiveBoostTime();
        // The times are in milliseconds, hence the factor 1000, and lie a day after the engine's
        // morning, so no boost runs out during the test.
        for (const auto boost : rules::boosts) times[std::string(boost)] = (QuietEngine::morning + 86400) * 1000;
    };
    {
        // Has a block of its own, so that this player is gone before the one for the tournament is
        // made.
        Seat player(SeatOptions{.prepare = boosted});
        EXPECT_EQ(litBoosts(), (std::set<std::string>{"2xxpicon", "doubalert", "autodoubicon", "autobingoicon"}));
        // The numbers are called and nothing is tapped: both the daubs and the claim must come
        // from the boosts.
        for (const int number : player.column(0)) player.call({number});
        player.until([&] { return player.seat().places.size() == 1; });
    }
    TournamentCards player(boosted);
    player.tap(art::dailyTour["dt_1card"]);
    player.until("Ready!");
    // All four boosts are running, but the two that act for the player stay dark here.
    EXPECT_EQ(litBoosts(), (std::set<std::string>{"2xxpicon", "doubalert"}));
    auto& round = *player.server().tournamentRoom().running();
    const auto& card = round.seat(::player().getLocalID())->cards[0];
    round.callNext({card.numbers.begin(), card.numbers.begin() + 5});
    // Six balls leave room for the five chosen ones and one besides, so the whole column has been
    // called and a working automatic daub would have marked it.
    player.until([&] { return round.soFar().size() == 6; });
    EXPECT_EQ(std::count(card.marked.begin(), card.marked.end(), true), 1); // the free centre
    // The five called numbers are still open on the card, so the alert has to light at least these
    // five.
    player.until([] { return litCells(stage()) >= 5; }, 10s);               // the alert was paid for
}

TEST(Playing, a_boost_or_membership_that_ends_in_a_round_helps_to_its_end) {
    const auto at = [](double seconds) { return (::player().getUTCTime() + seconds) * 1000; };
    // Two ways to lose the help. For the boost the stored time is an hour lower than the given
    // one: 3600 stores the present moment and 0 stores an hour ago, which no longer counts as
    // active.
    const std::function<void(double)> endings[]{
        [&](double seconds) { ::player().setVIP(true, at(seconds)); },
        [&](double seconds) { ::player().getActiveBoostTime()["auto_bingo"] = at(seconds - 3600); }};
    for (const auto& endsIn : endings) {
        Seat player(SeatOptions{.prepare = [&](server::Account&) { endsIn(3600); }});
        // The round has begun with the help in force, and now it runs out.
        endsIn(0);
        // Makes sure that the help is really over by the clock. The claim below can then only come
        // from what the round took along at its start.
        ASSERT_FALSE(::player().getBoosterActive(rules::autoBingo));
        player.daubColumn();
        player.until([&] { return player.seat().places.size() == 1; });
    }
}

TEST(Playing, a_boost_that_comes_in_a_round_shows_and_helps_at_once) {
    Seat player;
    ASSERT_TRUE(litBoosts().empty());
    // The boost is got over the connection while the round is on the screen, so the round must
    // notice a change it did not start with.
    connection().requestGoods("connector.entryHandler.freePurchase", {{"purchaseName", "auto_bingo"}});
    player.until([] { return litBoosts() == std::set<std::string>{"autobingoicon"}; }, 2s);
    // The column is daubed by hand, but BINGO is not tapped; the new boost has to make the claim.
    player.daubColumn();
    player.until([&] { return player.seat().places.size() == 1; });
}

TEST(Patterns, close_with_a_touch) {
    Seat player;
    player.wait(3s);
    player.tap(art::game["avatar_icon"]);
    EXPECT_TRUE(player.sees("Possible Bingo Patterns"));
    // A touch in the middle of the screen is enough, with no button to look for.
    player.tap(screen().middle());
    EXPECT_FALSE(player.sees("Possible Bingo Patterns"));
}
