/*
 * Builds one card from its cells, passes called numbers and power-ups on to them, and takes the
 * card through its claim. The cells report back through the listeners: a daub leads to
 * lookForBingo, which judges the whole card, shows the hint and may claim. A claim can also come
 * from the button, from a starred cell or from the server's answer to a daub. All of these meet in
 * claim(), where _bingoCalled lets only the first one through. _checkBingo then waits for the
 * server's verdict and, if the round has ended, hands the reward to the message process.
 */
#include "game/round/card.h"

#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/game_logs.h"
#include "game/kit/texture_manager.h"
#include "game/round/game_boost_details.h"
#include "game/state/player.h"
#include "game/tutorial/tutorial.h"
#include "rules/patterns.h"

#include <algorithm>

namespace {
constexpr float cellsApart = 134;
constexpr Millis askAgain = 10s; // about a bingo, when the answer is lost
constexpr int firstCity = 1;     // where everybody begins, and the cards help more

CellReward dealtReward(const GameDetails& details, int card, int number) {
    // A card without an entry has no rewards; a negative index ends here too, since the cast makes
    // it huge. A number in both lists counts as a chest, because that list is asked first.
    if (static_cast<size_t>(card) >= details.numberRewards.size()) return CellReward::none;
    const auto& rewards = details.numberRewards[card];
    const auto holds = [&](auto& list) { return std::find(list.begin(), list.end(), number) != list.end(); };
    return holds(rewards.chest) ? CellReward::chest : holds(rewards.cash) ? CellReward::cash : CellReward::none;
}
} // namespace

Card::Card(Group& parent, CardTable& table, const CardNumbers& numbers, int serverCardId, Point at)
    : table(table), _serverCardId(serverCardId), _group(parent.group({.x = at.x, .y = at.y})) {
    // The cells are given these listeners as they are built, so they must be filled first. They
    // capture this, so the card has to stay at its address; CardManagement keeps each card behind
    // a unique_ptr. Plain table would name the constructor's parameter in here, hence this->table.
    listeners = {
        .daubed = [this] { lookForBingo(); },
        .FOR_BINGO =
            [this] {
                holdsBingo = true;
                bingoHint();
            },
        .TUT_BINGO =
            [this] {
                if (player().getActiveCity() != firstCity) tutorial().bingo(_bingoButton);
            },
        .AUTO_BINGO =
            [this] {
                if (claimsByItself()) claim();
            },
        .INSTANT_WIN_BINGO = [this] { claim(); },
        .DEACTIVE_WILD_DAUB = [this] { deactivateWildDaub(); },
        .INCREAMENT_BOX = [this] { this->table._boost.incrementBox(); },
        .INCREAMENT_CASH = [this] { this->table._boost.increamentCash(); },
    };
    const auto ground = _group->image(art::game["card"]);
    if (table.gameDetails->isShadow(serverCardId) && !table.gameDetails->isTour)
        _shadowCard = Animation::create({.skeleton = "shadowcard", .parent = _group});

    const CellLayers layers{_group->group(), _group->group()};
    const float firstRow = -ground->height / 2 + 34 + cellsApart;
    // Numbers run down the columns. Cell 7 lies in column 7 / 5 = 1 and row 7 % 5 = 2, so its x is
    // -270 + 134 = -136 and its y is firstRow + 268.
    for (int cell = 0; cell < rules::cells; ++cell) {
        cells.push_back(
            std::make_unique<CardNumber>(layers, table, listeners,
                                         CellOptions{.number = numbers[cell],
                                                     .x = -270 + cellsApart * (cell / 5),
                                                     .y = firstRow + cellsApart * (cell % 5),
                                                     .cardId = serverCardId,
                                                     .reward = dealtReward(*table.gameDetails, serverCardId, numbers[cell])}));
    }
    cells[rules::freeCell]->becomeFreeCentre();

    _bingoButton = newButton(
        *_group,
        {.up = art::game["Bingo_on"], .down = art::game["Bingo_off"], .y = ground->height / 2, .onRelease = [this] { claim(); }});
    _bingoButton->setEnabled(false);
    _animation = Animation::create({.skeleton = "bingo", .parent = _group});
}

