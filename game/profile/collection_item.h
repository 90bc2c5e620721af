// The tab of the cities, each with its postcard and its buildings.
#pragma once
#include "game/profile/pager.h"
#include "game/profile/tab.h"

class CollectionItem : public Tab {
public:
    CollectionItem(Popup& window, Bookmarks& bookmarks);
    ~CollectionItem() override { bookmarks.cityPage = pager.page(); }
    void opened() override;
    void update() override { pager.refresh(); }

private:
    Bookmarks& bookmarks;
    Pager pager;
};
