/*
 * Plays through the game's screen as a newcomer would, one small step at a time. Each step notes
 * what has changed, waits a drawn time, and then either daubs numbers, when the player has a seat
 * in a running round, or taps one thing that leads towards the next round. What the screen shows
 * is combined with what the server holds, so the server must know the player before the first
 * step.
 */
#include "tests/support/beginner.h"

#include "engine/phone/local.h"
#include "game/kit/texture_manager.h"
#include "game/state/player.h"
#include "server/key_file.h"
#include "tests/support/analytics.h"
#include "tests/support/targets.h"

// The seed goes to the server, the engine and the player's own generator alike. random must be
// declared before wish and curious, and these two draw in the order of their declaration; another
// order gives other choices for the same seed.
Beginner::Beginner(uint64_t seed)
    : Player({.adsAndOffers = true,
              .prepare =
                  [seed](server::GameServer& server) {
                      server.random.seed(seed);
                      server.keyFile["dq"] = server::standardKeyFile()["dq"]; // tasks that can be done
                  },
              .newcomer = true}),
      random(seed), begun(engine->clock.now()), wish(random.chance(0.5) ? "1card" : "2card"), curious(random.chance(0.2)) {
    engine->random.seed(seed);
    // The steps read the server's account and compare cash, so they wait for both; cash of 0
    // counts as not yet arrived.
    until([this] { return server().player(::player().getLocalID()) && ::player().getCash(); });
}

void Beginner::play(Millis time) {
    for (const auto end = engine->clock.now() + time; engine->clock.now() < end;) {
        look();
        wait(Millis(inRound ? random.whole(1000, 4000) : random.whole(500, 1200)));
        // Asked for after the wait, since the round may have ended meanwhile; only with a seat is
        // running() dereferenced.
        auto* taken = seat();
        if (taken && (sees(art::game["Bingo_on"]) || taken->cards.size() == 8)) daub(*room().running(), *taken);
        else if (!taken) goOn();
    }
}

server::Room& Beginner::room() { return server().cityRoom(::player().getActiveCity()); }
server::Seat* Beginner::seat() { return room().seatOf(::player().getLocalID()); }

// What has come or gone since the last look.
void Beginner::look() {
    const bool playing = seat();
    // True once per round, when a seat was held at the last look and is gone now. bingos keeps the
    // total, so a rise from 3 to 5 is recorded as 2.
    if (std::exchange(inRound, playing) && !playing) {
        const int before = std::exchange(bingos, whole(account().stats(), "total_bingos"));
        rounds.push_back(bingos - before);
        daubed.clear();
    }
    const bool ad = sees("The game goes on in");
    if (!std::exchange(inAd, ad) && ad) ads.push_back(engine->clock.now() - begun);
}

int Beginner::offers() const {
    size_t count = 0;
    for (const char* event : {"ads_show", "popup_outOf", "popup_expower", "removeAds_popup"}) count += logged(event).size();
    return static_cast<int>(count);
}

int Beginner::buildings() {
    int count = 0;
    // A negative entry counts as 5, a positive one as its number of decimal digits: 132 gives 3,
    // and 0 gives nothing.
    for (const Record& city : account().extended()["city_building"])
        count += asWhole(city) < 0 ? 5 : asWhole(city) > 0 ? static_cast<int>(std::to_string(asWhole(city)).size()) : 0;
    return count;
}

// ---- between the rounds

