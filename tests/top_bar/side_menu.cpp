/*
 * Plays the side menu: which rows it offers, what its switches store and log, and how it makes way
 * for the windows it opens. MenuPlayer replaces the profile and the tournament by tasks under the
 * test's control; windowCloses decides when the profile ends, so the time during and after it can
 * be checked apart. A test opens the menu, taps a row and reads the rows, the preferences, the log
 * or the counts. The last test does without all this and goes through the real game, from the
 * lobby to the cards and back.
 */
#include "engine/phone/local.h"
#include "game/kit/veil.h"
#include "game/shell/translations.h"
#include "tests/support/analytics.h"
#include "tests/top_bar/top_bar.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {
struct MenuPlayer : TopBarPlayer {
    explicit MenuPlayer(Record profile = {}) : TopBarPlayer(std::move(profile)) {
        // callClear is only counted, so a test that wants a fresh bar after a change of language
        // creates it itself.
        bar().createTopArea({.group = view, .callClear = [this] { ++reloads; }});
        config.ui.profile = [this](Ref<Group> host) -> Task {
            ++profiles;
            // Measured as soon as it is made, which tells a veil that starts dark from one that
            // fades in.
            const auto veil = darken(*host, 0.5f);
            darkness = veil->alpha;
            veil->remove();
            co_await windowCloses;
        };
        // Never ends, as nobody else holds the Later that it waits for.
        config.ui.dailyTournament = [](Ref<Group>) -> Task { co_await Later<>(); };
    }
    void open() {
        tap("MENU");
        wait(500ms);
    }
    // What the rows say, each after its height in parts of the screen's.
    std::string rows() {
        // The list sets the order, not the screen, but the heights betray a row out of place: a
        // middle at y = 324 gives 0.3. Rows that don't show are left out.
        std::string all;
        for (const auto* row :
             {"Return to cities", "Daily Tournament", "Profile", "Sound", "Music", "Voice", "Support", "Change Language"})
            if (sees(row)) all += fmt::format("{:.1f} {}, ", where(row).middle().y / 1080, row);
        return all;
    }
    int reloads = 0, profiles = 0;
    float darkness = 0; // in which the profile opens
    Later<> windowCloses;
};
} // namespace

TEST(SideMenu, offers_what_there_is_to_do) {
    MenuPlayer player({{"level", 2}});
    player.open();
    EXPECT_EQ(player.rows(),
              "0.3 Daily Tournament, 0.4 Profile, 0.5 Sound, 0.6 Music, 0.7 Voice, 0.8 Support, 0.9 Change Language, ");
    player.tap(art::slidemenu["closemenuup"]);
    player.wait(500ms);
    EXPECT_EQ(player.rows(), "");
    player.state().setCurrentLevel(1);
    player.open();
    // Without the tournament the rows below it move up by a tenth.
    EXPECT_EQ(player.rows(), "0.3 Profile, 0.4 Sound, 0.5 Music, 0.6 Voice, 0.7 Support, 0.8 Change Language, ");
    player.tap(Point{1500, 600}); // beside it
    player.wait(500ms);
    EXPECT_EQ(player.rows(), "");

    player.state().setInGame(true);
    player.bar().setVisible(false);
    int returned = 0;
    player.bar().setReturnListener([&] { ++returned; });
    // An empty listener doesn't take away the one before it, which the tap below still reaches.
    player.bar().setReturnListener({});
    player.open();
    // In a game the way back comes first, and the change of language isn't offered.
    EXPECT_EQ(player.rows(), "0.2 Return to cities, 0.3 Profile, 0.4 Sound, 0.5 Music, 0.6 Voice, 0.7 Support, ");
    Later<> adOver;
    // The return waits for the ad: the menu closes first, and the listener is called only by
    // adOver.set(), before that call is over.
    config.ui.ad = [&] { return adOver; };
    player.tap("Return to cities");
    player.wait(500ms);
    EXPECT_TRUE(player.sees("MENU"));
    EXPECT_EQ(returned, 0);
    adOver.set();
    EXPECT_EQ(returned, 1);
    player.open();
    player.bar().closeSlide();
    EXPECT_EQ(player.rows(), "");
    EXPECT_TRUE(player.sees("MENU"));
}

