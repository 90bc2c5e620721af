// What a building costs, beside the building: with a Build button, or with what is lacking blinking in red.
#pragma once
#include "game/city/build_state.h"
#include "game/kit/new_button.h"

class RequirementPopup {
public:
    RequirementPopup() = default; // closed
    RequirementPopup(Group& page, int city, int building, Point at, std::function<void()> onBuild);

    bool refresh() const; // true: the player lacks something else than before, or nothing any more
    void shrink() const;  // and go
    explicit operator bool() const { return static_cast<bool>(buildPopupGroup); }

    int building = 0;
    Ref<Group> buildPopupGroup;
    Ref<NewButton> buildBtn;

private:
    int city = 0;
    Ref<Group> greyBtn, lackingItems, lackingCash;
};
