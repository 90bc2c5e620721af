// Buying and choosing avatars, flags, frames and styles of daubs.
#include "base/files.h"
#include "base/log.h"
#include "game/kit/avatar_migration.h"
#include "game/kit/name_resolver.h"
#include "game/round/card_table.h"
#include "tests/profile/dresser.h"
#include "tests/quests/tasks.h"
#include "tests/support/analytics.h"

#include <gtest/gtest.h>

#include <fstream>

namespace {
using Cards = std::vector<std::string>;

// Adds the difference, so the account holds exactly 2000 whatever it started with: from 300 it
// gets 1700. At 500 apiece that pays for four of the things put on offer here.
void offer(server::Account& account) {
    account.addCash(2000 - account.cash());
    account.extended()["reward_unlock"] = {{"a", {2, "p_a2"}}, {"f", {2, "e1_f2"}}, {"d", {8, "e1_d1", "e2_d1"}}};
}

// Both parts count: pictures can share a texture, and then only the area tells them apart.
bool sameArt(const Frame& a, const Frame& b) { return a.texture == b.texture && a.area == b.area; }
} // namespace

TEST(Looks, of_all_events_can_be_reached) {
    Dresser player([](server::Account& account) {
        // Replaces the list of frames won at events with ten names, e1_f1 to e1_f5 and p_f1 to
        // p_f5. The last of them is alone on the last page, which is why a single card is expected
        // there.
        auto& frames = account.extended()["event_reward"]["f"] = Record::array();
        for (const char* event : {"e1", "p"})
            for (int number = 1; number <= 5; ++number) frames.push_back(fmt::format("{}_f{}", event, number));
    });
    player.open("frames");
    player.forward(7);
    EXPECT_EQ(player.cards(), Cards{"Select"}) << "the tenth";
}

