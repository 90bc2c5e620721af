/*
 * Judges one round from the deal to the last claim. The order of the balls is settled by a shuffle
 * at the start, and callBall() walks through it. join() seats a player and must come before his
 * daubs, as it gives each card its allowance. daub() marks cells and gathers what lies on them,
 * claim() turns a marked card into a place and prizes. Power-ups take a detour: cellsFor() picks
 * numbers, usePowerUp() notes them as allowances, and daub() and callBall() act on these later.
 */
#include "server/round.h"

#include "rules/card_prices.h"
#include "rules/patterns.h"
#include "server/worth.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace server {

bool Card::hasBingo() const { return starCalled || rules::isBingo(marked); }

int Card::place(int number) const {
    const auto found = std::find(numbers.begin(), numbers.end(), number);
    // The number under the free cell counts as absent, so it can be neither daubed nor picked for
    // a power-up.
    return found != numbers.end() && found != numbers.begin() + freeCell ? static_cast<int>(found - numbers.begin()) : -1;
}

bool Card::isMarked(int number) const {
    const int cell = place(number);
    return cell >= 0 && marked[static_cast<size_t>(cell)];
}

Round::Round(std::string gid, int city, bool tournament, Random& random)
    : gid(std::move(gid)), city(city), tournament(tournament), bag(balls) {
    // The bag holds each number once, and its first order.size() entries are those already called.
    std::iota(bag.begin(), bag.end(), 1);
    random.shuffle(bag);
}

// Only before the first ball: a later shuffle could move called numbers back among those to come.
void Round::hideOrder() {
    std::random_device system;
    std::ranges::shuffle(bag, system);
}

Card Round::deal(Random& random) {
    Card card;
    std::vector<int> column(15);
    for (int c = 0; c < 5; ++c) {
        // The third column, c = 2, draws from 31 to 45. Five are kept and sorted, so they rise
        // from top to bottom.
        std::iota(column.begin(), column.end(), c * 15 + 1);
        random.shuffle(column);
        std::sort(column.begin(), column.begin() + 5);
        std::copy_n(column.begin(), 5, card.numbers.begin() + c * 5);
    }
    card.marked[freeCell] = true;
    std::vector<int> special(card.numbers.begin(), card.numbers.end());
    // Nothing may lie under the free cell, as it can't be daubed. The four numbers taken next are
    // all different, so no dealt cell carries both cash and a chest.
    special.erase(special.begin() + freeCell);
    random.shuffle(special);
    card.cash = {special[0], special[1]};
    card.chests = {special[2], special[3]};
    return card;
}

std::vector<Card> Round::dealCards(int count, int tier, bool tournament, Random& random) {
    std::vector<Card> cards;
    for (int i = 0; i < count; ++i) cards.push_back(deal(random));
    int shadows = tournament ? 0 : rules::shadowCards(tier, count);
    std::vector<size_t> order(cards.size());
    std::iota(order.begin(), order.end(), 0);
    random.shuffle(order);
    // Walks the cards in shuffled order, so that the shadows fall on any of them and not on the
    // first ones.
    for (size_t i : order)
        if (shadows-- > 0) cards[i].shadow = true;
    return cards;
}

Seat& Round::join(Seat seat) {
    // One allowance a card: the other methods index both lists alike without checking.
    seat.allowed.resize(seat.cards.size());
    const auto uid = seat.uid;
    Seat& taken = seats[uid] = std::move(seat);
    // People count later, with their first daub. The returned reference holds until the seat is
    // erased, for a map doesn't move its entries.
    if (taken.bot) count(taken);
    return taken;
}

// His bingos stay in the ranking and what he counted for stays too, so the number left doesn't
// change.
void Round::leave(const std::string& uid) { seats.erase(uid); }

// People win with three of four cards, as if each played alone among simulated players, and these now and then. They count with
// their first daub: who only sits there, or whose cards may still come back to him, leaves no bingos to the others. Who has
// counted does so to the end, for the number that is left falls with each bingo and in no other way.
void Round::count(const Seat& seat) {
    // In quarters of a bingo: eight simulated players and three people with four cards each bring
    // 16 + 36 = 52, thus 13 bingos. Sums below 40 still give ten.
    quarters += seat.bot ? 2 : 3 * static_cast<int>(seat.cards.size());
    ++playing;
    bingos = std::max(roundBingos, quarters / 4);
    players = std::max(roundPlayers, playing);
}

