// What else the server has sent about the player, held whole. Null before the player has joined.
#pragma once
#include "base/signal.h"
#include "game/state/given.h"
#include "game/state/outside.h"

#include <algorithm>
#include <memory>

class Records {
public:
    explicit Records(const Outside& outside) : preferences(outside.preferences) {}

    Record& getStatsData() { return stats; } // rounds, bingos, and what the daily reward holds
    void setStatsData(const Record& record) { keep(stats, record); }

    // Boost times, the daily reward and spin, invitations.
    Record& getExtraData() { return *extra; }
    void setExtraData(const Record& record) { keep(extra, record); }
    void setRewardClaimed(const Record& code) { setExtra("daily_reward", code); }
    void setDailySpinTimer(const Record& seconds) { setExtra("daily_spin_timer", seconds); } // the next free one

    // When each boost ends, in ms since 1970; 0 when it is off. One record with the one above until either is replaced.
    Record& getActiveBoostTime() { return *boosts; }
    const Record& getActiveBoostTime() const { return *boosts; }
    void setActiveBoostTime(const Record& record) {
        if (&record == extra.get()) boosts = extra;
        else keep(boosts, record);
    }

    Signal timersChanged; // a boost was granted, or the server has told all times anew

    Record& getSpecials() { return specials; } // {card, newCard}: what the player has of eight cards
    void setSpecials(const Record& record) { keep(specials, record); }

    // What entries have brought and no popup has shown yet. The balances hold it already: a popup only shows it, with holdBack().
    // It waits on the device, whenever the game ends. Each is handed out once, to the popup that opens with it.
    int getRefunds() { return asWhole(handOut("untoldRefunds")); } // tokens of broken rounds
    void addRefunds(int tokens) { keepUntold("untoldRefunds", std::max(0, tokens)); }
    void spendRefunds(int tokens) { addRefunds(getRefunds() - tokens); }   // on the same cards again: nothing is left to tell
    int getInviteGiven() { return asWhole(handOut("untoldInviteGiven")); } // power-ups for having invited somebody
    void addInviteGiven(int powerUps) { keepUntold("untoldInviteGiven", std::max(0, powerUps)); }
    int getInviteReward() { return asWhole(handOut("untoldInviteReward")); } // and for having been invited
    void addInviteReward(int powerUps) { keepUntold("untoldInviteReward", std::max(0, powerUps)); }
    // Purchases that have followed the player into this account: first all that they have added, then each of the "products"
    // that add to no balance. Null when all are told.
    Record getPurchases();
    void addPurchases(Record goods);
    bool getMissedGame() {
        return asFlag(handOut("untoldMissedGame")); // of eight cards, lost with the line: the next one is free
    }
    void setMissedGame() { keepUntold("untoldMissedGame", true); }
    static constexpr std::string_view untold[]{"untoldRefunds",   "untoldInviteGiven", "untoldInviteReward",
                                               "untoldPurchases", "untoldProducts",    "untoldMissedGame"};
    bool hasBonusesToShow() const {
        return std::ranges::any_of(untold, [&](auto kind) { return preferences.has(kind); });
    }

    Record& getOtherInfo() { return otherInfo; }
    void setOtherInfo(const Record& record) { keep(otherInfo, record); }
    bool getInvitesPay() const { return whole(otherInfo, "invitesLeft", 1) > 0; } // the next friend who joins brings something
    const Record& getCityCompReward() const { return field(otherInfo, "cityCompReward"); }
    Record& getLoginBonusReward() { return loginBonus; }
    void setLoginBonusReward(const Record& record) { loginBonus = record; }

    // Ended rounds whose popups haven't been shown; without a record they are forgotten.
    std::vector<Record>& getGameResults() { return results; }
    void setGameResults() { results.clear(); }
    void setGameResults(const Record& roundReward) { results.push_back(roundReward); }

protected:
    void forgetAccount();

private:
    Record handOut(std::string_view kind);
    void keepUntold(std::string_view kind, const Record& news); // beside what is untold already

    using Shared = std::shared_ptr<Record>;
    static void keep(Record& held, const Record& record) {
        if (record.is_object()) held = record;
    }
    static void keep(Shared& held, const Record& record) {
        if (record.is_object() && &record != held.get()) held = std::make_shared<Record>(record);
    }
    void setExtra(std::string_view name, const Record& value) {
        if (extra->is_object() && !value.is_null()) (*extra)[std::string(name)] = value;
    }

    Preferences& preferences;
    Shared extra = std::make_shared<Record>(), boosts = std::make_shared<Record>();
    Record stats, specials, otherInfo, loginBonus;
    std::vector<Record> results;
};
