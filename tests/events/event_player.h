// A player who brews potions and collects puzzles.
#pragma once
#include "base/preferences.h"
#include "engine/phone.h"
#include "engine/phone/local.h"
#include "game/events/mixture.h"
#include "game/kit/texture_manager.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "tests/support/player.h"

// A player who stands in the lobby with the event's tutorial already behind him. The hold methods
// put a state into the server's account and into the open game, the open methods go to the kitchen
// or the puzzles by taps, and the rest act on or read the screen that is open. The usual order is
// therefore hold, open, act. The waits after the taps let a screen or a movement finish, and later
// taps rely on them.
struct EventPlayer : Player {
    explicit EventPlayer(PlayerOptions options = {}) : Player(std::move(options)) {
        toLobby();
        wait(4s); // the clouds part
        engine->preferences->set("eventTutorial", true);
        ::player().setPuzzleInfoImg(2);
    }

    // ---- potions
    void holdPotions(const std::vector<int>& counts, int xp = 0) {
        // The counts, in the order of rules::potions, go to the account alone; the game hears of
        // them when the kitchen opens and asks. The experience is set on both sides.
        account().extended().update({{"event_req", counts}, {"event_xp", xp}});
        ::player().setEventXp(xp);
    }
    void openKitchen() {
        tap(translated("VUZIVE DEDOVUV_1"));
        wait(200ms);
    }
    static Frame onShelf(size_t kind) { return art::halloween_event[rules::potions[kind].name()]; }
    static Frame inMixture(size_t kind) { return art::halloween_event[rules::potions[kind].name() + "2"]; }
    void choose(size_t kind) { tap(onShelf(kind)), wait(130ms); }
    void combine(size_t one, size_t other) { choose(one), choose(other), tap(translated("COMBINE")); }
    // Needs the kitchen open: it takes the last counts on the screen, one for each potion, and so
    // many have to be there.
    std::vector<std::string> shelf() const {
        auto counts = texts();
        std::erase_if(counts, [](const auto& words) { return !words.starts_with('x'); });
        return {counts.end() - rules::potions.size(), counts.end()}; // the lobby lies under the kitchen
    }

    // ---- puzzles: the last ones completed wait for their claim
    void holdPuzzles(int picture, int pieces, int xp, int waiting) {
        auto& pictures = account().own()["pictures"] = Record::array();
        // Lists the finished pictures that wait, oldest first. The current one is among them only
        // with its 20 pieces: picture 3 with 5 pieces and 2 waiting gives 1 and 2.
        for (int back = waiting - 1; back >= 0; --back) pictures.push_back(picture - (pieces < 20) - back);
        ::player().setPuzzleStringCal(account().extended()["puzzle_info"] =
                                          fmt::format("{},{},{},{}", picture, pieces, xp, waiting));
    }
    void openPuzzles() {
        tap(art::mainmenu["Puzzleicon"]);
        wait(1600ms);
    }
    void leaf(const std::string& way) { tap(art::puzzle_event["arrow" + way]), wait(750ms); }
    void closePuzzles() { tap(art::puzzle_event["puzzlebackup"]), wait(100ms); }
    Ref<Text> onPage(const std::string& words) const { // the neighbours stand beside the screen
        Ref<Text> found;
        for (const auto& text : all(words))
            if (const float x = text->bounds().middle().x; x > 0 && x < screen().width) found = text;
        return found;
    }
    // 0 when no page's title is in view, as while a leaf turns.
    int page() const {
        for (int number = 1; number <= rules::puzzleCount; ++number)
            if (onPage(fmt::format("{} {}", translated("Puzzle"), number))) return number;
        return 0;
    }
    // Taps a place rather than the words, since neighbouring pages may say the same. The page in
    // view has to offer a claim.
    void claim() { tap(onPage(translated("Claim!"))->bounds().middle()); }

    // ---- both
    static Frame skipButton() { return art::avatarNFlag["fastforword_off"]; }
    // The short wait lets the button settle before it is tapped.
    void awaitReveal() {
        until([this] { return sees(skipButton()); }, 15s);
        wait(100ms);
    }
    void skipReveal() { tap(skipButton()), wait(1s); }
};
