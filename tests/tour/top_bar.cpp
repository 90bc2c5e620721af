// The bar that all screens share, and the side menu behind its MENU button.
#include "game/sign_in/login_popup.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "tests/tour/tour.h"

namespace {
struct Regular : Player { // has played for some weeks, and stands in the lobby
    // The lobby comes first, and then the values are written straight into the game's state. The
    // bar is refreshed last, so that it takes in the finished set of them.
    explicit Regular(PlayerOptions options = {}) : Player(std::move(options)) {
        toLobby();
        auto& state = ::player();
        Record profile = state.getProfileData();
        // The profile is read, changed in three fields and stored again, which leaves its other
        // fields as they were. 700 between 0 and 1000 fills seven tenths of the level.
        profile.update({{"experience", 700}, {"minXp", 0}, {"maxXp", 1000}});
        state.setProfileData(profile);
        state.setCredits(12500);
        state.setCash(8640);
        state.setCurrentLevel(24);
        state.setCurrentAvatar(31);
        state.setCurrentFrame(22);
        state.setLeagueId(3);
        state.setLeagueRank(12);
        // The state's clock counts seconds while the boosts end at a time in milliseconds: an hour
        // is added first, and the sum is then multiplied by 1000.
        state.setActiveBoostTime(
            {{"double_xp", (state.getUTCTime() + 3600) * 1000}, {"auto_daub", (state.getUTCTime() + 3600) * 1000}});
        wait(6s);
        bar().updateData();
    }
    TopMenu& bar() { return *config.classes.topMenu; }
};
} // namespace

static Chapter topBar(25, "top_bar", [](Tour& tour) {
    Regular player;
    // Tokens rise by 250 while cash falls by 500, so one picture shows both directions.
    player.bar().rewardCollection(::player().holdBack({.tokens = 250, .cash = -500}));
    player.wait(1500ms);
    tour.picture(player, "count-up");
    player.bar().closeRewardCollection();
    player.tap("MENU");
    player.wait(500ms);
    tour.picture(player, "side-menu");
    player.tap("Change Language");
    player.wait(500ms);
    tour.picture(player, "languages");
    player.tap("Select");
    Scope guest;
    guest.start(loginPopUp({}));
    player.wait(500ms);
    tour.picture(player, "guest");
});

static Chapter topBarShapes(26, "top_bar_shapes", [](Tour& tour) {
    struct Shape {
        const char *name, *language;
        int width, height;
    };
    // The first element names its type, from which the type of the list is deduced. The second can
    // then do with bare braces.
    for (const auto& [name, language, width, height] :
         {Shape{"tablet-ru", "ru", 1440, 1080}, {"long-phone-ja", "ja", 2520, 1080}}) {
        Regular player({.language = language, .width = width, .height = height});
        tour.picture(player, std::string("top-bar-") + name);
        Scope guest;
        guest.start(loginPopUp({}));
        player.wait(500ms);
        tour.picture(player, std::string("guest-") + name);
        guest.close();
        // Tapped by position, because the screens are in Russian and Japanese and the English
        // caption can't be relied on. The guest window is closed before, as it would otherwise
        // still be open.
        player.tap(Point{60, 40});
        player.wait(500ms);
        tour.picture(player, std::string("side-menu-") + name);
    }
});
