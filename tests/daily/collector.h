// A player in a calm lobby, who comes back to what waits and turns the wheels.
#pragma once
#include "base/preferences.h"
#include "engine/phone/local.h"
#include "game/daily/treasure_roulette.h"
#include "game/kit/texture_manager.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/store/in_app_shopping_manager.h"
#include "tests/support/player.h"

// Nothing in the game moves unless its engine is stepped, so the helpers here mix waiting with
// tapping. The constructor ends in arrive(), and a test's first line already finds the lobby and a
// store that sells.
struct Collector : Player {
    explicit Collector(PlayerOptions options = {}) : Player(std::move(options)) { arrive(); }
    // Runs again in comeBack(), where a store answer chosen by a test gives way to buy.
    void arrive() {
        toLobby();
        till().answer = LocalStore::buy;
        pass(3s);
    }
    // The change is made on the server's account before the restart, so the game meets it while
    // starting up.
    void comeBack(const std::function<void(server::Account&)>& meanwhile = [](auto&) {}) {
        meanwhile(account());
        restart();
        arrive();
    }
    // Time is rounded up to whole steps: 1s makes four, 100ms still takes one of 250ms, and zero
    // takes none.
    void pass(Millis time) { // in long steps
        for (; time > 0ms; time -= 250ms) engine->step(250ms);
    }
    bool reads(const std::string& english) const { return !all(translated(english)).empty(); }
    // Looks for the words after each quarter second, for 120 steps or 30s at most, and leaves the
    // verdict to until().
    void await(const std::string& english) {
        for (int steps = 0; steps < 120 && !reads(english); ++steps) engine->step(250ms);
        until([&] { return reads(english); }, 100ms);
    }
    void press(const std::string& english, Millis onceItRests = 750ms) {
        await(english);
        pass(onceItRests);
        tap(translated(english));
    }
    void tapWheelIcon() { tap(where(translated("FREE_Daily Spin") + "\n").middle()); }
    // Returns quietly after 30s even without the button, unlike await(); the caller's next step
    // has to notice.
    void untilNextWheel() {
        for (int steps = 0; steps < 120 && !sees(art::dailySpin["Close_up"]); ++steps) engine->step(250ms);
    }
    void collectPrize() {
        press("COLLECT", 2s);
        untilNextWheel();
    }
    void closeWheel() {
        await("SPIN");
        pass(1s);
        tap(art::dailySpin["Close_up"]);
        pass(250ms);
    }
    // COLLECT takes the day's reward, and the wheel follows. Thanks to the rest at the end a bare
    // tap on SPIN may come next.
    void toFreeWheel() { // on a day whose reward is still to be had
        tapWheelIcon();
        press("COLLECT");
        await("SPIN");
        pass(750ms);
    }
    // Settles beforehand which segment, 1 to 15, the server deals on the named wheel.
    void deal(const char* wheel, int segment) { account().own()["dealt"][wheel] = segment; }
    void becomeVip() {
        shopping().purchase({.purchaseId = "vip_premium", .purchaseType = "subscription"});
        pass(2s);
        if (reads("Purchase Complete")) press("Continue"), pass(1s);
    }
    LocalStore& till() { return local<LocalStore>(engine->phone->store); }
    LocalAds& videos() { return local<LocalAds>(engine->phone->ads); }
};

// ---- what may wait for a player

inline void winTournament(server::Account& account) {
    account.data["winningReward"] = {{"score", 2450}, {"token", 100}, {"cash", 1000}, {"powerup", 3}};
}
// Power-ups are listed by kind here, while the tournament's reward has a single count.
inline void winLeague(server::Account& account) {
    account.own()["leagueReward"] = {{"lName", "gold"}, {"tokens", 50}, {"cash", 0}, {"powerUps", {2, 0, 3}}};
}
inline void joinLeague(server::Account& account) { account.own()["week"]["bingos"] = 4; }
inline void owedEverything(server::Account& account) {
    account.own()["loginBonus"] = "due";
    account.extended()["quest_info"]["reward"] = {50, 0, 700};
    account.extended()["manual_reward"] = {{"t", 7}, {"c", 0}, {"p", 0}};
    joinLeague(account);
    winLeague(account);
    winTournament(account);
    account.data["refunds"] = {10, 20};
    account.extra()["invite_given"] = 25;
}

// Writes down what the treasure roulette hands it.
struct TreasureNotes : TreasureKeeper {
    // Calls are noted in their order, each with a space behind it, so one comparison checks what
    // was called and when.
    std::string notes;
    void increaseTreasureOpenedCount() override { notes += "opened "; }
    void setRewards(const Record&) override { notes += "rewards "; }
    void setCoinsCount(int balance) override { notes += fmt::format("coins={} ", balance); }
    void setOwned(TreasureKind, const Record& all) override { notes += fmt::format("owns={} ", writeRecord(all)); }
    void profileNewCount() override { notes += "new "; }
    void setRemoveAdd() override { notes += "ad-free "; }
    void showAddedCoins(int amount) override { notes += fmt::format("+{} ", amount); }
    void tell(std::string_view) override { notes += "told "; }
    // Tool 2 passes for a colour pack, so a test can reach both cards: 2 gives the colour set,
    // another number the tools.
    bool isColourPack(const Record& tool) const override { return tool == 2; }
    Frame picture(TreasureKind, const Record&) const override { return art::dailyPayout["gold"]; }
    std::string getTitleText(const Record&) const override { return "Captain"; }
};
