// Who plays with whom, how long people wait for a round, and when each is through with it.
#include "server/room.h"
#include "tests/server/gambler.h"

#include <gtest/gtest.h>

using namespace server;

namespace {
// A room without a server around it.
struct LoneRoom {
    explicit LoneRoom(Random& random) : random(random) {}
    void buy(const char* uid, int cards, bool beginner = false) {
        room.buy({.uid = uid, .cards = Round::dealCards(cards, 1, false, random), .beginner = beginner});
    }
    // Goes in steps of one second. Zero does nothing, and a negative number would not stop at
    // zero.
    void turn(int seconds) {
        while (seconds--) room.turn(1);
    }

    Random& random;
    std::vector<Record> pushes;
    std::vector<Seat> home; // who is through with the round
    // The handlers keep the address of this object, so a LoneRoom must stay where it was made.
    // What they write to stands above the room, as does the random source, because members are
    // made in the order of their declaration.
    Room room{1,
              false,
              random,
              {.push = [this](const std::string&, const Record& push) { pushes.push_back(push); },
               .starts = [](const Seat&) {},
               .over = [this](Round&, Seat& seat) { home.push_back(seat); }}};
};
} // namespace

TEST(Rooms, wait_no_longer_than_needed_once_everybody_has_cards) {
    Random random{5};
    LoneRoom table(random);
    Room& room = table.room;
    // Goes through the pushes from the first to the latest. One without a count leaves the number
    // as it was, so the last count told is what remains.
    const auto count = [&] { // as the players see it
        int seconds = 0;
        for (const auto& push : table.pushes) seconds = whole(push, "count", seconds);
        return seconds;
    };
    room.enter({"me"});
    room.enter({"friend"});
    table.buy("me", 1);
    table.turn(5);
    EXPECT_EQ(count(), 26);
    // Nobody is without cards after this, so the count drops from 26 to 10 instead of going on to
    // 25.
    table.buy("friend", 1);
    table.turn(1);
    EXPECT_EQ(count(), 10);
    table.turn(8);
    EXPECT_EQ(count(), 2);
    room.enter({"latecomer"}); // finds time to choose
    table.turn(1);
    EXPECT_EQ(count(), 15);
    // The time since the start: 5 + 1 + 8 + 1 turns have gone by.
    int seconds = 15;
    for (; !room.running(); ++seconds) {
        const Guest another{.uid = fmt::format("{}", seconds), .inviter = "me"};
        // A friend comes in every fifth second while the room is open, and could put off the start
        // each time. The round must still begin after about Room::patience seconds, so these
        // delays have a limit.
        if (seconds % 5 == 0 && room.open(another)) room.enter(another);
        table.turn(1);
    }
    EXPECT_NEAR(seconds, Room::patience, 5);
}

TEST(Rooms, let_who_plays_the_first_rounds_win) {
    // Of a hundred rounds with two cards, by somebody who takes his time.
    enum Guest { nobody, newcomer, regular };
    const auto wins = [](bool beginner, Guest guest = nobody) {
        Random random{11};
        int won = 0;
        for (int i = 0; i < 100; ++i) {
            LoneRoom table(random);
            Room& room = table.room;
            room.enter({"me"});
            table.buy("me", 2, beginner);
            if (guest) table.buy("guest", 1, guest == newcomer);
            room.startNow();
            table.turn(1);
            // Holds the ball counts of the last six seconds. The front is what had been called six
            // turns ago, and only that many balls get daubed: in the first six passes none. The
            // loop ends when the seat is gone, since seatOf then gives null.
            for (std::deque<size_t> seen(6, 0); auto* seat = room.seatOf("me"); table.turn(1)) {
                auto* round = room.running();
                for (int card = 0; card < 2; ++card) {
                    for (size_t ball = 0; ball < seen.front(); ++ball)
                        round->daub(*seat, {.card = card, .number = round->soFar()[ball]}, "");
                    if (seat->cards[static_cast<size_t>(card)].hasBingo()) round->claim(*seat, card);
                }
                seen.pop_front(), seen.push_back(round->soFar().size());
            }
            won += std::ranges::any_of(table.home, [](auto& seat) { return seat.uid == "me" && !seat.places.empty(); });
        }
        return won;
    };
    EXPECT_LT(wins(false), 75);
    EXPECT_LT(wins(false, newcomer), 75); // else a new guest at the same table would be worth something
    EXPECT_GT(wins(true), 90);
    EXPECT_GT(wins(true, regular), 90);
}

