// Tells before the game has begun that it is closed for maintenance, or that there is a newer build.
#pragma once
#include "game/kit/new_button.h"
#include "game/kit/popup.h"

class KeyStorePopupClass {
public:
    enum Mode { mandatoryUpdate = 1, maintenance = 2, optionalUpdate = 3 };

    // Only an optional update can be put off; then the game goes on with later().
    void createPopup(Mode mode, std::function<void()> later = {});
    void clear();

private:
    // Each button works once in a second: who comes back from the store without an update needs it again.
    void button(std::string_view frames, std::string caption, float x, std::string event, std::function<void()> action);
    std::shared_ptr<Popup> popup;
    int dayId = 1;
};
