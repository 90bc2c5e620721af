// The log on the screen, in debug builds: a button at the lower left opens and closes it.
#pragma once
#include "engine/display.h"

#include <deque>
#include <string>

class Debugger {
public:
    void create();
    void log(const std::string& text); // the newest line stands first
    size_t textCount() const { return lines.size(); }
    ~Debugger() { group->remove(); }

private:
    static constexpr size_t longest = 1000; // then the box is emptied
    void show();
    std::deque<std::string> lines;
    Ref<Group> group;
    Ref<Text> box;
    bool open = false;
};
