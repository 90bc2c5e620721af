/*
 * Shows a balance on a plate and runs it up. The text on the plate is the only place where the
 * amount is kept: write() sets it, shown() reads it back, and copy() and countUp() rest on that
 * pair. Plate, shop tab and sound come from one table.
 */
#include "game/lobby/balance_counter.h"

#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/kit/texture_manager.h"

#include <array>
#include <charconv>

namespace {
struct Look {
    std::string_view plate, tab, sound;
};
// In the order of Balance, whose value is the index. A new kind needs a row here, or at() throws.
constexpr std::array<Look, 4> looks{{
    {"bingotokensbase", "", ""},
    {"bingotokensbase", "token", sounds::REWARD_TOKEN},
    {"cashbase", "cash", sounds::REWARD_CASH},
    {"powerupbase", "power", sounds::REWARD_MISC2},
}};
const Look& lookOf(Balance balance) { return looks.at(static_cast<size_t>(balance)); }

constexpr Color brown{0.529f, 0.231f, 0.129f};
constexpr float iconWidth = 76, plusFromRight = 43, plusWidth = 74; // what the number leaves free
constexpr float largest = 34; // size of the number; each digit takes one off
} // namespace

std::string_view shopTab(Balance balance) { return lookOf(balance).tab; }

BalanceCounter::BalanceCounter(Group& parent, Balance balance, Point at, std::function<void()> openShop)
    : balance(balance), view(parent.group({.x = at.x, .y = at.y})) {
    const auto plate = art::mainmenu[lookOf(balance).plate];
    if (openShop) {
        pressable(*view, plate, {}, openShop);
        plus = newButton(*view, {.up = art::mainmenu["plusup"], .down = art::mainmenu["plusdown"],
                                 .x = plate.area.width() / 2 - plusFromRight, .onRelease = openShop});
    } else {
        view->image(plate);
    }
    // On a plate 250 wide, the plus leaves the number 100, centred at x 1; without it the number
    // has 154, centred at x 28.
    const float right = plus ? plusWidth : 20;
    number = view->text("", {.x = (iconWidth - right) / 2, .y = -3, .color = brown, .font = fontFor("normal_font_num"),
                             .maxWidth = plate.area.width() - iconWidth - right, .translate = false});
    write(0);
}

BalanceCounter BalanceCounter::copy(Group& parent) const {
    if (!view) return {};
    BalanceCounter made(parent, balance, parent.fromStage(place()));
    // The copy is built without a shop, so its plus is a mere picture. Its number was placed for a
    // plate without one and has to be moved to where the original stands.
    if (plus) made.view->image(art::mainmenu["plusup"], {.x = plus->x, .y = plus->y});
    made.number->x = number->x;
    made.write(shown());
    return made;
}

Point BalanceCounter::place() const {
    // An empty counter still gives rewards somewhere to fly: the middle of the screen's top.
    return view ? view->toStage({0, 0}) : Point{screen().middle().x, screen().top()};
}

int64_t BalanceCounter::shown() const {
    int64_t amount = 0;
    const auto& digits = number->content();
    std::from_chars(digits.data(), digits.data() + digits.size(), amount);
    return amount;
}

void BalanceCounter::write(int64_t amount) {
    const auto digits = std::to_string(amount);
    number->set(digits);
    // 1250 has four digits and gets size 30, a million gets 27.
    number->setSize(largest - static_cast<float>(digits.size()));
}

Task countUp(BalanceCounter counter, int64_t amount) {
    constexpr Millis whole = 500ms, beat = 30ms; // for large and small amounts; what is spent goes at once
    const int64_t from = counter.shown();
    playSound(lookOf(counter.balance).sound);
    // Adding 100 to 200 shows 206 after the first beat and 296 after the sixteenth; the line after
    // the loop writes the exact 300. A negative amount skips the loop.
    for (Millis gone = beat; amount > 0 && gone < whole; gone += beat) {
        co_await wait(beat);
        counter.write(from + amount * gone / whole);
    }
    co_await wait(beat);
    counter.write(from + amount);
}
