// Accounts change hands and names.
#include "rules/products.h"
#include "server/rivals.h"
#include "server/tournament.h"
#include "server/worth.h"
#include "tests/server/gambler.h"

#include <gmock/gmock.h>

// Lets players sign in on a server of their own and checks which account they end up with and what
// it holds. Joining an existing account goes in steps: signIn() names the person, "auth" says with
// "replace" whose progress stays, and the next entry uses the hash from that answer. Guests
// prepares Anna's account, and its goodsOf() turns an account into numbers, so that the PaidGoods
// tests can compare counts from before and after. The remaining tests cover what hangs on an
// account, such as its id, name and photo.
TEST(SignIns, of_another_person_on_the_device_lead_to_an_account_of_his_own) {
    LoneServer server;
    Gambler anna(server, "phone");
    const auto hers = anna.signIn("g", "anna")["uid"];
    EXPECT_NE(anna.signIn("g", "ben")["uid"], hers);
    EXPECT_EQ(anna.signIn("g", "anna")["uid"], hers);
}

namespace {
// Anna has an account, and has bought things as the guest of other devices.
struct Guests : LoneServer {
    Guests() {
        settings.packs = "build/packs"; // with the wheels' prizes
        // LoneServer already runs by now, so it is started again for the new setting, which has to
        // be in place before.
        start();
        Gambler phone(*this, "phone");
        phone.signIn("g", "anna");
        anna = phone.uid;
    }
    // The guest's game signs in, and starts again: the entry that follows.
    Record signIn(Gambler& guest) {
        guest.signIn("g", "anna");
        // With replace false Anna's own progress stays. The answer alone moves no goods: they go
        // along when somebody enters with its hash, as the next line does.
        const Record answer = guest.askInCodes("auth", {{"replace", false}});
        return Gambler(*this, "", text(answer, "hash")).entry;
    }
    // All that a purchase can add to an account, as numbers.
    std::map<std::string, double> goodsOf(const std::string& uid) {
        auto& account = *game->accounts.find(uid);
        // Time that has run out counts as 0, so an ended membership looks like none. The exact
        // comparisons in the tests need a clock that stands still between two counts.
        const auto left = [&](const Record& ends) { return std::max(0., asNumber(ends) - game->now().ms()); };
        std::map<std::string, double> goods{{"tokens", account.tokens()},
                                            {"cash", account.cash()},
                                            {"membership", left(field(account.own(), "vipUntil"))},
                                            {"free alerts", whole(account.own(), "freeAlerts")},
                                            {"sets", field(account.tournament(), "gameMode").size()},
                                            {"a game of eight", whole(account.data["specials"], "card")},
                                            {"eight cards", flag(account.data["specials"], "newCard")}};
        for (int kind = 1; kind <= rules::powerUpCount; ++kind) goods[fmt::format("kind {}", kind)] = account.powerUps(kind);
        for (const auto boost : rules::boosts) goods[std::string(boost)] = left(account.extra()[std::string(boost)]);
        // While event_req is empty there is no entry "potions" at all; [] then reads 0, where at()
        // would throw.
        for (const auto& potion : account.extended()["event_req"]) goods["potions"] += asWhole(potion);
        return goods;
    }
    std::string anna;
};

std::vector<std::string> everythingSold() {
    std::vector<std::string> products{"vip_premium", "unlock_8_cards", "card8_2", "daily_tournament", "premium_spin"};
    for (const auto& product : rules::products) products.emplace_back(product.id);
    for (const auto& list : rules::combos)
        for (const auto& combo : list) products.emplace_back(combo.product);
    return products;
}
} // namespace

