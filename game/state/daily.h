// What begins anew every day: the tournament, the tier of the power-up wheel, the bingo challenge and the login bonus.
#pragma once
#include "game/state/days.h"
#include "rules/tournament.h"

class Daily {
public:
    Daily(const Outside& outside, Days& days) : preferences(outside.preferences), days(days) {}

    void setDailyTourTimer(const Record& seconds); // to the end of the server's day

    // The tournament. Its record brings the time to the end of the day and the day's id.
    Record& getDailyTourData() { return tournament; }
    void setDailyTourData(const Record& record);
    void setGameMode(const Record& list); // an entry for each set of rounds that the player owns today
    int getDTRoundsLeft() const;
    std::optional<int> getDTCurrentScore() const { return wholeFrom(field(tournament, "usersCoins")); }
    int getDTTopScore() const;                                                     // of today's sets; it is the one that counts
    bool getDTIsFree() const { return field(tournament, "gameMode").size() <= 1; } // the first set is
    bool getDT24Done() const { return payoutDue || days.isServersDayOver(); }
    void setDT24Done(bool due) { payoutDue = due; }
    Record& getDTRewards() { return payout; }
    void setDTRewards(const Record& record = {}) { payout = record; }
    Record& getDailyTourPrevData() { return yesterday; } // rows of yesterday's ranking, as far as they were fetched
    void setDailyTourPrevData(const Record& rows);
    void updateDailyTourPrevData(const Record& rows);

    // The wheel's tier rises with the spins of the day: 0 to 6 spins, tier 1 to 3.
    int getTier() const { return getTierValues() / 3 + 1; }
    int getTierValues() const;
    void saveTierValues(int spins);
    void saveTierValues() { saveTierValues(std::min(getTierValues() + 1, 6)); }       // one more
    int getPowerUpSpins() const { return asWhole(preferences.get("pSpinCount"), 3); } // ever, as the server counts them
    void countPowerUpSpin() { preferences.set("pSpinCount", getPowerUpSpins() + 1); }
    bool getPS24Done() const { return wheelResetDue || days.isServersDayOver(); }
    void setPS24Done(bool due) { wheelResetDue = due; }

    // The challenge: bingos to win today.
    int getTotalBingoDC() const { return asWhole(preferences.get("totalBingosDC"), 10); }
    void setTotalBingoDC(int target) { preferences.set("totalBingosDC", target); }
    int getUserBingoDC() const { return asWhole(preferences.get("usersBingosDC")); }
    void setUserBingoDC(int bingos) { preferences.set("usersBingosDC", bingos); }
    int getTempUserBingoDC() const { return bingosBefore; } // the last round
    void setTempUserBingoDC(int bingos) { bingosBefore = bingos; }
    bool getDailyChallengeCollect() const { return asFlag(preferences.get("dailyChallengeCollect")); }
    void setDailyChallengeCollect(bool taken) { preferences.set("dailyChallengeCollect", taken); }
    int getDailyChallengeDay() const { return asWhole(preferences.get("dailyChallengeDay")); }
    void setDailyChallengeDay() { // the server's day, with nothing collected
        preferences.save({{"dailyChallengeDay", days.getUTCDayId()}, {"dailyChallengeCollect", false}});
    }

    // The login bonus: "active" after a sign-in, "claimed" until the server has answered, then "inactive"; empty before.
    const std::string& isActiveLBReward() const { return heldText(preferences.get("activeLBReward")); }
    void activeLBReward(const std::string& value) { preferences.set("activeLBReward", value); }

protected:
    void forgetAccount();

private:
    Preferences& preferences;
    Days& days;
    Record tournament, payout, yesterday;
    bool payoutDue = false, wheelResetDue = false;
    int bingosBefore = 0;
};