TEST(Rooms, send_everybody_home_soon_after_his_own_last_card) {
    Random random{5};
    LoneRoom table(random);
    Room& room = table.room;
    for (const char* uid : {"me", "friend"}) {
        room.enter({uid});
        table.buy(uid, 2);
    }
    room.startNow();
    table.turn(1);
    const auto home = [&] {
        std::string everybody;
        for (const auto& seat : table.home) everybody += seat.uid + " ";
        return everybody;
    };
    // Nothing is daubed in this test, so each call is a bad one. Five seconds pass before it tells
    // who is home, which is one too few: after a player's last card the list is still unchanged,
    // and the sixth second adds him.
    const auto claim = [&](const char* uid, int card) { // also a bad call takes it out
        room.running()->claim(*room.seatOf(uid), card);
        table.turn(5);
        return home();
    };
    EXPECT_EQ(claim("me", 0), "");
    EXPECT_EQ(claim("friend", 0), "");
    EXPECT_EQ(claim("me", 1), "");
    table.turn(1);
    EXPECT_EQ(home(), "me ");
    EXPECT_FALSE(room.open({})) << "the friend plays on";
    table.turn(10);
    EXPECT_EQ(claim("friend", 1), "me ");
    table.turn(1);
    EXPECT_EQ(home(), "me friend ");
    EXPECT_TRUE(room.empty());
}

TEST(Rooms, count_down_play_and_count_down_again) {
    Random random{5};
    LoneRoom table(random);
    // Binds the four members in the order of their declaration, so a new member or another order
    // in LoneRoom has to be followed here. It must be a reference: the handlers fill the lists of
    // the table itself, not those of a copy.
    auto& [_, pushes, home, room] = table;
    room.enter({"me"});
    table.buy("me", 1);
    double silence = 0;
    int balls = 0, places = 0;
    for (double time = 0; time < 400 && home.empty(); time += 0.1) {
        const auto before = pushes.size();
        room.turn(0.1);
        silence = pushes.size() > before ? 0 : silence + 0.1;
        ASSERT_LT(silence, 15); // the game would think that the server is gone
        for (auto i = before; i < pushes.size(); ++i) {
            balls += pushes[i].contains("card");
            if (!pushes[i].contains("done")) continue;
            const auto& winner = pushes[i]["ranks"][0];
            // The places must come in order, 1, 2, 3, without a gap. The counter goes up with each
            // win and so holds the number of bingos at the end.
            EXPECT_EQ(winner["rank"], ++places);
            // The picture is looked up from the working directory, which must be the one that has
            // the build folder. A number 3 gives bot3.jpg; a text would bring its quotes along and
            // miss the file.
            EXPECT_TRUE(std::filesystem::exists("build/packs/storage/avatars/bot" + winner["otherInfo"]["b"].dump() + ".jpg"));
        }
    }
    EXPECT_EQ(pushes.front(), (Record{{"count", 10}}));
    EXPECT_EQ(home.size(), 1u);
    EXPECT_EQ(places, roundBingos); // the others are good enough to win them all
    EXPECT_GT(balls, 15);
    EXPECT_LT(balls, 75);
    EXPECT_TRUE(room.empty());
}

TEST(Rooms, take_thirty_people_the_last_of_them_friends_and_the_next_ones_wait_in_another) {
    LoneServer server;
    std::deque<Gambler> people;
    const auto come = [&](bool invited) {
        auto& guest = people.emplace_back(server, fmt::format("phone {}", people.size()));
        if (invited) guest.ask("giveDynamicReward", {{"hostId", people.front().uid}});
        guest.buy(1);
        return guest.room;
    };
    // Strangers come until one is sent elsewhere, and his room is the next one. The second
    // initializer uses the first, so their order matters.
    server::Room &full = *come(false), &next = *[&] {
        server::Room* room = &full;
        while (room == &full) room = come(false);
        return room;
    }();
    // 24 people were let in and the 25th was sent on. Six invited friends then fill the room up to
    // 30, and the seventh goes where the 25th is.
    EXPECT_EQ(people.size(), 25u);
    for (int i = 0; i < 6; ++i) EXPECT_EQ(come(true), &full);
    EXPECT_EQ(come(true), &next);
    people.front().buy(2); // who is in keeps his place
    server.pass(1);
    people.front().ask("getUTCtime");
    EXPECT_EQ(people.front().pushes.back(), (Record{{"playerSize", 30}}));
    for (auto* room : {&full, &next}) room->startNow();
    server.pass(1);
    EXPECT_EQ(full.running()->seats.size(), 30u);
    EXPECT_EQ(next.running()->seats.size(), server::Room::players);
}