TEST(PaidGoods, of_a_guest_go_along_when_he_signs_in_whatever_he_has_bought) {
    Guests server;
    Gambler guest(server, "tablet");
    // Asked before the first count, so that nothing it sets up can pass for a purchase.
    guest.ask("setEventName", {{"eventName", server->keyFile["eventName"]}});
    auto before = server.goodsOf(guest.uid), hers = server.goodsOf(server.anna);
    for (const auto& product : everythingSold()) EXPECT_TRUE(flag(guest.redeem(product, "order of " + product), "success"));
    const auto bought = server.goodsOf(guest.uid);
    // Each amount has to grow, or the later comparison of gains could be met by 0 on both sides.
    // The [] also adds names that before lacked, which counts when the whole maps are compared.
    for (const auto& [name, amount] : bought) EXPECT_GT(amount, before[name]) << name;
    const Record entry = server.signIn(guest);
    EXPECT_EQ(server.goodsOf(guest.uid), before) << "he keeps nothing of it";
    const auto now = server.goodsOf(server.anna);
    for (const auto& [name, amount] : now) EXPECT_EQ(amount - hers[name], bought.at(name) - before[name]) << name;
    // She had 50 tokens from the start, so the rest is what came along.
    EXPECT_EQ(entry["extraDetails"]["cameAlong"]["credits"], now.at("tokens") - 50);

    Gambler again(server, "tablet"); // she is signed out there, and signs in once more
    EXPECT_EQ(again.uid, guest.uid);
    // With nothing left to bring, the entry has no cameAlong at all. The count below shows that
    // the purchases weren't added twice.
    EXPECT_FALSE(server.signIn(again)["extraDetails"].contains("cameAlong"));
    EXPECT_EQ(server.goodsOf(server.anna), now);
}

TEST(PaidGoods, that_were_spent_stay_where_they_were_and_so_does_what_was_won) {
    Guests server;
    Gambler guest(server, "tablet");
    const auto his = server->accounts.find(guest.uid);
    his->own()["created"] = 0; // power-ups cost something
    // Adding the difference sets the balance to exactly 2. With ten bought tokens he has 12; four
    // cards take 4, his own 2 first, and leave 8 that were paid for.
    his->addTokens(2 - his->tokens());
    for (const char* product : {"tokens1", "cash5", "k_misc_6"}) guest.redeem(product, product);
    guest.buy(4), guest.start();
    for (int cell = 0; cell < 3; ++cell) guest.daub(cell);
    EXPECT_TRUE(guest.usePowerUp(rules::tripleDaubs));
    guest.daub(3);
    guest.finish();                    // two of the ten tokens are gone with his own
    his->addTokens(8 - his->tokens()); // all of them paid for
    // First down to 400 of the 1000 that cash5 brought, then up by 300 he didn't pay for. Later
    // winnings don't make up for spent purchases: 400 go along, 300 stay.
    his->addCash(-his->cash() + 400), his->addCash(300);
    his->addPowerUps(rules::tripleDaubs, -2), his->addPowerUps(rules::tripleDaubs, 1);
    // Counted before the next cards are bought. The 8 tokens expected to go, and the 0 left with
    // him, come out only if the waiting cards are paid back.
    const auto held = server.goodsOf(guest.uid);
    guest.buy(4); // which wait for their round as he signs in

    auto before = server.goodsOf(server.anna);
    server.signIn(guest);
    auto after = server.goodsOf(server.anna);
    for (const auto& [name, paid] : {std::pair{"tokens", 8}, {"cash", 400}, {"kind 10", 4}}) {
        EXPECT_EQ(after[name] - before[name], paid) << name;
        EXPECT_EQ(server.goodsOf(guest.uid)[name], held.at(name) - paid) << name;
    }
}

TEST(PaidGoods, stay_with_a_guest_whose_game_never_heard_that_he_is_signed_in) {
    Guests server;
    Gambler guest(server, "tablet");
    guest.redeem("tokens7", "o1");
    guest.signIn("g", "anna");
    guest.askInCodes("auth", {{"replace", false}}); // the answer is lost
    // He comes back with the hash of his first entry and so is still the guest, with 50 tokens
    // from the start, 750 from tokens7 and soon 10 from tokens1.
    Gambler again(server, "tablet", text(guest.entry, "hash"));
    again.redeem("tokens1", "o2", guest.uid);
    EXPECT_EQ(again.account().tokens(), 810);
    Gambler phone(server, "phone");
    server.signIn(phone);
    EXPECT_EQ(server->accounts.find(server.anna)->tokens(), 50);
}

