// A player who goes to the profile window.
#pragma once
#include "base/preferences.h"
#include "game/kit/texture_manager.h"
#include "game/shell/translations.h"
#include "tests/store/buyer.h"

// Opens the profile window, leafs through its pages and reads off the cards what each one offers.
// Nothing is asked of the window's own code: cards are found by walking the stage for known
// pictures, and a tap goes to the point where a card lies. Cards are therefore counted among those
// that show at the moment, and a place is only good until the next swipe or change of tab.
struct Dresser : Buyer {
    using Prepare = std::function<void(server::Account&)>;
    explicit Dresser(const Prepare& prepare = {}, PlayerOptions options = {}) : Buyer(std::move(options)) {
        if (!prepare) return;
        prepare(account());
        // The account was changed behind the game's back, so it has to start anew and enter again
        // to see it.
        restart();
        enter();
    }

    void open(const std::string& tab = "") { // by the picture on the top bar
        tap(art::mainmenu["profilepic1"]);
        wait(300ms);
        if (!tab.empty()) turnTo(tab);
    }
    void turnTo(const std::string& tab) { tap(art::profile[tab + "off"]); }
    void openPicker() { tap(art::profile["changeavatarup"]), wait(300ms); }
    void close() { tap(art::profile["closeup"]), wait(200ms); } // the frontmost window

    // A negative way moves the finger to the left. The wait at the end lets the page come to rest
    // before anything on it is read.
    void swipe(Point from, float way) {
        engine->press(from);
        engine->moveFinger(from + Point{way, 0});
        engine->lift();
        wait(450ms);
    }
    static constexpr Point grid{130, 0}, avatarRow{0, -240}, flagRows{0, 230}; // from the middle of the screen
    void forward(int pages, Point at = grid) {
        while (pages-- > 0) swipe(screen().middle() + at, -200);
    }

    // The cards that show, in their order: "500", "Select", "Locked", "chosen", or "" when one offers nothing.
    std::vector<std::string> cards() {
        std::vector<std::string> found;
        // Later checks overwrite earlier ones: a card that has both a select button and the mark
        // of the chosen one says "chosen".
        for (const auto& card : cardViews()) {
            auto& says = found.emplace_back();
            if (!within(card, art::profile["buydaubup"]).empty()) says = "500";
            for (const char* select : {"selectup", "avatar_select_button_orange_up"})
                if (!within(card, art::profile[select]).empty()) says = "Select";
            for (const char* lock : {"daub_lockedbutton", "frames_lockedbutton", "avatar_lockedbutton"})
                if (!within(card, art::profile[lock]).empty()) says = "Locked";
            if (!within(card, art::profile["activedaub"]).empty()) says = "chosen";
        }
        return found;
    }
    void tapCard(size_t place) { // on its foot; counted from 0
        tap(footOf(place));
        wait(200ms);
    }
    Point footOf(size_t place) {
        // Throws when fewer cards show than the place asks for, rather than tapping somewhere
        // else.
        const Box card = cardViews().at(place)->bounds();
        return {card.middle().x, card.bottom - 50};
    }
    std::vector<Ref<Image>> images(const Frame& picture) { return within(everything(), picture); }
    size_t count(const Frame& picture) { return images(picture).size(); }

private:
    static Ref<Group> everything() { return Ref<Group>(std::static_pointer_cast<Group>(stage().shared_from_this())); }
    static std::vector<Ref<Image>> within(const Ref<Group>& group, const Frame& picture) {
        std::vector<Ref<Image>> found;
        for (size_t i = 0; i < group->count(); ++i) {
            // An invisible group is skipped with everything in it, so pictures on hidden pages are
            // not found.
            if (!group->child(i)->visible) continue;
            const auto image = group->child(i).as<Image>();
            // A picture is known by its texture and the area on it, not by a name.
            if (image && image->frame.texture == picture.texture && image->frame.area == picture.area) found.push_back(image);
            if (const auto inner = group->child(i).as<Group>()) std::ranges::copy(within(inner, picture), back_inserter(found));
        }
        return found;
    }
    static std::vector<Ref<Group>> cardViews() {
        std::vector<Ref<Group>> found;
        for (const char* card : {"daubframe", "daublocked", "frameslot", "lockedframeslot", "avatar_frame1"})
            for (const auto& image : within(everything(), art::profile[card])) found.push_back(image->parent());
        // Sorts by row and then from left to right. This also puts a card that was found twice
        // next to itself, which unique() needs.
        std::ranges::sort(found, {}, [](const Ref<Group>& card) { return std::pair(card->toStage({}).y, card->toStage({}).x); });
        found.erase(std::unique(found.begin(), found.end()), found.end()); // frames that look alike share their pixels
        return found;
    }
};
