#include "game/city/scroll.h"

#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

namespace {
constexpr float PAGE = 2670;    // as wide as a city's picture
constexpr float SWIPE = 100;    // a shorter way of the finger moves nothing
constexpr Millis PAGE_GAP{50};  // to breathe for the lobby after each page that was built
constexpr Millis LONGEST{5000}; // of a move; then the next one may begin
const int last = SetGetClass::getCityCount();

// Of three cities that stay built: the one that shows and its neighbours.
int firstOfWindow(int city) { return std::clamp(city - 1, 1, last - 2); }
} // namespace

void Scroll::create(Group& group, ScrollListeners host) {
    listeners = std::move(host);
    _mainGroup = group.group();
    const auto& screen = ::screen();
    _scrollView = scrollView(*_mainGroup, {.width = screen.width,
                                           .height = screen.height,
                                           .contentWidth = PAGE * (last - 1) + screen.width,
                                           .contentHeight = screen.height,
                                           .locked = true,
                                           .onTouch = [this](auto& touch) { return touched(touch); }});
    const auto arrow = [&](const char* clip, float x) {
        auto made = std::make_shared<AnimationClass>();
        made->createAnimationArrowBtn({.parent = _mainGroup,
                                       .x = x,
                                       .y = screen.height * 0.7f,
                                       .skeleton = "arrowanimation",
                                       .clip = clip,
                                       .scale = 0.7f,
                                       .loop = true},
                                      scope.guard([this](int city) { arrowBtnListener(city); }));
        return made;
    };
    cityLeftArrowObj = arrow("arrowleft", 120);
    cityRightArrowObj = arrow("arrowright", screen.width - 120);
    showArrows(true, currentCity);
}

void Scroll::build(int city) {
    auto& page = pages[city];
    if (page) return;
    page = std::make_unique<CityUI>(*_scrollView->content, PAGE * static_cast<float>(city - 1), city);
    if (city > player().getUnLockedCities()) page->unLockToLockedCities();
}

void Scroll::tearDownOthers(int city) {
    const int first = firstOfWindow(city);
    std::erase_if(pages, [first](auto& page) { return page.first < first || page.first > first + 2; });
}

void Scroll::execute(std::function<Task(Scroll&)> way) {
    config.classes.stack->execute(
        [self = weak_from_this(), way = std::move(way)](Stack::Done done) {
            const auto scroll = self.lock();
            if (!scroll || scroll->scope.closed()) return done();
            scroll->scope.start(scroll->run(std::move(done), way));
        },
        LONGEST);
}

Task Scroll::run(Stack::Done done, std::function<Task(Scroll&)> way) {
    const Move move{std::move(done)};
    co_await way(*this);
}

bool Scroll::touched(const Touch& touch) {
    if (isLocked) return false;
    if (touch.phase == Touch::began && listeners.callback) listeners.callback();
    if (touch.phase != Touch::ended) return true;
    const float way = touch.startX - touch.x; // above 0 towards the next city
    player().setActiveCity(currentCity);
    if (std::abs(way) <= SWIPE || swiping) return true;
    swiping = true;
    execute([next = way > 0](Scroll& scroll) { return scroll.swipe(next); });
    return true;
}

Task Scroll::swipe(bool next) {
    playSound(sounds::CITY_CHANGE);
    currentCity = std::clamp(currentCity + (next ? 1 : -1), 1, last);
    player().setActiveCity(currentCity);
    build(currentCity);
    chengeToLockedCity();
    showArrows(true, currentCity);
    co_await _scrollView->scrollTo({PAGE * (currentCity - 1), 0});
    if (next) player().setTutorial("unlockCity");
    changed();
    tearDownOthers(currentCity);
    for (int i = 0; i < 3; ++i) build(firstOfWindow(currentCity) + i);
    swiping = false;
    logEvent(next ? "action_swapRight" : "action_swapLeft", player().commonEventParams());
}

void Scroll::cityBtnListener(int city) {
    if (city < 1 || city > last) return;
    showArrows(true, city);
    execute([city](Scroll& scroll) { return scroll.goTo(city); });
    changed();
}

Task Scroll::goTo(int city) {
    const int before = std::exchange(currentCity, city);
    for (int i = 0; i < 3; ++i) {
        build(firstOfWindow(city) + i);
        co_await nextFrame();
    }
    co_await wait(PAGE_GAP);
    playSound(sounds::CITY_CHANGE);
    const int from = std::clamp(before, city - 1, city + 1); // between far cities nothing is built: come from next door
    _scrollView->scrollTo({PAGE * (from - 1), 0}, 0ms);
    co_await _scrollView->scrollTo({PAGE * (city - 1), 0});
    tearDownOthers(city);
    arrowBtnFlag = true;
    player().setActiveCity(city);
    chengeToLockedCity();
    changed();
}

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
    if (open >= std::max(player().getActiveCity(), currentCity)) return; // the page may still be turning
    player().setActiveCity(open);
    cityBtnListener(open);
}

void Scroll::chengeToLockedCity() {
    const auto page = pages.find(currentCity);
    if (page == pages.end()) return;
    if (currentCity <= player().getUnLockedCities()) page->second->lockedCitiesToUnLocked();
    else page->second->unLockToLockedCities();
}

void Scroll::showArrows(bool show, int city) {
    cityLeftArrowObj->animationGroup->visible = show && city > 1;
    cityRightArrowObj->animationGroup->visible = show && city < last;
}

void Scroll::isLockedFunction(bool locked) {
    isLocked = locked;
    showArrows(!locked, player().getActiveCity());
}

void Scroll::arrowDisableNEnable(bool show) { showArrows(show, player().getActiveCity()); }

void Scroll::buildBtnListner(std::function<void()> callback) {
    if (callback) callback();
}

void Scroll::enableDisableCityBuild(bool, int) {}

void Scroll::changed() {
    if (listeners.updateCollectionCallback) listeners.updateCollectionCallback();
}

void Scroll::clear() {
    scope.close();
    pages.clear();
    cityLeftArrowObj->clear();
    cityRightArrowObj->clear();
    _mainGroup->remove();
}
