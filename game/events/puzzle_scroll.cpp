/*
 * Shows the puzzles as a horizontal strip of pages and keeps just a few of them built. The
 * constructor makes the fixed parts, then starts three stories side by side: the loading screen,
 * the building of the first pages and the move to the opening page. Arrows, swipes and the pages'
 * own callback change the current page, from which the scroll position, the arrows and the window
 * of built pages are derived. Stories that build or move hold a turn in a shared queue, so they
 * don't disturb each other's pages.
 */
#include "game/events/puzzle_scroll.h"

#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/kit/busy.h"
#include "game/kit/by_language.h"
#include "game/kit/shine.h"
#include "game/shell/stack.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"

namespace {
constexpr const Art& sheet = art::puzzle_event;
constexpr Millis pacing = 50ms; // between two pieces of heavy work
constexpr int window = 3;

// The page is in the middle of its window, except at the ends, where the window is pushed inwards
// to stay full. With 40 puzzles, page 20 gives 19 to 21, page 1 gives 1 to 3 and page 40 gives 38
// to 40.
int firstOfWindow(int page) { return std::clamp(page - 1, 1, rules::puzzleCount - window + 1); }

// A place in the queue that all carousels share. It is given up with its story, however that ends.
class Turn {
public:
    Turn() {
        // The job holds the state weakly: if the turn was dropped before the stack got to it, it
        // passes on at once, so an abandoned story can't block the queue.
        config.classes.stack->execute([held = std::weak_ptr(done), come = come](const Stack::Done& next) {
            if (held.expired()) return next();
            *held.lock() = next;
            come.set();
        });
    }
    // A copy would share the state, and both destructors would pass the queue on.
    Turn(const Turn&) = delete;
    ~Turn() {
        // An empty function means that the turn had not come yet; the waiting job will then find
        // its pointer expired.
        if (const auto next = *std::exchange(done, nullptr)) next();
    }
    const Later<> come;

private:
    std::shared_ptr<Stack::Done> done = std::make_shared<Stack::Done>();
};
} // namespace

Task PuzzleScroll::show(Ref<Group> host, Opener opener) {
    PuzzleScroll browser(host, opener);
    co_await browser.left();
    if (opener == lobby) topMenu().updateData(); // for items won; the reward screen does so at its end
}

PuzzleScroll::PuzzleScroll(const Ref<Group>& host, Opener opener)
    : Popup({.veil = veils::deep, .popIn = false, .parent = host, .sheets = {sheet}}), group(layer->group({.visible = false})) {
    // Comes first, since the stories use the strip, the arrows and the level bar.
    create();
    scope.start(load());
    scope.start(buildFirstPages());
    const int completed = lastCompletedPuzzle(), owed = firstOwedPuzzle();
    const int first = opener == results ? completed : owed > 0 ? owed : completed + 1;
    // The clamp covers both ends: with all 40 completed and none owed, 41 becomes 40, and a 0
    // becomes 1.
    scope.start(moveToSpecificImg(std::clamp(first, 1, rules::puzzleCount)));
}

void PuzzleScroll::create() {
    const Screen& area = screen();
    const auto background = group->image(sheet["puzzlebg"], {.width = area.width, .height = area.height, .anchor = topLeft});
    background->onTouch([this](const Touch& touch) {
        if (touch.phase == Touch::began) touch.target->takeFocus();
        if (touch.phase == Touch::ended) swiped(touch.x - touch.startX);
        return true;
    });
    strip = scrollView(*group, {.width = area.width,
                                .height = area.height,
                                .contentWidth = area.width * rules::puzzleCount,
                                .contentHeight = area.height,
                                .vertical = false,
                                .locked = true});

    title = group->group({.x = area.middle().x, .y = 86});
    title->image(sheet["puzzletitle"]);
    title->text("WINTER SPECIAL",
                {.x = 30, .y = -10, .size = 70, .maxWidth = 480, .outline = ink::line, .outlineColor = ink::blue});
    const auto arrow = [&](std::string_view frame, int direction) {
        const Point at = area.middle() + Point{area.width * 0.45f * static_cast<float>(direction), 0};
        return pressable(*group, sheet[frame], at, [this, direction] { scrollToNextOrPrevious(direction); });
    };
    leftArrow = arrow("arrowleft", -1);
    rightArrow = arrow("arrowright", 1);
    backBtn = newButton(
        *group,
        {.up = sheet["puzzlebackup"], .down = sheet["puzzlebackdown"], .x = 108, .y = area.bottom() - 76, .onRelease = [this] {
             close();
         }});
    newButton(*group, {.up = sheet["puzzleinfoup"],
                       .down = sheet["puzzleinfodown"],
                       .x = area.right() - 80,
                       .y = area.height / 5,
                       .onRelease = [this] { scope.start(showInfo()); }});
    levelBar.emplace(*group);
    makeCurrent(1);
}

