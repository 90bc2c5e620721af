// What pictures hold, on the card and on their way there, while a player goes through every room.
#include "engine/inside/sheet_texture.h"
#include "game/daily/daily_challenge_ui.h"
#include "game/events/halloween_game_ui.h"
#include "game/events/puzzle_scroll.h"
#include "game/lobby/main_menu_scene.h"
#include "game/profile/profile_tab.h"
#include "game/quests/quest_popup.h"
#include "game/store/converter.h"
#include "game/store/shop_ui.h"
#include "game/store/vip.h"
#include "tests/city/builder.h"
#include "tests/support/onlooker.h"

#include <gtest/gtest.h>

namespace {
// Decimal megabytes: 256 * MB is 256,000,000 bytes, stricter than 2^28, which is 268,435,456.
constexpr int64_t MB = 1'000'000;

// The members are initialised in the order they are declared, and the constructor's body runs
// last. So others is counted before the player exists, the onlooker is watching before the player
// starts, and lobby is measured once the start has come to rest.
class PictureMemory : public testing::Test {
protected:
    PictureMemory() { lobby = atRest(); }

    // Waits out twice the patience and a second more, so that sheets nobody needs any longer have
    // time to go before the count.
    int64_t atRest() {
        player.wait(2 * SheetTexture::PATIENCE + 1s);
        return held();
    }
    // The inner block closes the window: the Scope that runs its task ends there, before atRest()
    // measures again. The lower bound of 3 MB proves that the window's pictures really came;
    // without it a window that failed to open would pass the test below.
    void visit(const std::string& name, Task window, const std::function<void()>& inside = [] {}) {
        SCOPED_TRACE(name);
        {
            Scope open;
            open.start(std::move(window));
            player.wait(2s);
            inside();
            EXPECT_GT(held(), lobby + 3 * MB);
        }
        EXPECT_LT(atRest(), lobby + 2 * MB);
    }
    int64_t held() const { return pictureBytes() - others; }

    // Has to stand above player, or the player's own pictures would be counted as others' and be
    // missing from held().
    const int64_t others = (SheetTexture::tidy(), SheetTexture::tidy(), pictureBytes()); // what tests before have left
    int64_t most = 0, lobby = 0;
    // The callback reads others and writes most, so both are declared above it. It keeps the peak
    // over the watched frames, also between the measurements of visit().
    Onlooker onlooker{{.drawEvery = 45, .helping = 1e9, .onFrame = [this](double) { most = std::max(most, held()); }}};
    Builder player;
};
} // namespace

TEST_F(PictureMemory, stays_below_256_MB_for_an_evening_and_closed_windows_give_their_sheets_back) {
    visit("shop", ShopUI::show({}, "token"), [&] {
        for (const char* tab : {"Cash", "Powerups", "Boost"}) player.tap(tab);
    });
    visit("profile", ProfileTab::show({}), [&] {
        for (const std::string tab : {"daubstyles", "frames", "collection", "achievement", "stats"})
            player.tap(art::profile[tab + "off"]);
        player.tap(art::profile["changeavatarup"]);
        for (int page = 0; page < 13; ++page) {
            player.wait(450ms);
            player.swipe(screen().middle() + Point{0, 230}, -200);
        }
    });
    visit("tasks", QuestPopup::show({}));
    visit("tournament", MainMenuScene::dailyTournament({}));
    visit("potions", HalloweenGameUI::show({}));
    visit("puzzles", PuzzleScroll::show({}));
    visit("converter", Converter::show({}));
    visit("vip", VIPPopup::show({}));
    // The task comes from a member function and may use the object as long as it runs, so
    // challenge lives in the test and outlasts the Scope inside visit().
    DailyChallengeUI challenge;
    visit("challenge", challenge.createDailyChallengUI(nullptr));

    player.tap(player.where("FREE\n").middle());
    player.until("COLLECT");
    player.wait(2s);
    player.tap(art::dailySpin["Close_up"]);
    player.wait(1s);

    for (int city = 2; city <= 4; ++city) {
        player.swipe(screen().middle(), -300);
        player.wait(1500ms);
    }
    ASSERT_EQ(::player().getActiveCity(), 4);
    player.tap("CITIES"); // on the way from one to another, six cities are held
    player.wait(1s);
    for (const int city : {7, 1}) {
        player.tap(std::string(::player().getCityName(city)));
        player.wait(7s);
        ASSERT_EQ(::player().getActiveCity(), city);
    }
    player.tap(Point{300, 300}); // the list closes
    // Several cities have been on the screen since the fixture measured, so the build mode is
    // compared with a new lobby value.
    lobby = atRest();
    player.playUntilBuildMode();
    player.build(1);
    player.tap(art::cityBuild["backtocities_up"]);
    player.until("Seconds"); // the next round is offered
    player.wait(1s);
    player.tap(art::cardSelection["Close_up"]);
    EXPECT_LT(atRest(), lobby + 2 * MB);

    // This is the peak of the whole evening, with windows open and cities changing, not what is
    // held at the end.
    EXPECT_LT(most, 256 * MB);
}
