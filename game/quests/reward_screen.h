// A claimed task or chest: the chest opens, the rewards rise out of it, and the player takes them with the fast-forward button.
// What the server doesn't hand out now it keeps, and pays at the next visit to the lobby.
#pragma once
#include "base/record.h"
#include "game/kit/animation.h"
#include "game/kit/popup.h"

class QuestReward : Popup {
public:
    // The look is "chest1", "chest2" or "chest3"; any other is the gift of a task.
    static Task xpRewardUI(Ref<Group> host, Record reward, std::string look);

private:
    QuestReward(const Ref<Group>& host, Record reward, std::string_view look);

    struct Prize {
        Frame picture;
        const char* label;
        int amount;
    };
    std::vector<Prize> prizes() const;
    Record claim() const;
    Task open();
    Task createDefualtBox(Prize prize, float x);

    const Record reward;
    const std::string variant; // of the chest's clips
    std::shared_ptr<Animation> treasureReward;
};
