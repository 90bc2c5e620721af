// A wheel of fifteen prizes as the player sees it: rim, title, pointer, the SPIN button on its hub, and the panel that comes out
// from behind it with the prize. It knows no server; the daily wheels and the power-up wheel tell it what to do.
#pragma once
#include "base/record.h"
#include "game/kit/animation.h"
#include "game/kit/new_button.h"
#include "game/state/gain.h"

struct Prize {
    int id = 0; // of its segment: 1 to 15, clockwise from the top
    int64_t value = 0;
    std::string name; // "credits", "cash", or a kind of power-up
    bool mega = false;

    static std::optional<Prize> from(const Record& dealt, std::string_view name = ""); // none: nothing that a wheel could show
    Balance balance() const { return name == "credits" ? Balance::tokens : name == "cash" ? Balance::cash : Balance::powerUps; }
};

struct WheelLook {
    std::string_view wheel, base, buttonUp, buttonDown, panel; // frames
    std::string_view idle, spin;                               // the pointer's clips
    std::string_view title1, title2;
    std::string_view titlePlate = {};
};

class PrizeWheel {
public:
    PrizeWheel(Group& parent, const WheelLook& look, std::function<void()> onSpin);
    ~PrizeWheel() { view->remove(); }
    PrizeWheel(const PrizeWheel&) = delete;

    void showPrice(const std::string& price); // under SPIN
    void addWexley();                         // he stands where the panel is not
    void startWithPanel();
    Task enter();
    Task slidePanel(bool out);
    Task turn(int segment);
    Task reveal(Prize prize, std::string_view icon); // ends when the panel is out
    void collectAtOnce() { collected.set(); }        // in place of the player
    Task collect(Gain gain, Ref<Group> layer);       // waits for COLLECT; then the prize goes to the top bar
    Task leave();

    Ref<Group> view;  // its origin is the hub
    Ref<Group> panel; // its origin is the middle of what shows when it is out
    Ref<Group> title;
    Ref<NewButton> spinBtn;

private:
    std::shared_ptr<Animation> clip(std::string_view skeleton, const Ref<Group>& parent, Point at = {});
    Task sparkle();

    const WheelLook look;
    Ref<Image> disc, prizeIcon, wexley;
    Ref<Group> lights; // over the disc, under pointer and hub
    Ref<Text> rewardText;
    Ref<NewButton> collectBtn;
    std::shared_ptr<Animation> pointer;
    Prize won;
    Later<> collected;
    Scope scope;
};

Ref<NewButton> wheelCloseButton(Group& parent, Point at, std::function<void()> onRelease); // unseen until fadeButton()
void fadeButton(const Ref<NewButton>& button, bool in);
