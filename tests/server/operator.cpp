// What whoever runs the server can change and look up while people play.
#include "base/files.h"
#include "base/log.h"
#include "server/key_file.h"
#include "tests/server/gambler.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using testing::HasSubstr;

// Drives the server as its operator would and reads the log to see what he is told. Journal
// listens to the log from its construction to its destruction; after a step a test calls
// sinceLast() and matches the whole list, so a missing or surplus line fails as well as a wrong
// one. Settings are changed through a key file or directly in server->keyFile, and the tests then
// look at how the game and its replies follow.
struct Journal { // what the operator reads
    // The listener holds this, so a Journal must stay where it was built, and nested ones have to
    // end in reverse order to put the right listener back.
    Journal() : before(setLogListener([this](std::string_view line) { lines.emplace_back(line); })) {}
    ~Journal() { setLogListener(before); }
    std::vector<std::string> sinceLast() { return std::exchange(lines, {}); }
    // Declared before the old listener, so that it exists when the constructor's setLogListener()
    // lets the first line in.
    std::vector<std::string> lines;
    LogListener before;
};
} // namespace

TEST(Operator, steers_the_games_with_a_file_whose_mistakes_change_nothing) {
    LoneServer server;
    Journal journal;
    const auto file = server.folder.path / "key_file.json";
    server::OperatorsKeyFile keyFile(file);
    const auto write = [&](const std::string& words) {
        writeFile(file, words);
        // The second look finds the same file, so a single line in the journal shows that it is
        // reported once.
        for (int look = 0; look < 2; ++look) keyFile.look(*server.game);
        return journal.sinceLast();
    };
    keyFile.look(*server.game);
    EXPECT_THAT(journal.sinceLast(), ElementsAre());

    EXPECT_THAT(write(R"({"eventName": "", "interAds": {"gp": 30}})"), ElementsAre(HasSubstr("holds as")));
    // The file lays its values over the standard ones: the other entries of interAds stay,
    // although it names just gp.
    Record wanted = server::standardKeyFile();
    wanted["eventName"] = "";
    wanted["interAds"]["gp"] = 30;
    EXPECT_EQ(server->keyFile, wanted);
    for (const auto& [words, mistake] : std::initializer_list<std::pair<const char*, const char*>>{
             {"{\n\"test\": true,\n}", "line 3 is no JSON"},
             {"[]", "one JSON object"},
             {R"({"evntName": "winter"})", "there is no \"evntName\""},
             {R"({"interAds": {"games": 2}})", "there is no \"games\""},
             {R"({"test": "true"})", "\"test\" has to be true or false"},
             {R"({"build": "1178"})", "\"build\" has to be a whole number"},
             {R"({"gameEnd": 0})", "\"gameEnd\" has to be a whole number from 1 on"},
             {R"({"dq": [[1, 2, 3]]})", "\"dq\" has to be a list of 11"},
             {R"({"dq": [[1,1,1],[1,2],[1,2,3],[2,3,5],[5,10,15],[1,2,3],[2,5,10],[4,6,10],[3,5,8],[1,2,3],[25,50,75]]})",
              "\"dq, row 2\" has to be a list of 3"},
             {R"({"eventName": null})", "\"eventName\" has to be a text"},
             {R"({"eventId": "../e1"})", "no pictures"},
             {R"({"eventId": "e9"})", "no pictures"}}) {
        EXPECT_THAT(write(words), ElementsAre(HasSubstr(mistake))) << words;
        EXPECT_EQ(server->keyFile, wanted) << words;
    }
    // No look falls between removing and creating, as one at a missing file would bring the
    // standard settings back.
    removeFile(file);
    std::filesystem::create_directory(file); // which nobody can read
    for (int look = 0; look < 2; ++look) keyFile.look(*server.game);
    EXPECT_THAT(journal.sinceLast(), ElementsAre(HasSubstr("Missing permission to read " + file.string())));
    clearMissingThings();
    EXPECT_EQ(server->keyFile, wanted);
    removeFile(file);
    keyFile.look(*server.game);
    EXPECT_EQ(server->keyFile, server::standardKeyFile());
}