TEST(PaidGoods, of_the_tournament_are_sets_that_were_bought_and_go_on_the_same_day) {
    // Of seven rounds the first five stay with the guest, and 600 and 700 go along. The same two
    // rounds alone belong to the free set and stay.
    const Record bought{10, 20, 30, 40, 50, 600, 700}, free{600, 700}, nothing = Record::array();
    const std::tuple<Record, bool, Record> cases[]{{bought, false, {600, 700}}, {bought, true, nothing}, {free, false, nothing}};
    for (const auto& [rounds, overnight, along] : cases) {
        Guests server;
        Gambler guest(server, "tablet");
        guest.account().tournament().update({{"gameMode", {1, 2}}, {"coins", rounds}, {"userGamePlayed", rounds.size()}});
        guest.signIn("g", "anna");
        // The steps of Guests::signIn() are taken singly, so that the day can end between the
        // answer and the entry.
        const auto hash = text(guest.askInCodes("auth", {{"replace", false}}), "hash");
        if (overnight) server->endDay();
        EXPECT_EQ(Gambler(server, "", hash).account().tournament()["coins"], along);
        // The score must agree with the rounds: 1300 in the first case, 0 in the others. Before ::
        // only namespaces and types are looked up, so the variable server doesn't hide the
        // namespace.
        EXPECT_EQ(server::tournamentScore(server->accounts, server.anna, server->now().day()), sumOf(along));
    }
}

TEST(PaidGoods, of_the_progress_that_ends_go_on_with_the_other_and_a_second_game_of_eight_with_its_price) {
    Guests server;
    Gambler guest(server, "tablet"), phone(server, "phone");
    server.signIn(phone);
    // Both accounts buy the same four things; the last argument says for whom. The buyer is part
    // of the order id, so that two orders of one product differ.
    for (const auto& buyer : {guest.uid, server.anna})
        for (const char* product : {"vip_premium", "card8_1", "cash5", "tokens1"}) guest.redeem(product, product + buyer, buyer);
    guest.signIn("g", "anna");
    const auto hash = text(guest.askInCodes("auth", {{"replace", true}}), "hash");
    // Counted before anybody enters with the new hash: with replace true the goods are joined as
    // soon as "auth" is answered.
    auto goods = server.goodsOf(server.anna);
    // Two memberships of 30 days add up; the longer one doesn't just win.
    EXPECT_EQ(goods["membership"], 60 * 86'400'000.);
    EXPECT_EQ(goods["a game of eight"], 1);
    EXPECT_EQ(goods["cash"], 1000 + 2 * 1000);
    // One start of 50, not two, 10 from each tokens1, and 8 for the second game of eight, which
    // can't be held beside the first: 78.
    EXPECT_EQ(goods["tokens"], 50 + 2 * 10 + 8);
    EXPECT_EQ(Gambler(server, "", hash).entry["extraDetails"]["cameAlong"]["cash"], 1000);
}

TEST(Replacing, moves_the_progress_and_leaves_none_behind) {
    LoneServer server;
    Gambler old(server, "tablet");
    old.signIn("g", "anna");
    Gambler rich(server, "phone");
    rich.signIn("f", "anna");
    rich.redeem("tokens7", "o1");
    rich.account().own()["vipUntil"] = server->now().ms() + 60'000;
    rich.signIn("g", "anna");
    const auto moved = rich.askInCodes("auth", {{"replace", true}});
    // The account that was signed in to keeps its uid and takes in the other's progress, whose 50
    // and 750 tokens make the 800 below.
    EXPECT_EQ(moved["uid"], old.uid);
    EXPECT_EQ(moved["profileData"]["credits"], 800);
    EXPECT_TRUE(old.account().isVip(server->now()));
    rich.redeem("tokens1", "o2", rich.uid); // opened before
    EXPECT_EQ(old.account().tokens(), 810);
    EXPECT_EQ(Gambler(server, "watch").signIn("f", "anna")["profileData"]["credits"], 50);

    // The hash from before leads there for a device that missed the answer, and no longer.
    const auto before = text(rich.entry, "hash");
    EXPECT_EQ(Gambler(server, "phone", before).uid, old.uid);
    // This entry with the new hash is what ends the old one, so these three checks must keep their
    // order.
    EXPECT_EQ(Gambler(server, "phone", text(moved, "hash")).uid, old.uid);
    EXPECT_NE(Gambler(server, "phone", before).uid, old.uid);
}

