/*
 * Plays the gains of a round step by step on the side panel and carries each one to its counter or
 * the experience bar. The steps run strictly in turn: cards played, bingo places, shadow cards,
 * double payout, chests. A counter is raised only when its gain has arrived, so the numbers shown
 * are also the running totals that later steps and the log rely on. Fast forward appears with the
 * chests; it quickens the one in progress and makes the later ones add up unseen, to be collected
 * together at the end.
 */
#include "game/results/reward_reveal.h"

#include "engine/engine.h"
#include "game/connection/round_end.h"
#include "game/kit/audio_manager.h"
#include "game/kit/count_up.h"
#include "game/kit/new_button.h"
#include "game/kit/shine.h"
#include "game/kit/texture_manager.h"
#include "game/shell/regional.h"
#include "game/state/player.h"

namespace {
constexpr Color sky = rgb(0x9BE4FF), gold = rgb(0xFFE45C), green = rgb(0x9CF04A), brown = rgb(0x873B21);
// openChest treats every speed other than 1 as fast forward, so this may change but must not
// become 1.
constexpr float fast = 3;

Frame itemOf(int city) { return art::game[fmt::format("collection{}", city)]; }
constexpr float flyingItem = 0.4f, largeItem = 1.5f;

// Names the clips, which exist for these counts only: 4 to 7 cards use "four", 8 and more "eight",
// and anything below 2 "one".
std::string_view countWord(int cards) {
    return cards <= 1 ? "one" : cards == 2 ? "two" : cards == 3 ? "three" : cards < 8 ? "four" : "eight";
}

// The medals for one to eight bingos: where their places are written, and how large.
struct Medal {
    float x, y, size;
};
std::vector<Medal> medals(size_t bingos) {
    // Two and three bingos have layouts of their own. Other counts take the first so many of the
    // eight places, so 1 gives just the top medal and 9 still gives eight.
    if (bingos == 2) return {{0, -200, 113}, {0, 80, 90}};
    if (bingos == 3) return {{0, -200, 113}, {-230, -10, 90}, {0, 75, 90}};
    std::vector<Medal> all{{0, -200, 113},  {-165, 16, 90},   {170, 16, 90},   {10, 120, 52.5f},
                           {280, -130, 65}, {-285, -145, 65}, {240, -325, 65}, {-230, -340, 65}};
    all.resize(std::min(bingos, all.size()));
    return all;
}

struct ChestLook {
    std::string clip, gain; // what rises from the chest, and what flies on; without a gain its picture does
    std::string_view sound, icon;
};
// The default uses the chest's name as its clip. Callers that pass only a kind, without a name,
// may use the sound and the icon but not the clip.
ChestLook lookOf(const Chest& chest, int city) {
    switch (chest.kind) {
    case Chest::token: return {"token", "token", sounds::REWARD_TOKEN, "token_icon"};
    case Chest::cash: return {"money", "money", sounds::REWARD_CASH, "money_icon"};
    case Chest::powerup: return {"powerups", "powerups", sounds::REWARD_MISC2, "powerups_icon"};
    case Chest::item: return {fmt::format("shadowcard{}", city), "", sounds::REWARD_MISC2, "collectionitem_icon"};
    default: return {chest.name, "", sounds::REWARD_MISC2, "potionicon"};
    }
}

// A higher stake brings finer chests.
std::string finish(double multiplier) { return multiplier < 1.5 ? "" : multiplier < 2 ? "2" : "3"; }

std::vector<int> thresholds(const Record& reward) {
    const auto own = numbersFrom(field(reward, "xpArray"));
    // Limits sent with the record win; the player's usual ones step in when it has none.
    const auto& usual = player().getXpLevels();
    return own.empty() ? std::vector<int>(usual.begin(), usual.end()) : own;
}

// A place goes with the medal under it.
void shrinkAway(const Ref<Text>& place, Millis delay) {
    // Swells by 12 percent for 105 ms, then shrinks to nothing in 195. The second move is delayed
    // by the length of the first, so the two never pull at the scale together.
    move(place, {.scale = 1.12f, .time = 105ms, .delay = delay, .ease = Ease::out});
    move(place, {.scale = 0, .time = 195ms, .delay = delay + 105ms, .ease = Ease::in});
}

// An amount melts away while its goods fly.
Task melt(Ref<Text> amount, int from, Millis time) {
    // The empty text at the end keeps an "x0" from staying behind.
    co_await countUp(amount, {.from = from, .to = 0, .time = time, .before = "x"});
    amount->set("");
}

// The middle of the space left of the panel, where the bar and the counters are centred.
float countersX() { return (screen().right() - RewardReveal::panelWidth) / 2; }
Point counterAt(float column, float row) {
    constexpr float gap = 30;
    // Columns are 330 apart and rows 280. Half columns centre a pair, at 165 to either side of the
    // middle.
    return {countersX() + column * (GainCounter::width + gap), screen().height * 0.53f + row * (GainCounter::height + gap)};
}
} // namespace