TEST(Rooms, let_nobody_wait_out_the_round_of_others) {
    LoneServer server;
    Gambler anna(server, "one"), ben(server, "two"), cleo(server, "three");
    anna.buy(1);
    anna.start();
    ben.buy(1);
    cleo.ask("joinRoom", {{"cityId", 1}});
    EXPECT_NE(ben.room, anna.room);
    EXPECT_TRUE(ben.room->waits(cleo.uid)) << "who waits meets the others";
    // Cleo renews her wish in the last second, as she has no cards. When the round of this room
    // starts, she must no longer be among those who wait in it.
    while (!ben.room->running()) {
        server.pass(1);
        cleo.ask("getUTCtime");
        if (cleo.pushes.back() == Record{{"count", 1}}) cleo.ask("joinRoom", {{"cityId", 1}}); // as the game does without cards
    }
    EXPECT_FALSE(ben.room->waits(cleo.uid));
    cleo.buy(1);
    EXPECT_TRUE(cleo.room->hasCards(cleo.uid));

    Gambler dora(server, "four");
    dora.ask("joinRoom", {{"cityId", 1}});
    cleo.start(); // before her choice has arrived
    // The request comes after Cleo's round has begun. It must still be answered with cards, and
    // Dora must end up in a room whose round is yet to come.
    EXPECT_TRUE(dora.ask("getCard", {{"cityId", 1}, {"noOfCards", 1}}).contains("card"));
    EXPECT_FALSE(server->roomOf(dora.uid)->running());
}

TEST(Rooms, tell_friends_the_same_number_of_bingos) {
    LoneServer server;
    Gambler anna(server, "one"), newcomer(server, "two");
    anna.account().own()["rounds"] = 100;
    anna.buy(1), newcomer.buy(1);
    anna.start();
    auto& round = *anna.room->running();
    // Makes a bingo without playing for it: an extra card with its star called is enough for a
    // claim. The new card has the last index, so for a seat with one card it is 2 - 1 = 1.
    const auto wins = [&](server::Seat& seat) {
        seat.cards.emplace_back().starCalled = true;
        round.claim(seat, static_cast<int>(seat.cards.size()) - 1);
    };
    auto& rival = std::ranges::find_if(round.seats, [](auto& entry) { return entry.second.bot; })->second;
    while (round.left() > 1) wins(rival);
    round.seat(anna.uid)->cards[0].starCalled = true;
    EXPECT_TRUE(anna.claim()) << "the last one, but for the newcomer's first";
    newcomer.ask("getUTCtime");
    // Anna's bingo took the last one open to her, but one is still kept for the newcomer. Both are
    // told 1, not 0 to the one and 1 to the other.
    for (const auto* player : {&anna, &newcomer}) EXPECT_EQ(player->pushes.back()["left"], 1);
}

