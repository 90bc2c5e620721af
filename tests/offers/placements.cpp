// Which offers come where, and when.
#include "game/store/free_claims.h"
#include "game/store/worthwhile.h"
#include "game/top_bar/top_menu.h"
#include "tests/offers/customer.h"
#include "tests/support/analytics.h"
#include "tests/support/targets.h"

#include <fmt/ranges.h>
#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {
// Checks which offers come when a part of the game asks for one by the name of a placement, and
// what the lobby's gift icon opens. A test sets up a player and the server's configuration, asks,
// closes what shows and compares the ids as one string. Turns, intervals and claims are kept in
// the player's preferences from one ask to the next, so the expectations within a test depend on
// their order. The gift icon is tested by taps alone, through a helper that returns the id it
// found.
Record json(const char* text) { return Record::parse(text); }

// A customer whose asks come back as text, so that a whole sequence fits into one expectation. A
// plus joins offers that came in a row from one ask, a space parts one ask from the next.
struct Asker : Customer {
    using Customer::Customer;
    // Closes what comes, and tells what it was: "ids1+ids2", or "-" for nothing.
    std::string ask(const std::string& placement) {
        moreMayCome();
        const auto closed = offers().show(placement);
        std::vector<std::string> seen;
        // The condition does the work as well as the waiting: each pass notes the offer that is up
        // and closes it, and only then looks whether the placement has answered. A placement that
        // shows three in a row therefore needs no other handling, but one that never answers keeps
        // this from ending.
        until([&] {
            if (const auto id = offer(); !id.empty()) seen.push_back(id), closeOffer();
            return closed.ready();
        });
        return seen.empty() ? "-" : fmt::format("{}", fmt::join(seen, "+"));
    }
    // Asks one at a time, each after the last has been closed. Two asks that show ids60 give
    // "ids60 ids60"; one that shows nothing still leaves its "-", so places in the string match
    // the asks.
    std::string ask(const std::string& placement, int times) {
        std::vector<std::string> all;
        while (times-- > 0) all.push_back(ask(placement));
        return fmt::format("{}", fmt::join(all, " "));
    }
    const Record& kept(const std::string& key) { return engine->preferences->get(key); }
};
} // namespace

TEST(Placements, the_end_of_a_round_follows_the_player_from_the_free_boost_to_the_payers_offers) {
    Asker player;
    player.liveIn(2);
    EXPECT_EQ(player.ask("game_end", 2), "ids60 ids60");
    // Offered twice but kept once: showing the same free item again adds no second claim, while
    // the count below does go up to 2.
    EXPECT_EQ(player.kept("freeclaims"), json(R"(["ids60"])"));
    EXPECT_EQ(player.kept("game_endcat2tmc"), 2);

    // This key alone stands for the claim, without a trip to the shop. With it set, ids60 no
    // longer comes first and the bundle behind it gets its turn.
    player.engine->preferences->set("ids60_", 1); // claimed
    EXPECT_EQ(player.ask("game_end", 3), "ids26 ids27 ids26");
    player.liveIn(4);
    // Asks 1 and 3 draw on one list (ids13, ids10), asks 2 and 4 on the other (ids31, ids32). Each
    // list keeps its own place while the other is asked.
    EXPECT_EQ(player.ask("game_end", 4), "ids13 ids31 ids10 ids32") << "two bundles in turn";
    player.becomePayer();
    EXPECT_EQ(player.ask("game_end", 2), "ids16 ids32") << "the payers' lists, from the same places";
    EXPECT_EQ(logged("ads_show", "screen").back(), "game_end");
}

