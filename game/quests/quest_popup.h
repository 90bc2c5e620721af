// The tasks of the day and the chests of the week.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

enum class QuestPage { daily, weekly };

class QuestPopup {
public:
    static Task show(Ref<Group> host, QuestPage page = QuestPage::daily) { co_return; } // UNBUILT
};
