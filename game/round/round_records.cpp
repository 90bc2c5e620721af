/*
 * Reads what the server says about cards and rounds into plain values, and writes the few that go
 * back. The readers forgive bad input: something that is no list gives an empty result, and
 * numbers out of range are dropped. GameDetails takes the price from join and the rest from cards,
 * and useUp carries the free part over into the profile.
 */
#include "game/round/round_records.h"

#include "game/round/eight_cards.h"
#include "game/state/player.h"

#include <algorithm>

namespace {
constexpr int dearest = 1'000'000; // tokens; no card costs so much

// Order and duplicates stay: 12, 0, 7 becomes 12, 7.
std::vector<int> numbersIn(const Record& list) {
    std::vector<int> numbers;
    if (!list.is_array()) return numbers;
    for (const auto& entry : list)
        if (const int number = asWhole(entry); number >= 1 && number <= rules::balls) numbers.push_back(number);
    return numbers;
}
} // namespace

std::vector<CardNumbers> cardsFrom(const Record& list) {
    std::vector<CardNumbers> cards;
    if (!list.is_array()) return cards;
    for (const auto& dealt : list) {
        // Added before the check, so a broken entry still takes its place as a card of zeros. A
        // card's position is its id, and skipping one would shift the rest.
        auto& card = cards.emplace_back(CardNumbers{});
        if (!dealt.is_array()) continue;
        // A short entry leaves the remaining cells at 0, and a long one is cut off.
        for (size_t cell = 0; cell < std::min(card.size(), dealt.size()); ++cell) card[cell] = asWhole(dealt[cell]);
    }
    return cards;
}

std::optional<int> ballFrom(const Record& ball) {
    const int number = whole(ball, "number");
    return number >= 1 && number <= rules::balls ? std::optional(number) : std::nullopt;
}

std::vector<int> poolFrom(const Record& list) {
    std::vector<int> pool;
    if (!list.is_array()) return pool;
    for (const auto& entry : list)
        if (const int id = whole(entry, "id", -1); id >= 0 && id < rules::powerUpCount) pool.push_back(id + 1);
    return pool;
}

ChosenCells cellsFrom(const Record& list) {
    ChosenCells cells;
    if (list.is_array())
        for (const auto& card : list) cells.push_back(numbersIn(card));
    return cells;
}

void GameDetails::join(const Record& reply) { cost = std::clamp(whole(reply, "cost"), 0, dearest); }

void GameDetails::cards(const Record& reply) {
    gid = text(reply, "gid", gid);
    // Without a cost in the reply the one from join stays. The same goes for the other single
    // values here, while the lists are replaced even when the reply has none.
    cost = std::clamp(whole(reply, "cost", cost), 0, dearest);
    if (const auto players = wholeFrom(field(reply, "playerSize"))) playerSize = players;
    if (const auto left = wholeFrom(field(reply, "gift"))) gift = left;
    daubTest = flag(reply, "daubTest", daubTest);
    powerUp = poolFrom(field(reply, "powerUp"));

    soFar.clear();
    if (const auto& called = field(reply, "soFar"); called.is_array())
        for (const auto& ball : called)
            if (const auto number = ballFrom(ball)) soFar.push_back(*number);

    numberRewards.clear();
    if (const auto& rewards = field(reply, "numberRewards"); rewards.is_array())
        for (const auto& card : rewards)
            numberRewards.push_back({.cash = numbersIn(field(card, "cash")), .chest = numbersIn(field(card, "chest"))});

    shadowCard = numbersIn(field(reply, "sc")); // the server counts them from 1
    // 1 and 3 become 0 and 2, the ids that isShadow compares with.
    for (int& card : shadowCard) --card;
}

void GameDetails::useUp(size_t cards) const {
    EightCards::useUp(cards);
    auto& gifts = player().getProfileData()["gifts"];
    const auto city = static_cast<size_t>(player().getActiveCity());
    // Cities count from 1, so city 2 writes entry 1. Without a gift, or with a city beyond the
    // list, the profile stays as it is.
    if (gift && gifts.is_array() && city <= gifts.size()) gifts[city - 1] = *gift;
}

bool GameDetails::isShadow(int card) const { return std::find(shadowCard.begin(), shadowCard.end(), card) != shadowCard.end(); }

Record otherInfo() {
    const auto& profile = player().getProfileData();
    Record info{{"avatar", player().getCurrentAvatar().value_or(1)},
                {"frame", player().getCurrentFrame()},
                {"nogames", player().getSessionGamesPlayed()}};
    if (const auto picture = text(profile, "profile_pic"); !picture.empty()) info["picLink"] = picture;
    return info;
}
