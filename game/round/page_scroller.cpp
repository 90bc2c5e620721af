/*
 * Steps through the pages of cards and tells the listener the new one. Both looks, the drum and
 * the pair of pictures, share turn(), which wraps at either end. The pictures swap at once; the
 * drum rolls first, ignores taps meanwhile, and the listener hears of the page when it has
 * stopped.
 */
#include "game/round/page_scroller.h"

#include "game/kit/texture_manager.h"

PageScroller::PageScroller(Group& parent, int cards, Point at, Listener listener)
    : _group(parent.group({.x = at.x, .y = at.y})), listener(std::move(listener)) {
    if (cards > 4) create();
    else createOld(cards);
}

// Taps go to the picture or area that they hit.
static void onLift(const Ref<>& object, std::function<void()> action) {
    object->shield = true;
    object->onTouch([action = std::move(action)](const Touch& touch) {
        if (touch.phase == Touch::ended) action();
        return true;
    });
}

void PageScroller::create() {
    pages = 4;
    _group->image(art::game["pageswap_base"]);
    const Point labels = art::game.size("page_num");
    const float window = labels.y / pages;
    const auto view =
        scrollView(*_group, {.x = -window / 2, .y = -window / 2, .width = window, .height = window, .locked = true});
    drum = view->content->group({.x = window / 2, .y = window / 2});
    // The outer copies fill the window when the drum rolls past an end: above label 1 comes the
    // last label of the copy before, below the last one label 1 of the next.
    for (int copy = -1; copy <= 1; ++copy) drum->image(art::game["page_num"], {.y = copy * labels.y - window / 2, .anchor = top});
    const auto frame = _group->image(art::game["over_frame"]);

    for (const int way : {-1, 1}) {
        const auto area = _group->image(
            Frame{}, {.y = way * frame->height * 0.35f, .width = frame->width * 1.5f, .height = frame->height * 0.7f});
        const auto arrow = _group->image(art::game[way < 0 ? "arrow_up" : "arrow_down"], {.y = way * (frame->height / 2 - 22)});
        onLift(area, [this, way] { turn(way); });
        onLift(arrow, [this, way] { turn(way); });
    }
}

void PageScroller::createOld(int cards) {
    pages = 2;
    const char* frames[] = {"pagenumber1-2", cards == 3 ? "pagenumber3" : "pagenumber3-4"};
    for (int i = 0; i < pages; ++i) {
        buttons[i] = _group->image(art::game[frames[i]], {.visible = i == 0});
        onLift(buttons[i], [this] { increment(); });
    }
}

void PageScroller::turn(int way) {
    if (busy) return;
    // Adding pages keeps the remainder from going negative: of four pages, back from 1 gives (0 -
    // 1 + 4) % 4 + 1 = 4, and on from 4 gives 1.
    const int next = (page - 1 + way + pages) % pages + 1;
    const auto arrive = [this, next] {
        busy = false;
        page = next;
        if (listener) listener(page);
    };
    if (!drum) {
        for (int i = 0; i < pages; ++i) buttons[i]->visible = i == next - 1;
        return arrive();
    }
    busy = true;
    const float label = art::game.size("page_num").y / pages;
    move(drum, {.y = -label * way, .by = true, .time = 100ms}).then(scope.guard([this, arrive, next, label] {
        // With labels 100 high, rolling on from page 4 takes y from -250 to -350, and this sets it
        // to 50. The picture stays the same, and the drum never runs out of copies.
        drum->y = label / 2 - label * (next - 1); // the same label on the middle copy
        arrive();
    }));
}