// While the event runs a round may; one that has begun before its end still does.
static bool bringsPotions(const RoundResult& round) {
    return !player().getEventName().empty() || std::ranges::count(round.chests, Chest::potion, &Chest::kind) > 0;
}

float RewardReveal::panelX() { return screen().right() - panelWidth / 2; }

// With potions the second row holds items and potions side by side; without them the items move to
// the middle. The potion counter is built in both cases and merely hidden, so counterOf always has
// something to return.
RewardReveal::RewardReveal(Ref<Group> parent, const RoundResult& round, int cardCount, XpBar::Standing before)
    : city(cityOfItems(round.record)), cash(*parent, counterAt(-1, 0), art::game["money_icon"]),
      tokens(*parent, counterAt(0, 0), art::game["token_icon"]), powerUps(*parent, counterAt(1, 0), art::game["powerups_icon"]),
      items(*parent, counterAt(bringsPotions(round) ? -0.5f : 0, 1), itemOf(city)),
      potions(*parent, counterAt(0.5f, 1), art::game["potionicon"]), result(round), cards(cardCount), view(parent),
      bar(*parent, {countersX(), screen().height * 0.27f}, before, thresholds(round.record), round.before.cities + 1) {
    // Pressing hides the button at once, as there is no way back to normal speed. It starts hidden
    // and is first shown by openChests.
    fastForward = pressable(*view, art::game["fastforword_off"], {screen().right() - 110, screen().bottom() - 90}, [this] {
        speed = fast;
        hideFastForward();
    });
    fastForward->visible = false;
    potions.view->visible = bringsPotions(round);
    steps = view->group();
}

void RewardReveal::hideFastForward() { fastForward->visible = false; }

// At speed 3 a second becomes 333 ms. Waits that don't go through here keep their length.
Millis RewardReveal::paced(Millis time) const { return Millis(static_cast<int>(static_cast<float>(time.count()) / speed)); }

std::shared_ptr<Animation> RewardReveal::clip(std::string_view skeleton, Point at) const {
    return Animation::create({.skeleton = skeleton, .parent = steps, .x = at.x, .y = at.y});
}

Ref<Text> RewardReveal::words(std::string_view english, Point at, float size, Color color) const {
    return steps->text(english,
                       {.x = at.x, .y = at.y, .size = size, .color = color, .maxWidth = panelWidth - 90, .outline = 0.15f});
}

Ref<Text> RewardReveal::amount(std::string_view digits, Point at, float size) const {
    const auto text = words(digits, at, size, gold);
    bump(text, 1.25f);
    return text;
}

Task RewardReveal::play() {
    co_await cardsPlayed();
    co_await bingoPlaces();
    co_await shadowCards();
    // Has to stay between the steps before it and the chests: it doubles what the cash and token
    // counters hold by then, and chest gains are not meant to be in that sum.
    co_await doublePayout();
    co_await openChests();
}

// ---- gains on their way: first up, then faster and faster to the side