TEST(Placements, pass_over_what_the_player_has_no_use_for) {
    // Each case gives the ids of four asks, so both lists are seen twice. Compare a row with the
    // ordinary player's to see which offers were passed over: for the newcomer both turns of the
    // second list fall to ids35.
    const struct {
        const char *who, *offers; // boosts and others take turns
        std::function<void()> become;
    } cases[]{{"an ordinary player", "ids13 ids31 ids10 ids32", [] {}},
              {"a VIP", "ids11 ids31 ids11 ids32", [] { ::player().setVIP(true); }},
              {"who plays eight cards", "ids9 ids31 ids11 ids32", [] { countCards(8); }},
              {"who plays in London", "ids10 ids31 ids9 ids32", [] { ::player().setActiveCity(1); }},
              {"a newcomer", "ids13 ids35 ids10 ids35", [] { ::player().setFirstDayLeft(3'600'000); }}};
    for (const auto& [who, offers, become] : cases) {
        // A new player for each case, or the turns would go on from where the last one left them.
        // The free boost is marked as claimed below, as it would otherwise answer all four asks.
        Asker player;
        player.engine->preferences->set("ids60_", 1);
        player.liveIn(4);
        // Comes after liveIn(4), so that a case which changes the city itself has the last word.
        // It acts on the game's own ::player(), not on the customer of the same name here.
        become();
        EXPECT_EQ(player.ask("game_end", 4), offers) << who;
    }
}

