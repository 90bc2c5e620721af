// A round by ear.
#include "engine/audio.h"
#include "tests/round/seat.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {
// What sounds in each frame.
struct Ear {
    explicit Ear(const Audio& audio) : audio(audio) {}
    // Has to be called in every frame, as it sees only what plays at that moment. The flags
    // remember the frame before, so a sound that lasts many frames is counted once, when it
    // begins.
    void listen() {
        std::vector<std::string> words;
        bool rings = false;
        // Channels count from 1, and the last one is included.
        for (int channel = 1; channel <= Audio::CHANNELS; ++channel) {
            const Sound* sound = audio.playing(channel);
            if (!sound) continue;
            if (sound->file.string().find("voiceover") != std::string::npos) words.push_back(sound->file.stem());
            rings |= sound->file.stem() == "ingame_powerup_ready";
        }
        if (words.size() > 1) atOnce.insert(fmt::format("{}", fmt::join(words, " and ")));
        if (rings && !words.empty()) atOnce.insert("a chime and " + words[0]);
        chimes += rings && !std::exchange(rang, rings);
        // Needed on its own: when nothing rings, the exchange above is skipped and wouldn't clear
        // the flag.
        rang = rings;
        const bool cheers = !words.empty() && words[0].starts_with("bingo");
        bingos += cheers && !cheered;
        cheered = cheers;
        speaks = !words.empty();
        roundIsOver |= speaks && words[0].starts_with("roundover");
        (words.empty() ? besides : behind).insert(audio.musicVolume());
    }
    const Audio& audio;
    std::set<std::string> atOnce;
    // Sets are ordered, so the first entry is the quietest moment and the last the loudest.
    std::set<float> behind, besides; // the music's volumes while the caller speaks, and while he doesn't
    int chimes = 0, bingos = 0;
    bool rang = false, cheered = false, speaks = false, roundIsOver = false;
};

// Balls with which two of the cards that play by themselves win at once.
std::vector<int> commonBingo(Seat& player, int one, int other) {
    for (int letter = 0; letter < 5; ++letter) {
        auto numbers = player.column(letter, one);
        const auto more = player.column(letter, other);
        const auto last = std::find_first_of(numbers.begin(), numbers.end(), more.begin(), more.end());
        if (last == numbers.end()) continue;
        // Copied before the insertion, which may move the vector's contents and leave the iterator
        // dangling.
        const int ball = *last;
        numbers.insert(numbers.end(), more.begin(), more.end());
        std::sort(numbers.begin(), numbers.end());
        numbers.erase(std::unique(numbers.begin(), numbers.end()), numbers.end());
        std::erase(numbers, ball);
        // The shared ball comes last, so it completes both columns at once. From 1 4 7 9 12 and 2
        // 4 8 11 15 the order is 1 2 7 8 9 11 12 15 and then 4, with no ball called twice.
        numbers.push_back(ball);
        return numbers;
    }
    throw Lost("two cards without a common number");
}
} // namespace

TEST(Caller, is_understood_with_eight_cards) {
    Seat player(SeatOptions{.cards = 8, .powerUp = 5}); // which daubs nothing
    player.wait(5s);
    Ear ear(*player.engine->audio);
    const auto balls = commonBingo(player, 4, 5);
    player.round()->callNext(balls);
    // The comma listens first and then asks, in each frame. It stops at the last ball but one,
    // when neither card can have won.
    player.until([&] { return ear.listen(), player.round()->called(balls[balls.size() - 2]); });
    const auto claimed = [&] { return player.card(4).claimed + player.card(5).claimed; };
    EXPECT_EQ(claimed(), 0);
    const int before = ear.bingos;
    const auto end = player.engine->clock.now() + 6s;
    player.until([&] { return ear.listen(), player.engine->clock.now() > end; });
    EXPECT_EQ(claimed(), 2);
    EXPECT_EQ(ear.bingos, before + 1);
    EXPECT_THAT(ear.atOnce, testing::IsEmpty());
    EXPECT_GT(ear.chimes, 0);
    // The music must have sunk to 0.15 at some moment behind the caller, and never have been
    // louder than 0.3 without him.
    EXPECT_FLOAT_EQ(*ear.behind.begin(), 0.15);
    EXPECT_FLOAT_EQ(*ear.besides.rbegin(), 0.3);
}

TEST(Caller, speaks_alone_to_who_comes_late_and_at_the_end) {
    Seat player(SeatOptions{.late = true, .soFar = 12});
    Ear ear(*player.engine->audio);
    const auto listenFor = [&](Millis time) {
        const auto end = player.engine->clock.now() + time;
        player.until([&] { return ear.listen(), player.engine->clock.now() > end; });
    };
    listenFor(20s);
    player.round()->callNext({player.column(0)[0]});
    player.until([&] { return ear.listen(), ear.speaks; });
    // Cut off while he is speaking, so the closing words have to replace the line and not join it.
    player.server().crashRound(player.uid());
    listenFor(4s);
    EXPECT_THAT(ear.atOnce, testing::IsEmpty());
    EXPECT_TRUE(ear.roundIsOver);
}

TEST(Caller, speaks_alone_when_a_stalled_line_comes_back) {
    Seat player(SeatOptions{.cards = 8, .powerUp = 5, .player = {.weakLine = true}});
    player.wait(5s);
    Ear ear(*player.engine->audio);
    player.round()->callNext(commonBingo(player, 4, 5));
    player.stall(true);
    // The server calls faster while nothing gets through, so the balls arrive in a heap when the
    // line is back.
    player.server().pace = 10;
    player.wait(3s);
    player.server().pace = 1;
    player.stall(false);
    const auto end = player.engine->clock.now() + 20s;
    player.until([&] { return ear.listen(), player.engine->clock.now() > end; });
    // Holds for an empty set too; two voices at once would still fail it.
    EXPECT_THAT(ear.atOnce, testing::Each(testing::StartsWith("a chime"))) << "which may ring into such a rush";
}