void Card::buttonVisiblity(bool visible) {
    _bingoButton->visible = visible;
    if (!visible) hint->remove();
}

// A card that has already claimed stays disabled, even when the buttons of all cards are enabled
// later.
void Card::enable() { _bingoButton->setEnabled(!_bingoCalled); }

void Card::initEveryThing() {
    for (auto& cell : cells) cell->initEveryThing();
}

void Card::start() {
    for (auto& cell : cells) scope.start(cell->playAnimation());
}

// Needs a shadow card, so CardManagement asks hasShadowCard() first. In city 3, while the player
// still needs items there, the clip is shadowcardcity3; otherwise it is the cash clip.
Later<> Card::playShadowAnimation() {
    const int city = player().getActiveCity();
    return _shadowCard->playOnce(player().needsItems(city) ? fmt::format("shadowcardcity{}", city) : "shadowcardcash");
}

// ---- called numbers

CardNumber* Card::cellOf(int number) const {
    // The cell stays owned by the card. Null tells the caller that the number isn't on it.
    const auto found = std::ranges::find(cells, number, &CardNumber::getNumber);
    return found == cells.end() ? nullptr : found->get();
}

void Card::activateNumber(int number) {
    auto* called = _bingoCalled ? nullptr : cellOf(number);
    if (!called) return;
    auto& cell = *called;
    cell.call();
    if (cell.isInstantWinActive() && !cell.isActive()) return claim(); // its star was daubed ahead
    const bool isTour = table.gameDetails->isTour, inFirstCity = player().getActiveCity() == firstCity;
    // A tour ignores both the forced auto daub and the boost. These daubs carry the boost flag,
    // which makes CardNumber::daub animate the power-ups; those of activateRandomNumbers don't.
    if (!isTour && (_forceAutoDoub || table._boost.isActive(rules::autoDaub)))
        cell.activateNumber({.automatic = true, .boost = true});
    else if (table._boost.isActive(rules::daubAlert)) cell.blink();
    // A second blink() on the same cell does no harm, as the cell starts its timer for the first
    // one only.
    if ((_canBlink || inFirstCity) && !isTour) cell.blink();
}

// ---- cells for power-ups and the puzzle

// Not yet daubed, and not the free centre.
std::vector<CardNumber*> Card::open() const {
    std::vector<CardNumber*> all;
    for (auto& cell : cells)
        if (cell->isActive() && cell->isTouchEnabled()) all.push_back(cell.get());
    return all;
}

// By chance among those that meet the first wish; when these are too few, among those that meet the next.
std::vector<CardNumber*> Card::choose(int count, std::initializer_list<Wish> wishes, const ChosenCells& byServer) const {
    std::vector<CardNumber*> chosen;
    if (_bingoCalled) return chosen;
    // The server's list is taken as it stands: neither count nor wishes apply, and an empty list
    // for this card chooses nothing. Numbers that aren't on the card are skipped.
    if (static_cast<size_t>(_serverCardId) < byServer.size()) {
        for (const int number : byServer[static_cast<size_t>(_serverCardId)])
            if (auto* cell = cellOf(number)) chosen.push_back(cell);
        return chosen;
    }
    auto left = open();
    // Shuffling first turns the walk below into a random pick. Chosen cells leave the list, so
    // none is taken twice. With a count of 2 and a single cell meeting the first wish, the other
    // comes from those that meet the second. When the wishes run out, fewer than count are
    // returned.
    engine().random.shuffle(left);
    for (const auto& wish : wishes)
        std::erase_if(left, [&](auto* cell) {
            if (static_cast<int>(chosen.size()) == count || !wish(*cell)) return false;
            chosen.push_back(cell);
            return true;
        });
    return chosen;
}