Task RewardReveal::travel(Ref<> object, Point to, Millis time) {
    // Both moves take the same time but ease in opposite ways, which bends the path. Waiting for
    // the second is enough for both.
    move(object, {.y = to.y, .time = time, .ease = Ease::out});
    co_await move(object, {.x = to.x, .scale = object->scaleX * 0.75f, .time = time, .ease = Ease::in});
}

// The name is taken by value, because the task goes on after the caller's string may be gone.
Task RewardReveal::fly(std::string gain, Point from, Point to) {
    const auto flying = clip("collectinganimations", from);
    // The clip gets the same speed as the paced flight, so the two stay in step.
    flying->count = speed;
    flying->play(gain + "collectinganimation");
    co_await travel(flying->getGroup(), to, paced(1000ms));
    flying->destroy();
}

Task RewardReveal::flyToBar(Point from, int experience) {
    co_await fly("xp", from, bar.place());
    // Added on arrival, as with the counters.
    bar.add(experience);
}

// ---- the steps

Task RewardReveal::cardsPlayed() {
    const Point spot{panelX(), screen().middle().y};
    // Resting places outside the screen, from which the words slide in and to which they return.
    const float above = -80, below = screen().bottom() + 80;
    const bool several = cards > 1;
    // One card gives "onecard", three give "threecards", six give "fourcards"; "in" and "out" are
    // appended below.
    const auto name = fmt::format("{}card{}", countWord(cards), several ? "s" : "");
    const auto fan = clip("Reward", spot);
    const auto title = words("Rewards From", {spot.x, above}, 80, sky);
    const auto word = words(several ? "cards" : "card", {spot.x, below}, 65);
    const auto played = words("Played", {spot.x, below + 90}, 85);
    // Gives nothing back to wait for, so the waits between the calls set the rhythm of this step.
    const auto slide = [](const Ref<>& object, float y, Millis time, Ease ease) {
        move(object, {.y = y, .time = time, .ease = ease});
    };
    co_await wait(100ms);
    slide(word, spot.y + 225, 900ms, Ease::out);
    slide(played, spot.y + 315, 900ms, Ease::out);
    slide(title, spot.y - 350, 1200ms, Ease::out);
    fan->play(name + "in");
    co_await wait(600ms);

    const Point gains = spot + Point{0, 40};
    if (result.xp > 0) {
        playSound(sounds::REWARD_MISC2);
        // Flies in the scope while the cash below goes its own way, so the step isn't held up by
        // it.
        scope.start(flyToBar(gains, result.xp));
    }
    co_await wait(200ms);
    if (result.cash > 0) {
        slide(title, above, 1200ms, Ease::out); // the amount is no part of its sentence
        co_await wait(300ms);
        const auto sum = steps->group({.x = spot.x, .y = spot.y - 225});
        const auto icon = sum->image(art::game["money_icon"]);
        const auto digits = sum->text(grouped(result.cash), {.size = 80, .color = gold, .outline = 0.15f});
        // Centres icon and digits as one block with a gap of 20. An icon 100 wide and digits 200
        // wide stand at -110 and 60, which fills -160 to 160.
        icon->x = -digits->width / 2 - 10;
        digits->x = icon->width / 2 + 10;
        bump(sum, 1.25f);
        playSound(sounds::REWARD_CASH);
        co_await fly("money", gains, cash.place());
        cash.add(result.cash);
        // The delay and the fade add up to the 500 ms waited below, so the sum is invisible when
        // it is removed.
        move(sum, {.alpha = 0, .time = 200ms, .delay = 300ms});
        co_await wait(500ms);
        sum->remove();
    } else {
        co_await wait(500ms);
        slide(title, above, 1200ms, Ease::inOut);
    }
    slide(word, below, 1200ms, Ease::inOut);
    slide(played, below + 90, 1200ms, Ease::inOut);
    // The words are captured by copy, since the step may be over before their slide of 1200 ms is.
    scope.after(1200ms, [=] {
        for (const auto& text : {title, word, played}) text->remove();
    });
    co_await wait(100ms);
    co_await fan->playOnce(name + "out");
    fan->destroy();
}