TEST(Placements, offer_nothing_for_free_that_is_of_no_use_now) {
    Asker player;
    EXPECT_EQ(player.ask("game_end"), "ids26") << "London's cards alert by themselves";
    player.liveIn(2);
    auto& boosts = ::player().getActiveBoostTime();
    // Boost times are in milliseconds while getUTCTime() counts seconds, hence the factor; the
    // alert runs for another ten minutes.
    boosts["daub_alert"] = (::player().getUTCTime() + 600) * 1000;
    EXPECT_EQ(player.ask("game_end"), "ids27") << "an alert is running";
    // Ends the running alert, so that the next answer can only be due to the item counted as taken
    // today.
    boosts["daub_alert"] = 0;
    countFreeItem("daub_alert");
    EXPECT_EQ(player.ask("game_end"), "ids26") << "today's was taken, perhaps on another device";
    // A day further, on the engine's clock and then in the player's own time. With that, the free
    // item counted for the day before no longer stands in the way.
    player.engine->clock.setUtc(player.engine->clock.utc() + 86'400);
    ::player().setUTCTime(player.engine->clock.utc());
    EXPECT_EQ(player.ask("game_end"), "ids60");
    ::player().setVIP(true);
    // The free boost took no turn from the bundle: it went ids26, ids27, ids26, then ids60 came,
    // and the bundle goes on with ids27.
    EXPECT_EQ(player.ask("game_end"), "ids27") << "a VIP has it always";
}

TEST(Placements, make_way_for_an_ad_that_was_faster) {
    Asker player;
    for (const char* mode : {"wf", "ct"}) {
        player.configure({{"bundle_conditions", {{"bd9", {mode}}}}});
        player.moreMayCome();
        // The offer has been asked for but is not up yet. The ad is reported in this gap, before
        // any time passes, and the offer has to give up: the outcome is false and nothing shows.
        const auto closed = offers().show("city_building_nocash");
        ::player().nowComes(Uninvited::ad);
        EXPECT_FALSE(player.outcome(closed)) << mode;
        EXPECT_EQ(player.offer(), "");
    }
    // Giving way is not for good: the same placement shows something when it is asked again.
    EXPECT_NE(player.ask("city_building_nocash"), "-");
}

TEST(Placements, cover_nothing_that_the_player_has_opened_since) {
    Asker player;
    for (const char* mode : {"wf", "ct"}) {
        player.configure({{"bundle_conditions", {{"bd9", {mode}}}}});
        player.moreMayCome();
        const auto closed = offers().show("city_building_nocash");
        // Opened after the offer was asked for and before it could show. The offer must not land
        // on top of the shop, in either mode.
        topMenu().openParticularShop("token", [] {});
        EXPECT_FALSE(player.outcome(closed)) << mode;
        EXPECT_EQ(player.offer(), "");
        // Closed again, so that the second mode starts from the same screen as the first.
        topMenu().closeShop();
    }
    player.wait(1s);
    player.moreMayCome();
    const auto closed = offers().show("city_building_nocash");
    // The same once more with a tap in the lobby instead of a call, as the player would do it. The
    // configuration is still that of the last mode, "ct".
    player.tap("Build");
    EXPECT_FALSE(player.outcome(closed));
}

TEST(Placements, cash_alone_is_not_offered_to_those_who_lack_items_too) {
    Asker player;
    for (const bool payer : {false, true}) {
        if (payer) player.becomePayer();
        // Fifteen asks on one placement, enough for its lists to come round, so that a cash pack
        // further down would turn up too.
        const auto offered = player.ask("city_building_noboth", 15);
        EXPECT_THAT(offered, testing::HasSubstr("ids26")) << "a bundle";
        // The pattern covers ids20 to ids25 and stops just short of ids26, the bundle that is
        // expected above.
        EXPECT_THAT(offered, testing::Not(testing::ContainsRegex("ids2[0-5]"))) << "the cash packs";
    }
}

TEST(Placements, keep_their_start_their_interval_and_their_conditions) {
    Asker player;
    // The rule goes to the placement, the condition to the category "first"; three asks follow.
    // "first" shows ids1 and "second" ids2, so ids2 means that the condition failed and the next
    // category stepped in. With "it" 2 every other ask shows; with 0 none does. With "tmc" 2,
    // "first" comes twice and then "second". A limit of 50 for "to" is met and 49 is not. An
    // unknown name at the head of "a" stops the placement, though "second" after it could show.
    const struct {
        const char *rule, *condition, *shows;
    } cases[]{
        {R"({"it": 2})", "{}", "ids1 - ids1"},
        {R"({"it": 0})", "{}", "- - -"},
        {R"({"stv": 1})", "{}", "- - -"},
        {R"({"stv": 1, "stc": "s"})", "{}", "- - -"},
        {R"({"stv": 1, "stc": "other"})", R"({"tmc": 2})", "ids1 ids1 ids2"},
        {R"({"it": 3})", R"({"to": 50, "ca": 1e9, "co": 99, "po": 999, "d": 1, "c": [1, 1], "new": 0})", "ids1 - -"},
        {R"({"it": 3})", R"({"to": 49})", "ids2 - -"},
        {R"({"it": 3})", R"({"ca": 1})", "ids2 - -"},
        {R"({"it": 3})", R"({"po": 0})", "ids2 - -"},
        {R"({"it": 3})", R"({"d": 0})", "ids2 - -"},
        {R"({"it": 3})", R"({"c": [2]})", "ids2 - -"},
        {R"({"it": 3})", R"({"c": 1})", "ids2 - -"},
        {R"({"a": ["unknown", "second"]})", "{}", "- - -"},
    };
    player.configure(json(R"({"category": {"misc": ["first", "second"]}, "second": {"detail": {"r": ["two"]}},
                              "bundles": {"one": {"all": ["ids1"]}, "two": {"all": ["ids2"]}}})"));
    int number = 0;
    for (const auto& given : cases) {
        // A name of its own for each case, since counts are stored under the placement's name and
        // would carry over to the next.
        const auto placement = fmt::format("place{}", ++number);
        Record rule = json(R"({"a": ["first", "second"]})");
        // The case's keys are laid over the common rule, so the last case replaces the list "a" as
        // a whole while the others keep it.
        rule.update(json(given.rule));
        player.server().remoteConfig["first"] = {{"condition", json(given.condition)}, {"detail", json(R"({"ot": ["one"]})")}};
        player.configure({{"settings", {{placement, rule}}}});
        EXPECT_EQ(player.ask(placement, 3), given.shows) << given.rule << given.condition;
    }
}

TEST(Placements, that_count_rounds_share_one_turn_after_each) {
    Asker player;
    player.liveIn(2);
    ::player().setPowerUps(std::vector(rules::powerUpCount, 0));
    EXPECT_EQ(player.ask("card_selection"), "-") << "before the first round";
    ::player().setGamesPlayed();
    // One round played allows one offer; the second ask without another round gets nothing.
    EXPECT_EQ(player.ask("card_selection", 2), "ids2 -");
    ::player().setGamesPlayed();
    // Makes game_end count rounds as well. It is asked first below and uses up the round, which
    // leaves card_selection with nothing.
    player.configure(json(R"({"settings": {"game_end": {"itt": "gp"}}})"));
    EXPECT_EQ(player.ask("game_end"), "ids60");
    EXPECT_EQ(player.ask("card_selection"), "-");
    EXPECT_EQ(player.ask("card_selection_no_token", 2), "ids61 ids61") << "who can't play waits for no round";

    player.becomePayer();
    std::set<std::string> picked;
    // A round is counted before every ask, so each may show. A "-" among the picks would fail the
    // subset below, so all eight rounds have to bring an offer, and not the same one each time.
    for (int round = 0; round < 8; ++round) ::player().setGamesPlayed(), picked.insert(player.ask("card_selection"));
    EXPECT_THAT(picked, testing::IsSubsetOf({"ids4", "ids5", "ids6", "ids7"}));
    EXPECT_GT(picked.size(), 1u);
    EXPECT_EQ(player.kept("card_selectioncat5bd6"), 1) << "picks by chance leave the turn where it was";
}

TEST(Placements, a_row_of_offers_lets_nothing_come_between) {
    Asker player;
    // With "ct" the bundle shows its offers one after another, and the placement's answer comes
    // only after the last.
    player.configure(json(R"({"bundle_conditions": {"bd9": ["ct"]}})"));
    const auto closed = offers().show("city_building_nocash");
    EXPECT_EQ(player.ask("after_rank"), "-");
    // The refused ask leaves no trace: had it been counted, after_rank would have started its
    // interval without showing anything.
    EXPECT_TRUE(player.kept("after_rankinterval").is_null());
    for (int offer = 0; offer < 3; ++offer) {
        EXPECT_FALSE(closed.ready());
        // All three have to be closed in turn, and the answer is still open before each of them.
        player.untilOffer();
        player.closeOffer();
    }
    EXPECT_TRUE(player.outcome(closed));
    EXPECT_THAT(logged("ads_show", "ids"), ElementsAre("ids20", "ids21", "ids22"));
    EXPECT_EQ(player.ask("after_rank"), "ids50");
}

TEST(Placements, an_iphone_has_its_own) {
    // Only the table for iOS loses game_end, and before the game starts. That after_rank still
    // answers shows that the rest of this table is in use.
    Asker player({.platform = "ios", .prepare = [](auto& server) { server.remoteConfig["iossettings"].erase("game_end"); }});
    EXPECT_EQ(player.ask("game_end"), "-");
    EXPECT_EQ(player.ask("after_rank"), "ids50");
}

TEST(Placements, answer_whatever_is_wrong_with_the_configuration) {
    Asker player;
    // A copy, taken before the first fault and put back before each one, so that faults don't add
    // up and each is tried on its own.
    const Record sound = player.server().remoteConfig;
    // Among them are wrong types, text that breaks off, and names that lead back to themselves,
    // such as cat10 listing cat10. Each must end in a plain "no offer"; a placement that went
    // round in circles would never let ask() return.
    for (const char* fault : {
             R"({"settings": null})",
             R"({"settings": "{\"after_rank\": {\"a\": [\"cat1"})",
             R"({"settings": {"after_rank": [1]}})",
             R"({"settings": {"after_rank": {"a": "cat10", "it": {}, "stv": []}}})",
             R"({"category": {"max": 1e12, "misc": ["category", 3, null], "ignore": [10]}})",
             R"({"cat10": ""})",
             R"({"cat10": {"condition": {"t": "f", "c": [[], {}]}, "detail": {"ot": [[]]}}})",
             R"({"cat10": {"condition": 3, "detail": {"ot": ["cat10"]}}})",
             R"({"bundles": [], "bundle_conditions": 3})",
             R"({"bundles": {"bd13": {"ur": [null, {}]}}, "bundle_conditions": {"bd13": ["ct"]}})",
             R"({"bundle_conditions": {"bd13": ["sideways"]}})",
             R"({"bundles": {"bd13": {"all": ["ids", "bd13"]}}, "ids": {"misc": ["ids"]}})",
         }) {
        player.server().remoteConfig = sound;
        player.configure(json(fault));
        EXPECT_EQ(player.ask("after_rank"), "-") << fault;
    }
}

