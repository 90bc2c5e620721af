/*
 * Lays out all cards of a round in rows of two, turns the pages and passes on to every card what
 * concerns them all. The constructor fills the shared table first, because each card is built with
 * a reference to it; a game over set there stills the cards together. playStartAnimation() then
 * enables the cells, shows the shadow cards and rewards, and lays the puzzle pieces. The arrow, a
 * swipe and the picker all go through _pageScroller, whose callback leads to scroll().
 */
#include "game/round/card_management.h"

#include "base/files.h"
#include "base/preferences.h"
#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/kit/name_resolver.h"
#include "game/kit/texture_manager.h"
#include "game/round/game_boost_details.h"
#include "game/state/player.h"
#include "game/tutorial/tutorial.h"

#include <algorithm>

namespace {
constexpr float columnsApart = 730, rowsApart = 1000, areaHeight = 900;
constexpr float swipe = 100; // a shorter way doesn't turn the page
} // namespace

Dauber chosenDauber() {
    auto& preferences = *engine().preferences;
    const int style = asWhole(preferences.get("currentDaub")), color = asWhole(preferences.get("currentDaubColor"), 1);
    const auto& colors = player().getDaubColorCodes();
    // Colours are stored counting from 1, so 3 means colors[2], and 0 is raised to 1. A negative
    // value turns huge in the conversion and ends at the last colour. The list must hold at least
    // one.
    Dauber dauber{.plain = art::game["doub"], .color = colors[std::clamp<size_t>(color, 1, colors.size()) - 1]};
    if (style > 0) dauber.picture = art::daubs.find(fmt::format("daub{}", style));
    // A picture that isn't in the atlas is looked for under the player's stored image; if that
    // gives none either, the plain shape is used.
    if (style > 0 && !dauber.picture) dauber.picture = fetchedPicture(heldText(preferences.get("currentDaubImage")));
    if (!dauber.picture) dauber.picture = dauber.plain;
    return dauber;
}

CardManagement::CardManagement(Group& parent, SharedDetails gameDetails, GameBoostDetails& boost, Powerup& powerUps,
                               const std::vector<CardNumbers>& cards)
    : table{.gameDetails = std::move(gameDetails),
            ._boost = boost,
            ._powerUps = powerUps,
            .cardCount = static_cast<int>(cards.size()),
            .whitePatch = loadPicture(engine().files->packs / "images/whitepatch.png")},
      _group(parent.group()) {
    const Point card = art::game.size("card");
    const float width = 2 * card.x + 40;
    // Locked, so the player can't scroll freely. Touches go to swiped(), which turns whole pages.
    // The content has a row for every two cards, rounded up: 3 cards give (3 + 1) / 2 = 2 rows.
    _scrollView = scrollView(*_group, {.x = screen().middle().x - width / 2,
                                       .y = screen().bottom() - areaHeight,
                                       .width = width,
                                       .height = areaHeight,
                                       .contentWidth = width,
                                       .contentHeight = rowsApart * static_cast<float>((cards.size() + 1) / 2),
                                       .locked = true,
                                       .onTouch = [this](const Touch& touch) { return swiped(touch); }});
    for (size_t i = 0; i < cards.size(); ++i) {
        // A last card without a neighbour stands in the middle of its row. Of 3 cards this is
        // index 2, at y = 450 - 30 + 1000 = 1420.
        const bool alone = i % 2 == 0 && i + 1 == cards.size();
        const float x = alone ? width / 2 : card.x / 2 + columnsApart * static_cast<float>(i % 2);
        const float y = areaHeight / 2 - 30 + rowsApart * static_cast<float>(i / 2);
        // The card's place in the list is also the id under which the server knows it.
        _cards.push_back(std::make_unique<Card>(*_scrollView->content, table, cards[i], static_cast<int>(i), Point{x, y}));
        if (table.eightCards()) activateSpecials(i);
    }
    if (cards.size() > 2) createPages();
}

// The first page is the player's; the others play by themselves.
void CardManagement::activateSpecials(size_t place) {
    auto& card = *_cards[place];
    if (place < 2) card.canForceBlink(true);
    else card.activateAutoDoub();
    // In a tour the buttons stay and nothing claims by itself. Otherwise all eight cards claim on
    // their own, the first two included, so their buttons are hidden.
    if (table.gameDetails->isTour) return;
    card.activateAutoBingo();
    card.buttonVisiblity(false);
}

void CardManagement::setMessageProcess(const std::function<void(const Record&)>& process) {
    for (auto& card : _cards) card->setMessageProcess(process);
}

// ---- pages

