// What the five tabs of the profile window have in common.
#pragma once
#include "base/record.h"
#include "game/kit/popup.h"

// Where the player has left two of the tabs. The window finds it again for as long as the lobby stands.
struct Bookmarks {
    int cityPage = 0;
    Point achievements = {};
};

class Tab {
public:
    virtual ~Tab() { view->remove(); }
    virtual void opened() = 0; // the player has turned to it
    virtual void update() = 0; // shows what the player's state holds

    const Ref<Group> view; // its origin is the middle of the window's sheet

protected:
    Tab(Popup& window, std::string_view ribbon, std::string_view title);
    const Ref<Group> layer; // of the window, for what covers it
    Scope scope;
};

// Of the window and of the picker over it.
void addTitle(Group& view, std::string_view ribbon, std::string_view title);
void addCloseButton(Popup& popup, std::function<void()> onRelease);
void logProfileEvent(const std::string& name, const Record& more = Record::object()); // beside what most events tell
