// A buyer who goes to the shop.
#pragma once
#include "base/preferences.h"
#include "game/kit/texture_manager.h"
#include "game/store/free_claims.h"
#include "game/top_bar/top_menu.h"
#include "tests/store/buyer.h"

struct Shopper : Buyer {
    using Buyer::Buyer;
    // Asks the top menu directly, without a tap, so it also works while a shop is already open.
    void open(const std::string& tab) {
        topMenu().openParticularShop(tab, [] {});
        wait(300ms);
    }
    void close() { tap(art::shop["Close_up"]), wait(100ms); }
    void tapPrice(size_t card) { // of those that show, counted from 0
        std::vector<Point> prices;
        auto words = texts();
        // Prices above "SHOP" in the list belong to what lies behind and are skipped. Equal prices
        // are told apart by how many came before: the third "$0.99" has two, so it takes number 2
        // of all().
        for (auto word = std::find(words.begin(), words.end(), "SHOP"); word != words.end(); ++word)
            if (word->starts_with('$'))
                prices.push_back(all(*word).at(std::count(words.begin(), word, *word))->bounds().middle());
        // Throws when fewer prices show than the test expects.
        tap(prices.at(card));
    }
    void remote(const std::string& key, const std::string& value) {
        local<LocalRemoteConfig>(engine->phone->remoteConfig).values[key] = value;
    }
    void leaveFree(const std::string& kind) { // as an offer does
        offerFree(kind);
        leaveFreeClaim("free_" + kind);
    }
    void offerFree(const std::string& kind) { // its record alone
        remote("free_" + kind, writeRecord(Record::array({kind, "design", "picture.png", "shop"})));
        // The list only grows, so earlier offers stay in force until a test replaces "ids" itself.
        offered.push_back("free_" + kind);
        remote("ids", writeRecord(offered));
    }
    Record offered = Record::array();
};
