// What comes from outside: records with fields of any kind, and the settings file.
#include "base/record.h"
#include "base/settings.h"
#include <gtest/gtest.h>

#include <cmath>
#include <gmock/gmock.h>

TEST(Records, numbers_are_written_in_their_shortest_form_and_bad_letters_replaced) {
    EXPECT_EQ(writeRecord({{"a", 3.0}, {"b", {-0.5, 1e300, 2}}}), R"({"a":3,"b":[-0.5,1e+300,2]})");
    // \xC3 begins a letter of two bytes whose second is missing. The three bytes expected in its
    // place are U+FFFD, the usual replacement sign.
    EXPECT_EQ(writeRecord("half a letter \xC3"), "\"half a letter \xEF\xBF\xBD\"");
    // JSON has no way to write NaN, so null stands for it.
    EXPECT_EQ(writeRecord(std::nan("")), "null");
}

TEST(Records, what_is_no_json_gives_nothing) {
    for (std::string broken : {"", "{", "{\"a\":1}}", "hello", "[1,]", "\xFF\xFE", "{\"a\":NaN}"})
        EXPECT_FALSE(readRecord(broken)) << broken;
    // The brackets match, so this is proper JSON. It is refused for its depth alone, where a
    // reader that calls itself for each level could run out of stack.
    EXPECT_FALSE(readRecord(std::string(200'000, '[') + std::string(200'000, ']'))) << "deeper than the stack";
    EXPECT_EQ(readRecord(" [0, {\"a\": null}] "), Record({0, {{"a", nullptr}}}));
}

TEST(Records, fields_of_another_kind_count_as_absent) {
    // One value and what each of the four readers makes of it. The defaults passed below are 7, 7,
    // true and "none", so a row with just these means that the value counted as absent.
    struct Case {
        Record value;
        double number;
        int whole;
        bool flag;
        const char* text;
    };
    // A text counts as a number only as a whole: " -3.5 " does, "12a" does not. Whole numbers are
    // cut towards zero, so 12.75 gives 12 and -3.5 gives -3, and 1e20, too large for an int, stops
    // at farthest.
    const Case cases[] = {
        {nullptr, 7, 7, true, "none"},
        {true, 7, 7, true, "none"},
        {false, 7, 7, false, "none"},
        {0, 0, 0, false, "0"},
        {12.75, 12.75, 12, true, "12.75"},
        {"12", 12, 12, true, "12"},
        {" -3.5 ", -3.5, -3, true, " -3.5 "},
        {"12a", 7, 7, true, "12a"},
        {"", 7, 7, true, ""},
        {"false", 7, 7, false, "false"},
        {"nan", 7, 7, true, "nan"},
        {1e20, 1e20, farthest, true, "1e+20"},
        {Record::array({1}), 7, 7, true, "none"},
        {Record::object(), 7, 7, true, "none"},
    };
    for (const auto& [value, asNumber, asWhole, asFlag, asText] : cases) {
        const Record record{{"field", value}};
        EXPECT_EQ(number(record, "field", 7), asNumber) << value;
        EXPECT_EQ(whole(record, "field", 7), asWhole) << value;
        EXPECT_EQ(flag(record, "field", true), asFlag) << value;
        EXPECT_EQ(text(record, "field", "none"), asText) << value;
    }
    // Where the record itself is no object, the default has to come back and nothing may be
    // thrown.
    EXPECT_EQ(whole("not even a record", "field", 7), 7);
}

TEST(SettingsFile, missing_keys_have_defaults_and_unknown_ones_are_kept) {
    const auto settings = Settings::parse(R"({"port": 9, "storage": "http://files/", "home": "here", "inviter": "u7"})");
    EXPECT_EQ(settings.port, 9);
    EXPECT_EQ(settings.host, "127.0.0.1");
    EXPECT_EQ(settings.storage, "http://files") << "paths are added with their own stroke";
    EXPECT_EQ(settings.home, "here");
    // Holds only the key that no setting claims; the known ones must not turn up here a second
    // time.
    EXPECT_EQ(settings.other, Record({{"inviter", "u7"}}));
    EXPECT_FALSE(Settings::parse("{}").home.empty());
    // The "~" stands for the user's home folder, so HOME has to be set where this test runs.
    EXPECT_EQ(Settings::parse(R"({"home": "~/p2"})").home, std::filesystem::path(std::getenv("HOME")) / "p2");
}

TEST(SettingsFile, the_network_is_looked_for_where_the_game_server_is) {
    const auto probe = [](const char* json) {
        const auto settings = Settings::parse(json);
        return fmt::format("{}:{}", settings.probeHost, settings.probePort);
    };
    // Without probe fields the game's host is probed. A given port of 443 is probed as it is, and
    // probeHost and probePort win over both when they are there.
    EXPECT_EQ(probe(R"({"host": "play"})"), "play:7780");
    EXPECT_EQ(probe(R"({"host": "play", "port": 443, "secure": true})"), "play:443");
    EXPECT_EQ(probe(R"({"host": "play", "secure": true, "probeHost": "files", "probePort": 80})"), "files:80");
}

TEST(SettingsFile, a_broken_one_says_what_is_wrong) {
    const std::pair<const char*, const char*> cases[] = {
        {"{\n\"port\": 1,\n}", "line 3"},
        {"", "JSON"},
        {"[]", "object"},
        {R"({"port": "1"})", "\"port\" has to be a number"},
        {R"({"port": 70000})", "\"port\""},
        {R"({"port": 1.5})", "\"port\""},
        {R"({"host": ""})", "\"host\""},
        {R"({"secure": 1})", "true or false"},
        {R"({"storage": "file:///etc"})", "http"},
        {R"({"platform": "Linux"})", "\"Android\" or \"ios\""},
        {R"({"pace": 0})", "\"pace\""},
        {R"({"language": 7})", "pt_BR"},
    };
    for (auto [json, expected] : cases) {
        try {
            Settings::parse(json);
            // Reached only when parse accepts the text. The failure is noted and the loop goes on,
            // so the remaining cases are still tried.
            ADD_FAILURE() << "accepted: " << json;
        } catch (const BrokenSettings& error) {
            EXPECT_THAT(error.what(), testing::HasSubstr(expected)) << json;
            // The message has to stay on one line even when the broken text itself has several.
            EXPECT_EQ(std::string(error.what()).find('\n'), std::string::npos);
        }
    }
}
