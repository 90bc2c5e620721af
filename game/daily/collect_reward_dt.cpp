/*
 * Hands the player, one window after the other, what waits on entering the lobby, and covers the
 * lobby meanwhile. rewardOrder takes one of three ways: the welcome of a newcomer, a mere turn of
 * the daily data if a game has already begun, or the full chain of pendingRewards, which goes on
 * to bonuses unless a payout fails. Later hasNews and hasLateBonuses tell whether news or
 * lateBonuses has to run. The flags over, putOff and pastBonuses carry the state of the earlier
 * chain to those two questions.
 */
#include "game/daily/collect_reward_dt.h"

#include "game/connection/connection.h"
#include "game/daily/bonus_popups.h"
#include "game/daily/league_news.h"
#include "game/daily/notices.h"
#include "game/daily/payouts.h"
#include "game/daily/settled_popups.h"
#include "game/daily/task_payout.h"
#include "game/kit/avatar_migration.h"
#include "game/kit/reconnect_ui.h"
#include "game/kit/texture_manager.h"
#include "game/offers/ads_manager.h"
#include "game/state/player.h"
#include "game/store/manual_reward_popup.h"
#include "game/store/purchase_popup.h"
#include "game/tutorial/tutorial.h"

namespace {
constexpr bool announceAvatars = false, announceEvent = false;

bool prizeWaits() { // an entry may bring one at any time
    auto& who = player();
    return who.getManualReward() || who.getWCRewards().is_object() || who.getDTRewards().is_object();
}

bool somethingWaits() {
    return prizeWaits() || isLoginBonusDue() || TaskPayout::isDue() || hasLeagueNews() || player().hasBonusesToShow();
}

bool hasDayBegun() { return player().isNewDay() || player().isNewWeek(); }

bool isChallengeNew() { return player().getNoOfGameDays() >= 1 && !player().getSHOWDailyChallenge(); }
} // namespace

CollectRewardDT::CollectRewardDT(Ref<Group> host) : lobby(std::move(host)), newcomer(player().isNewcomer()) {
    // The starting amounts are held back here and handed to welcomeBonusPopup in rewardOrder,
    // where the exchange leaves welcome empty.
    if (newcomer)
        welcome =
            player().holdBack({.tokens = player().getShown(Balance::tokens), .powerUps = player().getShown(Balance::powerUps)});
    // With nothing waiting the cover is left out and PLAY can be pressed; rewardOrder then either
    // finds a game begun or lays the cover itself.
    if (newcomer || beforeFirstGame() || somethingWaits()) hold = blocker(*lobby);
}

Async<CollectRewardDT::Next> CollectRewardDT::rewardOrder() {
    Next next = Next::nothing;
    if (newcomer) {
        co_await welcomeBonusPopup(lobby, std::exchange(welcome, {}));
        player().resetDailyNWeeklyData();
        co_await bonuses(); // who was invited gets his at once
        pastBonuses = putOff = true;
        next = Next::cityTutorial;
    } else if (player().getInGame()) { // nothing waited, and the player was quick: what has come since is for later
        player().resetDailyNWeeklyData();
        pastBonuses = true;
        if (isChallengeNew()) next = Next::challengeIntroduction;
    } else {
        if (!hold) hold = blocker(*lobby);                          // something may have come since
        next = co_await pendingRewards(!player().isNewUTCDay(0ms)); // the league is that of the week when the server was heard
    }
    hold->remove();
    art::dailyPayout.release();
    over = true;
    co_return next;
}

Async<CollectRewardDT::Next> CollectRewardDT::pendingRewards(bool leagueNews) {
    // Set before the first window, so that a return on a failed payout leaves it true: hasNews
    // then passes over the waiting prizes until offerAgain clears it.
    putOff = true; // what can't be collected
    co_await loginBonusPopup(lobby);
    co_await TaskPayout::show(lobby);
    player().resetDailyNWeeklyData();
    co_await ManualRewardPopup::show(lobby);
    AvatarMigration::setAvatarShown();
    if (announceAvatars) co_await avatarMigrationPopup(lobby);
    if (announceEvent && player().getEventName() == "halloween") co_await halloweenEvent(lobby);

    std::vector<std::string> placements;
    if (leagueNews && co_await weeklyChallengeInfo(lobby)) placements.push_back("after_rank");
    const Payout league = co_await createWeeklyRewardTab(lobby);
    // A failed payout ends the chain before the bonuses, and pastBonuses isn't set on this way
    // out.
    if (league == Payout::failed) co_return Next::nothing;
    if (league == Payout::collected) placements.push_back("after_weekly_reward");
    const Payout tournament = co_await createRewardTab(lobby);
    if (tournament == Payout::failed) co_return Next::nothing;
    if (tournament == Payout::collected) placements.push_back("after_daily_tour_reward");

    putOff = putOff && player().getManualReward(); // unless the line has gone meanwhile

    co_await bonuses();
    pastBonuses = true;

    if (isChallengeNew()) co_return Next::challengeIntroduction;
    // With one placement, say after_rank alone, an offer is shown; with none, or with two, it is
    // not.
    if (placements.size() == 1) offers().show(placements.front()); // who has sat through more of them is spared
    co_return Next::nothing;
}

Task CollectRewardDT::bonuses() {
    if (tellOfFreeGame())
        while (reconnectUI().isOpen()) co_await wait(250ms);
    for (Record goods; !(goods = player().getPurchases()).is_null();) co_await PurchasePopup::showEarlier(lobby, goods);
    co_await createRefundTab(lobby);
    co_await createReferReward(lobby, Referral::inviter);
    co_await createReferReward(lobby, Referral::invitee);
}

// After its midnight the server is heard first: it may have another week, and prizes.
bool CollectRewardDT::hasNews() const {
    // Needs a finished first chain. A begun day or a payout left counts whatever putOff says;
    // waiting prizes count only while it is false.
    return over && (hasDayBegun() || player().isPayoutLeft() || (prizeWaits() && !putOff)) && !player().isNewUTCDay(0ms) &&
           connection().isConnected();
}

Task CollectRewardDT::news() {
    hold = blocker(*lobby);
    // hasDayBegun is asked before the call, as pendingRewards resets the daily data on its way.
    // The Next that comes back is dropped, so no introduction to the challenge follows from here.
    co_await pendingRewards(hasDayBegun());
    hold->remove();
    art::dailyPayout.release();
}

bool CollectRewardDT::hasLateBonuses() const { return pastBonuses && player().hasBonusesToShow(); }

Task CollectRewardDT::lateBonuses() {
    hold = blocker(*lobby);
    co_await bonuses();
    hold->remove();
    art::dailyPayout.release();
}