Task PuzzleScroll::load() {
    {
        const auto words = view->text("Loading...", {.size = 80});
        Busy busy(*layer, {screen().middle().x, screen().height * 0.4f}, 0.8f);
        co_await wait(1500ms);
        words->remove();
    }
    group->visible = true;
    fadeIn(group);
    if (player().getPuzzleInfoImg() != 1) co_return;
    // Noted before the wait, so the help doesn't come up by itself again even if this story is cut
    // off meanwhile.
    player().setPuzzleInfoImg(2);
    co_await showInfo();
}

Task PuzzleScroll::showInfo() {
    constexpr std::string_view steps[][2]{{"1.Play bingo and find puzzle", "pieces"},
                                          {"2.Find all the pieces to the puzzles", "and complete the puzzle"},
                                          {"3.Claim cool rewards by finishing", "all the puzzles and leveling up"}};
    Popup info({.panel = sheet["puzzleinfo"], .y = -0.05f * screen().height, .veil = 1, .parent = layer});
    info.view->text("PUZZLE COLLECTION", {.y = 110 - info.panel->height / 2, .size = 60, .outline = ink::line});
    for (float x = -510; const auto& step : steps) {
        for (float y = 270; const auto line : step)
            info.view->text(line, {.x = x, .y = std::exchange(y, y + 48), .size = 35, .maxWidth = 490});
        x += 510;
    }
    const float size = byLanguage({{"de", 0.8f}});
    newButton(*info.view, {.up = sheet["goplay_up"],
                           .down = sheet["goplay_down"],
                           .y = 525,
                           .onRelease = [&] { info.close(); },
                           .txt = {.text = "Go Play", .size = 60 * size, .outlineColor = ink::green}});
    co_await info.left();
}

// ---- from page to page

Task PuzzleScroll::buildFirstPages() {
    // Held through all three pages, so a move queued behind it can't begin in between.
    const Turn turn;
    co_await turn.come;
    for (int page = 1; page <= window; ++page) {
        build(page);
        co_await wait(pacing);
    }
}

Task PuzzleScroll::moveToSpecificImg(int page) {
    // Pages out of range are dropped, not clamped: the next page after 40 would be 41, and nothing
    // happens.
    if (page < 1 || page > rules::puzzleCount) co_return;
    const Turn turn;
    co_await turn.come;
    makeCurrent(page);
    co_await nextFrame();
    // The target may be far from the pages that stand, so its window is built before the strip
    // scrolls. From 2 to 20, pages 19 to 21 are added while 1 to 3 still stand.
    buildWindow();
    co_await wait(pacing);
    playSound(sounds::CITY_CHANGE);
    co_await scrollToCurrent();
    takeDownOthers(); // only now: the page that is left shows until then
}

void PuzzleScroll::moveToNext() {
    const int owed = firstOwedPuzzle();
    scope.start(moveToSpecificImg(owed > 0 ? owed : current + 1));
}

void PuzzleScroll::swiped(float way) {
    // Up to 100 either way is no swipe. One to the left, say -150, leads to the next page. While a
    // swipe is under way, another jumps the strip to the current page instead of queueing a
    // further move.
    if (std::abs(way) <= 100) return;
    if (swiping) scrollToCurrent(0ms);
    else scope.start(swipe(way < 0 ? 1 : -1));
}

Task PuzzleScroll::swipe(int direction) {
    swiping = true;
    const Turn turn;
    co_await turn.come;
    playSound(sounds::CITY_CHANGE);
    makeCurrent(std::clamp(current + direction, 1, rules::puzzleCount));
    // Unlike a move it scrolls before it builds, as the neighbour normally stands already. From 5
    // to 6, page 4 is then taken down and 7 built.
    co_await scrollToCurrent();
    takeDownOthers();
    buildWindow();
    swiping = false;
}

void PuzzleScroll::makeCurrent(int page) {
    current = page;
    leftArrow->visible = current > 1;
    rightArrow->visible = current < rules::puzzleCount;
}

Later<> PuzzleScroll::scrollToCurrent(Millis time) {
    // Page 1 lies at 0, page 4 at three screen widths.
    return strip->scrollTo({screen().width * static_cast<float>(current - 1), 0}, time);
}

void PuzzleScroll::build(int page) {
    if (!isOpen() || pages.contains(page)) return;
    const Point at = screen().middle() + Point{screen().width * static_cast<float>(page - 1), 0};
    pages[page] = std::make_shared<PuzzleGameUI>(*strip->content, at, page,
                                                 PuzzleBook{layer, scope, *levelBar, backBtn, title, [this] { moveToNext(); }});
}

void PuzzleScroll::buildWindow() {
    for (int i = 0; i < window; ++i) build(firstOfWindow(current) + i);
}

void PuzzleScroll::takeDownOthers() {
    std::erase_if(pages, [first = firstOfWindow(current)](const auto& page) {
        const bool outside = page.first < first || page.first >= first + window;
        // Cleared explicitly, as the page is held by a shared pointer and erasing the entry need
        // not destroy it.
        if (outside) page.second->clear();
        return outside;
    });
}
