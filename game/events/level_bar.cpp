/*
 * Keeps a level, the thresholds around the player's experience and the share of the way between
 * them, and draws them as a row of slots. A derived bar opens the scroll view, adds its slots and
 * then calls showLevel(), which needs both. Later replies enter through updateProgressBar(), which
 * moves the masked bar and passes to the next slot when it is full. Once level equals the number
 * of slots nothing is left to fill, and further replies are ignored.
 */
#include "game/events/level_bar.h"

#include "engine/engine.h"
#include "game/kit/by_language.h"
#include "game/kit/ink.h"
#include "game/kit/shine.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

LevelBar::LevelBar(Look look, const std::vector<int>& thresholds, int xp) : look(look), actualXp(xp) {
    // Thresholds have to ascend. With 100, 250 and 500, an experience of 250 finds 500 as the
    // next, so level is 2, startVal 250 and endVal 500: reaching a threshold exactly counts. Below
    // the first one startVal stays 0.
    const auto next = std::ranges::find_if(thresholds, [xp](int threshold) { return threshold > xp; });
    level = static_cast<int>(next - thresholds.begin());
    if (level > 0) startVal = next[-1];
    endVal = next == thresholds.end() ? rules::endOfLastLevel : *next;
    currentProg = wayDone();
}

double LevelBar::wayDone() const {
    // From 250 to 500, an experience of 300 gives 50 * 100 / 250 = 20 per cent. The doubles keep
    // the fraction, and a way of no length gives 0 instead of a division by zero.
    const double way = static_cast<double>(endVal) - startVal, done = static_cast<double>(actualXp) - startVal;
    return way > 0 ? std::clamp(done * 100 / way, 0.0, 100.0) : 0;
}

void LevelBar::createScrollView(Group& parent, const ScrollOptions& window) {
    scrollView = ::scrollView(parent, window);
    // Two groups keep bars and gifts apart, since the masked progress is added to the bars later
    // and should not mix with the gifts.
    bars = scrollView->content->group();
    gifts = scrollView->content->group();
}

// Needs createScrollView() first. The reference points into a vector, so it holds only until the
// next slot is added.
const LevelBar::Slot& LevelBar::addSlot(Point barBegins, Point gift) {
    const Point size = look.sheet.size("levelupbar"), at = barBegins + Point{size.x / 2, 0};
    bars->rect({.x = at.x, .y = at.y, .width = size.x, .height = size.y, .color = black, .corner = size.y / 2, .alpha = 0.4f});
    return slots.emplace_back(Slot{.bar = bars->image(look.sheet["levelupbar"], {.x = at.x, .y = at.y}),
                                   .ahead = gifts->group({.x = gift.x, .y = gift.y}),
                                   .reached = gifts->group({.x = gift.x, .y = gift.y})});
}

void LevelBar::showLevel() {
    for (int i = 0; const Slot& slot : slots) {
        // At level 2 the slots 0 and 1 are reached. Slot 2 hides its full bar, and the mask draws
        // the partial one in its place.
        const bool reached = i++ < level;
        slot.bar->visible = slot.reached->visible = reached;
        slot.ahead->visible = !reached;
    }
    progressMask.grp->remove();
    if (filling()) addMaskToCurrentProgress();
}

void LevelBar::glideToWhatFills() {
    if (!filling()) return;
    const Slot& next = slots[level];
    // Halfway between the left edge of the bar and its gift, so that the pair comes to rest in the
    // middle of the window.
    const float middle = (next.bar->x - next.bar->width / 2 + next.ahead->x) / 2;
    auto departure = scope.after(800ms, [this, middle] { scrollView->scrollTo({middle - scrollView->width / 2, 0}, 900ms); });
    scrollView->options.onTouch = [departure](const Touch&) mutable { // a finger on the row has the say
        departure.cancel();
        return true;
    };
}

void LevelBar::addMaskToCurrentProgress() {
    // The caller has to make sure of filling(), or the index runs past the slots.
    const auto& bar = slots[level].bar;
    progressMask.oppAddMaskToProgress({.group = bars,
                                       .X2 = bar->x,
                                       .Y2 = bar->y,
                                       .playerProgress = currentProg,
                                       .texture = look.sheet,
                                       .frameName = "levelupbar",
                                       .maskPath = look.maskPath});
}

void LevelBar::moveToNextLevel() {
    // Takes back a pending step, so that one full bar cannot tick two slots.
    advance.cancel();
    // The increment happens here: the slot just filled is bumped, and showLevel() then works with
    // the new level.
    bump(slots[level++].reached, 1.4f);
    currentProg = look.newBar;
    showLevel();
}

void LevelBar::updateProgressBar(const Record& reply) {
    if (!filling()) return;
    startVal = whole(reply, "startVal", startVal);
    endVal = whole(reply, "endVal", endVal);
    // Compared with the old experience, so it has to come before the next line. From 90, a reply
    // with newXp 120, startVal 100 and endVal 250 moves on, and the new bar stands at 20 of 150,
    // about 13 per cent. From 100 it does not, as that bar was already full and sees to its own
    // step.
    if (startVal > actualXp) moveToNextLevel();
    // The total never falls, so a reply with a smaller one cannot draw the bar back.
    actualXp = std::max(actualXp, whole(reply, "newXp"));
    // Asked again, because the step above may have reached the last slot.
    if (!filling()) return;

    currentProg = wayDone();
    progressMask.updateProgressTarvoltOpp({.playerProgress = currentProg, .maximumProgress = 100});
    // While a full bar waits for its tick, a further reply does not start the wait anew.
    if (currentProg < 100 || advance.active()) return;
    if (look.fullFor == 0ms) moveToNextLevel();
    else advance = scope.after(look.fullFor, [this] { moveToNextLevel(); });
}

