// Boosts, VIP and the settings of power-ups.
#pragma once
#include "game/state/days.h"
#include "game/state/records.h"
#include "rules/power_ups.h"

#include <limits>

class Boosts {
public:
    Boosts(const Outside& outside, const Days& days, const Records& records)
        : preferences(outside.preferences), days(days), records(records) {}

    // Whether a boost works in a round, by its kind: rules::Boost. Its time is in the record of getActiveBoostTime().
    bool getBoosterActive(int kind) const;

    static constexpr double endless = std::numeric_limits<double>::infinity();
    bool getVIP() const { return vip && days.getUTCTime() * 1000 < vipEnds; }
    void setVIP(bool flag, double until = endless);              // in ms since 1970, on the server's clock
    const Record& getVIPPowerUps() const { return vipPowerUps; } // what a VIP gets a day, a count for each kind
    void setVIPPowerUps(const Record& counts) {
        if (Record list = countsFrom(counts); !list.is_null()) vipPowerUps = std::move(list);
    }
    // The server's day on which a VIP has played the free eight cards: it deals them once on each.
    int getLastFreeCards() const { return asWhole(preferences.get("freeCards")); }
    void setLastFreeCards() { preferences.set("freeCards", days.getServerDay()); }
    void resetLastFreeCards() { preferences.set("freeCards", 0); }

    static const auto& getPowerUpList() { return rules::powerUps; }
    static const auto& getDaubColorCodes() { return rules::daubColours; }
    static constexpr int outOfPowerupCountFun() { return rules::fewPowerUps; }
    bool getAutoPowerUp(); // power-ups fire by themselves
    void setAutoPowerUp(bool on) { preferences.set("autoPower", on); }
    Record& getPowerUpSpinnerRewards() { return wheelRewards; } // the wheel's last reply
    void setPowerUpSpinnerRewards(const Record& reply) { wheelRewards = reply; }

protected:
    void forgetAccount();

private:
    Preferences& preferences;
    const Days& days;
    const Records& records;
    bool vip = false;
    double vipEnds = endless;
    Record vipPowerUps = std::vector<int>(rules::powerUpCount, 0), wheelRewards;
};
