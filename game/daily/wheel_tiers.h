// The day's spins of the power-up wheel as a ladder of three tiers, with the time until it starts anew, the perks at the right
// edge and a title. Three spins make a tier.
#pragma once
#include "base/task.h"
#include "engine/display.h"

class WheelTiers {
public:
    explicit WheelTiers(Group& parent); // comes in from the edges; the parent's coordinates are those of the stage
    ~WheelTiers() { view->remove(); }

    void updateTiers();           // climbs to the spin that was just counted
    void moveTierInfo(bool away); // the perks

private:
    void initPosi(int spins);
    Task climb(int spins);
    void topTierText(bool upgraded);
    void createTimer();
    float markerY(int spinsIntoTier) const;

    Ref<Group> view, tierGrp, ladder, topTextGrp;
    Ref<Image> tierProgress, arrowProgress, tierInfotab;
    Ref<Text> timerText;
    float barY = 0; // of the bar that is being filled
    int shown = 0;
    Timer countdown;
    Scope scope;
};
