#include "game/connection/round_end.h"

#include "game/state/player.h"
#include "rules/looks.h"
#include "rules/tournament.h"

namespace {
void takeStanding(const Record& reward) {
    Record profile = player().getProfileData();
    if (!profile.is_object()) return;
    const Record& present = field(reward, "present");
    for (const char* name : {"gifts", "level"})
        if (present.contains(name)) profile[name] = present[name];
    if (present.contains("exp")) profile["experience"] = present["exp"];
    if (present.is_object() || reward.contains("max")) {
        profile["maxXp"] = whole(reward, "max", 300);
        profile["minXp"] = whole(reward, "min", 150);
    }
    // One city at a time, however many the level has opened: each is celebrated.
    if (const int next = player().getUnLockedCities() + 1; next <= whole(reward, "cities") && rules::isCity(next)) {
        profile["cities"] = next;
        player().setUnLockedCities(next);
        player().setCityCounter(1);
    }
    player().setProfileData(profile);
    player().setCredits(field(present, "tokens"));
    player().setCash(field(present, "coins"));
    player().setPowerUps(field(present, "powerUps"));
}

void takeCollection(const Record& reward) {
    if (const auto items = wholeFrom(field(field(reward, "present"), "col")))
        player().setCollections(cityOfItems(reward), *items);
    const Record& completed = field(reward, "cr");
    const auto isntForSale = [](const char* list, int id) {
        if (Record& onSale = player().getRewardUnlock(); onSale.is_object()) rules::strike(onSale[list], id);
    };
    if (const int frame = rules::cityLook(whole(completed, "frames"))) {
        player().setUnlockedFrame(frame);
        isntForSale("f", frame);
        player().setFrameCounter(1);
    }
    if (const int dauber = rules::cityLook(whole(completed, "daubers"))) {
        player().setDaubers(dauber);
        isntForSale("d", dauber);
        player().setDauberCounter(1);
    }
}

void takeStatistics(const Record& stats) {
    Record& held = player().getStatsData();
    for (const char* name : {"total_bingos", "cards_played", "daily_credits", "daily_cash"})
        if (held.is_object() && stats.contains(name)) held[name] = stats[name];
}

// The day's tournament: another round played, and its cash.
void countTournament(const Record& reward) {
    Record& today = player().getDailyTourData();
    if (!today.is_object()) return;
    auto& coins = today["coins"];
    if (!coins.is_array()) coins = Record::array();
    // More than the rounds before this one are yesterday's, when it has begun after midnight and nobody has fetched the new day
    // yet, or hold a place for this one, when the game has entered again meanwhile.
    constexpr int mostInADay = 1000;
    const auto before = std::clamp(whole(reward, "tourGames"), 1, mostInADay) - 1;
    if (std::ssize(coins) > before) coins.erase(coins.begin() + before, coins.end());
    while (std::ssize(coins) < before) coins.push_back(0); // a round that began without the player, and no word of it arrived
    coins.push_back(whole(reward, "totalTourCash"));
    today["usersCoins"] = rules::scoresOfSets(coins).back();
    today["userGamePlayed"] = whole(reward, "tourGames");
}
} // namespace

int cityOfItems(const Record& reward) { return flag(reward, "tour") ? 1 : player().getActiveCity(); }

Record takeRoundEnd(const Record& reward) {
    auto& who = player();
    const Amounts held = who.getBalances();
    const Record before{{"level", who.getCurrentLevel()},
                        {"tokens", held.tokens},
                        {"cash", held.cash},
                        {"powerUps", held.powerUps},
                        {"exp", whole(who.getProfileData(), "experience")},
                        {"cities", who.getUnLockedCities()},
                        {"puzzle", who.getPuzzleStringCal()}};
    if (!reward.is_object()) return {{"before", before}};
    Record result = reward;
    for (const Record& known : who.getGameResults()) { // the answer to the last bingo may tell it beside the push
        result["before"] = field(known, "before");
        if (result == known) return result;
    }
    result["before"] = before;
    who.setGameResults(result);

    takeStanding(reward);
    takeCollection(reward);
    takeStatistics(field(reward, "stats"));
    who.setPiecesFound(wholeFrom(field(field(reward, "puzzle"), "count")));
    who.setPuzzleStringCal(field(field(reward, "puzzle"), "string"));
    if (flag(reward, "tour")) countTournament(reward);
    return result;
}
