// The puzzles: leafing through them, and claiming their rewards.
#include "base/files.h"
#include "base/log.h"
#include "game/events/puzzle_picture.h"
#include "game/events/puzzle_scroll.h"
#include "game/shell/stack.h"
#include "tests/events/event_player.h"
#include "tests/support/analytics.h"

#include <gtest/gtest.h>
#include <set>

namespace {
// Those of the puzzles' pictures that are built.
std::vector<Ref<Image>> pictures(Group& group = stage()) {
    std::vector<Ref<Image>> found;
    for (size_t i = 0; i < group.count(); ++i) {
        // Inner groups are searched before the child itself is tested, however deep the nesting,
        // so pictures on a page inside the scroll are found from the stage down.
        if (const auto inner = group.child(i).as<Group>()) std::ranges::copy(pictures(*inner), std::back_inserter(found));
        // Width is the only mark used, so an image of another kind that is exactly as wide as a
        // puzzle picture would be counted too.
        if (const auto image = group.child(i).as<Image>(); image && image->width == PuzzlePicture::size.x) found.push_back(image);
    }
    return found;
}

// Each touch event gets a step of its own, so that press, move and lift reach the page in separate
// frames. A negative way drags the finger to the left and leads to the next page; 100 units are
// too short to turn one, 300 are enough.
void swipe(EventPlayer& player, float way) {
    player.engine->press({900, 500});
    player.engine->step();
    player.engine->moveFinger({900 + way, 500});
    player.engine->step();
    player.engine->lift();
    player.engine->step();
}

// What the page that shows makes of its reward.
std::string offer(EventPlayer& player) {
    // Call this only while the page shows one of the two labels: without "Claimed", the "Claim!"
    // text is taken as present and its parent as the button.
    if (player.onPage("Claimed")) return "claimed";
    return player.onPage("Claim!")->parent().as<Button>()->isEnabled() ? "claim" : "grey";
}

void expectTheServersWord(EventPlayer& player) {
    EXPECT_TRUE(player.agreesWithServer());
    // The server's account is the measure here, so call this once the client has nothing left to
    // send; otherwise the two may still differ for good reason.
    EXPECT_EQ(::player().getPuzzleStringCal(), text(player.account().extended(), "puzzle_info"));
    EXPECT_EQ(::player().getRewardUnlock(), player.account().extended()["reward_unlock"]);
}
} // namespace

TEST(Puzzles, pages_tell_what_was_found_and_what_waits) {
    struct Row {
        std::string state;
        Record unclaimed;
        // With "12,5,0,2" picture 12 is unfinished and two rewards are owed, so the pages open on
        // 10. With "12,20,0,1" picture 12 itself is complete and owes the reward, and 13 is the
        // next one.
        int opensOn; // a picture that owes its reward, else the next one
        int next;
        std::vector<std::string> backwards; // from there
    };
    EventPlayer player;
    // The loop leafs right to the next picture, then left once per expected word. In the last row
    // the list {7} outweighs the count: 9 is grey, 8 claimed and 7 still to claim. "3,0,0,5"
    // claims more debts than there are pictures before 3, and nothing is offered. After 40 there
    // is no further picture, so that row stays where it is.
    for (const Row& row : std::initializer_list<Row>{{"12,20,0,1", {}, 12, 13, {"grey", "claim", "claimed"}},
                                                     {"12,5,0,2", {}, 10, 12, {"grey", "claim", "claim", "claimed"}},
                                                     {"40,20,0,0", {}, 40, 40, {"claimed"}},
                                                     {"3,0,0,5", {}, 3, 3, {"grey", "grey"}},
                                                     {"8,20,0,1", {7}, 7, 9, {"grey", "claimed", "claim"}}}) {
        SCOPED_TRACE(row.state);
        ::player().setPuzzleStringCal(row.state);
        ::player().setPuzzleNotClaimed(row.unclaimed);
        player.openPuzzles();
        EXPECT_EQ(player.page(), row.opensOn);
        while (player.page() < row.next) player.leaf("right");
        // Only the row with 5 pieces shows this count; in the others the next picture has none
        // yet, or all 20 are found.
        EXPECT_EQ(static_cast<bool>(player.onPage("5/20")), row.state == "12,5,0,2");
        for (const auto& expected : row.backwards) {
            EXPECT_EQ(offer(player), expected) << player.page();
            player.leaf("left");
        }
        player.closePuzzles();
    }
}

