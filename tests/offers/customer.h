// A player in the lobby who gets ads and offers, and has the offers' pictures on the device. Each placement has an offer at every
// asking, so that tests needn't play for hours. The first day is over: then there are none of power-ups.
#pragma once
#include "base/preferences.h"
#include "engine/phone/local.h"
#include "game/kit/texture_manager.h"
#include "game/offers/ads_manager.h"
#include "game/offers/custom_ads.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "tests/support/analytics.h"
#include "tests/support/player.h"

class Customer : public Player {
public:
    explicit Customer(PlayerOptions options = {}) : Player(withOffers(std::move(options))) {
        toLobby();
        player().setSHOWDailyTour(1);
        player().setSHOWDailyChallenge(1);
        untilLoaded();
        account().own()["created"] = 0;
        player().setFirstDayLeft(0);
        wait(3s); // the clouds
    }
    void untilLoaded() {
        for (int turn = 0; turn < 100'000 && !customAds().isLoaded(); ++turn) engine->step(0ms);
    }

    // Other remote values from now on; null takes one away.
    void configure(const Record& values) {
        server().remoteConfig.merge_patch(values);
        const auto fetched = config.classes.firebase->fetchData();
        until([&] { return fetched.ready(); });
        customAds().load();
        offers().load();
    }
    void becomePayer() {
        account().profile()["isPurchased"] = true;
        player().setIsPurchased(true);
    }
    void moreMayCome() { engine->preferences->set("uninvited", nullptr); } // as after some rounds without anything
    void reachLevel(int level) {
        account().profile()["level"] = level;
        player().setCurrentLevel(level);
    }

    void liveIn(int city) {
        account().profile()["cities"] = city;
        player().setUnLockedCities(city);
        player().setActiveCity(city);
    }

    // The id of the offer that covers the screen; empty without one.
    std::string offer() {
        const auto shown = logged("ads_show", "ids");
        return !shown.empty() && sees(art::mainmenu["closeup"]) ? shown.back() : "";
    }
    void untilOffer() {
        until([this] { return !offer().empty(); });
        wait(250ms);
    }
    void tapOffer() { tap(screen().middle()); }
    void closeOffer() {
        tap(art::mainmenu["closeup"]);
        wait(300ms);
    }

    LocalAds& adService() { return local<LocalAds>(engine->phone->ads); }
    LocalStore& till() { return local<LocalStore>(engine->phone->store); }

    // A window of the test's own; the result tells when it has closed.
    Later<> open(Task window) {
        Later<> closed;
        stage().group()->scope().start(visit(std::move(window), closed));
        return closed;
    }
    template <class T> T outcome(const Later<T>& later, Millis atMost = 60s) {
        until([&] { return later.ready(); }, atMost);
        if constexpr (!std::is_void_v<T>) return later.operator co_await().await_resume();
    }

private:
    static PlayerOptions withOffers(PlayerOptions options) {
        options.adsAndOffers = true;
        options.prepare = [then = std::move(options.prepare)](server::GameServer& server) {
            offerOften(server);
            if (then) then(server);
        };
        return options;
    }
    static void offerOften(server::GameServer& server) {
        for (const char* platform : {"settings", "iossettings"})
            for (const auto& rule : server.remoteConfig[platform].items()) {
                rule.value()["it"] = 1;
                if (!rule.key().starts_with("card_selection")) rule.value().erase("itt");
            }
        server.keyFile["gameEnd"] = 4;
        server.keyFile["interAds"]["gp"] = 2;
    }
    static Task visit(Task window, Later<> closed) {
        co_await std::move(window);
        closed.set();
    }
};