TEST(Placements, help_who_cannot_go_on_though_enough_has_come) {
    Asker player;
    player.moreMayCome();
    ::player().nowComes(Uninvited::offer);
    // Ready at once, without a step of the engine: show() turns the player away because an offer
    // has just come. help() for the same placement goes ahead regardless.
    EXPECT_TRUE(offers().show("card_selection_no_token").ready());
    const auto closed = offers().help("card_selection_no_token");
    player.untilOffer();
    EXPECT_EQ(player.offer(), "ids61");
    player.closeOffer();
    player.outcome(closed);
}

TEST(Placements, sell_for_less_than_the_shop_has_for_the_same_goods) {
    Customer player;
    // Drops the currency sign before reading the number: "$1.99" becomes 1.99. A product that the
    // till doesn't know throws instead of comparing as zero.
    const auto price = [&](const char* product) { return std::stod(player.till().prices.at(product).substr(1)); };
    // The first pair is spelled out so that the list has a type; the braces after it are then read
    // as pairs too.
    for (const auto& [offer, inTheShop] : {std::pair{"k_powerup_1", "pack11"},
                                           {"k_boost_1", "boost_daub_alert1"},
                                           {"k_boost_2", "boost_double_xp1"},
                                           {"k_boost_3", "boost_auto_bingo1"},
                                           {"k_boost_4", "boost_auto_daub1"}})
        EXPECT_LT(price(offer), price(inTheShop)) << offer;
}