// One long session in two halves. The first buys a frame, a style and an avatar, which takes 2000
// down to 500, and checks the requests and the logged events. The second signs in, changes the
// device and comes back, to separate what belongs to the account from what each device keeps for
// itself.
TEST(Looks, are_bought_chosen_and_found_again) {
    Dresser player(offer);
    player.open("frames");
    EXPECT_EQ(player.cards()[0], "chosen");
    EXPECT_EQ(player.cards()[2], "Locked");
    // The first tap on a card with a price buys it and the second one chooses it, so "Select"
    // stands in between.
    player.tapCard(1);
    EXPECT_EQ(player.cards()[1], "Select") << "bought isn't chosen";
    player.tapCard(1);
    EXPECT_EQ(player.cards()[0], "Select");

    player.turnTo("daubstyles");
    EXPECT_EQ(player.cards(), (Cards{"chosen", "500", "500", "Locked", "500", "500", "500", "500", "Locked", "500"}));
    player.tapCard(4);
    player.tapCard(4);
    player.tap(art::profile["colour5"]);
    // The logged cash is the balance before this purchase: the frame had brought 2000 down to
    // 1500, and the style then takes another 500.
    EXPECT_EQ(logged("daub_bought").at(0)["cash"], "1500");

    player.turnTo("stats");
    player.openPicker();
    player.tapCard(1);
    player.tapCard(1);
    player.forward(14, Dresser::flagRows);
    EXPECT_FALSE(player.sees(art::avatarNFlag["flag182"]));
    player.tap(art::avatarNFlag["flag195"]);
    // The avatar chosen above hasn't been sent yet. The picker gathers avatar and flag and sends
    // both in one request when it closes, so the count goes from 1 to 2 and not to 3.
    EXPECT_EQ(player.asked("updateADFF"), 1) << "only the frame so far";
    player.close();
    EXPECT_EQ(player.asked("updateADFF"), 2);
    for (const char* worn : {"avatar2", "frame2"})
        EXPECT_EQ(player.count(art::avatarNFlag[worn]), 2) << "top bar and window: " << worn;
    EXPECT_TRUE(player.sees(art::avatarNFlag["flag195"]));
    player.close();
    EXPECT_EQ(player.account().cash(), 500);
    EXPECT_TRUE(player.agreesWithServer());
    // Each row holds an event, one of its parameters and the value in its latest record. The tab
    // events tell what was worn when the tab opened, so Frames_tab has frame 1 although frame 2
    // was chosen right after it.
    for (const auto& [event, parameter, last] : {std::tuple{"Frames_tab", "currentFrame", "1"},
                                                 {"frame_selected", "frameId", "2"},
                                                 {"Dauber_tab", "currentDauberColor", "9"},
                                                 {"Dauber_selected", "dauberID", "5"},
                                                 {"dauber_color_selected", "colorID", "5"},
                                                 {"avatar_n_flag_tab", "currentAvatar", "1"},
                                                 {"avatar_clicked", "avatarID", "2"},
                                                 {"flag_clicked", "flagID", "195"},
                                                 {"avatar_flag_tab_closed", "currentFlag", "195"}}) {
        const auto events = logged(event);
        // An event that was never logged gives an empty text here, which fails the comparison
        // instead of reading the last element of an empty list.
        EXPECT_EQ(events.empty() ? "" : text(events.back(), parameter), last) << event;
    }

    const auto signIn = [&] {
        player.restart();
        player.until("Continue as guest");
        local<LocalSignIn>(player.engine->phone->signIn).answer = LocalSignIn::first;
        player.tap("LOGIN WITH FACEBOOK");
    };
    signIn();
    player.until("OKAY");
    player.wait(300ms);
    player.type("Anna_1");
    player.tap("OKAY");
    player.enter();
    EXPECT_TRUE(player.sees(art::avatarNFlag["avatar2"]));
    EXPECT_TRUE(sameArt(chosenDauber().picture, art::daubs["daub5"]));
    // The colours on the page count from 1 and the codes from 0, so colour5 is the code at index
    // 4.
    EXPECT_EQ(chosenDauber().color, ::player().getDaubColorCodes()[4]);

    player.account().profile()["level"] = 2; // further than the new device's guest: nobody asks which progress to keep
    player.account().own()["loginBonus"] = "paid";
    player.takeDevice("second");
    player.enter();
    player.account().profile()["daubers"] = {1, 4}; // of the guest there
    player.restart();
    player.enter();
    // On this device a guest now chooses style 4 and colour 7. Both have to differ from what is
    // expected after signing in, or the checks below couldn't tell a choice carried over from a
    // fresh one.
    player.open("daubstyles");
    player.tapCard(3);
    player.tap(art::profile["colour7"]);
    player.close();
    EXPECT_TRUE(sameArt(chosenDauber().picture, art::daubs["daub4"]));
    // This leads back to the first account. Avatar 2, frame 2 and flag 195 come from the server;
    // style and colour show neither the guest's 4 and 7 nor the 5 and 5 of the first device, but
    // style 1 and the ninth colour, with which a device starts.
    signIn();
    player.enter();
    EXPECT_TRUE(sameArt(chosenDauber().picture, art::daubs["daub1"])) << "the guest's style isn't this account's";
    EXPECT_EQ(chosenDauber().color, ::player().getDaubColorCodes()[8]);
    for (const char* worn : {"avatar2", "frame2"}) EXPECT_TRUE(player.sees(art::avatarNFlag[worn])) << worn;
    EXPECT_EQ(::player().getCurrentFlag(), 195);
    player.open("daubstyles");
    EXPECT_EQ(player.cards()[4], "Select") << "owned here too, but each device has its own choice";
}

TEST(Looks, a_purchase_that_fails_costs_nothing_and_locks_nothing) {
    // One less than the price of 500, the closest balance that must still be turned down.
    Dresser player([](server::Account& account) { account.addCash(499 - account.cash()); });
    player.open("daubstyles");
    player.tapCard(1);
    EXPECT_TRUE(player.sees("You don’t have enough cash"));
    EXPECT_EQ(player.cards()[1], "500");
    player.wait(2s);

    // This brings only the server's account to 500. The game's own balance is set separately
    // before the tap, so that a lack of cash can't be the reason for the message that follows.
    player.account().addCash(1);
    player.server().mishap("unlockRewardGenrator", {.kind = server::Mishap::refuse, .refusal = {{"success", false}}});
    ::player().setCash(500);
    player.tapCard(1);
    EXPECT_TRUE(player.sees("Something went wrong")) << "with enough cash";
    player.wait(2s);
    // The 12 s are chosen to fall between the two waits: after 10 s the game has reported the
    // interruption and the style still has its price, and the 3 s after "Continue" take the time
    // past the answer.
    player.server().mishap("unlockRewardGenrator", {.kind = server::Mishap::delay, .seconds = 12});
    player.tapCard(1);
    player.turnTo("frames");
    EXPECT_TRUE(player.sees("Change Colour")) << "the window waits";
    player.wait(10s);
    EXPECT_EQ(player.cards()[1], "500");
    EXPECT_TRUE(player.sees("Connection Interrupted"));
    player.tap("Continue");
    player.wait(3s);
    EXPECT_EQ(player.cards()[1], "Select") << "the late answer counts";
    EXPECT_TRUE(player.agreesWithServer());

    // Without a connection neither the tap on a style nor the closing of the picker may change
    // anything, and no updateADFF is counted.
    connection().disconnect();
    player.tapCard(2);
    player.turnTo("stats");
    player.openPicker();
    player.tap(art::avatarNFlag["flag3"]);
    player.close();
    EXPECT_FALSE(player.sees(art::avatarNFlag["flag3"])) << "what wasn't saved isn't worn";
    EXPECT_EQ(player.asked("unlockRewardGenrator"), 3);
    EXPECT_EQ(player.asked("updateADFF"), 0);
}

