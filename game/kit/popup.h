// A window or popup: a veil that takes every touch, a panel that pops in over it, and a scope for all that goes on in it.
//
// It belongs to whoever opened it: it stands in their group, goes when that group goes or their story ends, and is awaited.
//
//   Task Gift::show(Ref<Group> host) {
//       Popup popup({.panel = art::dailyPayout["collect_base"], .parent = host, .sheets = {art::dailyPayout}});
//       popup.view->text("Congratulations!", {.y = -180, .size = 70});
//       newButton(*popup.view, {..., .onRelease = [&] { popup.close(); }});
//       co_await popup.left();
//   }
//
// A larger window is a class that derives from Popup, with a show() of two lines.
#pragma once
#include "base/task.h"
#include "engine/move.h"
#include "game/kit/texture_manager.h"
#include "game/kit/veil.h"

#include <memory>
#include <vector>

struct PopupOptions {
    Frame panel = {};          // none: the popup draws its own
    float x = 0, y = 0;        // from the middle of the screen
    float veil = veils::usual; // how dark the screen behind becomes; 0: it stays as it is, and live beside the panel
    bool popIn = true;
    Ref<Group> parent = {};       // none: above everything
    std::vector<Art> sheets = {}; // that it gives back when it closes
};

class Popup : public std::enable_shared_from_this<Popup> {
public:
    explicit Popup(const PopupOptions& options);
    static std::shared_ptr<Popup> open(const PopupOptions& options = {}) { return std::make_shared<Popup>(options); }
    virtual ~Popup();
    Popup(const Popup&) = delete;

    Ref<Group> layer; // veil and view; its coordinates are its parent's
    Ref<Shape> veil;
    Ref<Group> view; // its origin is the middle of the panel
    Ref<Image> panel;
    std::vector<Ref<>> light; // around the view: it fades after the popup has closed
    Scope scope;              // what the popup has started; ends when it closes

    void close();       // at once, with everything in it; allowed from its own buttons and stories
    void closeGently(); // what stands around the view fades
    bool isOpen() const { return !scope.closed(); }
    Later<> closed; // told from inside close()
    Task left();    // it has closed, and the button or story that closed it has finished: now it may be destroyed

    // The game has come back from the background; and whenever the server has told the timers anew, as it does after that.
    void onResume(const std::function<void()>& action);
};
