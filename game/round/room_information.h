// What a bingo pays, what shadow cards and boosted cards bring: two pages over the card selection.
#pragma once
#include "game/kit/new_button.h"
#include "game/kit/popup.h"

class RoomInformation {
public:
    explicit RoomInformation(const Ref<Group>& host, std::function<void()> closed = {});
    ~RoomInformation() { popup->close(); }
    RoomInformation(const RoomInformation&) = delete;

private:
    void turnTo(int page);
    std::shared_ptr<Popup> popup;
    Ref<Group> rules, boosts;
    Ref<Button> back, forth;
};
