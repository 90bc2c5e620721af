// The small number on an icon that says how much is new.
#pragma once

class Badge {
public:
    explicit Badge(int count = 0) : count(count) {}
    operator int() const { return count; }
    void add(int more) { count += more; }
    void change(int sign) { // above 0: one more; below 0: the player has seen it
        if (sign > 0) ++count;
        if (sign < 0) count = 0;
    }

private:
    int count;
};
