/*
 * Turns the pages of the city strip and decides which pages exist. A swipe, an arrow or a jump
 * from outside becomes a job in the shared queue through execute(). There run() calls depart(),
 * then swipe() or goTo(), then arrive(), so the cover over the page and the common animations are
 * handled in one place. currentCity changes inside the job, and pages outside the window of three
 * are torn down only after the strip has come to rest.
 */
#include "game/city/scroll.h"

#include "engine/engine.h"
#include "game/city/city_art.h"
#include "game/kit/audio_manager.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

namespace {
constexpr float PAGE = 2670;    // as wide as a city's picture
constexpr float SWIPE = 100;    // a shorter way of the finger moves nothing
constexpr Millis PAGE_GAP{50};  // to breathe for the lobby after each page that was built
constexpr Millis LONGEST{5000}; // of a move; then the next one may begin
// firstOfWindow() needs at least three cities, since the upper bound of its clamp, last - 2, must
// not fall below 1.
const int last = SetGetClass::getCityCount();

// Of three cities that stay built: the one that shows and its neighbours.
int firstOfWindow(int city) { return std::clamp(city - 1, 1, last - 2); }

// True only when the finger lifts, and only for a way longer than SWIPE: 100 is still a tap, 101
// is a swipe.
bool isSwipe(const Touch& touch) { return touch.phase == Touch::ended && std::abs(touch.startX - touch.x) > SWIPE; }

// Three rows of three, one at a time; they show together.
Task laySlices(Ref<Group> slot, int city) {
    // The slot comes in hidden and is shown after the ninth slice.
    const Point corner = screen().middle() - rules::pictureSize * 0.5f;
    Point next = corner;
    for (int slice = 1; slice <= 9; ++slice) {
        co_await wait(60ms);
        const Picture picture = packedPicture(fmt::format("split{}/mapslice{}.png", city, slice));
        slot->image(picture, {.x = next.x, .y = next.y, .anchor = topLeft});
        // After slices 3, 6 and 9 the next one starts at the left edge again, lower by the height
        // of the slice just laid; so the slices of a row must be equally high.
        next = slice % 3 ? next + Point{picture.width, 0} : Point{corner.x, next.y + picture.height};
    }
    slot->visible = true;
}
} // namespace

void Scroll::create(Ref<Group> group, ScrollListeners host) {
    listeners = std::move(host);
    lobby = std::move(group);
    _mainGroup = lobby->group();
    const auto& screen = ::screen();
    // The content ends one screen after the left edge of the last page, so that this page can
    // scroll fully into view as well.
    _scrollView = scrollView(*_mainGroup, {.width = screen.width,
                                           .height = screen.height,
                                           .contentWidth = PAGE * (last - 1) + screen.width,
                                           .contentHeight = screen.height,
                                           .locked = true,
                                           .onTouch = [this](auto& touch) { return touched(touch); }});
    turning =
        _mainGroup->rect({.width = screen.width, .height = screen.height, .anchor = topLeft, .alpha = 0.01f, .visible = false});
    // Touches still reach touched(), so a swipe made during a jump is queued behind it; the result
    // is true in any case, to keep them from the page below.
    turning->onTouch([this](const Touch& touch) {
        touched(touch);
        return true;
    });
    cityAnimationClass = std::make_unique<CityAnimation>(_mainGroup);
    // A swipe may also end on an arrow. Shorter touches give false here and remain presses of the
    // arrow.
    cityAnimationClass->createCityArrowAnimations([this](int city) { arrowBtnListener(city); },
                                                  [this](const Touch& touch) { return isSwipe(touch) && touched(touch); });
    showArrows(currentCity);
}

CityUI* Scroll::page(int city) {
    const auto found = pages.find(city);
    return found == pages.end() ? nullptr : found->second.get();
}

