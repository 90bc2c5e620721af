// A player in the lobby with something to build from.
#pragma once
#include "game/city/city_ui.h"
#include "game/kit/texture_manager.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "tests/support/player.h"

// Gives city tests a player whose city, money and buildings are chosen beforehand, with the steps
// of build mode as methods. The constructor writes the wishes into the server's account and then
// restarts the game, so the client learns them as it would on any start. What the screen shows is
// read from the stage: onScreen() collects the visible images, and stars(), dark() and here() look
// among them.
struct BuilderOptions {
    int city = 1; // the last open one, and the one that shows
    // built has one digit per building, in the order they rose: 3, 1, 4, 2, 5 gives 31425, and 0
    // is an empty city.
    int built = 0, cash = 100'000, items = 20;
    int keys = 0;
    bool diceBoard = false;
    PlayerOptions player = {};
};

struct Builder : Player {
    explicit Builder(const BuilderOptions& wish = {}) : Player(wish.player), city(wish.city) {
        CityUI::diceBoard = wish.diceBoard;
        // The account can be written to only once the server knows the player, and the client must
        // have received its first balance.
        until([this] { return !server().players().empty() && ::player().getCash(); });
        auto& held = account();
        held.profile()["cities"] = city;
        held.profile()["coins"] = wish.cash;
        // Cities count from 1, the lists from 0.
        held.profile()["collections"][city - 1] = wish.items;
        held.extended()["city_building"][city - 1] = wish.built;
        std::vector<int> keys(rules::cityCount);
        keys[city - 1] = wish.keys;
        held.extra()["dice_keys"] = Record(keys).dump();
        ::player().setActiveCity(city);
        ::player().setSHOWDailyTour(1);
        ::player().setSHOWDailyChallenge(1);
        comeBack();
    }
    // The switch is static and would otherwise stay on for the next test.
    ~Builder() { CityUI::diceBoard = false; }

    void comeBack() {
        restart();
        toLobby();
        wait(5s); // the clouds part
    }

    static Point site(int building) { return ::player().getBuildingAxises(building); }
    bool inBuildMode() const { return sees(art::cityBuild["backtocities_up"]); }
    bool waiting() const { return blocked(stage()); }
    int builtOnServer() { return asWhole(account().extended()["city_building"][city - 1]); }

    void openBuildMode() {
        tap(art::cityBuild["build_up"]);
        until([this] { return inBuildMode(); }, 2s);
    }
    void choose(int building) {
        tap(site(building));
        wait(200ms);
    }
    void order(int building) {
        choose(building);
        tap(art::cityBuild["req_buildup"]);
    }
    // Waits for the end of the waiting, not for success: after a refused order it returns as well,
    // with nothing built.
    void build(int building) {
        order(building);
        until([this] { return !waiting(); }, 12s);
    }

    // From the lobby to the wait for a round, with one card.
    void buyCard() {
        tap(art::mainmenu["playup"]);
        until("Seconds");
        tap(art::cardSelection["1card"]);
        wait(3s);
    }

    // A whole round and its results, for a player who can pay for a building.
    void playUntilBuildMode() {
        ::player().setTutorial("gameplay"); // the very first round ends in the lobby
        // Taken before the card is bought, so that the round can be started without waiting for
        // its countdown.
        auto& room = server().cityRoom(1);
        buyCard();
        room.startNow();
        until("Ready!");
        server().pace = 40;
        while (room.running()) engine->step(250ms);
        // Back to the ordinary pace before the results, and for all that the test does afterwards.
        server().pace = 1;
        until(
            [&] {
                engine->step(100ms);
                // One button per turn, then a fresh look, since a tap may change the screen.
                // Refusals come first in the list, so an offer that also has another button is
                // declined.
                for (const char* way : {"MAYBE LATER", "LATER", "NO", "Collect", "Continue", "PLAY"})
                    if (!all(way).empty()) return tap(way), false;
                return inBuildMode();
            },
            120s);
    }

    // A step after the press and one after the move let the game see each before the finger lifts.
    // A negative way goes left.
    void swipe(Point from, float way) {
        engine->press(from);
        engine->step();
        engine->moveFinger(from + Point{way, 0});
        engine->step();
        engine->lift();
    }

    // Of the page that shows.
    int stars() const {
        int lit = 0;
        for (const auto& image : onScreen(stage()))
            for (int star = 1; star <= 5; ++star)
                lit += is(image, art::cityBuild["star" + std::to_string(star)]) && image->grey == 0;
        // All five stars may be on the screen; the lit ones are those without grey.
        return lit;
    }
    std::vector<int> dark() const {
        std::vector<int> buildings;
        for (int building = 1; building <= 5; ++building)
            for (const auto& image : onScreen(stage()))
                if (image->alpha == 0.9f && Point{image->x, image->y} == site(building)) buildings.push_back(building);
        return buildings;
    }

    // The pages next door have the same pictures and words.
    using Player::sees;
    using Player::tap;
    bool sees(const Frame& picture) const { return static_cast<bool>(here(picture)); }
    void tap(const Frame& picture) {
        if (!sees(picture)) throw Lost("the picture to tap isn't on the screen");
        tap(here(picture)->bounds().middle());
    }
    // Null if the picture isn't on the screen. Of several, the last one found wins, as later
    // children lie in front.
    Ref<Image> here(const Frame& picture) const {
        Ref<Image> frontmost;
        const bool onTheBanner =
            picture.area == art::cityBuild["claim_up"].area || picture.area == art::cityBuild["req_buildup"].area;
        for (const auto& image : onScreen(stage(), {0, 0, screen().width, screen().height - (onTheBanner ? 100 : 0)}))
            if (is(image, picture)) frontmost = image; // a button, not its picture in Wexley's line
        return frontmost;
    }

    const int city;

    // Goes down into groups, in the order of their children. A hidden group hides all that is in
    // it, and an image counts if its middle is inside the area, which leaves out the pages beside
    // the screen.
    static std::vector<Ref<Image>> onScreen(Group& group, Box area = {0, 0, screen().width, screen().height}) {
        std::vector<Ref<Image>> found;
        for (size_t i = 0; i < group.count(); ++i) {
            const auto child = group.child(i);
            if (!child->shown()) continue;
            if (const auto inner = child.as<Group>()) std::ranges::copy(onScreen(*inner, area), std::back_inserter(found));
            if (const auto image = child.as<Image>(); image && area.contains(image->bounds().middle())) found.push_back(image);
        }
        return found;
    }

private:
    static bool is(const Ref<Image>& image, const Frame& frame) {
        // Pictures can share a texture, so the area within it must agree too.
        return image->frame.texture == frame.texture && image->frame.area == frame.area;
    }
    // True if a visible shape with a shield spans the whole width of the screen, at any depth.
    // Narrower shields don't count as waiting.
    static bool blocked(Group& group) {
        for (size_t i = 0; i < group.count(); ++i) {
            const auto child = group.child(i);
            if (!child->shown()) continue;
            if (child.as<Shape>() && child->shield && child->bounds().width() >= screen().width) return true;
            if (const auto inner = child.as<Group>(); inner && blocked(*inner)) return true;
        }
        return false;
    }
};