TEST(SideMenu, switches_sounds_off_and_on) {
    MenuPlayer player;
    auto& preferences = *player.engine->preferences;
    // All on, so that the first tap on each switches it off whatever the defaults are.
    for (const auto* sound : {"sound", "music", "voice"}) preferences.set(sound, true);
    player.open();
    takeLogged();
    // The lever stands at x = 585, at the height of its row's name. A tap on it logs the switch
    // alone; a tap on the name logs an entry for the name as well.
    const auto lever = [&](const char* row) { return Point{585, player.where(row).middle().y}; };

    player.tap("Sound");
    EXPECT_EQ(preferences.get("sound"), false);
    EXPECT_THAT(takeLogged(), ElementsAre("button_SoundOff", "button_sound"));
    player.tap(lever("Voice"));
    EXPECT_EQ(preferences.get("voice"), false);
    EXPECT_THAT(takeLogged(), ElementsAre("button_VoiceOf"));
    player.tap("Music");
    player.tap("Music");
    EXPECT_EQ(preferences.get("music"), true);
    EXPECT_THAT(takeLogged(), ElementsAre("button_music", "button_MusicOff", "button_music", "button_MusicON"));

    // The menu is opened anew and must go by the preferences: sound has been off since the first
    // tap, so one more turns it on.
    player.bar().closeSlide();
    player.open();
    player.tap(lever("Sound"));
    EXPECT_EQ(preferences.get("sound"), true);
}

TEST(SideMenu, gives_way_to_the_windows_that_it_opens) {
    MenuPlayer player;
    player.open();
    player.tap("Profile");
    EXPECT_EQ(player.profiles, 1);
    EXPECT_FLOAT_EQ(player.darkness, 0.5f) << "the lobby doesn't flash";
    EXPECT_EQ(player.rows(), "");
    EXPECT_FALSE(player.sees("MENU"));
    // Changed while the profile is open; the bar that comes back must show it.
    player.state().setCash(5);
    player.windowCloses.set();
    player.wait(33ms);
    EXPECT_TRUE(player.sees("MENU"));
    EXPECT_EQ(player.bar().counter(Balance::cash).shown(), 5);

    player.open();
    player.tap("Daily Tournament");
    // The tournament's task is still waiting here, so the menu button can't depend on its end.
    EXPECT_TRUE(player.sees("MENU")) << "only the profile hides it";

    player.open();
    player.tap("Support");
    const auto& mails = local<LocalSharing>(player.engine->phone->sharing).mails;
    ASSERT_EQ(mails.size(), 1);
    EXPECT_EQ(mails[0].subject, "Pellory Support");
    EXPECT_THAT(mails[0].body, testing::HasSubstr("Player ID : "));
}

TEST(SideMenu, its_picture_tells_of_press_and_release_and_the_bars_of_the_release) {
    MenuPlayer player;
    player.open();
    takeLogged();
    player.tap(art::slidemenu["profilepic2"]);
    EXPECT_THAT(takeLogged(), ElementsAre("sideMenu_Avatar_image_pressed", "sideMenu_Avatar_image_pressed"));
    player.tap(art::mainmenu["profilepic1"]);
    EXPECT_THAT(takeLogged(), ElementsAre("Profile_pic_btn_Main_menu"));
    // Nothing has set windowCloses, so the first profile is still waiting when the second is
    // opened.
    EXPECT_EQ(player.profiles, 2);
}

TEST(SideMenu, speaks_another_language_after_the_choice) {
    MenuPlayer player;
    const auto choose = [&](const char* language, const auto& button) {
        player.open();
        player.tap("Change Language");
        player.wait(300ms);
        player.tap(language);
        player.tap(button);
        EXPECT_FALSE(player.sees(language));
    };
    // Neither the language already in use nor a window closed without Select may reload the game;
    // only the third choice does.
    choose("English", "Select");
    choose("Deutsch", art::city["Close_up"]);
    EXPECT_EQ(player.reloads, 0);
    choose("Deutsch", "Select");
    EXPECT_EQ(player.reloads, 1);
    EXPECT_EQ(player.engine->preferences->get("curLang"), "de");
    player.bar().createTopArea({.group = player.view});
    EXPECT_TRUE(player.sees("MENÜ"));
}

TEST(SideMenu, its_windows_go_with_the_lobby) {
    MenuPlayer player;
    player.open();
    player.tap("Change Language");
    player.until("Deutsch");
    // The language window is still open and must go with the bar, until no text is left.
    player.bar().clear();
    EXPECT_THAT(player.texts(), testing::IsEmpty());
}

TEST(SideMenu, leads_back_from_the_cards_and_into_another_language) {
    Player player;
    player.toLobby();
    player.tap("PLAY");
    player.until("Round will start after");
    player.tap("MENU");
    player.wait(500ms);
    player.tap("Return to cities");
    // The cards must be gone first, so that the PLAY awaited next is the lobby's.
    player.until([&] { return !player.sees("Round will start after"); });
    player.until("PLAY");
    player.wait(1s);
    player.tap("MENU");
    player.wait(500ms);
    player.tap("Change Language");
    player.wait(500ms);
    player.tap("Deutsch");
    player.tap("Select");
    // The choice leads back to the sign-in, now in German, and only from there to the lobby.
    player.until("Als Gast weiterspielen");
    player.tap("Als Gast weiterspielen");
    player.until("MENÜ");
}
