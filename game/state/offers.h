// When ads and offers show, and the prices of the shop. The remote key file tunes them, for payers in another way.
#pragma once
#include "game/state/profile.h"

class Offers {
public:
    Offers(const Outside& outside, Profile& profile, const Days& days) : profile(profile), days(days), ios(outside.ios) {}

    // True for a payer, from whose first question on the payers' values below hold.
    bool getIsPurchased(bool resetCounter = false);

    // Whether an ad may cover the screen now: after a round, or with "btc" on the way back from building.
    bool getIsAllowToShowAds(std::string_view kind = "");
    struct InterAds {
        int level = 1, gp = 2;    // from this level after every gp-th round
        int btcLvl = 20, btc = 2; // and from this one at every btc-th return; below 1: never
    };
    const InterAds& getIntersAdsData() const { return interAds; }
    void setIntersAdsData(const Record& record);
    int getCityBuildCount() const { return cityBuilds; } // returns from building
    void setCityBuildCount() { ++cityBuilds; }

    // Rewarded videos that the server will still pay today. Until it has told, there is no end of them.
    int getVideosLeft() const;
    void setVideosLeft(const Record& count);

    // The offer of tokens at the end of every so many rounds.
    int getTokenGapCount() const { return asPayer ? payersTokenGap : tokenGap; }
    void setTokenGapCount(const Record& rounds) { setGap(tokenGap, rounds); }
    void setTokenGapCountPurch(const Record& rounds) { setGap(payersTokenGap, rounds); }
    int getGameEndTokenCount() const { return gameEnds; }
    void setGameEndTokenCount() { ++gameEnds; }

    // The waiting room shows so many wheels, then so many other offers.
    struct Alternation {
        int spin = 2, invite = 1;
    };
    const Alternation& getAlterNativeData() const { return asPayer ? payersAlternation : alternation; }
    void setAlterNativeData(const Record& record) { setAlternation(alternation, record); }
    void setAlterNativeDataPurch(const Record& record) { setAlternation(payersAlternation, record); }
    int getSpinCount() const { return spins; }
    void setSpinCount() { ++spins; }
    void resetSpin() { spins = 0; }
    int getInviteCount() const { return invites; }
    void setInviteCount() { ++invites; }
    void resetInvite() { invites = 0; }

    // How often each offer shows to players who have run out: daub alert, auto daub, double and triple daub, power-up
    // pack, instant win, supercharger. And the levels from which offers show.
    struct OfferCaps {
        int da = 1, ad = 1, dd = 1, td = 1, pw = 1, iw = 1, sc = 1;
        int card = 5, gameEnd = 1, offerI = 8;
    };
    const OfferCaps& getOutOfOffer() const { return asPayer ? payersCaps : caps; }
    void setOutOfOffer(const Record& record) { setCaps(caps, record); }
    void setOutOfOfferPurch(const Record& record) { setCaps(payersCaps, record); }

    // How often each of them was shown.
    int getShowedDA() const { return shown.da; }
    int getShowedAD() const { return shown.ad; }
    int getShowedDD() const { return shown.dd; }
    int getShowedTD() const { return shown.td; }
    int getShowedPW() const { return shown.pw; }
    int getShowedIW() const { return shown.iw; }
    int getShowedSC() const { return shown.sc; }
    void setShowedDA() { ++shown.da; }
    void setShowedAD() { ++shown.ad; }
    void setShowedDD() { ++shown.dd; }
    void setShowedTD() { ++shown.td; }
    void setShowedPW() { ++shown.pw; }
    void setShowedIW() { ++shown.iw; }
    void setShowedSC() { ++shown.sc; }
    void resetDA() { shown.da = 0; }
    void resetAD() { shown.ad = 0; }
    void resetDD() { shown.dd = 0; }
    void resetTD() { shown.td = 0; }
    void resetPW() { shown.pw = 0; }
    void resetIW() { shown.iw = 0; }
    void resetSC() { shown.sc = 0; }

    std::optional<int> getEightCardLevel() const { return eightCardLevel; } // opens eight cards
    void setEightCardLevel(const Record& level) { eightCardLevel = wholeFrom(level); }
    std::optional<int> getRateUsInterval() const { return rateUsInterval; } // rounds between requests to rate the game
    void setRateUsInterval(const Record& rounds);
    Record& getCustomAdsData() { return customAds; }
    void setCustomAdsData(const Record& record = {}) { customAds = record; }

    // A gift of the operator that waits for its popup.
    struct ManualReward {
        int tokens = 0, powerup = 0, cash = 0;
    };
    const std::optional<ManualReward>& getManualReward() const { return gift; }
    void setManualReward(const Record& record = {}); // {t, p, c}

    // The price list: {id, price, value} for each product.
    Record& getShopDetails();
    void setShopDetails(const Record& list) { prices = list; }

protected:
    void forgetAccount();

private:
    static void setGap(int& gap, const Record& rounds) {
        if (asWhole(rounds) > 0) gap = asWhole(rounds);
    }
    static void setAlternation(Alternation& held, const Record& record);
    static void setCaps(OfferCaps& held, const Record& record);

    Profile& profile;
    const Days& days;
    const bool ios;
    bool asPayer = false;
    InterAds interAds;
    int tokenGap = 4, payersTokenGap = 4, gameEnds = 4;
    Alternation alternation, payersAlternation;
    OfferCaps caps, payersCaps;
    OfferCaps shown{.da = 0, .ad = 0, .dd = 0, .td = 0, .pw = 0, .iw = 0, .sc = 0};
    int cityBuilds = 0, spins = 0, invites = 0;
    std::optional<int> videosLeft;
    int videosDay = 0; // the server's day for which that holds
    std::optional<int> eightCardLevel = 10, rateUsInterval;
    std::optional<ManualReward> gift;
    Record customAds, prices;
};
