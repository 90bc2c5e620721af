// Where potions and pieces come from, and where the events' prizes go.
#include "tests/events/event_player.h"
#include "tests/profile/dresser.h"
#include "tests/round/seat.h"
#include "tests/store/shopper.h"

#include <gtest/gtest.h>

namespace {
// Follows potions and pieces from a round and the store into the account, and a rank's prizes on
// into the profile. A Seat plays, a Shopper buys and a Dresser wears, each against the test
// server, whose account is then compared with what the open game shows. The event is ended by
// erasing "eventName" from the server's key file.
int potionsOf(Player& player) { return sumOf(player.account().extended()["event_req"]); }

// The number of the first card that the puzzle piece lies on.
int underThePiece(Seat& player) {
    const Frame piece = art::game["puzzle"];
    // A std::function, because the search calls itself for groups within groups.
    const std::function<bool(Group&, Point)> liesAt = [&](Group& group, Point at) {
        for (size_t i = 0; i < group.count(); ++i) {
            if (const auto inner = group.child(i).as<Group>(); inner && liesAt(*inner, at)) return true;
            const auto image = group.child(i).as<Image>();
            // Compares texture and area, since pictures on one sheet share the texture.
            if (!image || image->frame.texture != piece.texture || image->frame.area != piece.area) continue;
            const Point off = image->bounds().middle() - at;
            if (std::hypot(off.x, off.y) < 40) return true;
        }
        return false;
    };
    for (int letter = 0; letter < 5; ++letter)
        for (const int number : player.column(letter))
            if (liesAt(stage(), player.cell(number)->bounds().middle())) return number;
    throw Lost("no piece on the card");
}
} // namespace

TEST(Events, a_played_round_brings_a_piece_and_potions_while_the_event_lasts) {
    Seat player;
    ::player().setAutoPowerUp(false);
    const auto daub = [&](int number) {
        // The number has to be called before it may be daubed, and the wait makes sure that the
        // mark is there before the next step reads the seat.
        player.call({number});
        player.daub(number);
        player.until([&] { return player.marked(number); });
    };
    const auto fourthInTurn = [&](int number) { // after the item
        // Puts the seat just before its fourth chest, so the next chest daubed decides the case
        // and is the last in the list.
        player.seat().chests = {"item"};
        player.seat().chestTurn = 3;
        daub(number);
        return player.seat().chests.back();
    };
    const Record keyFile = player.server().keyFile;
    player.server().keyFile.erase("eventName");
    // The first chest on the card serves this case and the last one the case below, so that
    // neither is daubed twice.
    EXPECT_FALSE(fourthInTurn(*player.card().chests.begin()).starts_with("potion_"));
    player.server().keyFile = keyFile;
    EXPECT_TRUE(fourthInTurn(*player.card().chests.rbegin()).starts_with("potion_"));
    daub(underThePiece(player));

    // Hurries the server through the rest of the round; the usual pace returns before the results
    // are awaited.
    player.server().pace = 40;
    while (player.round()) player.engine->step(250ms);
    player.server().pace = 1;
    // The condition itself steps the engine by a further 100ms at each look, which brings the
    // results on sooner.
    player.until([&] { return player.engine->step(100ms), player.sees("Puzzle piece found!"); }, 120s);
    // Picture, pieces, experience and pictures waiting: one piece of the first picture.
    EXPECT_EQ(::player().getPuzzleStringCal(), "1,1,0,0");
    // The chest daubed without the event gave no potion, so just the second one counts.
    EXPECT_EQ(potionsOf(player), 1);
    EXPECT_GT(::player().getPotionsCounter(), 0);
}

TEST(Events, no_piece_lies_on_the_cards_when_all_pictures_are_complete) {
    // The last picture with one piece missing, then complete and waiting for its claim.
    for (const char* standing : {"40,19,39,0", "40,20,39,1"}) {
        Seat player({.prepare = [&](auto&) { ::player().setPuzzleStringCal(standing); }});
        player.call({player.column(0)[0]});
        EXPECT_EQ(player.sees(art::game["puzzle"]), standing == std::string("40,19,39,0"));
    }
}

