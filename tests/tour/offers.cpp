// Offers and advertisements, and the popups around them.
#include "game/lobby/main_menu_scene.h"
#include "game/offers/ads_in_app_popup.h"
#include "game/offers/custom_popup.h"
#include "game/offers/yodo1.h"
#include "game/shell/plural.h"
#include "game/shell/translations.h"
#include "tests/offers/customer.h"
#include "tests/tour/tour.h"

namespace {
// Once in English, once in a long language on a screen of another shape.
struct Visitor : Customer {
    Visitor(Tour& tour, PlayerOptions options, std::string ending) : Customer(std::move(options)), tour(tour), ending(ending) {}
    // The ending keeps the two visits apart: the same call gives "gift-offer" for the first and
    // "gift-offer-de-tablet" for the second. The half second lets the screen settle before the
    // picture.
    void look(const std::string& name) {
        wait(500ms);
        tour.picture(*this, name + ending);
    }
    // The words are looked up in the visitor's language, so one chapter can press the same button
    // in both visits. They must be on the screen before the tap, and 400 ms more give the button
    // time to come to rest.
    void press(const std::string& words) {
        until(translated(words));
        wait(400ms);
        tap(translated(words));
    }
    Tour& tour;
    const std::string ending;
};

// The chapter is played long after this function has returned, so the lambda copies what it needs.
// As play is a plain function pointer, the chapters below can't capture anything. The inner block
// ends the English visit before the second player is made.
Chapter chapter(int number, std::string name, std::string language, void (*play)(Visitor&)) {
    return {number, name, [=](Tour& tour) {
                {
                    Visitor player(tour, {}, "");
                    play(player);
                }
                Visitor player(tour, {.language = language, .width = 1600, .height = 1200}, "-" + language + "-tablet");
                play(player);
            }};
}

const Chapter pictures = chapter(80, "offers", "de", [](Visitor& player) {
    // Counted from the right edge and as a share of the height, so that the tap finds the gift on
    // both shapes of screen.
    player.tap(Point{screen().width - 120, screen().height * 0.22f});
    player.look("gift-offer");
    player.closeOffer();
    for (const char* placement : {"game_end", "after_rank"}) {
        player.moreMayCome();
        offers().show(placement);
        player.untilOffer();
        player.look(placement);
        player.closeOffer();
    }
});

const Chapter removeAds = chapter(81, "remove-ads", "fr", [](Visitor& player) {
    ads().showInterstitial();
    player.look("advertisement");
    player.tap("CLOSE");
    player.until("$5.99");
    player.look("remove-ads");
    // The first payment fails by hand, through the FAIL button. Then the till is told to answer
    // with LocalStore::buy before the same price is pressed again, and this time the purchase
    // leads to "Collect".
    player.press("$5.99");
    player.until("FAIL");
    player.tap("FAIL");
    player.look("payment-failed");
    player.tap("CLOSE");
    player.till().answer = LocalStore::buy;
    player.press("$5.99");
    player.until(translated("Collect"));
    player.look("ads-removed");
    player.engine->phone->sharing->mail("support@pellory.example", "Support", "It rains.");
    player.look("mail");
});

const Chapter videos = chapter(82, "videos", "ru", [](Visitor& player) {
    player.reachLevel(8);
    dynamic_cast<MainMenuScene*>(player.engine->scenes.scene(MainMenuScene::name))->mainMenuUI->restoreLobby();
    player.look("free-bonus-and-gift");
    player.adService().answer = LocalAds::watched;
    player.tap(art::cityUnlock["freebonusicon"]);
    player.look("video-bonus");
    player.adService().answer = LocalAds::closedEarly;
    // The video behind "Get More" still plays and is closed early. With nothing filled after it,
    // "Grasp" further down finds none, which is what the picture "no-ads" needs.
    player.adService().fills = false;
    player.press("Get More");
    player.until(translated("Ad closed in-between._1"));
    player.look("closed-early");
    player.press("OKAY");

    player.open(AdsInAppPopup::getAdsPowerupGameEnd({}));
    player.look("game-end-video");
    player.press("Grasp");
    player.look("no-ads");
});

const Chapter runOut = chapter(83, "run-out-offer", "es_ES", [](Visitor& player) {
    player.reachLevel(5);
    player.adService().answer = LocalAds::watched;
    ::player().setTutorial("gameplay");
    ::player().setAlterNativeData({{"alternative", {{"spin", 0}, {"invite", 9}}}});
    player.tap(art::mainmenu["playup"]);
    // The kinds only name the pictures and mark the first turn, in which a card is chosen. Nothing
    // here asks for a certain offer, so the list must follow the order in which the offers come.
    for (const char* kind : {"pack", "double-daub", "auto-daub"}) {
        if (kind == std::string("pack")) {
            player.until(counted("Seconds", 9));
            player.tap(art::cardSelection["1card"]);
        }
        player.until([&] {
            player.moreMayCome(); // whatever has come on the way
            return player.sees(translated("Don't miss your bingo"));
        });
        player.look(fmt::format("run-out-{}", kind));
        player.press("Collect");
        // The three offers share this text. Without waiting until it has gone, the next turn could
        // find the old offer still on the screen and take its picture twice.
        player.until([&] { return !player.sees(translated("Don't miss your bingo")); });
    }
});

const Chapter combos = chapter(84, "ultra-combo", "pt_BR", [](Visitor& player) {
    for (const char* placement : {"return_to_mainMenu", "after_rank"}) {
        const auto closed = player.open(CustomPopup::show({}, placement));
        player.look(fmt::format("ultra-combo-{}", placement));
        player.tap(Art("multipleOffers")["closeup"]);
        // The popup's outcome is asked for only after the tap that closes it, and before the next
        // one opens.
        player.outcome(closed);
    }
});
} // namespace