namespace {
bool uncalled(const CardNumber& c) { return !c.isClickActive(); }
bool noWin(const CardNumber& c) { return !c.isInstantWinActive(); }
bool noPuzzle(const CardNumber& c) { return !c.isPuzzleActive(); }
bool noReward(const CardNumber& c) { return !c.isSpecial(); }

template <class... Tests> auto all(Tests... tests) {
    return [=](const CardNumber& cell) { return (tests(cell) && ...); };
}
} // namespace

void Card::activateRandomNumbers(int count, const ChosenCells& chosen) {
    // The first choice is an uncalled cell without star or puzzle piece. Then a star is allowed,
    // then a called number, then both. None of the wishes admits a puzzle cell, though a server
    // list may.
    for (auto* cell :
         choose(count, {all(uncalled, noWin, noPuzzle), all(uncalled, noPuzzle), all(noWin, noPuzzle), noPuzzle}, chosen)) {
        // CardNumber::activateNumber daubs only an active cell and would otherwise just toggle the
        // player's own mark, so activateClick has to come first.
        cell->activateClick();
        cell->activateNumber({.automatic = true});
    }
}

void Card::activateRandomPuzzle(int count) {
    // As a last resort the piece may share its cell with a reward, but not with another piece.
    for (auto* cell : choose(count, {all(uncalled, noWin, noPuzzle, noReward), all(uncalled, noPuzzle, noReward),
                                     all(noWin, noPuzzle, noReward), noPuzzle}))
        cell->activatePuzzle();
}

void Card::addChestOrCoins(CellReward kind) {
    for (auto* cell : choose(1, {all(uncalled, noWin, noReward, noPuzzle), all(uncalled, noReward, noPuzzle),
                                 all(noWin, noReward, noPuzzle), noReward}))
        cell->addCoinOrChest(kind);
}

void Card::addInstantWin(const ChosenCells& chosen) {
    // The star may end up on a called number or a puzzle piece, but the wishes don't put a second
    // star on a cell.
    for (auto* cell : choose(1, {all(uncalled, noWin, noPuzzle), noWin}, chosen)) cell->instantWin();
}

std::vector<int> Card::puzzleNumbers() const {
    std::vector<int> numbers;
    for (const auto* cell : open())
        if (cell->isPuzzleActive()) numbers.push_back(cell->getNumber());
    return numbers;
}

void Card::activateWildDoub() {
    // Wild daubs add up. The first one lights the open cells; another one only raises the count,
    // since they are lit already.
    if (_bingoCalled || _wildDaubCount++ > 0) return;
    for (auto* cell : open()) cell->wildDaubAnimation();
}

void Card::deactivateWildDaub() {
    // Each wild daub uses up one. With a count of 2 the first daub leaves 1 and the cells stay
    // lit; the second leaves 0 and they are released.
    if (_bingoCalled || _wildDaubCount == 0 || --_wildDaubCount > 0) return;
    for (auto& cell : cells) cell->deactivateWildDaub();
}

// ---- the bingo

// Nobody waits for the server to find it. The claim follows all daubs of this frame, and is judged after them.
void Card::lookForBingo() {
    rules::Daubs daubs{};
    std::ranges::transform(cells, daubs.begin(), [](const auto& cell) { return cell->isDaubed(); });
    // A cell that has won is enough by itself and needs no pattern.
    const bool star = std::ranges::any_of(cells, [](const auto& cell) { return cell->hasWon(); });
    if (!star && !rules::isBingo(daubs)) return;
    listeners.FOR_BINGO();
    if (star || claimsByItself()) scope.after(0ms, [this] { claim(); });
}

bool Card::claimsByItself() const {
    // Holds for forced and boosted bingos alike; in a tour the player has to press the button.
    return !table.gameDetails->isTour && (_forceAutoBingo || table._boost.isActive(rules::autoBingo));
}