// The frame is unlocked in the game's state alone and not in the server's account, so the server
// has a real reason to refuse it. The game shows the choice at once, without waiting, and has to
// go back to frame 1 when the refusal arrives a second later.
TEST(Looks, a_frame_that_the_server_refuses_is_taken_off_again) {
    Dresser player;
    ::player().setUnlockedFrame(2);
    player.open("frames");
    player.server().mishap("updateADFF", {.kind = server::Mishap::delay, .seconds = 1});
    player.tapCard(1);
    EXPECT_EQ(player.cards()[1], "chosen");
    player.wait(1500ms);
    EXPECT_EQ(player.cards()[0], "chosen");
}

TEST(Looks, a_late_answer_brings_no_older_choice_back) {
    Dresser player([](server::Account& account) { account.profile()["frames"] = {1, 2, 3}; });
    const auto delay = [&] { player.server().mishap("updateADFF", {.kind = server::Mishap::delay, .seconds = 3}); };
    player.open();
    delay();
    // The answer about flag3 is still under way when flag5 is chosen. The flag is checked both
    // before and after that late answer is due, since it would bring 3 back if it were simply
    // applied.
    for (const char* flag : {"flag3", "flag5"}) {
        player.openPicker();
        player.tap(art::avatarNFlag[flag]);
        player.close();
    }
    player.wait(1s);
    EXPECT_EQ(::player().getCurrentFlag(), 5);
    player.wait(3s);
    EXPECT_EQ(::player().getCurrentFlag(), 5);

    player.turnTo("frames");
    delay();
    // A card's place is not its frame's id: card 1 is frame 2, but card 3 is frame 3, as the
    // stored current_frame shows below.
    for (const size_t frame : {1, 3}) player.tapCard(frame);
    player.wait(4s);
    EXPECT_EQ(player.cards()[3], "chosen");
    EXPECT_EQ(player.account().profile()["cflag"], 5);
    EXPECT_EQ(player.account().profile()["current_frame"], 3);
}

TEST(Looks, are_the_servers_in_the_end_whatever_was_lost) {
    Dresser player([](server::Account& account) { account.profile()["frames"] = {1, 2}; });
    player.open();
    player.server().mishap("updateADFF", {server::Mishap::drop});
    player.openPicker();
    player.tap(art::avatarNFlag["flag3"]);
    player.close();
    player.close();
    // Nothing is tapped during these 20 s, so the game itself has to get over the lost exchange
    // and still end up with flag 3.
    player.wait(20s);
    EXPECT_EQ(::player().getCurrentFlag(), 3);

    // A refusal comes in two forms, as isError or as a code, and both must count as one. The
    // account does own frame 2, so only the mishap stands in the way; each pass ends with frame 1
    // and so leaves the same start for the next.
    for (const Record& refusal : {Record{{"isError", true}}, Record{{"code", 500}}}) {
        player.server().mishap("updateADFF", {server::Mishap::refuse, refusal});
        player.open("frames");
        player.tapCard(1);
        player.close();
        player.wait(20s);
        EXPECT_EQ(::player().getCurrentFrame(), 1) << refusal;
    }
}

