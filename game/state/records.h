// What else the server has sent about the player, held whole. Null before the player has joined.
#pragma once
#include "base/signal.h"
#include "game/state/given.h"

#include <memory>

class Records {
public:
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
    // Each amount is handed out once.
    int getRefunds() { return std::exchange(refunds, 0); } // tokens of broken rounds
    void addRefunds(int tokens) { refunds += std::max(0, tokens); }
    void spendRefunds(int tokens) { refunds = std::max(0, refunds - tokens); } // on the same cards again: nothing is left to tell
    int getInviteGiven() { return std::exchange(inviteGiven, 0); }             // power-ups for having invited somebody
    void addInviteGiven(int powerUps) { inviteGiven += std::max(0, powerUps); }
    int getInviteReward() { return std::exchange(inviteReward, 0); } // and for having been invited
    void addInviteReward(int powerUps) { inviteReward += std::max(0, powerUps); }
    // Purchases that have followed the player into this account: each as their answer told it, with what they have added.
    std::vector<Record> getPurchases() { return std::exchange(purchases, {}); }
    void addPurchases(const Record& goods) {
        if (goods.is_object()) purchases.push_back(goods);
    }
    bool getMissedGame() { return std::exchange(missedGame, false); } // of eight cards, lost with the line: the next one is free
    void setMissedGame() { missedGame = true; }
    bool hasBonusesToShow() const {
        return refunds > 0 || inviteGiven > 0 || inviteReward > 0 || missedGame || !purchases.empty();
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

    Shared extra = std::make_shared<Record>(), boosts = std::make_shared<Record>();
    Record stats, specials, otherInfo, loginBonus;
    std::vector<Record> results, purchases;
    int refunds = 0, inviteGiven = 0, inviteReward = 0;
    bool missedGame = false;
};