Task RewardReveal::bingoPlaces() {
    // Brings the bar to the standing stored in the record, whatever the single gains have added up
    // to. Without "exp" in the record the bar is left alone.
    const auto after = [this] {
        if (const auto& present = result.present(); present.contains("exp"))
            bar.settle({.level = whole(present, "level", 1), .experience = whole(present, "exp")});
    };
    // Clips and medal places go up to eight; further places are not shown.
    const size_t count = std::min<size_t>(result.places.size(), 8);
    if (count == 0) {
        // The bar has to be settled for a round without bingos as well.
        after();
        co_return;
    }
    const Point spot{panelX(), screen().middle().y + 70}, top{spot.x, spot.y - 505}, gains = spot + Point{0, 100};
    const auto stars = clip("starfalinganimation", top + Point{0, 110});
    const auto ribbon = clip("Placebingotext", top);
    const auto pile = clip("PlaceBingo", spot);
    co_await wait(100ms);
    stars->play("animation");
    co_await ribbon->playOnce("in");
    const auto title =
        steps->text("BINGO PLACES",
                    {.x = top.x, .y = top.y - 4, .size = 54, .maxWidth = 440, .outline = 0.15f, .outlineColor = rgb(0x5E0820)});
    co_await pile->playOnce(fmt::format("{}bingoin", count));
    // The written places are added only after the clip has brought in the medals they lie on.
    const auto row = steps->group({.x = spot.x, .y = spot.y});
    std::vector<Ref<Text>> places;
    for (size_t i = 0; i < count; ++i) {
        const auto medal = medals(count)[i];
        places.push_back(
            row->text(result.places[i], {.x = medal.x, .y = medal.y, .size = medal.size, .color = brown, .translate = false}));
        bump(places.back(), 1.3f);
    }
    co_await wait(500ms);
    if (result.bingoCash > 0) {
        co_await fly("money", gains, cash.place());
        cash.add(result.bingoCash, 500ms);
    }
    if (result.bingoXp > 0) co_await flyToBar(gains, result.bingoXp);
    // Comes after the flight to the bar. Settling first would let the bingo experience be added on
    // top of a standing that is already final.
    after();

    playSound(sounds::INGAME_REWARDSCR_OPEN_APPEAR);
    // The medals go one after another: with three of them the delays are 80, 140 and 200 ms.
    for (size_t i = 0; i < count; ++i) shrinkAway(places[i], Millis(80 + 180 * i / count)); // as the clip does
    co_await pile->playOnce(fmt::format("{}bingoout", count));
    row->remove();
    if (result.bingoTokens > 0) co_await bingoTokens(spot + Point{0, -200});
    move(title, {.scaleX = 0, .time = 310ms, .delay = 170ms, .ease = Ease::in}); // as the ribbon does
    co_await ribbon->playOnce("out");
    title->remove();
    for (const auto& shown : {stars, ribbon, pile}) shown->destroy();
}

Task RewardReveal::bingoTokens(Point at) {
    const auto coins = clip("treasurebox_collectionitems", at);
    coins->count = 0.5f;
    co_await wait(200ms);
    // The clip's end is kept and awaited further down, so that the amount can appear and fly while
    // the clip still plays.
    const auto gone = coins->playOnce("token");
    co_await wait(800ms);
    const auto sum = amount(grouped(result.bingoTokens), at + Point{0, 190}, 80);
    co_await wait(1000ms);
    playSound(sounds::REWARD_TOKEN);
    scope.start(melt(sum, result.bingoTokens, 600ms));
    co_await fly("token", at, tokens.place());
    tokens.add(result.bingoTokens);
    co_await gone;
    coins->destroy();
}

