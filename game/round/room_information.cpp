/*
 * Opens a popup with two pages of help, the rules of a round and the card boosts, and two arrows
 * to change between them. The constructor builds both pages at once, and turnTo() only changes
 * which one is visible and how the arrows look. An arrow that looks inactive can still be pressed,
 * but leads to the page that already shows. What the rules say about the city's items is settled
 * when the popup opens.
 */
#include "game/round/room_information.h"

#include "game/kit/audio_manager.h"
#include "game/kit/ink.h"
#include "game/kit/texture_manager.h"
#include "game/state/player.h"
#include "rules/card_prices.h"

namespace {
constexpr Color navy = rgb(0x1F2A7A), brown = rgb(0x873B21), blue = rgb(0x1A5FD0);
// Lines of the rules start at -685 and are at most 1040 wide, so they end by 355 and leave room
// for the pictures around 545.
constexpr float edge = 685;   // of the lines, from the middle
constexpr float beside = 855; // the panel, where the arrows are

Ref<Group> page(Group& view, const char* frame) {
    auto page = view.group();
    page->image(art::cardSelection[frame]);
    page->text("ROOM & CARD INFORMATION",
               {.y = -358, .size = 62, .maxWidth = 1150, .outline = ink::line, .outlineColor = ink::blue});
    return page;
}

void writeRules(Group& page) {
    // Chooses the second line on shadow cards: a hint to boost while items are lacking, else that
    // they pay cash.
    const bool needsItems = player().needsItems(player().getActiveCity());
    struct Section {
        const char *heading, *first, *second;
        const char* picture;
        float scale;
    };
    const Section sections[] = {
        {"BINGO", "Daub a winning pattern to get BINGO!", "Win BINGO and earn tokens back.", "Bingo_on", 0.9f},
        {"SHADOW CARD", "Earn collection items when you Bingo on a Shadow Card!",
         needsItems ? "Boost your cards to complete your collection faster."
                    : "You have all items of this city: here it pays cash.",
         "shadowcard", 0.78f},
        {"ROUND LEADERBOARD", "Finish in 1st,2nd or 3rd place for higher rewards!",
         "Rounds with more players win a higher credit reward.", "token_icon", 1.25f},
    };
    // Headings stand at -245, -45 and 155. Below each come its two lines, for the first section at
    // -190 and -142, with the picture level with the upper of them.
    float y = -245;
    for (const auto& section : sections) {
        const auto line = [&](const char* words, float below, float size, Color color) {
            page.text(words, {.x = -edge,
                              .y = y + below,
                              .size = size,
                              .color = color,
                              .align = Align::left,
                              .anchor = left,
                              .maxWidth = 1040});
        };
        page.image(art::game[section.picture], {.x = 545, .y = y + 55, .scale = section.scale});
        line(section.heading, 0, 46, navy);
        line(section.first, 55, 38, brown);
        line(section.second, 103, 38, brown);
        y += 200;
    }
}

void writeBoosts(Group& page) {
    const auto line = [&](const char* words, float y, float size, Color color) {
        page.text(words, {.y = y, .size = size, .color = color, .maxWidth = edge * 2});
    };
    line("BOOST CARDS FOR BIGGER REWARDS!", -235, 54, blue);
    line("Upgrade your card with the Card Booster! Watch your rewards grow with each", -160, 36, brown);
    line("boost.Higher boosts mean bigger treasure Chests and more Shadow Cards!", -112, 36, brown);

    constexpr float boxes[] = {-462, 0, 460}; // on the picture, from its middle
    constexpr const char* chests[] = {"treasureboxicon", "treasureboxicon2", "treasureboxicon3"};
    // boxes and chests have three entries each and are read by the tier's index, so cardTiers may
    // hold three at most.
    for (size_t i = 0; i < rules::cardTiers.size(); ++i) {
        const float x = boxes[i];
        page.text(rules::cardTiers[i].label, {.x = x, .y = 55, .size = 54, .color = brown, .maxWidth = 380});
        page.text("Rewards:", {.x = x, .y = 112, .size = 36, .color = navy, .maxWidth = 380});
        page.image(art::game[chests[i]], {.x = x, .y = 235, .scale = 1.5f});
    }
}
} // namespace

RoomInformation::RoomInformation(const Ref<Group>& host, std::function<void()> closed) {
    popup = Popup::open({.veil = 0.5f, .parent = host});
    auto& view = *popup->view;
    rules = page(view, "base_2");
    writeRules(*rules);
    boosts = page(view, "base_1");
    writeBoosts(*boosts);

    const auto arrow = [&](const char* look, float x, int leadsTo) {
        // The arrows and the close button call back through this, so the object has to live as
        // long as they can be pressed.
        return pressable(view, art::cardSelection[look], {x, 0}, [this, leadsTo] { turnTo(leadsTo); });
    };
    back = arrow("inactive-1", -beside, 1);
    forth = arrow("active", beside, 2);
    newButton(view, {.up = art::cardSelection["Close_up"],
                     .down = art::cardSelection["Close_down"],
                     .x = 712,
                     .y = -385,
                     .onRelease =
                         [this, closed = std::move(closed)] {
                             // The listener is called after the popup was told to close, and may
                             // be empty.
                             popup->close();
                             if (closed) closed();
                         },
                     .sound = sounds::INGAME_DAUB});
    // Until now both pages are visible, one on top of the other. This first turn hides the boosts
    // and gives the arrows their proper look.
    turnTo(1);
}

void RoomInformation::turnTo(int page) {
    rules->visible = page == 1;
    boosts->visible = page == 2;
    const auto look = [](const Ref<Button>& arrow, const char* name) {
        // Both states of the button get the same picture, so it shows whether there is a page on
        // that side, not whether it is being pressed.
        arrow->setFrames(art::cardSelection[name], art::cardSelection[name]);
    };
    // The names ending in "-1" belong to the left arrow, those without it to the right one.
    look(back, page == 1 ? "inactive-1" : "active-1");
    look(forth, page == 2 ? "inactive" : "active");
}