// ---- the potion event

namespace {
struct Rank {
    std::string_view title;
    float size;
};
constexpr std::array<Rank, 6> ranks{
    {{"WITCH", 35}, {"WARLOCK", 30}, {"SORCERER", 30}, {"MAGE", 35}, {"WIZARD", 30}, {"COMING SOON", 27}}};

void drawRank(Group& badge, int number, bool last) {
    const Art& sheet = art::halloween_event;
    // Numbers count from 1; 0 would wrap round in the unsigned index. A last badge with number 6
    // reads COMING SOON, while a 7 that is not the last stays with WIZARD and still shows its own
    // level number.
    const Rank& rank = ranks[std::min<size_t>(number, last ? 6 : 5) - 1];
    badge.image(sheet[last ? "ranksoon" : fmt::format("rank{}", std::min(number, 5))]);
    badge.text(rank.title, {.y = 17,
                            .size = rank.size * byLanguage({{"de", 0.8f}, {"th", 0.8f}}),
                            .maxWidth = last ? 170.f : 128,
                            .outline = ink::line});
    if (last) return;
    badge.image(sheet["lvl"], {.y = 74});
    // Put together from a word already translated, so the text must not be translated again.
    badge.text(fmt::format("{} {}", translated("Lvl"), number), {.y = 74, .size = 35, .maxWidth = 108, .translate = false});
}
} // namespace

PotionLevelBar::PotionLevelBar(Group& parent)
    : LevelBar({.sheet = art::halloween_event, .maskPath = "images/mask/levelupbarmask.jpg", .newBar = 1},
               player().getEventXpReq(), player().getEventXp()) {
    constexpr float height = 180, line = height / 2 - 20, gap = 60;
    constexpr std::array<float, 10> trimmed{0, 0, 0, 0, 1750, 1300, 900, 430, 500, 300}; // of two screens, by number of slots
    const Art& sheet = art::halloween_event;
    const int count = static_cast<int>(player().getEventXpReq().size()) + 1;
    const float width = screen().width, step = sheet.size("levelupbar").x + 2 * gap;
    // Never shorter than the slots need: with six of them it is two screens less 900, or six steps
    // and a gap if that is more.
    const float length = std::max(2 * width - trimmed[std::min(count, 9)], step * static_cast<float>(count) + gap);

    createScrollView(parent, {.width = width, .height = height, .contentWidth = length, .vertical = false});
    for (float x = 0; x < length; x += width)
        scrollView->content->image(sheet["levelupbase"], {.x = x, .width = width, .height = height, .anchor = topLeft})->toBack();
    for (int number = 1; number <= count; ++number) {
        const float end = step * static_cast<float>(number);
        // The bar fills the step but for two gaps, 120 in all, and the gift stands in the middle
        // of that space.
        const Slot& slot = addSlot({end - step, line}, {end - gap, line});
        drawRank(*slot.ahead, number, number == count);
        slot.reached->image(sheet["giftslot"]);
        slot.reached->image(sheet["tick"]);
    }
    showLevel();
    glideToWhatFills();
}

// ---- the puzzles

PuzzleLevelupUI::PuzzleLevelupUI(Group& parent)
    : LevelBar({.sheet = art::puzzle_event, .maskPath = "images/mask/puzzleMask.jpg", .fullFor = 3s}, player().getPuzzleXpReq(),
               player().getPuzzleProgress()) {
    createLevelupUI(parent);
}

void PuzzleLevelupUI::createLevelupUI(Group& parent) {
    constexpr int count = 5;
    constexpr float height = 340, middle = height / 2, gap = 30;
    const Art& sheet = art::puzzle_event;
    const auto base =
        parent.image(sheet["levelupbase"], {.x = screen().middle().x + 60, .y = screen().bottom(), .anchor = bottom});
    const float width = base->width - 50, step = sheet.size("levelupbar").x + 2 * gap;

    // The whole row fits: locked, it leaves touches to the page that it overlaps.
    createScrollView(
        parent,
        {.x = base->x - width / 2, .y = base->y - base->height / 2 - middle, .width = width, .height = height, .locked = true});
    for (int number = 1; number <= count; ++number) {
        const float end = step * static_cast<float>(number);
        const bool big = number == count;
        const Slot& slot = addSlot({end - step, middle - 12}, {end - gap + (big ? 10 : 0), middle - 20});
        for (const auto& face : {slot.ahead, slot.reached})
            face->image(sheet[big ? "giftboxbig" : "giftbox"], {.y = big ? -40.f : 0});
        slot.ahead->text(fmt::format("{} {}", translated("Level"), number),
                         {.y = 72, .size = 35, .maxWidth = 130, .translate = false, .outline = ink::line});
        slot.reached->image(sheet["tick"], {.y = big ? 35.f : 45, .scale = big ? 1.4f : 1});
    }
    showLevel();
}

void PuzzleLevelupUI::testingFunction(const Record& reply) {
    // updateProgressBar() would fill in old thresholds for missing ones, so a partial reply is
    // dropped here.
    if (reply.contains("newXp") && reply.contains("startVal") && reply.contains("endVal")) updateProgressBar(reply);
}