void CardManagement::createPages() {
    const auto& area = *_scrollView;
    const auto arrow = art::game["card_arrow"];
    const Point between{screen().middle().x, area.y + areaHeight - 30};
    const auto turn = [this] { _pageScroller->increment(); };
    _cardArrow = button(*_group, {.up = arrow, .down = arrow, .x = between.x, .y = between.y, .onRelease = turn});
    _pageScroller = std::make_unique<PageScroller>(*_group, table.cardCount, Point{area.x - 100, area.y + areaHeight - 200},
                                                   [this](int page) {
                                                       playSound(sounds::BUTTON_SUB);
                                                       // The picker counts pages from 1, scroll() from 0.
                                                       scroll(page - 1);
                                                   });
}

void CardManagement::scroll(int page) {
    const int pages = (table.cardCount + 1) / 2;
    // Wraps round at both ends: with 4 pages, -1 gives 3 and 4 gives 0. Adding pages first keeps
    // the remainder from being negative.
    page = (page + pages) % pages;
    _cardArrow->visible = page < pages - 1;
    _scrollView->scrollTo({0, rowsApart * static_cast<float>(page)}, 250ms);
    // Told the place where the scrolling will end, since the view is still on its way there.
    explainShadow(rowsApart * static_cast<float>(page));
}

bool CardManagement::swiped(const Touch& touch) {
    if (touch.phase == Touch::ended && _pageScroller) {
        // y grows downwards, so pulling the finger down brings the previous page and pushing it up
        // the next. A way of exactly 100 turns nothing.
        if (touch.y - touch.startY > swipe) _pageScroller->decrement();
        if (touch.startY - touch.y > swipe) _pageScroller->increment();
    }
    return true;
}

// ---- the round begins

void CardManagement::playStartAnimation() {
    // Runs beside start(), so cells can be daubed even while the shadow cards still play. Cells
    // that are enabled already ignore the second call that follows their reward.
    scope.after(800ms, [this] {
        for (auto& card : _cards) card->initEveryThing();
    });
    scope.start(start());
}

Task CardManagement::start() {
    Later<Card*> first; // to have shown that it is a shadow card
    bool shadows = false;
    for (auto& card : _cards)
        if (card->hasShadowCard()) {
            shadows = true;
            card->playShadowAnimation().then([first, card = card.get()] { first.set(card); });
        }
    // Without any shadow card nobody would set first, and the wait would never end.
    if (shadows) {
        firstShadow = (co_await first)->getGroup();
        // Drawn above the other cards.
        firstShadow->toFront();
        explainShadow(_scrollView->offset().y);
    }
    for (auto& card : _cards) card->start();
    if (!table.gameDetails->isTour && !player().allPuzzlesComplete()) activatePuzzle();
}

// The hint shows once ever, so it waits until the page of its card is open.
void CardManagement::explainShadow(float pageTop) {
    // Compares the middle of the card with the page. A card in the second row has y = 1420, which
    // lies between 1000 and 1900, so it is explained on page 1 but not on page 0.
    if (firstShadow && firstShadow->y > pageTop && firstShadow->y < pageTop + areaHeight)
        tutorial().shadowCard(std::exchange(firstShadow, nullptr), _scrollView->content);
}

// Three pieces at most: on the first two cards, and on one of the next two.
void CardManagement::activatePuzzle() {
    // Cards that don't exist are passed over: a round with one card gets one piece.
    for (size_t i = 0; i < std::min<size_t>(_cards.size(), 2); ++i) _cards[i]->activateRandomPuzzle(1);
    if (_cards.size() == 3) _cards[2]->activateRandomPuzzle(1);
    if (_cards.size() > 3) _cards[engine().random.whole(2, 3)]->activateRandomPuzzle(1);
}

// ---- for all cards

void CardManagement::activate(int number) {
    for (auto& card : _cards) card->activateNumber(number);
}

void CardManagement::enableBingo() {
    for (auto& card : _cards) card->enable();
}

void CardManagement::disableBingo() {
    // This hides the buttons only. A card that claims by itself doesn't look at its button.
    for (auto& card : _cards) card->buttonVisiblity(false);
}

void CardManagement::activateNums(int count, const ChosenCells& chosen) {
    // The whole list goes to every card, and each picks its own entry by its id.
    for (auto& card : _cards) card->activateRandomNumbers(count, chosen);
}

void CardManagement::activateChestOrCoins(CellReward kind) {
    for (auto& card : _cards) card->addChestOrCoins(kind);
}

void CardManagement::instantWin(const ChosenCells& chosen) {
    for (auto& card : _cards) card->addInstantWin(chosen);
}

void CardManagement::activateWildDoub() {
    for (auto& card : _cards) card->activateWildDoub();
}

std::vector<int> CardManagement::puzzleNumbers() const {
    // A number that carries a piece on two cards appears twice.
    std::vector<int> numbers;
    for (const auto& card : _cards)
        for (const int number : card->puzzleNumbers()) numbers.push_back(number);
    return numbers;
}

bool CardManagement::canWin() const {
    return std::ranges::any_of(_cards, [](const auto& card) { return card->isActive(); });
}

void CardManagement::doublePayment() { table._boost.activateDoublePayout(); }
