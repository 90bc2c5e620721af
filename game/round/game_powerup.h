// The meter at the top right corner. Daubs fill it; when it is full it offers one of the player's power-ups, which he uses with a
// tap, or the meter by itself while Auto is on. The server has to agree.
#pragma once
#include "base/task.h"
#include "engine/display.h"
#include "engine/widgets.h"
#include "game/kit/animation.h"
#include "game/round/round_records.h"
#include "rules/power_ups.h"

#include <set>

class CardManagement;
class GameBoostDetails;

class Powerup {
public:
    Powerup(SharedDetails gameDetails, const GameBoostDetails& boosts) : _gameDetails(std::move(gameDetails)), boosts(boosts) {}
    void create(Group& parent, CardManagement& cardsUI); // before that it does nothing

    void animate();                                            // one step; a full meter takes none
    void givePowerUp(int kind, const ChosenCells& cells = {}); // 1 to 10, in the order of rules::powerUps
    void toFront() { _group->toFront(); }

    int _count = 0;     // power-ups used in this round
    float x = 0, y = 0; // its middle

private:
    Task fill();
    Task offer();
    std::vector<int> choice() const;
    bool helps(int kind) const;
    void tellWhyNot();
    Task chime();
    void use();
    void askServer(int kind);
    void answered(int kind, const Record& reply);
    Task reset();
    void runOut(std::string_view line);
    void rest(std::string_view line);
    void supercharge();
    void createAuto();
    void showAuto();
    void switchAuto();
    void followSurface();

    const SharedDetails _gameDetails;
    const GameBoostDetails& boosts;
    CardManagement* _cardsUI = nullptr;
    Ref<Group> layer, _group, autoSwitch, resting; // the last one stands in place of the switch while there is nothing to offer
    Ref<Image> base, bar, drained, icon;
    Ref<Button> autoButton;
    Ref<Text> autoText;
    std::shared_ptr<Animation> _thunder, _powerCharged, iconGlow, _bubbles, _barEffect;

    int steps = rules::usualMeter, started = 0, arrived = 0; // to fill it; how many of them have begun and ended
    Ref<> surface, ebb; // their y tells how far the masks of bar and drained hang down: 0 is full
    int offered = 0;    // the kind that waits for its use
    std::set<int> used; // kinds
    bool news = false;  // that it is full
    Scope scope;
};
