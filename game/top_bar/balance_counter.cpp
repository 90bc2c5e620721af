/*
 * Draws a balance plate whose number keeps itself up to date. The constructor builds the plate and
 * hands the number to follow, which leaves a callback with the engine's frames that compares the
 * player's shown amount with what it wrote last. countUp touches no counter: it releases a held
 * gain bit by bit, the player's shown amount grows, and the counters of that balance pick it up
 * through their callbacks.
 */
#include "game/top_bar/balance_counter.h"

#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/kit/texture_manager.h"
#include "game/shell/regional.h"
#include "game/state/player.h"

#include <array>

namespace {
struct Look {
    std::string_view plate, tab, sound;
};
constexpr std::array<Look, 4> looks{{
    {"bingotokensbase", "", ""},
    {"bingotokensbase", "token", sounds::REWARD_TOKEN},
    {"cashbase", "cash", sounds::REWARD_CASH},
    {"powerupbase", "power", sounds::REWARD_MISC2},
}};
const Look& lookOf(Balance balance) { return looks.at(static_cast<size_t>(balance)); }

constexpr Color brown{0.529f, 0.231f, 0.129f};
constexpr float iconWidth = 82, plusFromRight = 43, plusWidth = 80; // what the number leaves free
constexpr float largest = 44;                                       // size of the number; each digit takes one off

// From now on, for as long as it stands.
void follow(const Ref<Text>& number, Balance balance) {
    // written starts at -1, so that an amount of 0 is written too on the first call. After that
    // the text changes only when the amount does.
    auto write = [number, balance, written = int64_t{-1}](Millis) mutable {
        if (!number) return false;
        const int64_t amount = player().getShown(balance);
        if (std::exchange(written, amount) == amount) return true;
        number->set(grouped(amount));
        // 1250000 has seven digits and gets size 37; separators aren't counted.
        number->setSize(largest - static_cast<float>(std::to_string(amount).size()));
        return true;
    };
    write({});
    engine().frames.add(std::move(write));
}
} // namespace

std::string_view shopTab(Balance balance) { return lookOf(balance).tab; }

Ref<NewButton> shopPlate(Group& parent, const Frame& plate, const std::function<void()>& openShop) {
    const auto listener = [openShop, still = false](const Touch& touch) mutable {
        // Has to be worked out before still is overwritten. Any phase other than began clears
        // still, so a touch that begins and ends opens the shop, and one with another phase in
        // between doesn't.
        const bool tapped = still && touch.phase == Touch::ended;
        still = touch.phase == Touch::began;
        if (still) playSound(sounds::BUTTON_SUB);
        if (tapped) openShop();
        return true;
    };
    button(parent, {.up = plate, .down = plate, .onEvent = listener});
    return newButton(parent, {.up = art::mainmenu["plusup"],
                              .down = art::mainmenu["plusdown"],
                              .x = plate.area.width() / 2 - plusFromRight,
                              .onRelease = openShop});
}

BalanceCounter::BalanceCounter(Group& parent, Balance balance, Point at, std::function<void()> openShop)
    : balance(balance), view(parent.group({.x = at.x, .y = at.y})), strips(view->group()), home(parent.toStage(at)) {
    const auto plate = art::mainmenu[lookOf(balance).plate];
    if (openShop) {
        plus = shopPlate(*view, plate, openShop);
    } else {
        view->image(plate);
        view->image(art::mainmenu["plusup"], {.x = plate.area.width() / 2 - plusFromRight});
    }
    number = view->text("", {.x = (iconWidth - plusWidth) / 2,
                             .y = -3,
                             .color = brown,
                             .font = fontFor("normal_font_num"),
                             .maxWidth = plate.area.width() - iconWidth - plusWidth,
                             .translate = false});
    follow(number, balance);
}

BalanceCounter BalanceCounter::copy(Group& parent) const {
    if (!view) return {};
    // place() is on the stage, so it is turned into the new parent's coordinates. The empty
    // function makes the plus a mere picture.
    return {parent, balance, parent.fromStage(place()), {}};
}

Point BalanceCounter::place() const { return view ? home : Point{screen().middle().x, screen().top()}; }

Point BalanceCounter::below() const { return place() + Point{20, strips->count() ? 116.f : 60}; }

// Reads the number back from its text: 12,500 gives 12500, as whatever isn't a digit is passed
// over, a minus sign too.
int64_t BalanceCounter::shown() const {
    int64_t amount = 0;
    for (const char sign : number->content())
        if (sign >= '0' && sign <= '9') amount = 10 * amount + sign - '0';
    return amount;
}

Task countUp(Gain gain, Balance balance) {
    constexpr Millis whole = 500ms, beat = 30ms; // for large and small amounts; what is spent goes at once
    const Gain own = gain.take(balance);
    const int64_t amount = own[balance];
    playSound(lookOf(balance).sound);
    for (Millis gone = beat; amount > 0 && gone < whole; gone += beat) {
        co_await wait(beat);
        // Each step is reckoned from the whole, so rounding doesn't add up. Of 1000, the first
        // beat has 60 due, the second 120 with 60 already released, and so on to 960 at 480 ms;
        // the release after the loop brings the rest.
        const int64_t due = amount * gone / whole, released = amount - own[balance];
        own.release(Amounts::of(balance, due - released));
    }
    co_await wait(beat);
    own.release();
}
