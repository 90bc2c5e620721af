// A reward on its way into the top bar: its icons fly to their counters, which then count up.
//
//   co_await flyToTopBar(goods.gain, {.parent = popup.view, .from = {{Balance::tokens, tokenIcon}, {Balance::cash, cashIcon}}});
#pragma once
#include "game/top_bar/top_menu.h"

#include <map>
#include <optional>
#include <string>

struct IconFlight {
    std::string_view skeleton = "collectingrewards2";
    std::string clip = {}; // none: the usual one of the balance
    float scale = 1, speed = 0.8f;
    Millis time = 800ms;
};

// "+25" under a counter.
struct PlusNote {
    Millis at = 1750ms, lasts = 700ms; // from the start; then it fades
};

struct Flight {
    Ref<Group> parent = {};             // all of it goes when this goes; none: above everything
    std::map<Balance, Ref<>> from = {}; // where each icon starts; without one, in the middle of the screen
    IconFlight icon = {};
    std::optional<PlusNote> plus = {};
};

// Every balance that has grown. Told when the count-up has gone, for whatever reason.
Later<> flyToTopBar(const Gain& gain, const Flight& how = {});

// Its pieces, for screens with a choreography of their own. Points are on the stage.
Later<> flyIcon(const Ref<Group>& parent, Balance balance, Point from,
                const IconFlight& how = {}); // told when it has landed or gone
void showPlus(const Ref<Group>& parent, Balance balance, int64_t amount, const PlusNote& when = {});
