// The first tab: who the player is, seven counters, and the way to the avatars and flags.
#pragma once
#include "game/kit/news_badge.h"
#include "game/profile/tab.h"
#include "game/top_bar/portrait.h"

#include <array>

class PlayerProfile : public Tab {
public:
    explicit PlayerProfile(Popup& window);
    void opened() override;
    void update() override;

private:
    void addPortrait(Group& card);
    void addCounters();
    void openPicker();

    std::optional<UpdatePFF> updatePFF;
    ProgressBarClass experience;
    Ref<Image> flagImages, vipBadge;
    Ref<Text> levelStarText;
    NewsBadge newAvatars;
    std::array<Ref<Text>, 7> counters;
};