TEST(Puzzles, lifted_covers_stay_lifted) {
    EventPlayer player;
    const auto show = [](int pieces) {
        ::player().setUnlockedPiecesCount(pieces);
        // Building the picture is what brings the stored pieces into line with the count, so the
        // store must be read after this line.
        const size_t lifted = PuzzlePicture(*stage().group(), 1).lifted.size();
        const auto stored = numbersFrom(::player().getUnLockedPuzzlePieces());
        EXPECT_EQ(std::set(stored.begin(), stored.end()).size(), lifted);
        return stored;
    };
    ::player().setUnLockedPuzzlePieces({9, 99, 9, 4, 2, 17});
    // 99 is no piece and the second 9 is a repeat, so two pieces leave 9 and 4, in their stored
    // order.
    EXPECT_EQ(show(2), (std::vector{9, 4}));
    const auto five = show(5);
    EXPECT_EQ(five[1], 4);
    // Showing the same count again must not draw new pieces, or covers would jump about between
    // visits.
    EXPECT_EQ(show(5), five);
    // A count of 25 is cut to the 20 pieces a picture has.
    EXPECT_EQ(show(25).size(), 20u);
}

TEST(Puzzles, swipes_and_arrows_leaf_through_forty_with_few_pictures_held) {
    EventPlayer player;
    ::player().setPuzzleInfoImg(1);
    player.openPuzzles();
    player.wait(300ms);
    player.tap("Go Play");
    EXPECT_EQ(::player().getPuzzleInfoImg(), 2);
    EXPECT_FALSE(player.sees(art::puzzle_event["arrowleft"]));
    // Neither swipe may turn the page: the first asks for a page before 1, the second is too
    // short.
    for (const float way : {300.f, -100.f}) swipe(player, way), player.wait(600ms);
    EXPECT_EQ(player.page(), 1);
    swipe(player, -300), swipe(player, -300); // the second only ends the move
    player.wait(1200ms);
    EXPECT_EQ(player.page(), 2);
    // Three taps without a pause turn two pages, from 2 to 4, so one of them is spent, like the
    // second swipe above.
    for (int tap = 0; tap < 3; ++tap) player.tap(art::puzzle_event["arrowright"]);
    player.wait(2s);
    EXPECT_EQ(player.page(), 4);

    // Weak pointers, so that the test does not itself keep alive the textures whose release it
    // checks.
    std::vector<std::weak_ptr<Texture>> seen;
    for (int page = 5; page <= 40; ++page) {
        swipe(player, -300);
        player.engine->step(550ms);
        // Pictures may still be on their way when the move ends, so the test waits for three
        // before it notes their textures.
        player.until([] { return pictures().size() == 3; });
        for (const auto& picture : pictures()) seen.push_back(picture->frame.texture);
        ASSERT_EQ(player.page(), page);
    }
    // The same texture is noted on several pages; the set counts it once. Of the 36 pages leafed
    // through, three textures may remain.
    std::set<std::shared_ptr<Texture>> held;
    for (const auto& texture : seen)
        if (!texture.expired()) held.insert(texture.lock());
    EXPECT_EQ(held.size(), 3u);
    EXPECT_FALSE(player.sees(art::puzzle_event["arrowright"]));

    // Closes while taps and a swipe may still be moving the page; the shell's stack must be idle
    // afterwards all the same.
    for (int tap = 0; tap < 3; ++tap) player.tap(art::puzzle_event["arrowleft"]);
    swipe(player, 300);
    player.closePuzzles();
    EXPECT_TRUE(config.classes.stack->idle());
}

TEST(Puzzles, a_picture_that_cannot_be_fetched_is_left_out) {
    EventPlayer player;
    ::player().setPuzzleImageName({"nowhere", "../outside", "puzzle30"});
    // Puts an unreadable file where the fetched picture would be kept, so that finding a file is
    // not enough to use it.
    writeFile(player.engine->files->temporary / "puzzle30", "broken");
    player.openPuzzles();
    player.until([] { return pictures().size() == 2; }); // the built-in one for a name that is none; the broken one anew
    // A failed fetch must leave no file under the picture's name.
    EXPECT_FALSE(std::filesystem::exists(player.engine->files->temporary / "nowhere"));
    EXPECT_EQ(player.page(), 1);
    clearMissingThings(); // the broken one
}