TEST(Placements, each_purchase_leaves_a_free_item_and_nothing_follows_that) {
    Asker player;
    player.liveIn(2);
    // Names ids59 as what follows ids59 itself. Closing it must end the row all the same, which
    // the outcome at the end of each purchase shows.
    player.configure(json(R"({"ids_condition": {"ids59": "ids59"}})"));
    for (int bought = 1; bought <= 2; ++bought) {
        player.moreMayCome();
        const int cash = player.account().cash();
        const auto closed = offers().show("city_building_nocash");
        player.untilOffer();
        player.tapOffer();
        player.until("BUY");
        player.tap("BUY");
        player.until("Purchase Complete");
        player.wait(1s);
        player.tap("Continue");
        player.until([&] { return player.offer() == "ids59"; });
        EXPECT_FALSE(logged("ads_show").back().contains("screen")) << "no placement has asked for it";
        EXPECT_GE(player.account().cash(), cash + 2000);
        // One claim for each purchase, even though both are for the same item: 1 after the first,
        // 2 after the second.
        EXPECT_EQ(player.kept("freeclaims").size(), static_cast<size_t>(bought));
        EXPECT_FALSE(closed.ready());
        player.closeOffer();
        EXPECT_TRUE(player.outcome(closed));
    }
    EXPECT_EQ(logged("purchase_success", "design").front(), "k_cash_1_en_design");
    EXPECT_TRUE(player.agreesWithServer());

    // Uses up the two claims: one is left after the first activation and none after the second.
    // The boost is set back to zero in between, for the game and for the server's account alike.
    for (const size_t left : {1, 0}) { // the shop hands out both, one after the other
        topMenu().openParticularShop("boost", [] {});
        player.wait(500ms);
        player.tap("Activate");
        player.wait(6s);
        EXPECT_EQ(player.kept("freeclaims").size(), left);
        EXPECT_TRUE(::player().getBoosterActive(1));
        player.tap(art::shop["Close_up"]);
        player.wait(1s);
        ::player().getActiveBoostTime()["daub_alert"] = player.account().extra()["daub_alert"] = 0; // it has run out
    }
}

