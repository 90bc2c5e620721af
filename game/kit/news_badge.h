// The red disc on an icon that tells how much is new there. It shows while that is more than nothing.
//
//   NewsBadge badge(*icon, {50, -40});
//   badge.set(player().getAvatarCounter());
#pragma once
#include "engine/display.h"

class NewsBadge {
public:
    NewsBadge() = default;
    NewsBadge(Group& icon, Point at);
    void set(int count);

private:
    Ref<Group> view;
    Ref<Text> number;
};