TEST(Puzzles, a_reward_that_was_left_behind_is_found_again) {
    EventPlayer player;
    const auto sign = [&] { // on the lobby's icon
        const auto icon = player.where(art::mainmenu["Puzzleicon"]);
        // A "1" may stand elsewhere in the lobby, so only one within 90 units of the icon's middle
        // counts.
        return std::ranges::any_of(player.all("1"), [&](auto& text) {
            const auto at = text->bounds().middle();
            return std::hypot(at.x - icon.middle().x, at.y - icon.middle().y) < 90;
        });
    };
    // Picture 4 has 3 pieces and one reward is owed, which is that of picture 3; the pages
    // therefore open there.
    player.holdPuzzles(4, 3, 0, 1);
    player.openPuzzles();
    player.closePuzzles();
    EXPECT_TRUE(sign());
    player.openPuzzles();
    EXPECT_EQ(player.page(), 3);
    player.claim();
    player.until([&] { return player.page() == 4; }, 4s);
    player.closePuzzles();
    EXPECT_FALSE(sign());
}

TEST(Puzzles, several_pictures_are_claimed_in_any_order) {
    EventPlayer player;
    player.holdPuzzles(40, 20, 37, 3);
    // Both balances are read before the first claim, and the sums further down count from them
    // across the restart.
    const int tokens = player.account().tokens(), cash = player.account().cash();
    player.openPuzzles();
    // Rewards are owed for 38, 39 and 40. The pages open on 38, so two steps lead to 40, which is
    // claimed first.
    player.leaf("right"), player.leaf("right");
    player.claim();
    player.wait(1500ms);
    EXPECT_EQ(player.page(), 38) << "the first of those that still owe a reward";
    EXPECT_EQ(offer(player), "claim");
    EXPECT_EQ(player.account().tokens(), tokens + 100);
    player.closePuzzles();

    // Without this list the client knows only how many rewards are owed, not which; after the
    // restart it must learn from the server that 40 is paid.
    player.engine->preferences->set("puzzleNotClaimed", nullptr);
    player.restart(); // as on another device
    player.toLobby();
    player.wait(4s);
    player.openPuzzles();
    player.leaf("right"), player.leaf("right");
    EXPECT_EQ(offer(player), "claimed");
    player.leaf("left");
    player.claim();
    player.wait(1500ms);
    EXPECT_EQ(player.page(), 38);
    player.leaf("right");
    EXPECT_EQ(offer(player), "claimed");
    player.leaf("left");
    player.claim();
    player.closePuzzles();                                         // locked
    player.leaf("left"), player.leaf("left"), player.leaf("left"); // the claim outlives its page
    player.awaitReveal();
    EXPECT_TRUE(player.sees("Avatar") && player.sees("1,250"));
    EXPECT_EQ(::player().getShown(Balance::cash), cash + 2000 + 2000 + 1900);
    player.skipReveal();
    player.closePuzzles();
    EXPECT_EQ(player.page(), 0);
    expectTheServersWord(player);
    // Three claims have taken the third number from 37 to 40 and the fourth from 3 to 0.
    EXPECT_EQ(::player().getPuzzleStringCal(), "40,20,40,0");
    EXPECT_EQ(player.account().tokens(), tokens + 100 + 70 + 70 + 50);
    EXPECT_EQ(logged("puzzle_levelupReward").at(0)["puzzleLevel"], "5");
}

