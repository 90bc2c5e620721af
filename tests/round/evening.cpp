// An evening with the game: from the lobby into the rounds and back, with taps only. After every round the player holds what
// the server holds.
#include "game/kit/texture_manager.h"
#include "game/state/player.h"
#include "tests/support/player.h"

#include <gtest/gtest.h>

namespace {
// Moves the game by taps, as a player would, and uses the server for what a tap cannot do:
// starting the round, choosing the next balls and changing the pace. After each round the two
// sides can then be compared.
struct Evening : Player {
    Evening() { toLobby(); }

    server::Room& room() { return server().cityRoom(::player().getActiveCity()); }
    bool choosing() const { return sees(art::cardSelection["1card"]); }

    // Taps whatever leads on: the reward screen, its popups, and PLAY in the lobby.
    void toTheCards() {
        until(
            [this] {
                // Asked first, so that nothing more is tapped once the cards can be chosen.
                if (choosing()) return true;
                if (sees(art::game["fastforword_off"])) tap(art::game["fastforword_off"]);
                if (sees("WINTER SPECIAL")) sees("Go Play") ? tap("Go Play") : tap(art::puzzle_event["puzzlebackup"]);
                // The order matters: the first word in sight is tapped and the rest wait for the
                // next poll, since the tap may change the screen. Popups are closed before PLAY is
                // tried. A match at the place of "Collection Completed" is passed over, because
                // that is a title and "Collect" is part of it.
                for (const char* way :
                     {"CLOSE", "Stay & Complete", "LATER", "NO", "Collect", "COLLECT", "Continue", "Back to cities", "PLAY"})
                    if (sees(way) && where(way) != where("Collection Completed") && !room().running()) {
                        tap(way);
                        break;
                    }
                return false;
            },
            600s);
        wait(1s);
    }

    void daub(int number) {
        // The same number can stand on several cards, and each of them is tapped.
        for (const auto& text : all(std::to_string(number)))
            if (text->size() == 70) tap(text->bounds().middle()); // the card's numbers; those of the balls are smaller
    }

    void playRound(int cards) {
        tap(art::cardSelection[std::to_string(cards) + "card"]);
        // Starting earlier would leave the player out, as the round takes those who hold cards by
        // then.
        until([this] { return room().hasCards(::player().getLocalID()); });
        wait(1s);
        room().startNow();
        until([this] { return room().running() && sees(art::game["Bingo_on"]); });
        wait(6s); // "Ready!", "Go!"
        auto& round = *room().running();
        auto& card = round.seat(::player().getLocalID())->cards[0];
        // Numbers are stored column by column, so the first five are one whole column and enough
        // for a bingo.
        std::vector<int> column(card.numbers.begin(), card.numbers.begin() + 5);
        round.callNext(column);
        for (const int number : column) {
            // Waits for the server's call and then a second more, so that the ball has reached the
            // screen before the tap. A tap before that would only mark the number.
            until([&] { return round.called(number); });
            wait(1s);
            daub(number);
        }
        // Whether the round still runs is asked first, since the card belongs to the round and has
        // nothing to say after it.
        until([&] { return !room().running() || card.hasBingo(); }, 30s);
        if (room().running() && sees(art::game["Bingo_on"])) tap(art::game["Bingo_on"]); // an instant win claims by itself
        wait(1s);
        server().pace = 12; // the others play the rest of it
        until([this] { return !room().running(); }, 600s);
        // Back to the usual pace, or the next round would race past the taps.
        server().pace = 1;
    }

    void expectTheServersWord() {
        auto& held = ::player().getProfileData();
        for (const char* field : {"credits", "coins", "power_ups", "level", "experience", "minXp", "maxXp", "collections"})
            EXPECT_EQ(held[field], account().profile()[field]) << field;
        EXPECT_EQ(::player().getUnLockedCities(), account().cities());
        for (const char* field : {"total_bingos", "cards_played"})
            EXPECT_EQ(::player().getStatsData()[field], account().stats()[field]) << field;
        const auto& week = account().own()["week"];
        // Without a bingo this week no rank is expected on the bar, so it is looked for from the
        // first one on.
        if (whole(week, "bingos") > 0) EXPECT_FALSE(all(fmt::format("#{}", whole(week, "rank"))).empty()) << "on the top bar";
        EXPECT_EQ(::player().getWeeklyBingo().value_or(0), whole(week, "bingos"));
    }
};
} // namespace

TEST(Evening, twenty_rounds_with_taps_only) {
    Evening player;
    player.toTheCards();
    // The four choices repeat: round 5 takes cards[1], which is 2 cards. Twenty rounds go through
    // them five times and play 40 cards.
    constexpr int cards[] = {1, 2, 4, 1};
    for (int round = 0; round < 20; ++round) {
        SCOPED_TRACE(round);
        player.playRound(cards[round % 4]);
        player.toTheCards();
        player.expectTheServersWord();
        // Stops after the first round that differs, because every later comparison would fail for
        // the same reason. The trace names the round.
        if (HasFailure()) return;
    }
    EXPECT_GT(player.account().level(), 3);
    EXPECT_GE(whole(player.account().stats(), "total_bingos"), 5);
}
