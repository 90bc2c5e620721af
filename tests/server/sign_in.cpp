// Accounts change hands and names.
#include "server/rivals.h"
#include "tests/server/gambler.h"

#include <gmock/gmock.h>

TEST(SignIns, of_another_person_on_the_device_lead_to_an_account_of_his_own) {
    LoneServer server;
    Gambler anna(server, "phone");
    const auto hers = anna.signIn("g", "anna")["uid"];
    EXPECT_NE(anna.signIn("g", "ben")["uid"], hers);
    EXPECT_EQ(anna.signIn("g", "anna")["uid"], hers);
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
    EXPECT_EQ(moved["uid"], old.uid);
    EXPECT_EQ(moved["profileData"]["credits"], 800);
    EXPECT_TRUE(old.account().isVip(server->now()));
    rich.redeem("tokens1", "o2", rich.uid); // opened before
    EXPECT_EQ(old.account().tokens(), 810);
    EXPECT_EQ(Gambler(server, "watch").signIn("f", "anna")["profileData"]["credits"], 50);

    // The hash from before leads there for a device that missed the answer, and no longer.
    const auto before = text(rich.entry, "hash");
    EXPECT_EQ(Gambler(server, "phone", before).uid, old.uid);
    EXPECT_EQ(Gambler(server, "phone", text(moved, "hash")).uid, old.uid);
    EXPECT_NE(Gambler(server, "phone", before).uid, old.uid);
}

TEST(Replacing, keeps_the_longer_membership_and_one_place_on_each_board) {
    LoneServer server;
    Gambler old(server, "tablet"), rich(server, "phone");
    old.signIn("g", "anna");
    old.account().own()["vipUntil"] = server->now().ms() + 60'000;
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
    EXPECT_EQ(uids.size(), server::rivals().size() + 1);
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
            std::ranges::transform(wanted, wanted.begin(), [&](unsigned char letter) { return change(letter); });
            EXPECT_EQ(anna.askInCodes("updateUsername", {{"username", wanted}})["errMsg"], "This name is taken.") << wanted;
        }
    EXPECT_EQ(anna.askInCodes("updateUsername", {{"username", anna.uid}})["username"], anna.uid);
}

TEST(Names, that_were_given_back_are_free_again) {
    LoneServer server;
    Gambler anna(server, "phone"), ben(server, "tablet");
    anna.signIn("g", "anna"), ben.signIn("g", "ben");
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
    do server.start();
    while (server->storagePort() == port);
    const auto photo = text(Gambler(server, "phone", text(anna.entry, "hash")).entry["profileData"], "profile_pic");
    EXPECT_THAT(photo, testing::StartsWith(fmt::format("http://127.0.0.1:{}/avatars/bot", server->storagePort())));
}
