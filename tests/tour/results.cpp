// After a round: what it was worth, and everything that follows.
#include "game/kit/texture_manager.h"
#include "game/state/player.h"
#include "tests/results/ended_round.h"
#include "tests/round/at_the_room.h"
#include "tests/tour/tour.h"

namespace {
// A player in the third city whose next round brings everything at once.
struct Lucky : Player {
    // The account is changed only after the first arrival in the lobby, and the restart lets the
    // game begin anew with it. The experience of 1200 is already above maxXp 1100, so a new level
    // is due with the next round.
    explicit Lucky(PlayerOptions options = {}) : Player(std::move(options)) {
        toLobby();
        auto& profile = account().profile();
        profile.update({{"experience", 1200}, {"level", 6}, {"minXp", 800}, {"maxXp", 1100}, {"cities", 3}});
        // The collections are counted from 0, so entry 2 belongs to city 3, the active one.
        profile["collections"][2] = 11;
        account().own()["week"]["bingos"] = 9;
        ::player().setActiveCity(3);
        restart();
        toLobby();
        // The news has to be tapped away here, or it would still lie over the screen when a
        // chapter begins its round.
        until([&] { return sees(art::dailyPayout["awesome_btnup"]); }); // news of the league
        wait(1s);
        tap(art::dailyPayout["awesome_btnup"]);
        wait(1s);
    }
};
// One round for all chapters with a Lucky player, so their pictures show the same gains in
// different languages and on different screens.
const EndedRound luckyRound{.cards = 4,
                            .daubs = 40,
                            .places = {1, 4, 7},
                            .chests = {"token", "potion_red", "item", "powerup"},
                            .cash = 150,
                            .items = 1,
                            .doubled = true};

// The way through the popups, once everything has been counted.
void popups(Tour& tour, Player& player, const std::string& name) {
    // Waits for the button and not for a fixed time, because the callers arrive at different
    // stages of the counting: the first chapter has fast-forwarded, the others let it run.
    player.until([&] { return player.sees(art::game["checkmark"]); });
    player.wait(500ms);
    tour.picture(player, name + "league");
    player.tap(art::game["continue_off"]);
    // Both popups show the same buttons, so their order decides which name a picture gets. The 4 s
    // at the end of a turn also keep the next search from finding the buttons of the popup just
    // left.
    for (const char* popup : {"level", "collection"}) {
        player.until([&] { return player.sees(art::cityUnlock["unlockshareoff"]); });
        player.wait(1200ms);
        tour.picture(player, name + popup);
        player.tap(art::cityUnlock["continue_button_up"]);
        player.wait(700ms);
        // Only the "reward" chapter passes an empty name, so these extra pictures, "level-collect"
        // and "collection-collect", are taken once and not again for each language.
        if (name.empty()) tour.picture(player, std::string(popup) + "-collect");
        player.wait(4s); // until its goods have flown away
    }
    // The city comes last and is left open, since the chapter ends with its picture.
    player.until([&] { return player.sees(art::cityUnlock["Stay_Complete_button_up"]); });
    player.wait(500ms);
    tour.picture(player, name + "city");
}
} // namespace

static Chapter reward(50, "reward", [](Tour& tour) {
    Lucky player;
    endRound(player, luckyRound);
    // Each wait counts from the moment before, so the times add up: "cards" comes 1.4 s after the
    // round and "gains" 2.4 s after it. The until() calls in between start the count afresh from
    // something on the screen, so small shifts don't pile up.
    const auto moment = [&](Millis after, const char* name) {
        player.wait(after);
        tour.picture(player, name);
    };
    moment(1400ms, "cards");
    moment(1000ms, "gains");
    player.until("BINGO PLACES");
    moment(1300ms, "places");
    moment(1700ms, "bingo-cash");
    player.until("x5");
    moment(300ms, "bingo-tokens");
    moment(3200ms, "item");
    player.until([&] { return player.sees(art::game["2xpayout"]); });
    moment(1000ms, "double");
    player.until("x4");
    moment(500ms, "chest");
    moment(1000ms, "chest-flies");
    // Tapped only after the pictures of the chest, because what is still to be counted is then
    // hurried through.
    player.tap(art::game["fastforword_off"]);
    moment(1700ms, "fast-forward");
    popups(tour, player, "");
});

