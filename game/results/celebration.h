// The frame of the popups that celebrate something after a round: it zooms in below the top bar, and ends with Continue and
// the choice to share the good news.
//
//   Celebration popup(host, "Level up!");
//   co_await popup.zoomIn();
//   popup.offerToGoOn({.kind = "level", .message = ...});
//   co_await popup.left;
#pragma once
#include "game/kit/new_button.h"
#include "game/kit/popup.h"

#include <string>

class Celebration {
public:
    Celebration(const Ref<Group>& host, std::string_view title);
    ~Celebration() { popup->close(); }

    Task zoomIn();

    struct News {
        std::string kind;                     // as events call it
        std::function<std::string()> message; // for friends
    };
    void offerToGoOn(News news);
    Later<> left; // Continue was pressed, and whatever was shared is out

    Ref<Group> view; // its origin is the middle of the panel
    static constexpr float height = 920;
    static constexpr Color brown = rgb(0x873B21);

private:
    Task leave(News news);
    std::shared_ptr<Popup> popup;
    Ref<NewButton> goOn, sharing, notSharing;
    float scale = 1;
};