TEST(Replacing, keeps_the_longer_membership_and_one_place_on_each_board) {
    LoneServer server;
    Gambler old(server, "tablet"), rich(server, "phone");
    old.signIn("g", "anna");
    old.account().own()["vipUntil"] = server->now().ms() + 60'000;
    // old posts 3 and rich 5. After the move one line with 5 must be left, under old's uid.
    for (auto* player : {&old, &rich}) server->accounts.post("week 1", {player->uid, player == &rich ? 5 : 3});
    rich.signIn("g", "anna");
    EXPECT_EQ(rich.askInCodes("auth", {{"replace", true}})["uid"], old.uid);
    EXPECT_TRUE(old.account().isVip(server->now()));
    ASSERT_EQ(server->accounts.scores("week 1").size(), 1u);
    EXPECT_EQ(server->accounts.scores("week 1")[0].points, 5);
    EXPECT_EQ(server->accounts.scores("week 1")[0].uid, old.uid);
}

TEST(Players, have_ids_that_read_like_names_and_no_flag_yet) {
    LoneServer server;
    const auto entry = Gambler(server, "phone").entry;
    EXPECT_EQ(entry["profileData"]["cflag"], 0);
    std::set<std::string> uids{text(entry, "uid")};
    for (const auto& rival : server::rivals()) uids.insert(rival.uid);
    // A set drops repeats, so the size fits only if no two uids are equal, the new player's
    // included.
    EXPECT_EQ(uids.size(), server::rivals().size() + 1);
    // The whole uid must match: one or two parts of three to six letters, each with a capital,
    // then one or two digits, as in MoonRiver12.
    for (const auto& uid : uids) EXPECT_THAT(uid, testing::MatchesRegex("([A-Z][a-z]{2,5}){1,2}[0-9]{1,2}"));
}

TEST(Names, of_guests_and_of_simulated_players_are_taken_in_any_case) {
    LoneServer server;
    Gambler anna(server, "phone"), ben(server, "tablet");
    anna.signIn("f", "anna");
    const auto& rival = server::rivals()[1];
    int (*const cases[])(int){std::tolower, std::toupper};
    for (const auto& name : {ben.uid, rival.uid, rival.name})
        for (const auto change : cases) {
            auto wanted = name;
            // Taken as unsigned char, since these functions don't accept negative characters.
            std::ranges::transform(wanted, wanted.begin(), [&](unsigned char letter) { return change(letter); });
            EXPECT_EQ(anna.askInCodes("updateUsername", {{"username", wanted}})["errMsg"], "This name is taken.") << wanted;
        }
    // Her own uid is in use too, but by herself, so she may have it.
    EXPECT_EQ(anna.askInCodes("updateUsername", {{"username", anna.uid}})["username"], anna.uid);
}

TEST(Names, that_were_given_back_are_free_again) {
    LoneServer server;
    Gambler anna(server, "phone"), ben(server, "tablet");
    anna.signIn("g", "anna"), ben.signIn("g", "ben");
    // Taking Anna2 gives Anna1 back. Ben's small letters would be refused as well if Anna1 were
    // still held.
    for (const char* name : {"Anna1", "Anna2"}) anna.askInCodes("updateUsername", {{"username", name}});
    EXPECT_EQ(ben.askInCodes("updateUsername", {{"username", "anna1"}})["username"], "anna1");
}

TEST(Photos, tell_friends_apart_and_follow_the_storage_to_its_new_address) {
    LoneServer server;
    Gambler anna(server, "phone"), ben(server, "tablet");
    std::set<std::string> photos;
    for (auto* player : {&anna, &ben})
        photos.insert(text(player->signIn("f", player == &anna ? "Anna" : "Ben")["profileData"], "profile_pic"));
    EXPECT_EQ(photos.size(), 2);
    const int port = server->storagePort();
    // A restart may get the same port again, and then the check below would prove nothing.
    do server.start();
    while (server->storagePort() == port);
    const auto photo = text(Gambler(server, "phone", text(anna.entry, "hash")).entry["profileData"], "profile_pic");
    EXPECT_THAT(photo, testing::StartsWith(fmt::format("http://127.0.0.1:{}/avatars/bot", server->storagePort())));
}