Task Scroll::build(int city) {
    // Callers ask for whole windows; what is there already costs nothing and keeps its state.
    if (page(city) || sliced.contains(city)) co_return;
    const float x = PAGE * static_cast<float>(city - 1);
    if (mapSlices) co_return co_await laySlices(sliced[city] = _scrollView->content->group({.x = x, .visible = false}), city);
    const CitySurroundings around{lobby, *cityAnimationClass, listeners.callback, listeners.cityBuildCallback};
    pages[city] = std::make_unique<CityUI>(*_scrollView->content, x, city, around);
    if (city > player().getUnLockedCities()) page(city)->unLockToLockedCities();
    cityAnimationClass->stopCommonAnimations(); // a board brings them out, and the strip is still on its way
}

void Scroll::depart() {
    turning->visible = true;
    cityAnimationClass->stopCommonAnimations();
    hideKeyTreasure();
}

// Runs inside the job, before the queue is released. Common animations start for open cities only.
void Scroll::arrive() {
    turning->visible = false;
    player().setActiveCity(currentCity);
    if (currentCity <= player().getUnLockedCities()) cityAnimationClass->startCommonAnimations();
    startKeyTreasure(currentCity);
    changed();
}

// Keeps the same three cities that swipe() and goTo() build: around city 5 these are 4 to 6,
// around city 1 they are 1 to 3.
void Scroll::tearDownOthers(int city) {
    const auto outside = [first = firstOfWindow(city)](auto& slot) { return slot.first < first || slot.first > first + 2; };
    std::erase_if(pages, outside);
    // Bare groups have to be taken off the strip by hand, before the map forgets them.
    for (const auto& slot : sliced)
        if (outside(slot)) slot.second->remove();
    std::erase_if(sliced, outside);
}

// The job holds only a weak pointer, so a waiting move doesn't keep a closed lobby alive. This
// works only while a shared_ptr owns the Scroll.
void Scroll::execute(std::function<Task(Scroll&)> way) {
    config.classes.stack->execute(
        [self = weak_from_this(), way = std::move(way)](Stack::Done done) {
            const auto scroll = self.lock();
            // Without done() the queue would stand still until LONGEST is over.
            if (!scroll || scroll->scope.closed()) return done();
            scroll->scope.start(scroll->run(std::move(done), way));
        },
        LONGEST);
}

Task Scroll::run(Stack::Done done, std::function<Task(Scroll&)> way) {
    // Lives in the coroutine's frame, so done() is called after arrive(), or when the scope drops
    // the coroutine halfway.
    const Move move{std::move(done)};
    depart();
    co_await way(*this);
    arrive();
}

// Gives false while the cities are locked, and true for every other touch, swipe or not.
bool Scroll::touched(const Touch& touch) {
    if (isLocked) return false;
    if (touch.phase == Touch::began && listeners.callback) listeners.callback();
    if (touch.phase != Touch::ended) return true;
    player().setActiveCity(currentCity);
    if (!isSwipe(touch) || swiping) return true;
    // Set when the swipe is queued, not when it starts; swipe() clears it near its end.
    swiping = true;
    // A finger that moves left brings the next city.
    execute([next = touch.x < touch.startX](Scroll& scroll) { return scroll.swipe(next); });
    return true;
}

Task Scroll::swipe(bool next) {
    playSound(sounds::CITY_CHANGE);
    // Counted from the city that is current when the job runs, so a swipe that waited behind a
    // jump starts from the jump's target. At either end of the strip the number stays as it is.
    currentCity = std::clamp(currentCity + (next ? 1 : -1), 1, last);
    player().setActiveCity(currentCity);
    // Only the target is built before the strip moves. Its neighbours follow at rest: from 4 to 5,
    // page 3 goes and page 6 is built.
    co_await build(currentCity);
    chengeToLockedCity();
    showArrows(currentCity);
    co_await _scrollView->scrollTo({PAGE * (currentCity - 1), 0});
    if (next) player().setTutorial("unlockCity");
    changed();
    tearDownOthers(currentCity);
    for (int i = 0; i < 3; ++i) co_await build(firstOfWindow(currentCity) + i);
    swiping = false;
    logEvent(next ? "action_swapRight" : "action_swapLeft", player().commonEventParams());
}

void Scroll::cityBtnListener(int city) {
    if (city < 1 || city > last) return;
    // The arrows follow the target at once, though the move itself may have to wait in the queue.
    showArrows(city);
    execute([city](Scroll& scroll) { return scroll.goTo(city); });
    changed();
}