void Beginner::goOn() {
    // The first case that fits takes the step, with at most one tap, and the next step looks at
    // the screen afresh. So the order matters: windows are answered before building, choosing
    // cards or playing.
    if (sees("Your reward comes in") || sees("Don't miss your bingo")) return; // both end by themselves
    if (sees("Trial store")) return tap("CANCEL");                             // that was a slip
    const auto found = targets();
    if (const auto back = sees("WINTER SPECIAL") ? found.button(art::puzzle_event["puzzlebackup"]) : Ref<>()) {
        const auto claim = ::player().getNotClaimedReward() > 0 ? found.button("Claim!") : Ref<>();
        return tap((claim ? claim : back)->bounds().middle());
    }
    for (const char* way : {"OKAY", "CANCEL", "CLOSE", "Skip", "MAYBE LATER", "LATER", "NO", "Collect", "COLLECT", "Claim",
                            "Awesome!", "ACCEPT", "Stay & Complete", "Continue", "Go Play"})
        if (const auto button = found.button(way)) return tap(button->bounds().middle());
    for (const Frame& way : {art::game["fastforword_off"], art::tutorial["bingopatterns"], art::puzzle_event["puzzlebackup"]})
        if (const auto button = found.button(way)) return tap(button->bounds().middle());
    if (sees("REMOVE ADS!")) return tap(nearestToTheCorner(found.buttons));
    const bool building = sees(art::cityBuild["backtocities_up"]);
    if (const int next = nextBuilding()) {
        if (const auto button = found.button("Build")) return tap(button->bounds().middle());
        if (building) return tap(::player().getBuildingAxises(next));
    }
    // Nothing can be paid for here: with a payable building, the city view would have returned
    // above.
    if (const auto back = building ? found.button("Back to cities") : Ref<>()) return tap(back->bounds().middle());
    if (const auto cards = found.button(art::cardSelection[wish])) return chooseCards(cards);
    if (found.play && (!found.veiled || found.button(art::mainmenu["playup"]))) return tap(art::mainmenu["playup"]);
    if (found.veiled && !found.button("MENU")) tap(found.buttons.empty() ? screen().middle() : nearestToTheCorner(found.buttons));
}

void Beginner::chooseCards(const Ref<>& cards) {
    // Taken at most once, as exchange clears the flag; about one seed in five starts with it.
    if (std::exchange(curious, false)) return tap(art::cardSelection["Boost_+_button_up"]);
    if (!room().hasCards(::player().getLocalID())) tap(cards->bounds().middle());
}

int Beginner::nextBuilding() {
    auto& held = ::player();
    const int city = held.getActiveCity();
    for (int building = 1; building <= rules::buildingCount; ++building)
        if (!account().hasBuilt(city, building) && held.getCash() >= held.getBuildingReqsCash(city, building) &&
            held.getCollections(city) >= held.getBuildingReqsCollection(city, building))
            return building;
    return 0;
}

// ---- in the round

void Beginner::daub(server::Round& round, server::Seat& seat) {
    const auto balls = round.soFar();                                        // the next one may come during a tap
    const auto tapped = [this](const Ref<Text>& number, Point beside = {}) { // false: the round has ended, or the page turns
        const Point at = number ? number->bounds().middle() : Point{};
        const bool inSight = at.y >= 0 && at.y < screen().bottom();
        if (inSight && number) tap(at + beside);
        if (!inSight) turnPage();
        // The callers return at once on false, before seat and round are read again.
        return inSight && room().running();
    };
    const size_t own = seat.cards.size() == 8 ? 2 : seat.cards.size(); // the others of eight play by themselves
    for (size_t card = 0; card < own; ++card) {
        const auto& held = seat.cards[card];
        if (held.claimed) continue;
        for (const int ball : balls) {
            // daubed keeps a number from being tapped again while the server has not marked it
            // yet.
            if (held.place(ball) < 0 || held.marked[static_cast<size_t>(held.place(ball))] || daubed.contains({card, ball}))
                continue;
            if (!tapped(cell(seat, card, ball))) return;
            daubed.emplace(card, ball);
        }
        constexpr size_t underTheMiddle = 14;
        if (held.hasBingo() && !tapped(cell(seat, card, held.numbers[underTheMiddle]), {0, 125})) return;
    }
}

void Beginner::turnPage() {
    for (const char* button : {"pagenumber1-2", "pagenumber3", "pagenumber3-4", "arrow_down"})
        if (sees(art::game[button])) return tap(art::game[button]);
}

Ref<Text> Beginner::cell(const server::Seat& seat, size_t card, int number) const {
    constexpr float size = 70; // smaller numbers stand elsewhere
    auto found = all(std::to_string(number));
    std::erase_if(found, [](auto& text) { return text->size() != size; });
    // From top to bottom, then from left to right, to match the order of seat.cards.
    std::ranges::sort(found, {}, [](auto& text) { // two cards stand on a page
        const auto card = text->parent()->parent()->parent();
        return std::pair{card->y, card->x};
    });
    // Counts the earlier cards that hold the number too: if cards 0 and 2 hold 42, card 2 takes
    // the second text found. Too few texts give an empty Ref.
    const auto before = std::count_if(seat.cards.begin(), seat.cards.begin() + static_cast<std::ptrdiff_t>(card),
                                      [&](auto& other) { return other.place(number) >= 0; });
    return before < std::ssize(found) ? found[static_cast<size_t>(before)] : Ref<Text>();
}
