/*
 * Turns the record of a finished round into plain numbers, then credits the round to the player's
 * own tallies. The RoundResult constructor limits amounts and card counts while it reads them, and
 * builds the chests once the multiplier is known. countRound() works on the finished result: it
 * asks for the weekly rank, whose answer comes later, and feeds the daily tasks, the week's
 * counts, the badges and the potions.
 */
#include "game/results/round_result.h"

#include "game/connection/connection.h"
#include "game/connection/round_end.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"

#include <cmath>

namespace {
constexpr int mostShadowCards = 100; // far more than eight cards can bring
// With highestMultiplier this keeps the amount of a chest within an int: 100,000,000 * 10 =
// 1,000,000,000, below 2,147,483,647.
constexpr int mostInARound = 100'000'000;
constexpr double highestMultiplier = 10;

int amountFrom(const Record& value) { return std::clamp(asWhole(value), 0, mostInARound); }
int amount(const Record& record, std::string_view name) { return amountFrom(field(record, name)); }

// "cash" is another name for "coins" in records of rounds.
int cashOf(const Record& record) { return amount(record, record.contains("coins") ? "coins" : "cash"); }

Chest::Kind kindOf(std::string_view name) {
    if (name == "token") return Chest::token;
    if (name == "cash") return Chest::cash;
    if (name == "item") return Chest::item;
    if (name == "powerup") return Chest::powerup;
    // A part of the name is enough for potions, as in "potion_red". What matches nothing becomes
    // unknown; such a chest stays in the list with an amount of 0.
    return name.find("potion") != std::string_view::npos ? Chest::potion : Chest::unknown;
}

std::vector<Chest> chestsFrom(const Record& record, double multiplier) {
    std::vector<Chest> chests;
    if (whole(record, "count") <= 0) return chests;
    const auto& values = field(record, "value");
    // Halves go up: a value of 25 with a multiplier of 1.5 is 37.5 and becomes 38.
    const auto rounded = [](double value) { return static_cast<int>(std::floor(value + 0.5)); };
    for (const auto& entry : field(record, "rewards")) {
        Chest chest{.name = asText(entry)};
        chest.kind = kindOf(chest.name);
        // Values belong to rewards by position. Chests of unknown kind are added as well, so that
        // the position keeps step with the rewards; where no value is given it is 0.
        const auto place = chests.size();
        const int value = values.is_array() && place < values.size() ? amountFrom(values[place]) : 0;
        switch (chest.kind) {
        case Chest::token:
        case Chest::cash: chest.value = value, chest.amount = rounded(value * multiplier); break;
        case Chest::item: chest.value = chest.amount = rounded(multiplier); break;
        // Without a value the chest still counts as one power-up before the multiplier: max(0, 1)
        // * 3 = 3.
        case Chest::powerup: chest.value = chest.amount = rounded(std::max(value, 1) * multiplier); break;
        case Chest::potion: chest.value = chest.amount = 1; break;
        case Chest::unknown: break;
        }
        chests.push_back(std::move(chest));
    }
    return chests;
}

// The badge counts occasions, not items. Without the server's total the items are added up.
void countCollection(const RoundResult& result) {
    const int city = cityOfItems(result.record);
    const auto add = [&](int items) {
        player().setCollectionCounter(city, 1);
        if (!result.present().contains("col")) player().updateCollections(city, items);
    };
    for (const auto& chest : result.chests)
        if (chest.kind == Chest::item) add(1);
    // One occasion for the badge, however many items: three shadow items add 1 there, but 3 to the
    // collection if it is added up here.
    if (result.shadowItems > 0) add(result.shadowItems);
}

// For the top bar and the results. These don't show the league to who has only played in the first city.
void askForRank() {
    // Must be read before the answer comes, because setWeeklyChallengeData() stores a leagueId and
    // the test would then succeed for everybody.
    const bool showsLeague = player().getActiveCity() > 1 || player().getWeeklyChallengeData().contains("leagueId");
    connection().request("connector.entryHandler.getWeeklyRank", {{"uid", "ss"}}, [showsLeague](const Record& ranking) {
        if (!ranking.contains("leagueId")) return;
        player().setWeeklyChallengeData(ranking);
        if (!showsLeague) player().getWeeklyChallengeData().clear(); // league, rank and bingos stay
        topMenu().updateData();                                      // who has left the round early is in the lobby by now
    });
}
} // namespace

RoundResult::RoundResult(Record reward) : record(reward.is_object() ? std::move(reward) : Record::object()) {
    xp = amount(record, "xp");
    cash = cashOf(record);
    bingoXp = amount(record, "bingoXp");
    bingoCash = amount(record, "bingoCash");
    bingoTokens = amount(record, "bingoCoins");
    for (const auto& place : field(record, "bingos")) places.push_back(asText(place));
    shadowItems = std::clamp(whole(record, "shadow"), 0, mostShadowCards);
    // The lower limit is shadowItems, so that must be set first: there can't be fewer winning
    // cards than items from them.
    shadowCards = std::clamp(whole(record, "shadowCards"), shadowItems, mostShadowCards);
    shadowCash = amount(record, "shadowCash");
    doubled = flag(record, "double");
    // Zero, a negative number or no number leaves the multiplier at 1.
    if (const double active = number(record, "active"); active > 0) multiplier = std::min(active, highestMultiplier);
    chests = chestsFrom(field(record, "chests"), multiplier);
    const Record& stood = field(record, "before");
    before = {whole(stood, "level", 1), whole(stood, "exp"), whole(stood, "cities", 1), text(stood, "puzzle")};
}

void countRound(const RoundResult& result, int cards) {
    auto& who = player();
    who.setCityTutorial("firstOpen");
    askForRank();
    who.setGamesPlayed();

    const auto count = [&who](DailyQuest done, int often = 1) {
        for (int i = 0; i < often; ++i) who.setRawDataForDailyQuest(done);
    };
    // A tournament round counts for its own task and not for those of rounds and cards. The week's
    // cards and games below count both.
    if (flag(result.record, "tour")) {
        count(DailyQuest::tournamentRound);
    } else {
        count(DailyQuest::round);
        count(DailyQuest::card, cards);
    }
    count(DailyQuest::shadowItem, result.shadowCards);
    who.setWeeklyCards(cards);
    who.setWeeklyGames(1);
    count(DailyQuest::bingo, static_cast<int>(result.places.size()));

    countCollection(result);
    for (const auto& chest : result.chests)
        if (chest.kind == Chest::potion) who.setPotionsCounter(1);
}
