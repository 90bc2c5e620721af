// What the setting "debug" gives developers, and keeps from players: the log, its panel, the gauge and the box for errors.
#include "base/log_channels.h"
#include "game/offers/yodo1.h"
#include "game/state/player.h"
#include "tests/support/player.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {
// The tests switch the debug setting on or off, walk to the lobby and then provoke log lines,
// errors and store answers to see which of them reach the log, the screen and the config. The
// fixture is itself the Player, built without starting, so that settings can still change before
// startAs starts it. startAs empties the log at the end, so a test reads just the lines that come
// after the lobby. The listener writes into the fixture's own string, so the destructor puts the
// former one back before that string is gone.
class Developer : public testing::Test, protected Player {
protected:
    Developer() : Player({.start = false}) {}
    ~Developer() override { setLogListener(before); }
    void startAs(bool developer) {
        settings.debug = developer;
        // Asked for in both cases, so that the test for players can show that it stays off without
        // debug.
        settings.other["PROTOCOL_DEBUG"] = true;
        start();
        toLobby();
        log.clear();
    }
    void stumble() {
        // Thrown from a timer, the error comes up while the engine runs and not in the test's own
        // call.
        engine->timers.after(0ms, [] { throw std::runtime_error("out of balls"); });
        wait(100ms);
    }
    std::string gauge() const {
        for (const auto& text : texts())
            if (text.starts_with(" FPS : ")) return text;
        return "";
    }
    std::string log;
    // Declared after log, so the string exists before a line can arrive.
    const LogListener before = setLogListener([this](std::string_view line) { log += std::string(line) + '\n'; });
};
} // namespace

TEST_F(Developer, players_see_none_of_it) {
    settings.other["device"]["simulator"] = true;
    startAs(false);
    EXPECT_FALSE(config.isSimulator());
    logger.log(Logger::ID007, "joined");
    logger.echo("always");
    EXPECT_EQ(log, " always\n");
    stumble();
    EXPECT_FALSE(sees("out of balls"));
    EXPECT_FALSE(sees("button"));
    EXPECT_EQ(gauge(), "");
    EXPECT_FALSE(config.PROTOCOL_DEBUG);
}

TEST_F(Developer, reads_one_channel_on_the_console_and_in_the_panel) {
    startAs(true);
    logger.log(2, "elsewhere");
    EXPECT_FALSE(logger.inspect(2, {{"city", 3}}));
    logger.print("a small error");
    logger.log(Logger::ID007, "joined", 3);
    EXPECT_EQ(log, " joined 3\n");

    // The panel is closed at first, but it must already hold what was logged meanwhile.
    EXPECT_FALSE(sees("joined 3"));
    tap("button");
    EXPECT_TRUE(sees("joined 3"));
    EXPECT_THAT(logger.inspect(Logger::ID007, {{"city", 3}}), testing::Optional(HasSubstr("\"city\": 3")));
    EXPECT_TRUE(sees("\"city\": 3"));
    tap("button");
    EXPECT_FALSE(sees("joined 3"));

    logger.alert(Logger::ID007, "late");
    logger.trace(Logger::ID007);
    logger.error(Logger::ID007, "wrong");
    for (const char* words : {"~ALERT~", " late", ":TRACE:", "Error : wrong"}) EXPECT_THAT(log, HasSubstr(words));
    server().disconnectEverybody();
    until([&] { return log.find("PROTOCOL DEBUG :") != std::string::npos; });
}

TEST_F(Developer, is_shown_errors_and_a_gauge) {
    startAs(true);
    stumble();
    EXPECT_TRUE(sees("out of balls"));
    logger.print("Error of the second kind");
    EXPECT_TRUE(sees("Error of the second kind"));
    tap("ok");
    EXPECT_FALSE(sees("out of balls") || sees("Error of the second kind"));

    engine->draw();
    engine->step(40ms);
    // One frame of 40 ms makes 1000 / 40 = 25 frames a second. The memory varies, so just its form
    // is checked.
    EXPECT_THAT(gauge(), testing::ContainsRegex("FPS : 25\n Memory : [1-9][0-9]*\\.[0-9]{2}\n"));
    // Kept for the second tap, because the hidden gauge can't be found by its text.
    const Point place = where(gauge()).middle();
    tap(place);
    EXPECT_EQ(gauge(), "");
    tap(place);
    EXPECT_NE(gauge(), "");
}

TEST_F(Developer, plays_in_the_simulator_without_store_and_ads) {
    settings.other["device"]["simulator"] = true;
    startAs(true);
    EXPECT_EQ(player().getShopDetails().size(), 42u); // the game's own prices, without the removal of ads
    std::optional<Video> video;
    ads().showRewardVideo().then([&](Video result) { video = result; });
    // Nothing is waited for, so the answer has to be there as soon as the video is asked for.
    EXPECT_EQ(video, Video::rewarded);
}
