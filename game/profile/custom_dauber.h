// The tab of the styles and colours of daubs. The choice stays on the device, where the round finds it.
#pragma once
#include "game/profile/choice_card.h"
#include "game/profile/pager.h"
#include "game/profile/tab.h"

class CustomDauber : public Tab {
public:
    explicit CustomDauber(Popup& window);
    void opened() override;
    void update() override;

private:
    // Positions count from 1. Those of the built-in styles are their numbers; the events' follow, and move as they are bought.
    const Record& styleAt(int position) const { return styles[static_cast<size_t>(position) - 1]; }
    int storedPosition() const; // 0: the stored style isn't here
    Standing standing(int position) const;

    PagerOptions::Refresh addStyle(Group& cell, int position);
    void addColours();
    void selectDaubListener(int position);
    void colourListener(int colour);
    Task buy(int position);

    std::vector<Record> styles;
    std::optional<Pager> pager;
    Ref<Image> activeColour;
};