TEST(Events, packs_bring_the_potions_of_their_badges_once) {
    Shopper player;
    // An empty result means that no potions were shown, while 0 would mean that noughts were
    // shown.
    const auto buy = [&](const char* tab, size_t pack) -> std::optional<int> { // what "Purchase Complete" says of potions
        player.open(tab);
        player.tapPrice(pack);
        player.until("Purchase Complete");
        const auto words = player.texts();
        std::optional<int> shown;
        if (player.sees(art::cityUnlock["potions"]))
            for (auto count = words.end() - 6; count != words.end() - 1; ++count)
                shown = shown.value_or(0) + std::stoi(count->substr(1));
        player.confirm();
        player.wait(2500ms);
        player.close();
        return shown;
    };
    EXPECT_EQ(buy("token", 0), 1);
    EXPECT_EQ(buy("cash", 3), 4);
    EXPECT_EQ(buy("power", 1), 2);
    EXPECT_EQ(potionsOf(player), 7);
    const Point icon = player.where(translated("VUZIVE DEDOVUV_1")).middle();
    // Looked for by its place near the icon, since other texts may read the same.
    EXPECT_TRUE(std::ranges::any_of(player.all("1"), [&](const Ref<Text>& badge) {
        const Point off = badge->bounds().middle() - icon;
        return std::hypot(off.x, off.y) < 200;
    }));
    for (size_t kind = 0; kind < rules::potions.size(); ++kind)
        EXPECT_EQ(field(::player().getPotionsData(), rules::potions[kind].count), player.account().extended()["event_req"][kind]);

    // The inner receipt is a record written out as text inside the outer one.
    const Record receipt{{"receipt", {{"receipt", writeRecord({{"productId", "tokens6"}, {"orderId", "twice"}})}}}};
    std::vector<Record> replies;
    // The same order goes out twice without waiting for the first reply. The second has to get the
    // same reply and add no potions, which the last total confirms.
    for (int time = 0; time < 2; ++time)
        connection().request("connector.entryHandler.verifyPurchase", receipt,
                             [&](const Record& reply) { replies.push_back(reply); });
    player.until([&] { return replies.size() == 2; });
    EXPECT_EQ(sumOf(field(replies[0], "tmpPotionsArr")), 3);
    EXPECT_EQ(replies[1], replies[0]);

    // While the free item waits, the tab shows no badge; once it is taken, the badge appears.
    for (const auto& [kind, tab] : {std::pair{"cash", "cash"}, {"powerup", "power"}}) { // what is free brings none
        player.leaveFree(kind);
        player.open(tab);
        EXPECT_FALSE(player.sees(art::shop["pumkinpack1"])) << kind;
        player.tap(player.all("Free").back()->bounds().middle());
        player.until([&] { return player.sees(art::shop["pumkinpack1"]); });
        player.close();
    }

    player.server().keyFile.erase("eventName");
    EXPECT_EQ(buy("token", 1), 2) << "as the open game still shows";
    player.server().endDay();
    player.server().endDay();
    EXPECT_EQ(buy("token", 1), std::nullopt) << "rather than noughts";
    // 7 from the first three packs, 3 from the receipt counted once and 2 from the pack bought
    // while the open game still showed them. The free items and the last pack add nothing.
    EXPECT_EQ(potionsOf(player), 12);
}

TEST(Events, the_items_of_a_rank_wait_in_the_profile) {
    // Cash for three items at 500, two potions for one mix, and 24 points, one short of the first
    // rank at 25.
    Dresser player([](server::Account& account) {
        account.addCash(2000);
        account.extended().update({{"event_req", {2, 0, 0, 0, 0}}, {"event_xp", 24}});
    });
    player.engine->preferences->set("eventTutorial", true);
    player.wait(4s);
    player.tap(translated("VUZIVE DEDOVUV_1"));
    // A mix of two of the same kind, which lifts the player to the first rank.
    for (int potion = 0; potion < 2; ++potion) player.wait(200ms), player.tap(EventPlayer::onShelf(0));
    player.tap("COMBINE");
    player.until([&] { return player.sees(EventPlayer::skipButton()); }, 15s);
    player.tap(EventPlayer::skipButton());
    player.wait(1s);
    player.tap("BACK");
    player.wait(2500ms);

    // The rank's item is the last card in its list. The first tap buys it and the second puts it
    // on.
    const auto buyAndWearTheLast = [&] {
        const size_t last = player.cards().size() - 1;
        EXPECT_EQ(player.cards().at(last), "500");
        player.tapCard(last), player.tapCard(last);
    };
    // One rank brings a frame, a dauber and an avatar.
    EXPECT_EQ(::player().getNewLooks(), 3);
    player.open("frames");
    player.forward(6);
    buyAndWearTheLast();
    player.turnTo("daubstyles");
    player.forward(3);
    buyAndWearTheLast();
    player.turnTo("stats");
    player.openPicker();
    player.forward(4, Dresser::avatarRow);
    buyAndWearTheLast();
    player.close();
    // The account lists the three bought items by kind: avatar, frame and dauber.
    EXPECT_EQ(player.account().extended()["event_reward"], (Record{{"a", {"e1_a1"}}, {"f", {"e1_f1"}}, {"d", {"e1_d1"}}}));
    EXPECT_EQ(player.account().profile()["avatar"], 300);
    player.close();
    EXPECT_TRUE(player.agreesWithServer());
}
