// Two screens that sell the VIP subscription: a picture that the remote configuration names, and a window of the game's own.
#pragma once
#include "base/record.h"
#include "engine/widgets.h"
#include "game/kit/popup.h"

class VipIcon {
public:
    void load(); // once the remote values are there: takes the record, and fetches its picture unless the device has it
    bool canShow() const { return flag(_data, "show"); }
    Task show(Ref<Group> host); // nothing without the picture

private:
    Task download(Record record);
    Record _data;
    Scope scope;
};

class VIPPopup {
public:
    static Task show(Ref<Group> host);
};
