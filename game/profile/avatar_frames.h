// The tab of the frames around the player's picture.
#pragma once
#include "game/profile/pager.h"
#include "game/profile/tab.h"

class AvatarFrames : public Tab {
public:
    explicit AvatarFrames(Popup& window);
    void opened() override;
    void update() override;

private:
    PagerOptions::Refresh addFrame(Group& cell, int id);
    void select(int id);
    Task buy(int id);

    std::optional<Pager> pager;
};
