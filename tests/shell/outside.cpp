// What reaches the game from around it: its name, the phone's messages, and services that fail.
#include "engine/files.h"
#include "engine/phone/local.h"
#include "game/shell/translations.h"
#include "game/start.h"
#include "tests/support/player.h"

#include <gmock/gmock.h>

TEST(Outside, one_setting_names_the_game_in_every_text) {
    Player player({.language = "de", .start = false});
    player.settings.name = "Lotto";
    player.start();
    EXPECT_EQ(translated("ARE YOU ENJOYING {GAME}?"), "GEFÄLLT DIR LOTTO?");
    EXPECT_EQ(withGameName("{game} Support"), "Lotto Support");
    for (const auto& file : listFolder("data/texts"))
        EXPECT_THAT(*readFile("data/texts/" + file), Not(testing::ContainsRegex("Pellory|PELLORY"))) << file;
}

TEST(Outside, no_text_addresses_the_player_formally) {
    constexpr auto formally = "[\t (](Вы|вы|вас|вам|Vous|vous|Votre|votre|vos|usted|Ihnen)[\t .,!?]|[\t (](Ваш|ваш)|йте";
    for (const auto& file : listFolder("data/texts")) {
        const auto table = *readFile("data/texts/" + file);
        for (const auto& row : splitString(table, "\n")) EXPECT_THAT(row, Not(testing::ContainsRegex(formally)));
    }
}

TEST(Outside, a_link_in_the_inbox_invites_a_player_on_an_iphone) {
    Player player({.platform = "ios"});
    player.toLobby();
    const auto host = player.account().uid();
    const auto inbox = player.home().parent_path() / "friend/inbox";
    std::filesystem::create_directories(inbox);
    writeFile(inbox / "link", "https://pellory.example/invite?by=" + host + "\n");
    player.takeDevice("friend");
    player.until([&] { return whole(player.server().player(host)->extra(), "invite_given") > 0; });
    EXPECT_TRUE(listFolder(inbox).empty());
}

TEST(Outside, notifications_in_the_inbox_are_delivered_once) {
    Player player;
    std::vector<std::string> heard;
    const auto hear = [&](const Record& message) { heard.push_back(text(message, "type")); };
    config.registerNotification({.remote = hear, .local = hear});
    config.onInAppMessage = [&](const std::string& type, const std::string&) { heard.push_back(type); };
    for (const char* name : {"push", "local", "inapp"}) writeFile(player.home() / "inbox" / name, Record{{"type", name}}.dump());
    player.wait(1100ms);
    EXPECT_THAT(heard, testing::ElementsAre("push", "local", "inapp"));
}

TEST(Outside, a_lost_connection_is_reported_with_the_player) {
    Player player;
    player.toLobby();
    const auto uid = player.account().uid();
    player.server().disconnectEverybody();
    player.wait(200ms);
    const auto& events = local<LocalAnalytics>(player.engine->phone->analytics).events;
    const auto lost = std::find_if(events.begin(), events.end(), [](auto& event) { return event.name == "msg_disconnect"; });
    ASSERT_NE(lost, events.end());
    EXPECT_EQ(text(lost->parameters, "uid"), uid);
}

TEST(Outside, a_service_that_cannot_be_made_ends_the_start_with_its_name) {
    struct BrokenStore : LocalStore {
        void init(Listener) override { throw std::runtime_error("no billing"); }
    };
    QuietEngine engine({.packs = "build/packs"});
    engine.phone->store = std::make_unique<BrokenStore>();
    EXPECT_THAT([] { startGame(); }, testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("inAppShoppingManager")));
    endGame();
}
