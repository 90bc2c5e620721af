// The picker of an avatar and a flag. What the player has chosen is saved when it is closed.
#pragma once
#include "base/record.h"
#include "game/kit/popup.h"
#include "game/profile/choice_card.h"
#include "game/profile/pager.h"

class AvatarAndFlags : public Popup {
public:
    static Task show(Ref<Group> host);

private:
    explicit AvatarAndFlags(const Ref<Group>& host);
    PagerOptions::Refresh addAvatar(Group& cell, int id);
    PagerOptions::Refresh addFlag(Group& cell, int flag);
    Standing standing(int avatar) const;
    void choose(const char* what, int id);
    Task buy(int avatar);
    void update();

    const Picture mask;
    Record choice = Record::object(); // avatarId, flagId
    std::optional<Pager> avatars, flags;
};