// Items, and cash where nobody needs one.
Task RewardReveal::shadowCards() {
    if (result.shadowItems > 0) co_await shadowCard(itemOf(city), largeItem, Chest::item, result.shadowItems);
    if (result.shadowCash > 0) co_await shadowCard(art::game["shadowcard"], 2, Chest::cash, result.shadowCash);
}

// The large picture rises from below and stays while a small copy of an item, or the money clip,
// flies to the counter. Only then does it sink out of sight again.
Task RewardReveal::shadowCard(Frame prize, float scale, Chest::Kind kind, int gained) {
    const Point spot{panelX(), screen().middle().y};
    const float below = screen().bottom() + 200;
    const auto large = steps->group({.x = spot.x, .y = below});
    Animation::create({.skeleton = "popupglow", .parent = large})->play("treasure_final", {.loop = true});
    large->image(prize, {.scale = scale});
    co_await move(large, {.y = spot.y, .time = 500ms, .ease = Ease::outBack});
    playSound(lookOf({.kind = kind}, city).sound);
    burst(*steps, spot, 2.5f);
    if (kind == Chest::item) {
        const auto flying = steps->image(prize, {.x = spot.x, .y = spot.y, .scale = flyingItem});
        co_await wait(450ms);
        co_await travel(flying, items.place(), 500ms);
        flying->remove();
    } else {
        co_await fly("money", spot, cash.place());
    }
    // kind picks the same counter that the flight above went to, so a new kind needs a matching
    // branch there.
    counterOf(kind).add(gained, 500ms);
    co_await wait(600ms);
    co_await move(large, {.y = below, .time = 500ms, .ease = Ease::in});
    large->remove();
    co_await wait(500ms);
}

Task RewardReveal::doublePayout() {
    if (!result.doubled) co_return;
    const Point spot{panelX(), screen().middle().y};
    const float below = screen().bottom() + 200;
    const auto picture = steps->image(art::game["2xpayout"], {.x = spot.x, .y = below, .scale = 1.2f});
    co_await move(picture, {.y = spot.y, .time = 500ms, .ease = Ease::outBack});
    const std::array copies{clip("2xpayout", spot + Point{-190, 40}), clip("2xpayout", spot + Point{190, 40})};
    for (const auto& copy : copies) copy->play("animation");
    co_await wait(450ms);
    // Both copies travel for 500 ms and only the second call is awaited, so both have arrived when
    // they are destroyed.
    scope.start(travel(copies[1]->getGroup(), tokens.place(), 500ms));
    co_await travel(copies[0]->getGroup(), cash.place(), 500ms);
    for (const auto& copy : copies) copy->destroy();
    // Adding a counter's own total doubles it: 120 becomes 240.
    cash.add(cash.total(), 500ms);
    tokens.add(tokens.total(), 500ms);
    co_await wait(600ms);
    co_await move(picture, {.y = below, .time = 500ms, .ease = Ease::in});
    picture->remove();
    co_await wait(500ms);
}

// ---- chests

GainCounter& RewardReveal::counterOf(Chest::Kind kind) {
    // Every kind without a case lands on the potions. openChest turns unknown chests away before
    // it gets here.
    switch (kind) {
    case Chest::token: return tokens;
    case Chest::cash: return cash;
    case Chest::powerup: return powerUps;
    case Chest::item: return items;
    default: return potions;
    }
}