void Card::bingoHint() {
    // The flag is set last, only if the other tests pass, so a hint refused while the button is
    // hidden doesn't count as shown. After that a second call can't start another glow.
    if (!_bingoCalled && _bingoButton->visible && !std::exchange(_bingoHintShowing, true)) scope.start(glow());
}

Task Card::glow() {
    hint = _group->image(art::tutorial["bingoeffect"], {.y = _bingoButton->y, .alpha = 0});
    while (true) {
        co_await move(hint, {.alpha = 1, .time = 1s});
        co_await move(hint, {.alpha = 0, .time = 500ms});
    }
}

void Card::claim() {
    if (_bingoCalled || table._gameOver) return;
    // Set before the rest, so that any further claim, from a listener, the button or the deferred
    // call, returns at once.
    _bingoCalled = true;
    _bingoButton->setEnabled(false);
    _bingoButton->setFrames(art::game["Bingo_off"], art::game["Bingo_off"]); // until the verdict comes
    hint->remove();
    tutorial().removeBingo();
    // This also closes the cells: a daub that the server refuses later is taken back, but its cell
    // can't be daubed again.
    for (auto& cell : cells) cell->disableTouch();
    scope.start(_checkBingo());
}

Task Card::_checkBingo() {
    const auto details = table.gameDetails;
    Later<Record> verdict; // the first that comes
    // Each request holds a copy of the same verdict, so an answer to any of them ends the wait.
    // Once it is there, or the game is over, the timer sends nothing more.
    const auto ask = [this, details, verdict] {
        if (verdict.ready() || table._gameOver) return;
        connection().request("connector.entryHandler.checkBingo", {{"cardId", _serverCardId}, {"gid", details->gid}},
                             [verdict](const Record& reply) { verdict.set(reply); });
    };
    ask();
    scope.every(askAgain, ask);
    const Record reply = co_await verdict;
    buttonVisiblity(false);
    if (flag(reply, "bingo")) {
        config.classes.gameLog->logBingo(details->isTour, details->gid, table.cardCount);
        if (player().getActiveCity() != firstCity && player().getNoOfGameDays() > 1)
            player().setUserBingoDC(player().getUserBingoDC() + 1);
        scope.start(cheer());
        co_await _animation->playOnce("bingo");
    } else if (!holdsBingo) { // else the others were quicker, or the round was over
        co_await badCall();
    }
    if (!flag(reply, "isEnd")) co_return;
    co_await wait(500ms);
    // Taken out of the member before the call, so this card reports the end of the round at most
    // once.
    if (const auto process = std::exchange(_messageProcess, nullptr))
        process({{"reward", field(reply, "reward")}, {"start", true}});
}

Task Card::cheer() {
    // The flag lies in the table that all cards share. While one card is waiting to say the word
    // or saying it, another winning card stays silent.
    if (std::exchange(table.cheered, true)) co_return;
    if (co_await config.libs.audioManager->callerIsFree(AudioManager::WORD)) {
        say("bingo");
        co_await wait(AudioManager::WORD);
    }
    table.cheered = false;
}

Task Card::badCall() {
    playSound(sounds::INGAME_BADCALL);
    const auto words = _group->group();
    const auto plate =
        words->rect({.height = 170, .color = rgb(0xFFF3D6), .corner = 40, .stroke = 5, .strokeColor = rgb(0x1E1450)});
    // The plate is made before the text, to lie beneath it, but gets its width afterwards. Words
    // 400 wide give a plate of 490, which leaves 45 on each side.
    plate->width = words->text("Bad call!", {.size = 110, .color = {1, 0, 0}, .maxWidth = 560})->width + 90;
    words->setScale(0.2f);
    co_await move(words, {.scale = 1.2f, .time = 150ms});
    co_await move(words, {.scale = 1, .time = 50ms});
    co_await _animation->playOnce("badcall");
}