// The offer that it opens; empty when it doesn't show.
static std::string tapGift(Customer& player) {
    const Point place{screen().width - 120, screen().height * 0.22f};
    const auto isIcon = [&](const Ref<>& target) { // and not the lobby behind it
        return target->bounds().contains(place) && target->bounds().width() < 200;
    };
    // Without a button there the answer is empty and nothing is tapped. An icon that opens nothing
    // also gives an empty answer, but fails the test here, so a caller who expects "" can't
    // mistake one for the other.
    if (std::ranges::none_of(targets().buttons, isIcon)) return "";
    player.tap(place);
    const auto shown = player.offer();
    EXPECT_NE(shown, "") << "an icon without an offer";
    if (!shown.empty()) player.closeOffer();
    return shown;
}

TEST(GiftIcon, comes_with_the_configuration_and_goes_with_it) {
    Customer player({.prepare = [](auto& server) { server.remoteConfig.erase("static_ads"); }});
    // Off, on and off again, so that both changes are seen. Only the server's configuration is
    // changed, and the game has to follow without a restart.
    for (const bool on : {false, true, false}) {
        player.server().remoteConfig["static_ads"] = {{"show", on}, {"time", 100}, {"data", {{"o", {35}}}}};
        player.sleep(24h);
        player.wait(80s);
        EXPECT_EQ(tapGift(player), on ? "ids35" : "");
    }
}

TEST(GiftIcon, shows_the_offer_whose_turn_it_is) {
    Customer player({.prepare = [](auto& server) {
        server.remoteConfig["static_ads"] = json(R"({"show": true, "time": 100, "data": {"o": [31], "p": [26], "u": [28]}})");
    }});
    // Looks first and lets the 100 seconds of the configured "time" pass afterwards, so that each
    // call finds the next turn.
    const auto next = [&] {
        const auto shown = tapGift(player);
        player.engine->step(100s);
        return shown;
    };
    EXPECT_EQ(next(), "") << "there were only power-ups, on the first day";
    EXPECT_EQ(next(), "ids31");
    // "o" and "u" take turns until the player pays; after that it is "o" and "p", so ids26 comes
    // where ids28 was.
    EXPECT_EQ(next(), "ids28");
    player.becomePayer();
    EXPECT_EQ(next(), "ids31");
    EXPECT_EQ(next(), "ids26");
    EXPECT_THAT(logged("ads_show", "screen"), testing::Each("icon_ads"));

    player.server().remoteConfig["static_ads"]["show"] = false;
    player.restart();
    player.toLobby();
    player.untilLoaded();
    player.wait(3s);
    EXPECT_EQ(next(), "");
}

TEST(GiftIcon, shows_nothing_when_the_tasks_over_it_are_closed_with_two_taps) {
    Customer player({.prepare = [](auto& server) {
        server.remoteConfig["static_ads"] = json(R"({"show": true, "time": 100, "data": {"o": [35]}})");
    }});
    player.tap("DAILY\nCHALLENGE");
    player.until("DAILY TASK");
    player.wait(300ms);
    // Looked up while the window is still open, because the second tap must hit the same point
    // after the first has closed it.
    const Point cross = player.where(art::dailyQuest["closeup"]).middle();
    player.tap(cross), player.wait(150ms), player.tap(cross);
    player.wait(1s);
    EXPECT_EQ(player.offer(), "");
    // The icon was there all the time and works when it is meant, so the empty answer above is due
    // to the second tap being ignored.
    EXPECT_EQ(tapGift(player), "ids35");
}