TEST(Looks, an_events_style_stays_chosen_when_its_place_moves) {
    Dresser player(offer);
    player.open("daubstyles");
    player.forward(3);
    player.tapCard(2);
    player.tapCard(2);
    EXPECT_EQ(player.cards(), (Cards{"Locked", "500", "chosen"})) << "also without a picture: the storage has none of this one";
    // Leaving the tab and returning lays the cards out anew. The bought style then stands before
    // the one still for sale, so it moves from third to second place on its page.
    player.turnTo("stats");
    player.turnTo("daubstyles");
    player.forward(3);
    EXPECT_EQ(player.cards(), (Cards{"Locked", "chosen", "500"}));
    // The stored number fits the new place: three pages of ten cards and the second card after
    // them make 32. The name stored beside it doesn't depend on any place.
    EXPECT_EQ(player.engine->preferences->get("currentDaub"), 32);
    EXPECT_EQ(player.engine->preferences->get("currentDaubImage"), "e2_d1");
}

TEST(Looks, an_events_avatar_is_worn_by_its_id_and_its_broken_picture_is_fetched_again) {
    Dresser player(offer);
    const auto file = player.engine->files->temporary / "p_a2";
    // The file lies where the game keeps the fetched picture but can't be read as one. Its mere
    // existence must not pass for a finished download, which loadPicture on the same file proves
    // at the end.
    std::ofstream(file) << "no picture";
    player.open();
    player.openPicker();
    player.forward(4, Dresser::avatarRow);
    EXPECT_EQ(player.cards(), (Cards{"Locked", "Locked", "Locked", "500"}));
    player.tapCard(3);
    player.tapCard(3);
    player.close();
    // The server and the game both hold the id 306 for p_a2, not the place of its card.
    EXPECT_EQ(player.account().profile()["avatar"], 306);
    EXPECT_EQ(::player().getCurrentAvatar(), 306);
    EXPECT_TRUE(loadPicture(file));
    clearMissingThings(); // the broken one
}

TEST(Looks, changing_the_style_does_the_daily_task) {
    Dresser player([](server::Account& account) { account.profile()["daubers"] = {1, 4}; });
    toTasks(player);
    giveTasks({{DailyQuest::changeDaub, 1}, {DailyQuest::round, 3}, {DailyQuest::bingo, 5}});
    player.open("daubstyles");
    // A new colour alone must leave the task undone; only the other style, chosen below, completes
    // it.
    player.tap(art::profile["colour2"]);
    EXPECT_FALSE(::player().getDailyProgress().at(0).done());
    player.tapCard(3);
    EXPECT_TRUE(::player().getDailyProgress().at(0).done());
    EXPECT_EQ(player.account().own()["questRewards"].size(), 1);
}

TEST(Looks, the_server_sells_what_is_for_sale_and_lets_wear_what_is_owned) {
    Dresser player(offer);
    const auto ask = [&](const std::string& route, const Record& body) {
        // Requests go straight to the server here, past the window and the checks it makes itself.
        // The wait ends only when the answer is there, so the callback doesn't write to this local
        // after the function has returned.
        std::optional<Record> answer;
        connection().request("connector.entryHandler." + route, body, [&](const Record& reply) { answer = reply; });
        player.until([&] { return answer.has_value(); });
        return *answer;
    };
    struct Order {
        const char* kind;
        Record item;
        bool sold;
        int cash;
    };
    // The orders build on each other, and cash is the balance after each one. Five are refused and
    // leave 2000, among them p_a2, which is on offer as an avatar but not as a frame. Two sales
    // then make 1500 and 1000. Ordering avatar 2 again succeeds but costs nothing.
    for (const auto& [kind, item, sold, cash] : std::vector<Order>{{"dauber", 4, false, 2000},
                                                                   {"dauber", 58, false, 2000},
                                                                   {"avatar", 3, false, 2000},
                                                                   {"frame", "p_a2", false, 2000},
                                                                   {"flag", 2, false, 2000},
                                                                   {"frame", "e1_f2", true, 1500},
                                                                   {"avatar", 2, true, 1000},
                                                                   {"avatar", 2, true, 1000}}) {
        const Record reply = ask("unlockRewardGenrator", {{"purchaseName", kind}, {"purchaseId", item}, {"purchaseValue", 1}});
        EXPECT_EQ(reply["success"], sold) << kind << item;
        EXPECT_EQ(player.account().cash(), cash) << kind << item;
    }
    // Avatar 2 has left the offer with its sale, while the avatar that nobody bought stays.
    EXPECT_EQ(player.account().extended()["reward_unlock"]["a"], Record::array({"p_a2"}));

    // What was bought under one number is worn under another: avatar 2 as 32 and the frame e1_f2
    // as 301.
    const Record worn{{"avatar", 32}, {"cflag", 17}, {"current_frame", 301}};
    EXPECT_EQ(ask("updateADFF", {{"avatarId", 32}, {"flagId", 17}, {"frameId", 301}})["profile"], worn);
    // Nothing in this request or the next may be worn, so both answers repeat what was accepted
    // before.
    EXPECT_EQ(ask("updateADFF", {{"avatarId", 33}, {"flagId", 196}, {"frameId", 2}})["profile"], worn);
    EXPECT_EQ(ask("updateADFF", {{"avatarId", 306}, {"flagId", 0}, {"frameId", 300}})["profile"], worn);
}