TEST(Operator, can_tell_what_became_of_a_purchase_and_of_a_sign_in) {
    LoneServer server;
    Journal journal;
    Gambler anna(server, "phone");
    const auto line = [&](const std::string& verdict) { return ElementsAre(HasSubstr(anna.uid + " " + verdict)); };
    // The same order is sent twice; the second time it is recognised and must be logged as paid
    // already.
    for (const char* verdict : {"paid", "paid already, to "}) {
        anna.redeem("tokens1", "o1");
        EXPECT_THAT(journal.sinceLast(), line(std::string("bought tokens1, order o1: ") + verdict));
    }
    anna.redeem("tokens99", "o2");
    EXPECT_THAT(journal.sinceLast(), line("bought tokens99, order o2: refused, since there is no such product"));
    anna.askInCodes("auth", {{"loginType", "f"}, {"access_token", "secret"}});
    EXPECT_THAT(journal.sinceLast(), line("by \"f\": refused, since its proof is none"));

    server.settings.testMode.reset();
    server.start();
    Gambler ben(server, "tablet");
    EXPECT_EQ(ben.redeem("tokens7", "o3"), (Record{{"success", false}, {"notAccepted", true}}));
    EXPECT_TRUE(
        flag(ben.ask("auth", MessageCompressor::encode({{"loginType", "f"}, {"access_token", "test:anna"}})), "notAccepted"));
    EXPECT_THAT(journal.sinceLast(),
                ElementsAre(HasSubstr(ben.uid + " bought tokens7, order o3: refused, since test mode is off"),
                            HasSubstr(ben.uid + " by \"f\": refused, since test mode is off")));
    // The purchase is Ben's but comes over the stranger's connection, so the line has to name
    // both.
    Gambler stranger(server, "laptop");
    stranger.redeem("tokens7", "o4", ben.uid);
    const auto told = ben.uid + " bought tokens7, order o4: refused, since test mode is off (sent by " + stranger.uid;
    EXPECT_THAT(journal.sinceLast(), ElementsAre(HasSubstr(told)));
}

TEST(Operator, can_shut_out_old_games) {
    LoneServer server;
    server->keyFile["build"] = 1178;
    // The refused build comes first, so the one player counted after the second pass is the one
    // let in.
    for (const int build : {1177, 1178}) {
        BareClient game(server);
        const Record reply = game.ask("entry", MessageCompressor::encode({{"deviceId", "phone"}, {"buildId", build}}));
        EXPECT_EQ(flag(reply, "outdated"), build < 1178);
        EXPECT_EQ(server->players().size(), build < 1178 ? 0u : 1u);
    }
}

TEST(Operator, brings_an_event_back_with_something_to_win_for_who_has_won_before) {
    LoneServer server;
    Gambler anna(server, "phone");
    const auto join = [&] { return anna.ask("setEventName", {{"eventName", server->keyFile["eventName"]}}); };
    const auto firstRank = [&] { // with the last two potions of its colour
        // The pair 44 uses up the two potions in the fourth place; the nine in the fifth stay and
        // are still there in the next season.
        anna.account().extended()["event_req"] = {0, 0, 0, 2, 9};
        anna.account().extended()["event_xp"] = 24;
        return anna.ask("combineEvents", {{"cArr", {{"cominationString", "44"}}}})["levelUpReward"];
    };
    join();
    const Record first = firstRank();
    EXPECT_EQ(first["avatar"], "e1_a1");
    EXPECT_TRUE(flag(join(), "isSame")) << "the same season";
    auto& extended = anna.account().extended();
    std::swap(extended["reward_unlock"]["a"], extended["event_reward"]["a"]); // she has bought it

    server->keyFile["eventName"] = "";
    EXPECT_TRUE(flag(anna.ask("getEventInfo"), "over"));
    server.utc += 330 * 86'400.;
    server->keyFile["eventName"] = server::standardKeyFile()["eventName"];
    anna.enter("phone", text(anna.entry, "hash"));
    EXPECT_EQ(join(), (Record{{"isSame", false}, {"newXp", 0}, {"potionsArr", {0, 0, 0, 0, 9}}}));
    EXPECT_EQ(anna.account().extended()["event_xp"], 0);
    const int cash = anna.account().cash();
    const Record second = firstRank();
    for (const char* look : {"avatar", "frame", "daub"}) EXPECT_FALSE(second.contains(look)) << look;
    // Without the three looks the same rank pays four times its first cash.
    EXPECT_EQ(second["cash"], 4 * asWhole(first["cash"]));
    EXPECT_EQ(anna.account().cash(), cash + asWhole(second["cash"]));
}