TEST(Puzzles, a_claim_goes_on_without_tokens_and_a_level_of_cash_alone_is_not_revealed) {
    EventPlayer player;
    // Neither reply names any tokens; the second adds a level whose reward is cash alone.
    for (const Record& reply : {Record{{"rewardCash", 200}}, Record{{"rewardCash", 200}, {"levelUpReward", {{"cash", 9000}}}}}) {
        SCOPED_TRACE(reply.dump());
        player.server().add("claimReward", [&](server::Request&) { return reply; });
        player.holdPuzzles(2, 0, 0, 1);
        player.openPuzzles();
        player.claim();
        player.until([&] { return player.page() == 2; }, 4s);
        player.closePuzzles();
        // The page closes at once, which it could not do under a reveal.
        EXPECT_EQ(player.page(), 0);
        EXPECT_EQ(::player().getShown(Balance::cash), ::player().getCash());
    }
    EXPECT_EQ(logged("button_puzzleClaim").size(), 2u);
    EXPECT_TRUE(logged("puzzle_levelup").empty());
}

TEST(Puzzles, a_claim_that_goes_wrong_gives_the_buttons_back) {
    EventPlayer player;
    // The server owes nothing while the client believes in one reward, so the claim is turned down
    // and the button must return.
    player.holdPuzzles(2, 0, 0, 0);
    ::player().setNotClaimedReward(1); // claimed on another device
    player.openPuzzles();
    player.claim();
    player.wait(200ms);
    EXPECT_EQ(offer(player), "claim");
    EXPECT_EQ(logged("failed_PC").size(), 1u);

    player.holdPuzzles(2, 0, 0, 1);
    player.server().mishap("claimReward", {server::Mishap::refuse, {{"isError", true}}});
    player.claim();
    player.wait(200ms);
    EXPECT_EQ(::player().getNotClaimedReward(), 1);

    player.server().mishap("claimReward", {.kind = server::Mishap::delay, .seconds = 12});
    player.claim();
    // The client stops waiting before 11 s and frees the button, yet the answer that comes after
    // 12 s still counts and turns the page to "claimed".
    player.wait(11s);
    EXPECT_EQ(offer(player), "claim");
    player.wait(2s);
    EXPECT_EQ(offer(player), "claimed");
    player.closePuzzles();
    EXPECT_EQ(player.page(), 0);
    expectTheServersWord(player);

    for (const auto mishap : {server::Mishap::drop, server::Mishap::cut}) {
        SCOPED_TRACE(mishap);
        player.holdPuzzles(3, 0, 0, 1);
        player.openPuzzles();
        player.server().mishap("claimReward", {mishap});
        player.claim();
        player.wait(11s);
        player.closePuzzles();
        EXPECT_EQ(player.page(), 0);
        // The outcome of a claim without an answer is unknown to the client; both sides are
        // compared only after its held differences are gone.
        player.until([&] { return player.heldDifferences().empty(); });
        expectTheServersWord(player);
    }
}

TEST(Puzzles, a_picture_that_was_paid_without_an_answer_is_not_asked_for_again) {
    EventPlayer player;
    player.holdPuzzles(3, 0, 0, 2);
    player.openPuzzles();
    player.leaf("right");
    player.server().mishap("claimReward", {server::Mishap::drop});
    player.claim();
    // Picture 2 is paid but the answer is lost. The count falls from 2 to 1 once the client has
    // caught up with the server.
    player.until([&] { return ::player().getNotClaimedReward() == 1 && player.heldDifferences().empty(); }, 40s);
    player.claim();
    player.wait(1s);
    EXPECT_EQ(offer(player), "claimed");
    // Picture 1 is still owed, so the second tap on page 2 has not used up its reward.
    EXPECT_EQ(player.account().own()["pictures"], Record({1})) << "whose page promises another reward";
    player.leaf("left");
    EXPECT_EQ(offer(player), "claim");
}

TEST(Puzzles, closing_in_the_middle_loses_nothing) {
    EventPlayer player;
    // The times fall from the very tap to well after the claim, so that the removal strikes at
    // different stages of it.
    for (const Millis time : {0ms, 300ms, 1500ms, 3000ms, 4300ms}) {
        SCOPED_TRACE(time.count());
        player.holdPuzzles(1, 20, 1, 1);
        const auto host = stage().group();
        // The scroll runs in the scope of this group, so removing the group ends it wherever it
        // has got to.
        host->scope().start(PuzzleScroll::show(host, PuzzleScroll::results));
        player.wait(1600ms);
        player.claim();
        player.wait(time);
        host->remove();
        player.wait(200ms);
        expectTheServersWord(player);
        EXPECT_EQ(::player().getPuzzleProgress(), 2);
    }
}