TEST(Looks, old_avatars_are_renumbered_once_and_what_is_not_owned_is_taken_off) {
    Dresser player([](server::Account& account) { account.profile().update({{"avatar", 7}, {"current_frame", 200}}); });
    auto& state = ::player();
    EXPECT_EQ(state.getCurrentAvatar(), 1);
    EXPECT_EQ(state.getCurrentFrame(), 1);

    auto& migration = AvatarMigration::getInstance();
    const auto arrives = [&](int avatar, const Record& owned) {
        // The owned avatars may arrive as a list or as text that holds one; the first call below
        // uses the text.
        state.setProfileData({{"avatar", avatar}, {"unlocked_avatar", owned}});
        NameResolver::setCurrentAvatar();
        return state.getCurrentAvatar();
    };
    player.engine->preferences->set("old_avatars", nullptr);
    // With the preference cleared, old numbers move up by 30: 2 becomes 32 and 31 becomes 61. Of
    // the four owned, 1 and 40 don't enter the list of the renumbered.
    EXPECT_EQ(arrives(2, "[1, 2, 31, 40]"), 32);
    EXPECT_EQ(migration.getAvatars(), (std::vector{32, 61}));
    // From here on the renumbering has been done, so 5 stays 5 and doesn't become 35.
    EXPECT_EQ(arrives(5, {1, 5}), 5);
    EXPECT_EQ(arrives(45, {1}), 45) << "chosen on another device";
    // 304 is an event's avatar, e1_a5. Unlike 45 it isn't accepted on trust: without the event's
    // reward it falls back to 1, and with it the same call keeps it.
    EXPECT_EQ(arrives(304, {1}), 1);
    state.setEventReward({{"a", {"e1_a5"}}});
    EXPECT_EQ(arrives(304, {1}), 304);
    EXPECT_EQ(migration.getAvatars(), (std::vector{32, 61, 45}));

    player.account().profile().update({{"avatar", 5}, {"unlocked_avatar", {1, 5}}});
    player.engine->preferences->set("old_avatars", nullptr);
    player.restart();
    player.enter();
    // Clearing the preference let the renumbering run again at the next start: 5 + 30 = 35. It
    // reaches the server's account too, not just the game's state.
    EXPECT_EQ(player.account().profile()["avatar"], 35) << "the server is told";

    ::player().enterAccount("somebody else", {});
    EXPECT_TRUE(AvatarMigration::getInstance().isMigrated());
    EXPECT_TRUE(AvatarMigration::getInstance().getAvatars().empty());
}

TEST(Looks, a_purchase_whose_answer_is_lost_is_paid_once_and_arrives) {
    for (const auto kind : {server::Mishap::drop, server::Mishap::cut}) {
        Dresser player(offer);
        player.open("frames");
        player.server().mishap("unlockRewardGenrator", {kind});
        // The second tap comes before any answer to the first and must not send a second order,
        // which the count of 1 below confirms.
        player.tap(player.footOf(1));
        player.tap(player.footOf(1));
        player.wait(20s);
        EXPECT_EQ(player.asked("unlockRewardGenrator"), 1) << kind;
        player.tap("Continue"); // after "Connection Interrupted"
        if (player.sees("Custom Frames")) player.close();
        EXPECT_TRUE(player.agreesWithServer()) << kind;
        player.open("frames");
        // Depending on the kind of mishap the order may or may not have gone through. If the price
        // is still shown, the frame is bought now; either way 2000 must have become 1500, so it
        // was paid for once.
        if (player.cards()[1] == "500") player.tapCard(1);
        EXPECT_EQ(player.cards()[1], "Select") << kind;
        EXPECT_EQ(player.account().cash(), 1500) << kind;
    }
}
