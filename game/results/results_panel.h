// The last picture of the reward screen: an invitation for friends, or where the player stands in the weekly league. A box
// decides whether the result is shared on the way out.
#pragma once
#include "game/kit/new_button.h"
#include "game/results/weekly_challenge.h"

class ResultsPanel {
public:
    ResultsPanel(Ref<Group> screen, bool isTour, float speed);

    Task open();  // until the player can go on
    Later<> left; // Continue was pressed

    std::string sharedText() const; // empty when the player doesn't share

private:
    Task invite();
    Task league();
    Task introduceLeague();
    void fadeIn(const Ref<>& object) const;
    void offerToGoOn();

    const float speed;
    const bool inLeague;
    const std::string text;
    Ref<Group> view, shareBox;
    Ref<Image> tick;
    Ref<NewButton> goOn;
    std::unique_ptr<WeeklyChallenge> ranking;
    Scope scope;
};