// Somebody who has all items of the city: what would bring more brings cash.
static Chapter allItems(53, "all_items", [](Tour& tour) {
    // Goes to AtTheRoom with the options, so the account has its 6 items from the start and needs
    // no restart as in Lucky.
    const auto complete = [](server::Account& account) { account.profile()["collections"][0] = 6; };
    for (const std::string language : {"en", "ru"}) {
        AtTheRoom player({.language = language}, complete);
        player.enter();
        player.wait(3s);
        player.tap(art::cardSelection["Info"]);
        player.wait(500ms);
        tour.picture(player, "rules-" + language);
    }
    AtTheRoom player({}, complete);
    // An item is due twice, from the chest and from the round itself, and the collection has no
    // room for either.
    endRound(player, {.cards = 4, .places = {1}, .chests = {"item"}, .items = 1});
    player.until([&] { return player.sees(art::game["shadowcard"]); });
    player.wait(1s);
    tour.picture(player, "cash");
});

static Chapter resultsTablet(54, "results_tablet_german", [](Tour& tour) {
    Lucky player({.language = "de", .width = 1600, .height = 1200});
    endRound(player, luckyRound);
    // The same moment as "gains" in the first chapter, 1400 ms and 1000 ms, here in one wait.
    player.wait(2400ms);
    tour.picture(player, "tablet-de-gains");
    player.wait(3400ms);
    tour.picture(player, "tablet-de-places");
    popups(tour, player, "tablet-de-");
});

static Chapter resultsPhone(56, "results_long_russian", [](Tour& tour) {
    Lucky player({.language = "ru", .width = 2520, .height = 1080});
    endRound(player, luckyRound);
    player.wait(2400ms);
    tour.picture(player, "long-ru-gains");
    popups(tour, player, "long-ru-");
});

static Chapter resultsJapanese(57, "results_japanese", [](Tour& tour) {
    Lucky player({.language = "ja"});
    endRound(player, luckyRound);
    popups(tour, player, "ja-");
});

static Chapter resultsInvitation(55, "invitation", [](Tour& tour) {
    for (const char* language : {"en", "de", "ko"}) {
        // An ordinary new player is enough here: without the changes of Lucky, no other popups
        // have to be passed on the way to this picture.
        Player player({.language = language});
        player.toLobby();
        endRound(player, {.places = {2}});
        player.until([&] { return player.sees(art::game["checkmark"]); });
        player.wait(500ms);
        tour.picture(player, language);
    }
});

static Chapter rating(59, "rate", [](Tour& tour) {
    // Each language plays twice, once for each answer. That makes six pictures, since the question
    // itself looks the same both times and is only taken when the answer is yes.
    for (const auto& [language, enjoys] : {std::pair{"en", true}, {"en", false}, {"fr", true}, {"fr", false}}) {
        Player player({.platform = "ios", .language = language});
        player.toLobby();
        player.wait(5s);
        ::player().setGamesPlayed(); // nobody is asked after the first round
        ::player().setRateUsInterval(1);
        // The count of games and the interval are set before the round ends, because the question
        // comes up right after its results.
        endRound(player, {});
        player.until([&] { return player.sees(art::game["checkmark"]); });
        player.wait(500ms);
        player.tap(art::game["continue_off"]);
        player.until([&] { return player.sees(art::reconnect["yesbuttonup"]); });
        player.wait(500ms);
        if (enjoys) tour.picture(player, fmt::format("{}-enjoying", language));
        player.tap(art::reconnect[enjoys ? "yesbuttonup" : "nobuttonup"]);
        tour.picture(player, fmt::format("{}-{}", language, enjoys ? "rate" : "feedback"));
    }
});