Seat* Round::seat(const std::string& uid) {
    const auto found = seats.find(uid);
    return found == seats.end() ? nullptr : &found->second;
}

bool Round::isWatched() const {
    return std::ranges::any_of(seats, [](const auto& entry) { return !entry.second.bot; });
}

// Balls are called only while this holds. isWatched() may hold longer, for people who are over but
// haven't left yet.
bool Round::isPlayed() const {
    return std::ranges::any_of(seats, [this](const auto& entry) { return !entry.second.bot && !over(entry.second); });
}

void Round::callNext(const std::vector<int>& numbers) {
    auto place = bag.begin() + static_cast<std::ptrdiff_t>(order.size());
    // Pulls each number forward and keeps the order of the rest: 4 9 7 2 with 7 and 2 wanted
    // becomes 7 2 4 9. Numbers already called are passed over.
    for (const int number : numbers)
        if (const auto found = std::find(place, bag.end(), number); found != bag.end()) std::rotate(place++, found, found + 1);
}

int Round::callBall() {
    if (order.size() == balls) return 0;
    const int number = bag[order.size()];
    order.push_back(number);
    calledAt[static_cast<size_t>(number)] = true;
    for (auto& [uid, seat] : seats)
        for (size_t i = 0; i < seat.cards.size(); ++i) // stars that were daubed ahead
            if (auto& card = seat.cards[i]; !card.claimed && seat.allowed[i].stars.contains(number))
                card.starCalled |= card.isMarked(number);
    return number;
}

std::string Round::nextChest(Seat& seat, const std::string& event) const {
    if (tournament) return seat.chestTurn++ % 2 ? "token" : "cash";
    // The item takes no turn, so the sequence carried over from the last round isn't disturbed.
    if (seat.chests.empty()) return "item";
    const bool another = seat.cards.size() > 1; // may follow
    const int every = another ? 4 : 2;
    // Turns 3, 7, 11 with several cards, and each odd turn with one.
    const bool potion = !event.empty() && seat.chestTurn % every == every - 1; // waits for another when power-ups come first
    if (seat.lacksPowerUps && seat.chests.size() == 1 && (!potion || another)) {
        // Power-ups use up an ordinary turn, but a potion's turn is kept for the next chest.
        if (!potion) ++seat.chestTurn;
        return "powerup";
    }
    const int turn = seat.chestTurn++;
    constexpr double golden = 0.618033988749895; // its multiples fall evenly, whatever part of the turns is taken out
    // The fractions for turns 0 to 4 are 0, 0.62, 0.24, 0.85 and 0.47: with tokenChests at 0.5,
    // turns 0, 2 and 4 give tokens, the others cash. At 1 all give tokens, at 0 none.
    return potion ? event : std::fmod(turn * golden, 1) < seat.tokenChests ? "token" : "cash";
}

Round::DaubAnswer Round::daub(Seat& seat, const Daub& daub, const std::string& event) {
    if (daub.card < 0 || static_cast<size_t>(daub.card) >= seat.cards.size()) return {};
    const auto index = static_cast<size_t>(daub.card);
    auto& card = seat.cards[index];
    auto& allowed = seat.allowed[index];
    const int place = card.place(daub.number);
    if (place < 0 || card.claimed || card.marked[static_cast<size_t>(place)]) return {};

    if (!called(daub.number) && !allowed.early.contains(daub.number)) {
        // A wild daub is spent only on a number that is neither called nor allowed early.
        if (allowed.wild <= 0) return {};
        --allowed.wild;
    }
    // Before the cell is emptied below, so that what the power-up put there pays at once. Without
    // an allowance the wish is ignored and the daub still counts.
    if (daub.force == 1 && allowed.chest > 0) --allowed.chest, card.chests.insert(daub.number);
    if (daub.force == 2 && allowed.cash > 0) --allowed.cash, card.cash.insert(daub.number);

    card.marked[static_cast<size_t>(place)] = true;
    if (called(daub.number) && allowed.stars.contains(daub.number)) card.starCalled = true;
    seat.idlePowerUp = 0;
    // Read after the mark and the star are set, as both can make the bingo.
    DaubAnswer answer{.good = true, .bingo = card.hasBingo(), .xp = worth::daubXp(city)};
    // Counting may raise the number of bingos, which would reopen a round whose last one is gone.
    if (seat.daubs++ == 0 && !seat.bot && left() > 0) count(seat); // else it is over, and stays so
    // Numbers daubed ahead of their ball don't charge the meter.
    if (called(daub.number)) ++seat.meter;
    if (card.cash.contains(daub.number)) {
        answer.coin = worth::cashCell(city) * seat.tier;
        seat.cashDaubed += answer.coin;
    }
    if (card.chests.contains(daub.number)) seat.chests.push_back(nextChest(seat, event));
    // One piece a card and three in all. The insertion stands last, so a card is noted only when
    // its piece counts.
    if (daub.puzzle && !tournament && seat.puzzlePieces < mostPieces && seat.puzzleCards.insert(index).second)
        ++seat.puzzlePieces;
    return answer;
}

