// Card selection, from PLAY to the wait for the round.
#include "game/round/card_selection_t.h"
#include "tests/round/at_the_room.h"
#include "tests/tour/tour.h"

// Each visit has an AtTheRoom of its own, so what one does to its account does not reach the next.
// That local is often called player and hides the global player(), which is why the global one is
// written with :: in front.
static Chapter cardSelectionChapter(30, "cards", [](Tour& tour) {
    const PlayerOptions english{}, german{.language = "de", .width = 2400}, thai{.language = "th", .width = 1600, .height = 1200};
    const auto visit = [&](const PlayerOptions& look, const std::function<void(AtTheRoom&, const std::string&)>& story) {
        // The tokens are added before enter(), so the room already sees them when the cards are
        // offered.
        AtTheRoom player(look, [](server::Account& account) { account.addTokens(500); });
        player.enter();
        player.wait(3s);
        // English pictures carry no suffix and the others do: card-selection in English,
        // card-selection-th in Thai.
        story(player, look.language == "en" ? "" : "-" + look.language);
    };
    visit(english, [&](AtTheRoom& player, const std::string&) {
        tour.picture(player, "card-selection");
        player.tap(art::cardSelection["4card"]);
        // Short enough to catch the cards in the air; the 3 s further down lead on to the waiting
        // screen.
        player.wait(600ms);
        tour.picture(player, "cards-fly");
        player.wait(3s);
        tour.picture(player, "waiting");
    });
    visit(german, [&](AtTheRoom& player, const std::string& language) {
        player.tap(art::cardSelection["Boost_+_button_up"]);
        player.wait(1s);
        tour.picture(player, "tier-locked" + language);
        player.tap(art::cardSelection["Info"]);
        player.wait(500ms);
        tour.picture(player, "rules" + language);
    });
    visit(thai, [&](AtTheRoom& player, const std::string& language) {
        tour.picture(player, "card-selection" + language);
        player.tap(art::cardSelection["Info"]);
        player.wait(500ms);
        player.tap(art::cardSelection["active"]);
        player.wait(100ms);
        tour.picture(player, "boosts" + language);
        player.tap(art::cardSelection["Close_up"]);
        player.tap(art::cardSelection["emptygreenbutton_up"]);
        player.wait(500ms);
        tour.picture(player, "eight-cards" + language);
    });
    {
        AtTheRoom player({.language = "ja"}, [](server::Account& account) { account.profile()["gifts"][0] = -1; });
        player.enter();
        player.wait(3s);
        tour.picture(player, "free-cards-ja");
    }
    for (const auto& look : {english, german, thai}) {
        AtTheRoom player(look, [](server::Account& account) {
            // Adding the negative balance brings the account to zero whatever it started with: 300
            // and then -300.
            account.addTokens(-account.tokens());
            account.profile()["level"] = 2;
        });
        // The pause comes before the picture, so a timer or counter changed just ahead of the call
        // has 3 s to show.
        const auto picture = [&](const char* name) {
            player.wait(3s);
            tour.picture(player, fmt::format("out-of-tokens-{}-{}", name, look.language));
        };
        player.enter();
        picture("spin");
        ::player().setDailySpinTimer(::player().getUTCTime() + 20'000);
        picture("tournament");
        ::player().getDailyTourData()["userGamePlayed"] = 5;
        picture("wait");
    }
    for (const auto& look : {english, german}) {
        AtTheRoom player(look);
        // The selection is made straight on the stage, without player.enter(). It joins its room
        // before it is shown.
        const auto selection = CardSelectionT::create({.parent = stage().group()});
        selection->joinRoom();
        selection->show();
        player.wait(3s);
        tour.picture(player, "tournament-cards-" + look.language);
    }
});
