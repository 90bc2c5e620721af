/*
 * Lays pages side by side on a strip and slides it so that the current one is in the window.
 * show() sets the arrows and has build() make the current page if it isn't there yet; build()
 * keeps the refresh function of each item for refresh(). When a slide has ended, turn() drops the
 * other pages, so a page that is turned back to later is filled anew.
 */
#include "game/profile/pager.h"

#include "game/kit/new_button.h"
#include "game/kit/texture_manager.h"

#include <cmath>

namespace {
constexpr float swipe = 50; // a way that isn't longer turns no page
constexpr float arrowsOut = 48;

// Takes a swipe away from the button on which it began: nothing is chosen or bought by turning a page.
class Window : public ScrollView {
public:
    using ScrollView::ScrollView;

protected:
    bool wantsDrag(Point way) const override { return std::abs(way.x) > swipe; }
};
} // namespace

// options is declared before current, so the starting page is read from it after the move.
Pager::Pager(Group& parent, PagerOptions wanted) : options(std::move(wanted)), current(options.page) {
    const float height = options.step.y * static_cast<float>(options.rows);
    const auto touched = [this](const Touch& touch) {
        const float way = touch.x - touch.startX;
        // A swipe to the left turns on: from 600 to 500 the way is -100, which gives 1.
        if (touch.phase == Touch::ended && std::abs(way) > swipe) turn(way < 0 ? 1 : -1);
        return true;
    };
    const Ref<ScrollView> window = parent.make<Window>(ScrollOptions{.x = -options.pageWidth / 2,
                                                                     .y = options.y - height / 2,
                                                                     .width = options.pageWidth,
                                                                     .height = height,
                                                                     .locked = true,
                                                                     .onTouch = touched});
    // The outer group brings the origin from the window's corner to its middle. The inner one
    // slides; at the default width it stands at -2520 for page 2.
    strip = window->content->group({.x = options.pageWidth / 2, .y = height / 2})->group({.x = stripX()});
    addArrow(parent, -1);
    addArrow(parent, 1);
    show();
}

void Pager::addArrow(Group& parent, int way) {
    const auto& arrows = options.arrows;
    const Point at{static_cast<float>(way) * (options.pageWidth / 2 + arrowsOut), options.y};
    // The grey picture is never hidden itself; show() hides the arrow standing in the same place.
    if (const auto grey = way < 0 ? arrows.noBack : arrows.noOn; !grey.empty())
        parent.image(art::profile[grey], {.x = at.x, .y = at.y});
    (way < 0 ? back : on) = pressable(parent, art::profile[way < 0 ? arrows.back : arrows.on], at, [this, way] { turn(way); });
}

int Pager::lastPage() const {
    // With 10 cells, 10 items end on page 0 and 11 on page 1. An empty list counts as one item, as
    // 0 - 1 would wrap around in size_t.
    return static_cast<int>((std::max<size_t>(options.count, 1) - 1) / (options.columns * options.rows));
}

void Pager::turn(int way) {
    if (current + way < 0 || current + way > lastPage()) return;
    current += way;
    // The new page has to be there before the strip moves, or an empty one would slide in.
    show();
    // A second turn during a slide starts from where the strip is now.
    stopMoves(strip);
    move(strip, {.x = stripX(), .time = 400ms, .ease = Ease::out}).then(scope.guard([this] {
        for (auto& [number, page] : pages)
            if (number != current) page.view->remove();
        // Erasing the entry drops its refresh functions too, so refresh() no longer reaches the
        // removed cells.
        std::erase_if(pages, [](const auto& page) { return !page.second.view; });
    }));
}

void Pager::show() {
    back->visible = current > 0;
    on->visible = current < lastPage();
    if (!pages.contains(current)) build();
}

void Pager::build() {
    // Centres a row or column on 0: five places give -2 to 2, two give -0.5 and 0.5.
    const auto fromMiddle = [](size_t place, size_t places) {
        return static_cast<float>(place) - static_cast<float>(places - 1) / 2;
    };
    Page& page = pages[current];
    page.view = strip->group({.x = options.pageWidth * static_cast<float>(current)});
    const size_t cells = options.columns * options.rows, first = cells * static_cast<size_t>(current);
    // The last page may be part full: of 12 items in tens, page 1 starts at 10 and has two.
    for (size_t place = 0; place < cells && first + place < options.count; ++place) {
        const auto cell = page.view->group({.x = options.step.x * fromMiddle(place % options.columns, options.columns),
                                            .y = options.step.y * fromMiddle(place / options.columns, options.rows)});
        // The function is kept and then called at once, so a new cell starts up to date.
        page.items.emplace_back(options.fill(*cell, first + place))();
    }
}

void Pager::refresh() {
    for (const auto& [number, page] : pages)
        for (const auto& item : page.items) item();
}
