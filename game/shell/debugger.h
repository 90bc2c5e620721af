// For developers: the log on the screen, which a button at the lower left opens and closes, and a box for errors.
#pragma once
#include "engine/display.h"

#include <deque>
#include <string>

class Debugger {
public:
    void create();
    void log(const std::string& text);    // the newest line stands first
    void alert(const std::string& error); // takes the place of the one before
    ~Debugger() { group->remove(), errorBox->remove(); }

private:
    static constexpr size_t longest = 1000; // then the box is emptied
    void show();
    std::deque<std::string> lines;
    Ref<Group> group, errorBox;
    Ref<Text> box;
    bool open = false;
};