Task Scroll::goTo(int city) {
    const int before = std::exchange(currentCity, city);
    for (int i = 0; i < 3; ++i) {
        co_await build(firstOfWindow(city) + i);
        // One page per frame at most, so the work of three pages doesn't fall into one.
        co_await nextFrame();
    }
    chengeToLockedCity(); // before it comes into view
    co_await wait(PAGE_GAP);
    playSound(sounds::CITY_CHANGE);
    // From city 2 to city 9 this gives 8: the strip jumps to page 8 without animation and then
    // slides on to 9.
    const int from = std::clamp(before, city - 1, city + 1); // between far cities nothing is built: come from next door
    _scrollView->scrollTo({PAGE * (from - 1), 0}, 0ms);
    co_await _scrollView->scrollTo({PAGE * (city - 1), 0});
    tearDownOthers(city);
    // Gives back what arrowBtnListener() took; until then further taps on the arrows are dropped.
    arrowBtnFlag = true;
}

// Queues an empty job, whose turn comes after the moves queued before it. The queue is released
// first, then the waiting caller goes on.
Later<> Scroll::settled() {
    Later<> rest;
    config.classes.stack->execute([rest](const Stack::Done& done) {
        done();
        rest.set();
    });
    return rest;
}

void Scroll::arrowBtnListener(int city) {
    if (!std::exchange(arrowBtnFlag, false)) return;
    cityBtnListener(city);
}

void Scroll::gotoUnLockedCity() {
    const int open = player().getUnLockedCities();
    // Either number may be ahead: with 3 cities open, looking at 5 is enough to be sent back to 3.
    if (open >= std::max(player().getActiveCity(), currentCity)) return; // the page may still be turning
    player().setActiveCity(open);
    cityBtnListener(open);
}

// Of all pages: those beside it come into sight before they are the current one.
void Scroll::chengeToLockedCity() {
    for (const auto& [city, built] : pages)
        if (city <= player().getUnLockedCities()) built->lockedCitiesToUnLocked();
        else built->unLockToLockedCities();
}

void Scroll::showArrows(int city) {
    const bool show = !isLocked && !building;
    cityAnimationClass->showArrows(show && city > 1, show && city < last);
}

void Scroll::isLockedFunction(bool locked) {
    isLocked = locked;
    showArrows(player().getActiveCity());
}

void Scroll::arrowDisableNEnable(bool show) {
    building = !show;
    showArrows(player().getActiveCity());
}

void Scroll::buildBtnListner(std::function<void()> callback) {
    const auto active = page(player().getActiveCity());
    if (active && active->cityBuildClassObj) active->cityBuildClassObj->cityBuildMainListner(std::move(callback));
    else if (callback) callback();
}

// All pages come back: the one that was greyed need not be the active one any more.
void Scroll::enableDisableCityBuild(bool enabled, int city) {
    for (const auto& [number, built] : pages)
        if (built->cityBuildClassObj && (enabled || number == city)) built->cityBuildClassObj->enableAndDisableUI(!enabled);
}

void Scroll::enableRollBtn(bool enabled, int city) {
    for (const auto& [number, built] : pages)
        if (built->board && (enabled || number == city)) built->board->disableRollBtn(enabled);
}

void Scroll::startKeyTreasure(int city) {
    chengeToLockedCity();
    if (const auto built = page(city); built && built->board) built->board->playTreasureRewardAnimation();
    replaceCashRollObj();
}

void Scroll::replaceCashRollObj() {
    for (const auto& [number, built] : pages)
        if (built->board) built->board->replaceCashObj();
}

void Scroll::changed() {
    if (listeners.updateCollectionCallback) listeners.updateCollectionCallback();
}

void Scroll::clear() {
    art::city.release(); // not with each page: the next one needs it at once
    // Closed before the pages go, since a running move still uses them. Jobs that wait in the
    // queue find the scope closed and give up at once.
    scope.close();
    pages.clear();
    _mainGroup->remove();
}