TEST(Rooms, have_fewer_bingos_left_by_those_that_are_won_alone) {
    for (const int people : {2, 6, 30}) {
        Random random{7};
        LoneRoom table(random);
        Room& room = table.room;
        for (int i = 0; i < people; ++i) {
            room.enter({fmt::format("{}", i)});
            table.buy(fmt::format("{}", i).c_str(), 4);
        }
        room.startNow();
        table.turn(1);
        for (; auto* round = room.running(); table.turn(1)) {
            const auto& balls = round->soFar();
            for (int i = 0; i < people; ++i) {
                auto* seat = round->seat(fmt::format("{}", i));
                // The product is read from the left, (i % 5) * 6, which gives 0, 6, 12, 18 or 24.
                // Player 7 gets 12 and joins in with the 13th ball.
                const size_t begins = i % 5 * 6; // some look elsewhere for a while
                if (!seat || balls.size() <= begins) continue;
                for (int card = 0; card < 4; ++card) {
                    for (const int ball : balls) round->daub(*seat, {.card = card, .number = ball}, "");
                    if (seat->cards[static_cast<size_t>(card)].hasBingo() && round->claim(*seat, card)) room.announceBingo();
                }
            }
            if (balls.size() == 8 && people > 2) room.leave("0");
        }
        int before = 0, most = 0;
        for (const auto& push : table.pushes) {
            const bool won = push.contains("done");
            const int left = whole(push, won ? "left" : "bingoLeft", before);
            // A win may lower the number by one and anything else by nothing: from 17, a win may
            // show 16, another push no less than 17. It may rise at any time.
            EXPECT_GE(left, before - won) << people << " people, " << push;
            most = std::max(most, before = left);
        }
        EXPECT_GE(most, people * 5 / 2) << "who begins late counts too";
    }
}

TEST(Rooms, make_nobody_wait_for_who_chooses_no_cards) {
    LoneServer server;
    Gambler idler(server, "one"), anna(server, "two"), ben(server, "three");
    idler.ask("joinRoom", {{"cityId", 1}});
    server.pass(20);
    const auto wait = [&](Gambler& player) {
        int seconds = 0;
        for (; !player.room->running(); ++seconds) {
            server.pass(1);
            // Nine seconds into the wait the idler joins again, still without cards. That must not
            // make the wait any longer.
            if (seconds == 8) idler.ask("joinRoom", {{"cityId", 1}});
        }
        return seconds;
    };
    anna.buy(1);
    EXPECT_EQ(server->roomOf(idler.uid), anna.room);
    EXPECT_LE(wait(anna), server::Room::lastCall + 1);
    ben.buy(1);
    EXPECT_LE(wait(ben), server::Room::lastCall + 1) << "he has come from the other room";
    EXPECT_NE(server->roomOf(idler.uid), ben.room);
}

TEST(Rooms, let_friends_in_who_press_play_together_again_and_again) {
    LoneServer server;
    Gambler anna(server, "one"), ben(server, "two");
    const auto come = [&](Gambler& player) {
        player.ask("joinRoom", {{"cityId", 1}});
        return server->roomOf(player.uid);
    };
    for (int time = 0; time < 7; ++time) {
        // No invitation is sent in this test. Coming together seven times, twelve seconds apart,
        // is all that ties the two, and it is what lets Ben into the room at the end when a
        // stranger is sent elsewhere.
        anna.buy(1), server.pass(12);
        ben.buy(1), server.pass(45);
        for (auto* player : {&anna, &ben}) player->ask("leaveRoom");
        server.pass(20);
    }
    Gambler cleo(server, "three"), stranger(server, "four");
    cleo.buy(1);
    server.pass(9);
    auto* room = come(anna);
    EXPECT_EQ(room, cleo.room);
    server.pass(12);
    EXPECT_NE(come(stranger), room) << "the others have waited long enough";
    EXPECT_EQ(come(ben), room);
}

TEST(Rooms, are_gentle_with_newcomers_and_with_who_has_long_won_nothing) {
    LoneServer server;
    Gambler anna(server, "phone");
    std::string gentle;
    for (int round = 1; round <= 7; ++round) {
        anna.buy(1);
        anna.start();
        auto& seat = *anna.room->seatOf(anna.uid);
        gentle += seat.beginner ? '+' : '-';
        if (round == 6) seat.cards[0].starCalled = true, anna.room->running()->claim(seat, 0);
        anna.finish();
    }
    // Rounds 1 to 3 are gentle as the first ones. The fourth isn't, the next two are because
    // nothing has been won, and the bingo in round 6 makes the seventh an ordinary one.
    EXPECT_EQ(gentle, "+++-++-");

    anna.account().own()["dry"] = 9;
    anna.enterTournament();
    anna.start();
    EXPECT_FALSE(anna.room->seatOf(anna.uid)->beginner) << "there a row of rounds lost on purpose would pay";
}
