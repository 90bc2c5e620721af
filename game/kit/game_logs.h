// The events of a round and of the offers, with what every one of them tells about the player.
#pragma once
#include "base/record.h"

#include <optional>
#include <string>

struct LoggedDaub {
    int type = 0; // the cell's special kind; 0: a plain one
    bool automatic = false, instantWin = false;
};

class GameLogs {
public:
    void log(const std::string& name, const Record& parameters);

    // isTour: the round belongs to the daily tournament. Its events carry the prefix "tour_" and fewer fields.
    void logGameCrash(const std::string& type = "oops");
    void logCardSelect(bool isTour, int cards, int boost);
    void logGameStarted(bool isTour, int boost);
    void logDaub(bool isTour, const Record& gid, const LoggedDaub& daub = {});
    void logGameEnd(bool isTour, const Record& fields);
    // While the results of a round show, the player holds them already: what is told then is level and balances from before.
    static void standBeforeRewards(Record& event);
    void logTreasure(bool isTour, const Record& fields);
    void logPowerUsed(const Record& type);
    void logBingo(bool isTour, const Record& gid, int cardsPlayed);
    void logGameEndDetails(bool isTour, int cardsPlayed, int bingos, const Record& powerUpUsed);
    void logRefund(int tokens);

    struct Offer {
        std::string ids, file, pid;
        std::string otherwise; // the kind of offer when the file's name doesn't tell
        std::string screen, design;
    };
    static std::optional<std::string> parseAdsLog(const std::string& file, const std::string& otherwise);
    void logAdsClick(const Offer& offer);
    void logAdsShow(const Offer& offer);
    void logAdsClose(const Offer& offer);
};
