// The tasks of the day and the chests of the week: two pages behind two tabs. It counts nothing itself; see state/quests.h.
#pragma once
#include "game/kit/popup.h"

enum class QuestPage { daily, weekly };

class QuestPopup : Popup {
public:
    static Task show(Ref<Group> host, QuestPage page = QuestPage::daily);

private:
    QuestPopup(const Ref<Group>& host, QuestPage page);

    struct Page {
        Ref<Group> content, activeTab, inactiveTab;
    };
    Page addPage(QuestPage page, float tabY, const char* firstLine, const char* secondLine);
    void fill();
    void turnTo(QuestPage page);

    Page daily, weekly;
    int daysLeft = 0; // that the chests of the week show
    Ref<Text> title;
};