bool Round::claim(Seat& seat, int number) {
    // With no bingo left for him the card isn't used up, unlike after a bad call.
    if (number < 0 || static_cast<size_t>(number) >= seat.cards.size() || left(seat) <= 0) return false;
    auto& card = seat.cards[static_cast<size_t>(number)];
    if (card.claimed) return false;
    card.claimed = true; // a bad call takes the card out as well
    if (!card.hasBingo()) return false;
    const int place = static_cast<int>(ranking.size()) + 1;
    ranking.push_back({place, seat.name, seat.otherInfo, seat.bot});
    seat.places.push_back(place);
    seat.bingoCash += worth::bingoCash(city) * seat.tier;
    // The prizes for the first places reach further where more bingos are won, so that company costs nobody his. Beyond the
    // third place they are those of a room of ten.
    const int reach = 1 + (bingos - roundBingos) / 4;
    // Rounds the place up in steps of reach: with 14 bingos reach is 2, so places 1 and 2 are paid
    // as first, 3 and 4 as second.
    seat.bingoTokens += worth::bingoTokens(city, seat.tier, (place + reach - 1) / reach, place <= 3 ? players : roundPlayers);
    if (card.shadow) ++seat.shadowCards;
    return true;
}

CellsByCard Round::cellsFor(const Seat& seat, int kind, const std::set<int>& pieces, Random& random) const {
    const bool star = kind == rules::instantWin;
    const size_t count = star ? 1 : static_cast<size_t>(rules::daubsOf(kind));
    // Empty for kinds that name no numbers. Otherwise there is a list for each card, empty for
    // claimed ones, so that the indexes match.
    CellsByCard cells(count ? seat.cards.size() : 0);
    for (size_t i = 0; i < cells.size(); ++i) {
        const auto& card = seat.cards[i];
        const auto& allowed = seat.allowed[i];
        if (card.claimed) continue;
        auto& numbers = cells[i];
        for (const int number : card.numbers)
            if (card.place(number) >= 0 && !card.isMarked(number) && !allowed.early.contains(number) &&
                !(star ? allowed.stars : pieces).contains(number))
                numbers.push_back(number);
        // The stable sort below keeps this chance order among equals. Its key is 0 for a free
        // number still to come, 1 if something lies on it, and 2 or 3 once it was called.
        random.shuffle(numbers);
        // Those that are still to come first, and of them those on which nothing else lies.
        std::ranges::stable_sort(
            numbers, {}, [&](int number) { return 2 * called(number) + (star ? pieces : allowed.stars).contains(number); });
        // A card with fewer open numbers gets just those.
        numbers.resize(std::min(count, numbers.size()));
    }
    return cells;
}

void Round::usePowerUp(Seat& seat, int kind, const CellsByCard& cells) {
    ++seat.powerUpsUsed;
    seat.meter = 0;
    if (kind == rules::superCharger) seat.fullMeter = rules::superCharged;
    if (kind == rules::doubleRoundXp) seat.doubleXp = true;
    if (kind == rules::doublePayOut) seat.doublePayOut = true;
    for (size_t i = 0; i < seat.cards.size(); ++i) {
        // Each card still in play gets its own allowance: a treasure with four cards, one of them
        // claimed, allows three chests.
        if (seat.cards[i].claimed) continue;
        auto& allowed = seat.allowed[i];
        if (kind == rules::treasure) ++allowed.chest;
        if (kind == rules::money) ++allowed.cash;
        if (kind == rules::wildDaub) ++allowed.wild;
        // Marks nothing yet; the numbers only become acceptable to daub() or win once called. The
        // list may be shorter than the cards, as it is empty by default.
        if (i < cells.size())
            (kind == rules::instantWin ? allowed.stars : allowed.early).insert(cells[i].begin(), cells[i].end());
    }
}

} // namespace server