Task RewardReveal::openChests() {
    fastForward->visible = true;
    fadeIn(fastForward);
    // The button is already visible at this point, and GameReward::play hides it when there are no
    // chests.
    if (result.chests.empty()) co_return;
    const Point spot{panelX(), screen().middle().y + 190}, above = spot + Point{0, -400};
    // Becomes the ending of the clip names: a multiplier of 1 plays "in", 1.5 plays "in2" and 2
    // plays "in3".
    const auto look = finish(result.multiplier);
    treasure.box = clip("treasurebox", spot);
    treasure.contents = clip("treasurebox_collectionitems", above);
    co_await wait(100ms);
    co_await treasure.box->playOnce("in" + look);
    // Both texts start empty and are filled anew by openChest for each chest, so they must exist
    // before the loop.
    treasure.left = words("", spot + Point{265, 40}, 110);
    treasure.amount = words("", above + Point{0, 175}, 80, gold);
    treasure.box->play("idle" + look, {.loop = true});

    // Runs from the last chest to the first, and left includes the one being opened: three chests
    // read x3, x2, x1.
    for (size_t left = result.chests.size(); left > 0; --left)
        co_await openChest(result.chests[left - 1], static_cast<int>(left));
    collectTheRest();
    // collect raises its counter after 1300 ms. This wait must stay longer than that, or the log
    // would read totals that lack the chests skipped in fast forward.
    co_await wait(1400ms);
    hideFastForward();
    treasure.left->remove();
    treasure.amount->remove();
    treasure.contents->destroy();
    co_await wait(100ms);
    treasure.box->count = speed;
    co_await treasure.box->playOnce("out" + look);
    treasure.box->destroy();
    co_await wait(paced(1000ms));
}

Task RewardReveal::openChest(Chest chest, int left) {
    // Passed over without sound or gain, though it still counts in the number left.
    if (chest.kind == Chest::unknown) co_return;
    playSound(sounds::INGAME_REWARDSCR_OPEN_APPEAR);
    // Only sums up, by kind: token chests of 50 and 100 leave 150 for collectTheRest. A chest
    // already open when the button is pressed finishes its own way and is not summed here.
    if (speed != 1) {
        unseen[chest.kind] += chest.amount;
        co_return co_await wait(60ms); // a rattle, and no blast
    }
    const auto look = lookOf(chest, city);
    const Point from{treasure.contents->x, treasure.contents->y};
    const auto gone = treasure.contents->playOnce(look.clip);
    co_await wait(paced(100ms));
    treasure.left->set(fmt::format("x{}", left));
    treasure.amount->set("x" + grouped(chest.amount));
    bump(treasure.left);
    bump(treasure.amount);
    co_await wait(paced(800ms));

    playSound(look.sound);
    scope.start(melt(treasure.amount, chest.amount, paced(500ms)));
    auto& counter = counterOf(chest.kind);
    // Without a gain clip the picture itself flies: the city's item for an item chest, the icon
    // for a potion.
    if (look.gain.empty()) {
        const auto picture = chest.kind == Chest::item ? itemOf(city) : art::game[look.icon];
        const auto flying = steps->image(picture, {.x = from.x, .y = from.y, .width = 90, .height = 90});
        co_await travel(flying, counter.place(), paced(1000ms));
        flying->remove();
    } else {
        co_await fly(look.gain, from, counter.place());
    }
    counter.add(chest.amount);
    // The next chest plays on the same clip, so this one has to be over first.
    co_await gone;
    co_await wait(paced(100ms));
}

void RewardReveal::collectTheRest() {
    // All kinds start together, and when nothing was skipped the map is empty and nothing happens.
    for (const auto& [kind, amount] : unseen) scope.start(collect(kind, amount));
}

Task RewardReveal::collect(Chest::Kind kind, int amount) {
    auto& counter = counterOf(kind);
    const Point at = counter.place();
    const auto icon = steps->image(art::game[lookOf({.kind = kind}, city).icon], {.x = at.x, .y = at.y - 100});
    move(icon, {.alpha = 0, .time = 300ms, .ease = Ease::in});
    // The icon drops 100 onto the counter while it fades; both moves last 300 ms, so it is
    // invisible when removed.
    co_await move(icon, {.y = at.y, .time = 300ms, .ease = Ease::in});
    icon->remove();
    const auto plus =
        steps->text("+" + grouped(amount), {.x = at.x + 95, .y = at.y - 60, .size = 50, .color = green, .outline = 0.15f});
    bump(plus, 1.3f);
    co_await wait(1000ms);
    // The number runs up for the same 500 ms that the plus stays on afterwards.
    counter.add(amount, 500ms);
    co_await wait(500ms);
    plus->remove();
}
