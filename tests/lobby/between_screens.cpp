// What a player sees between two screens, frame by frame.
#include "engine/inside.h"
#include "tests/results/ended_round.h"
#include "tests/round/at_the_room.h"
#include "tests/support/onlooker.h"

#include <SDL.h>
#include <gtest/gtest.h>

namespace {
// The colours of the last picture, some of its pixels.
struct Eyes {
    // Row by row from the top, replaced by each look; empty before the first one.
    std::vector<Color> pixels;
    // It only grows, so a test sets it to 0 right before the passage it judges.
    float jump = 0; // the largest from one frame to the next
    void follow() {
        // A copy, because look() clears the pixels. On the first frame it is empty, the sum stays
        // 0 and no jump is counted.
        const auto before = pixels;
        look();
        jump = std::max(jump, differenceFrom(before));
    }
    // Needs a running engine, which is why the tests call it from the onlooker's frames.
    void look() {
        const auto picture = Engine::Inside::current()->window.read();
        pixels.clear();
        for (int y = 10; y < picture->h; y += 20)
            for (int x = 10; x < picture->w; x += 20) {
                // Rows are pitch bytes apart, which may be more than three times the width; three
                // bytes make one pixel.
                const auto* pixel = static_cast<const uint8_t*>(picture->pixels) + y * picture->pitch + x * 3;
                pixels.push_back({pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f});
            }
    }
    // Both pictures must have the same size, as the loop runs over the older one. A change of all
    // pixels from black to white gives 3 per pixel, divided by 3 that is 1; if a tenth of them
    // change so, it is 0.1.
    float differenceFrom(const std::vector<Color>& before) const { // 0 to 1, of all pixels
        float sum = 0;
        for (size_t i = 0; i < before.size(); ++i)
            sum +=
                std::abs(pixels[i].r - before[i].r) + std::abs(pixels[i].g - before[i].g) + std::abs(pixels[i].b - before[i].b);
        return sum / 3 / std::size(pixels);
    }
    // Needs at least one pixel. Something small between the sampled points goes unseen.
    bool blank() const { return std::ranges::count(pixels, pixels[0]) == std::ssize(pixels); }
    // Where neither the lobby's bar nor a window stands, the city is green down to the screen's edge.
    bool bareLobby() const {
        // The last 32 samples are exactly the lowest row when the picture is 631 to 650 pixels
        // wide, with x running from 10 to 630. Another shrink or window size calls for another
        // number here.
        const auto lowest = std::span(pixels).last(32);
        // At least 25 of the 32 have to be green, so a few other things at the edge don't hide a
        // bare lobby.
        return std::ranges::count_if(lowest, [](Color c) { return c.g > c.r + 0.1f && c.g > c.b + 0.1f; }) > 24;
    }
};
} // namespace

TEST(BetweenScreens, one_stays_until_the_next_one_stands) {
    Eyes eyes;
    int blanks = 0, bare = 0;
    // Set up before the player, so the frames of the loading picture are watched as well.
    Onlooker onlooker({.shrink = 3, .onFrame = [&](double) {
                           eyes.look();
                           blanks += eyes.blank();
                           bare += eyes.bareLobby();
                       }});
    Player player;
    player.toLobby();
    player.wait(5s);
    EXPECT_EQ(blanks, 0) << "from the loading picture to the lobby";
    player.tap("PLAY");
    player.until("Joining room");
    // The words may stand before the change is complete; its last frames are to be counted too.
    player.wait(200ms);
    EXPECT_EQ(bare, 0) << "from PLAY to the cards";
}

TEST(BetweenScreens, the_lobby_keeps_its_bar_while_it_turns_to_the_city_of_the_round) {
    Eyes eyes;
    // Never reset, so a single bare frame fails the test, be it while loading, among the cities or
    // after PLAY.
    int bare = 0;
    Onlooker onlooker({.shrink = 3, .onFrame = [&](double) {
                           eyes.look();
                           bare += eyes.bareLobby();
                       }});
    Player player;
    player.toLobby();
    player.wait(5s);
    player.tap("CITIES");
    player.wait(1s);
    player.tap("Miami"); // which is locked
    player.wait(7s);
    player.tap("PLAY");
    player.until("Joining room");
    EXPECT_EQ(bare, 0);
}

TEST(BetweenScreens, a_round_its_results_and_the_next_cards_come_gently) {
    Eyes eyes;
    Onlooker onlooker({.shrink = 3, .onFrame = [&](double) { eyes.follow(); }});
    AtTheRoom player;
    auto& room = player.server().cityRoom(1);
    player.wait(5s);
    // Forgets the jumps of loading and entering the lobby, which are not judged here.
    eyes.jump = 0;
    player.enter();
    // 0.08 lets one frame change all colours by 8 percent of their range, or 8 percent of the
    // pixels from black to white. A hard cut between unlike pictures goes beyond that, a fade
    // spreads it over many frames.
    EXPECT_LT(eyes.jump, 0.08) << "from PLAY to the cards";
    player.tap(art::cardSelection["1card"]);
    // The server must have dealt the cards before startNow(), or the round could begin ahead of
    // them.
    player.until([&] { return room.hasCards(::player().getLocalID()); });
    player.wait(3s);
    eyes.jump = 0;
    room.startNow();
    player.until("Ready!");
    EXPECT_LT(eyes.jump, 0.08) << "from the waiting room to the round";
    player.server().push(::player().getLocalID(), {{"start", true}, {"reward", {{"coins", 50}}}});
    player.until("Round Over");
    // Reset once the announcement stands, so its own arrival is not measured.
    eyes.jump = 0;
    player.until("Rewards From");
    EXPECT_LT(eyes.jump, 0.08) << "from the round to its results";
    player.until([&] { return player.sees(art::game["checkmark"]); }, 30s);
    // Lets the checkmark come to rest, so that its movement doesn't count for the change that
    // follows.
    player.wait(500ms);
    eyes.jump = 0;
    player.tap("Continue");
    player.until("Joining room");
    player.wait(500ms);
    EXPECT_LT(eyes.jump, 0.1) << "from the results to the next cards";
}

TEST(BetweenScreens, the_results_give_way_gently_to_a_new_level) {
    Eyes eyes;
    Onlooker onlooker({.shrink = 3, .onFrame = [&](double) { eyes.follow(); }});
    Player player;
    player.toLobby();
    // The 40 daubs have to be enough for a new level, or the wait for its words below would fail.
    endRound(player, {.daubs = 40});
    player.until([&] { return player.sees(art::game["checkmark"]); });
    player.wait(500ms);
    eyes.jump = 0;
    player.tap("Continue");
    player.until("Level up!");
    player.wait(500ms);
    EXPECT_LT(eyes.jump, 0.15);
}

TEST(BetweenScreens, the_game_loads_anew_gently_while_the_player_waits_for_a_round) {
    Eyes eyes;
    Onlooker onlooker({.shrink = 3, .onFrame = [&](double) { eyes.follow(); }});
    AtTheRoom player;
    player.wait(5s);
    player.enter();
    player.tap(art::cardSelection["1card"]);
    player.wait(3s);
    eyes.jump = 0;
    config.ui.loadingScene(true);
    // Judges the way out of the waiting room, not the whole loading.
    player.wait(500ms);
    EXPECT_LT(eyes.jump, 0.15);
}
