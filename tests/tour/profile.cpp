// The profile window with its tabs, and the picker of avatars and flags.
#include "tests/profile/dresser.h"
#include "tests/round/seat.h"
#include "tests/tour/tour.h"

namespace {
// Runs on the server's account, before the player is used. What is worn has to be owned too:
// avatar 31 and frame 4 are both in the lists of unlocked ones. The 700 points of experience lie
// between minXp 0 and maxXp 1000.
void seasoned(server::Account& account) {
    account.profile().update({{"unlocked_avatar", {1, 31, 3, 17, 23, 24, 26}},
                              {"frames", {1, 2, 102, 4, 22}},
                              {"daubers", {1, 3, 4}},
                              {"avatar", 31},
                              {"current_frame", 4},
                              {"cflag", 9},
                              {"level", 24},
                              {"experience", 700},
                              {"minXp", 0},
                              {"maxXp", 1000}});
    account.stats().update({{"total_bingos", 128}, {"cards_played", 1460}});
    // Only the first element has to name std::pair; the others take over its type.
    for (const auto& [city, built] : {std::pair{0, -1}, {1, -1}, {2, 12345}, {3, 132}, {4, 1}})
        account.extended()["city_building"][city] = built;
    account.extended()["event_reward"] = {{"a", {"e1_a1"}}, {"f", {"e1_f2", "p_f1"}}, {"d", {"e1_d1"}}};
    account.extended()["reward_unlock"] = {{"a", {2, "p_a2"}}, {"f", {3, "p_f3"}}, {"d", {8, "p_d2"}}};
}

// The suffix keeps the pictures of the chapters that share this walk apart. The picker is opened
// from the window and closed again before the tabs are turned.
void everyTab(Tour& tour, Dresser& player, const std::string& suffix) {
    player.wait(4s); // the clouds part
    ::player().setDauberCounter(1), ::player().setFrameCounter(1), ::player().setAvatarCounter(1);
    // The window opens after the three counters have been set to 1, so it comes up with them.
    player.open();
    tour.picture(player, "stats" + suffix);
    player.openPicker();
    tour.picture(player, "picker" + suffix);
    player.forward(1, Dresser::avatarRow);
    tour.picture(player, "picker-locked" + suffix);
    player.close();
    for (const std::string tab : {"daubstyles", "frames", "collection", "achievement"}) {
        player.turnTo(tab);
        tour.picture(player, tab + suffix);
    }
}
} // namespace

static Chapter profile(90, "profile", [](Tour& tour) {
    Dresser player(seasoned);
    everyTab(tour, player, "");
});

static Chapter buying(91, "profile_buying", [](Tour& tour) {
    Dresser player(seasoned);
    player.wait(4s);
    player.open("daubstyles");
    player.forward(3);
    player.tapCard(2);
    player.wait(1500ms);
    tour.picture(player, "event-style-bought");
    // Adding the negative balance leaves nothing: 500 and -500 make 0. The server and the game
    // each keep their own cash, so the game's is set to 0 as well; otherwise the two would
    // disagree when the frame is tapped.
    player.account().addCash(-player.account().cash());
    ::player().setCash(0);
    player.turnTo("frames");
    player.forward(6);
    player.tapCard(3);
    player.wait(400ms);
    tour.picture(player, "out-of-cash");
    player.wait(2s);
    player.turnTo("stats");
    // The purchase without cash comes last among the cards, since the event style above still had
    // to be paid for. The picker itself needs no cash here.
    player.openPicker();
    player.forward(4, Dresser::avatarRow);
    player.forward(13, Dresser::flagRows);
    tour.picture(player, "event-avatars");
});

static Chapter russian(92, "profile_ru", [](Tour& tour) {
    Dresser player(seasoned, {.language = "ru", .width = 1440, .height = 1080});
    everyTab(tour, player, "-tablet-ru");
});

static Chapter japanese(93, "profile_ja", [](Tour& tour) {
    // The empty first argument leaves out seasoned(), so this is the account of a new player.
    Dresser player({}, {.language = "ja", .width = 2520, .height = 1080});
    everyTab(tour, player, "-new-player-long-phone-ja");
});

static Chapter ranking(94, "profile_ranking", [](Tour& tour) {
    Seat player;
    const Record looks[]{
        {{"avatar", 306}, {"frame", 301}, {"isVIP", true}}, {{"b", 7}, {"frame", 104}}, {{"avatar", 23}, {"frame", 22}}};
    // Raised before each use, so the three looks get the ranks 9, 10 and 11. All three are pushed
    // before the wait and end up in one picture.
    int place = 8;
    for (const Record& look : looks)
        player.server().push(
            player.uid(),
            {{"done", true}, {"left", 9}, {"ranks", {{{"rank", ++place}, {"uid", "u1234567"}, {"otherInfo", look}}}}});
    player.wait(4s);
    tour.picture(player, "looks-in-the-ranking");
});
