// The shop, on a tab: "token", "cash", "power", "boost" or the name of a boost. The top bar opens it.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

class ShopUI {
public:
    static Task show(Ref<Group> host, std::string tab) { co_return; } // UNBUILT
};
