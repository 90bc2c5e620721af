// A popup: a veil that takes every touch, a panel that pops in over it, and a scope for all that goes on in it.
//
//   auto popup = Popup::open({.panel = art::reconnect["reconnectpopup"], .veil = 0.7f});
//   popup->view->text("Connection Interrupted", {.y = -180, .size = 70});
//   newButton(*popup->view, {..., .onRelease = [popup] { popup->close(); }});
#pragma once
#include "engine/move.h"
#include "engine/task.h"

#include <memory>

struct PopupOptions {
    Frame panel = {};    // none: the popup draws its own
    float x = 0, y = 0;  // from the middle of the screen
    float veil = 0.74f;  // how dark the screen behind becomes; 0: it stays as it is, and live beside the panel
    bool popIn = true;
    Ref<Group> parent = {}; // none: above everything
};

class Popup : public std::enable_shared_from_this<Popup> {
public:
    static std::shared_ptr<Popup> open(PopupOptions options = {});
    ~Popup();

    Ref<Group> view; // its origin is the middle of the panel
    Ref<Image> panel;
    Scope scope;     // what the popup has started; ends when it closes

    void close(); // at once, with everything in it; allowed from its own buttons
    bool isOpen() const { return !scope.closed(); }
    Later<> closed; // for stories that wait for the player

private:
    Popup() = default;
    Ref<Group> layer;
};
