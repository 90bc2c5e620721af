// The experience bar: level-ups on the way, and where it comes to rest.
#include "game/results/xp_bar.h"
#include "game/kit/texture_manager.h"
#include "rules/levels.h"
#include "tests/support/player.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {
// The bar takes its thresholds as a vector of int, so the rules' table is copied once for both
// tests.
const std::vector<int> levels(rules::experience.begin(), rules::experience.end());

// Walks the tree depth first and skips a hidden child with all that is in it. The texts come in
// the order of the children, and the expected lists rely on that.
void read(const Ref<Group>& view, std::vector<std::string>& texts) {
    for (size_t i = 0; i < view->count(); ++i) {
        const auto child = view->child(i);
        if (!child->visible) continue;
        if (const auto text = child.as<Text>()) texts.push_back(text->content());
        if (const auto group = child.as<Group>()) read(group, texts);
    }
}
} // namespace

TEST(XpBar, stops_where_the_player_stands) {
    struct {
        const char* name;
        XpBar::Standing before;
        std::vector<int> gains;
        // Progress counts from the start of the level. Level 5 starts at 550 and level 6 at 800,
        // so 600 + 100 reads "150/250". A bar that is exactly full stays at "100/100" until more
        // comes.
        std::vector<std::string> texts; // progress, next level, level
        XpBar::Standing after = {};
        std::vector<std::string> settled = {};
    } cases[]{
        {"within a level", {5, 600}, {100}, {"150/250", "6", "5"}},
        {"a level-up", {2, 150}, {100}, {"50/150", "4", "3"}},
        {"two, one after the other", {8, 1500}, {600, 400}, {"200/500", "10"}, {10, 2500}, {"200/500", "10"}},
        {"a new city holds it up", {4, 500}, {100}, {"200/200", "4"}, {5, 600}, {"50/250", "6", "5"}},
        {"exactly the next level", {2, 150}, {50}, {"100/100", "3", "2"}, {3, 200}, {"100/100", "3", "2"}},
        {"the end of all levels", {115, 8000000}, {100}, {"8,000,000", "115"}, {115, 8000100}, {"8,000,100", "115"}},
    };
    Player player({.start = false});
    player.start();
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const auto view = stage().group();
        const auto texts = [&] {
            std::vector<std::string> all;
            read(view, all);
            return all;
        };
        XpBar bar(*view, {}, c.before, levels, 2);
        for (const int gain : c.gains) bar.add(gain);
        player.wait(8s);
        EXPECT_EQ(texts(), c.texts);
        // Cases without a later standing leave this at zero and end here.
        if (c.after.experience) {
            bar.settle(c.after);
            player.wait(5s);
            EXPECT_EQ(texts(), c.settled);
        }
        view->remove();
    }
}

TEST(XpBar, does_not_fill_again_when_it_settles) {
    Player player;
    const auto view = stage().group();
    XpBar bar(*view, {}, {4, 500}, levels, 3);
    bar.add(100);
    // Settles at once, while the gain of 100 is still on its way; both lead to 600, which is 50
    // into level 5.
    bar.settle({5, 600});
    player.until("50/250");
    // The way down to the fill depends on the order in which the bar adds its children.
    const auto fill = view->child(0).as<Group>()->child(0).as<Group>()->child(0).as<Group>()->child(1).as<Group>()->child(0);
    const float atOnce = fill->x;
    player.wait(1s);
    // The text is already final, so any movement now would be a second filling.
    EXPECT_EQ(fill->x, atOnce);
    EXPECT_FALSE(player.sees(art::game["city3"]));
    EXPECT_TRUE(player.sees(art::game["city4"])) << "the next one to play for";
}
