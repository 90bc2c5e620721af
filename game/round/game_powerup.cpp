/*
 * Turns daubs into steps of a meter and, once it is full, offers a power-up that the server has to
 * confirm. animate() starts fill(), the last step to arrive runs offer(), use() sends the drawn
 * kind off, and a good answer applies its effect, takes over the new pool and empties the meter
 * with reset(). From the last step until that reset further daubs are lost to it. create() must
 * come first: it sets the cards and the pictures that the others work on.
 */
#include "game/round/game_powerup.h"

#include "base/files.h"
#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/by_language.h"
#include "game/kit/fitted_text.h"
#include "game/kit/game_logs.h"
#include "game/kit/new_button.h"
#include "game/kit/texture_manager.h"
#include "game/round/card_management.h"
#include "game/round/game_boost_details.h"
#include "game/shell/firebase.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/tutorial/tutorial.h"

namespace {
constexpr Point socket{-32, -3}, slot{72, -3}; // on the base

// The names of the icons, and of the kinds in the events.
constexpr std::string_view _ids[] = {"Singledaub",     "Treasure square", "MoneySquare",  "Doubledaub", "DoubleXP",
                                     "DoubleWinnings", "Instantwin",      "Supercharger", "WildDaub",   "3Daub"};
static_assert(std::size(_ids) == rules::powerUpCount);
} // namespace

void Powerup::create(Group& parent, CardManagement& cardsUI) {
    _cardsUI = &cardsUI;
    layer = Ref<Group>(std::static_pointer_cast<Group>(parent.shared_from_this()));
    _group = parent.group();
    base = _group->image(art::game["powerupbase"]);
    base->onTap([this](const Touch&) { return player().getAutoPowerUp() ? false : (use(), true); });
    x = _group->x = screen().right() - base->width / 2 - 20;
    y = _group->y = base->height / 2 + 40;

    const auto clip = [&](std::string_view skeleton, Point at) {
        return Animation::create({.skeleton = skeleton, .parent = _group, .x = at.x, .y = at.y});
    };
    _thunder = clip("powerup", socket);
    _thunder->play("idle", {.loop = true});
    _powerCharged = clip("powercharged", socket);
    _powerCharged->play("poweridle", {.loop = true});

    const auto mask = loadPicture(engine().files->packs / "images/game/powerupbarfillmask.jpg");
    bar = _group->image(art::game["autodoubicon1"], {.x = slot.x, .y = slot.y});
    drained = _group->image(art::game["powerupbarfill2"], {.x = slot.x, .y = slot.y});
    for (const auto& shown : {bar, drained}) shown->setMask(mask);
    surface = _group->group({.y = bar->height});
    ebb = _group->group({.y = bar->height});
    _bubbles = clip("powerupbar_bubbles", slot);
    _bubbles->play("cooldowneffect", {.loop = true});
    scope.every(30ms, [this] { followSurface(); });
    followSurface();
    _barEffect = clip("powerupbareffect", slot);
    createAuto();
}

// The moves change only the y of two empty groups, and this carries it over to the masks. y runs
// down: at bar->height a fill is empty and hidden, at 0 it is full. The bubbles ride on the higher
// level, hence the smaller y; that is 12 above the bar's lower edge when empty, 12 above its upper
// edge when full.
void Powerup::followSurface() {
    for (const auto& [fill, level] : {std::pair(bar, surface), {drained, ebb}}) {
        if (fill->mask) fill->mask->y = level->y;
        fill->visible = level->y < bar->height;
    }
    _bubbles->setXY(slot.x, slot.y + std::min(surface->y, ebb->y) - bar->height / 2 - 12);
}

// ---- filling

void Powerup::animate() {
    if (!_cardsUI || _cardsUI->isGameover() || started >= steps) return;
    ++started;
    scope.start(fill());
}

// Each step rises to its own share of the height: with 4 steps and a bar 200 high, the first would
// move the surface from 200 to 150, the fourth to 0. When steps overlap, only the last to arrive
// goes on: after three quick daubs started is 3, the first two return with arrived at 1 and 2, and
// the third plays the effect.
Task Powerup::fill() {
    const float height = bar->height;
    move(surface, {.y = height - height * started / steps, .time = 1s});
    co_await wait(1s);
    if (++arrived < started) co_return;
    _barEffect->count = 2;
    _barEffect->play("powerbaranimation");
    if (arrived == steps) co_await offer();
}

Task Powerup::offer() {
    _powerCharged->play("powercharged");
    co_await wait(500ms);
    scope.start(chime());
    auto kinds = choice();
    if (kinds.empty()) {
        tellWhyNot();
        while ((kinds = choice()).empty()) co_await wait(500ms); // what was bought just before the round may arrive in it
        if (resting) createAuto();
        resting->remove();
    }
    // A kind stands in the list once, so holding many of it doesn't raise its chance. From here to
    // the glow there must be no wait: use() acts as soon as offered is set, and needs icon and
    // iconGlow.
    offered = kinds[engine().random.whole(0, static_cast<int>(kinds.size()) - 1)];
    tutorial().gamePowerUp(layer, rules::daubsOf(offered) > 0);
    icon = _group->image(art::game[_ids[offered - 1]], {.x = socket.x, .y = socket.y, .scale = 0.3f});
    icon->shield = true;
    icon->onTouch([this](const Touch& touch) {
        if (touch.phase == Touch::ended && !player().getAutoPowerUp()) use();
        return true;
    });
    move(icon, {.scale = 0.85f, .time = 200ms, .ease = Ease::outBack});
    iconGlow = Animation::create({.skeleton = "powerupbariconeffect", .parent = _group, .x = socket.x, .y = socket.y});
    iconGlow->play("effect", {.loop = true});
    co_await wait(1s);
    // A tap or switchAuto() may have used it during this second; then offered is 0 and the call
    // does nothing.
    if (player().getAutoPowerUp() || config.CLIENT_DEBUG_MODE) use();
}

// What it may draw. On the first day the server names the next one, which costs nothing; later the player's own count, also those
// that have come since the cards were dealt.
std::vector<int> Powerup::choice() const {
    const Record& held = player().getPowerUps();
    const bool ownCount = player().getIsFirstDay() != Days::firstDay;
    std::vector<int> kinds;
    for (int kind = 1; kind <= rules::powerUpCount; ++kind) {
        const auto place = static_cast<size_t>(kind - 1);
        // His own counts are left out on the first day, whereas the pool from the server is asked
        // on every day. Where the list of counts is too short, a kind passes for not held.
        const bool isHeld = ownCount && place < held.size() && asWhole(held[place]) > 0;
        if ((isHeld || std::ranges::count(_gameDetails->powerUp, kind) > 0) && helps(kind)) kinds.push_back(kind);
    }
    return kinds;
}

// Else it isn't used up. One that costs nothing is: only then the next one comes.
bool Powerup::helps(int kind) const {
    const bool free = player().getIsFirstDay() == Days::firstDay;
    if (rules::worksAllRound(kind) && used.contains(kind)) return false;
    if (kind == rules::doublePayOut) return true;
    // On the first day double XP is judged like the others, by whether a card can still win. Later
    // it needs no win, but is ruled out while a double XP boost runs or at the top level.
    if (kind != rules::doubleRoundXp || free) return _cardsUI->canWin();
    return !boosts.isActive(rules::doubleXp) && player().getCurrentLevel() < rules::levelCount;
}

// Not over a called number, nor once the power-up is in use.
Task Powerup::chime() {
    news = true;
    co_await config.libs.audioManager->callerIsFree();
    if (news) playSound(sounds::INGAME_POWERUP_READY);
}

// ---- using

void Powerup::use() {
    // Taking the offer away first lets a second tap, or the delayed call in offer(), find nothing:
    // one offer sends one request at most.
    const int kind = std::exchange(offered, 0);
    if (!kind) return;
    news = false;
    playSound(sounds::BUTTON_MISC3);
    iconGlow->destroy();
    tutorial().removePowerUp(player().getAutoPowerUp() ? 3s : 0ms); // Auto leaves one second to read it, and four are needed
    if (_cardsUI->isGameover() || !helps(kind)) return;
    icon->remove();
    askServer(kind);
}

// The meter rests until the answer comes, however late: the power-up is paid by then.
void Powerup::askServer(int kind) {
    // Only show touches this object, so it is the part bound to scope. The outer callback holds
    // just kind and show, and can count the power-up when the meter is gone.
    const GameNetworker::Callback show = scope.guard([this, kind](const Record& reply) { answered(kind, reply); });
    connection().request(
        "connector.entryHandler.activatePowerUp",
        {{"id", kind}, {"gid", _gameDetails->gid}, {"dayId", player().getIsFirstDay()}, {"puzzle", _cardsUI->puzzleNumbers()}},
        [kind, show](const Record& reply) {
            if (flag(reply, "success")) player().countPowerUp(kind); // for today's tasks, also after the round
            show(reply);
        });
}

void Powerup::answered(int kind, const Record& reply) {
    if (flag(reply, "over")) return; // the round, while the power-up was on its way: the player keeps it
    // No reset() follows a refusal, so started stays at its full count and the meter takes no
    // further steps.
    if (!flag(reply, "success")) {
        Animation::create({.skeleton = "powerupbuy", .parent = _group, .x = socket.x, .y = socket.y})
            ->play("idle2", {.loop = true});
        return runOut(player().getPowerUpsCount() == 0 ? "Out of Powerups" : "Something went wrong");
    }
    ++_count;
    used.insert(kind);
    givePowerUp(kind, cellsFrom(field(reply, "cells")));
    _gameDetails->powerUp = poolFrom(field(reply, "power"));
    config.classes.gameLog->logPowerUsed(_ids[kind - 1]);
    scope.start(reset());
}

void Powerup::givePowerUp(int kind, const ChosenCells& cells) {
    const auto announce = [this](std::string clip) {
        const auto middle = layer->fromStage(screen().middle());
        const auto words = Animation::create({.skeleton = "powerupsanimation", .parent = layer, .x = middle.x, .y = middle.y});
        words->playWithDelay(std::move(clip), 30ms, {.completed = [words = words.get()] { words->destroy(); }});
    };
    if (const int daubs = rules::daubsOf(kind)) return _cardsUI->activateNums(daubs, cells);
    switch (kind) {
    case rules::treasure: return _cardsUI->activateChestOrCoins(CellReward::chest);
    case rules::money: return _cardsUI->activateChestOrCoins(CellReward::cash);
    case rules::doubleRoundXp: return announce("doublexp");
    case rules::doublePayOut: announce("2xpayout"); return _cardsUI->doublePayment();
    case rules::instantWin: return _cardsUI->instantWin(cells);
    case rules::superCharger: return supercharge();
    case rules::wildDaub: announce("wilddaub"); return _cardsUI->activateWildDoub();
    }
}

// From now on fewer steps fill it.
void Powerup::supercharge() {
    // exchange() sets the new number and hands back the old one, so a second supercharge returns
    // here and adds no second set of bolts.
    if (std::exchange(steps, rules::superCharged) == rules::superCharged) return;
    base->setFrame(art::game["powerupbase2"]);
    const auto bolts = Animation::create({.skeleton = "electricity", .parent = _group, .x = slot.x - 30, .y = slot.y});
    bolts->playWithDelay("animation", 30ms, {.loop = true});
}

// The bar runs out in another colour. Daubs count again at once.
Task Powerup::reset() {
    // The change of colour: ebb takes over the level that surface had and sinks from there, while
    // surface drops to empty at once. A full bar gives ebb 0, which then runs down to bar->height
    // in 400 ms.
    ebb->y = std::exchange(surface->y, bar->height);
    move(ebb, {.y = bar->height, .time = 400ms});
    followSurface();
    co_await wait(33ms);
    // This lets animate() take steps again. Both have to fall together, or fill() would compare
    // new steps with old arrivals.
    started = arrived = 0;
}

void Powerup::tellWhyNot() {
    if (player().getPowerUpsCount() == 0) return runOut("Out of powerups!");
    if (!_cardsUI->canWin()) return; // the others still play
    rest("Saved for later!");
    const Record& counts = player().getPowerUps();
    // The place of the first count above 0 fits _ids: counts of 0, 0, 2 give place 2, MoneySquare.
    // This relies on the total asked above agreeing with the list, since a search without a hit
    // yields the place past its end.
    const auto held = std::ranges::find_if(counts, [](const Record& count) { return asWhole(count) > 0; }) - counts.begin();
    resting->image(art::game[_ids[held]], {.x = socket.x, .y = socket.y, .scale = 0.85f, .alpha = 0.5f});
}

void Powerup::runOut(std::string_view line) {
    rest(line);
    resting->text("Buy!", {.x = socket.x,
                           .y = socket.y,
                           .size = 60 * byLanguage({{"ja", 0.6f}}),
                           .maxWidth = 104,
                           .outline = ink::line,
                           .outlineColor = ink::red});
    player().setOutOfLogs(true);
}

// The switch makes room for a line.
void Powerup::rest(std::string_view line) {
    autoSwitch->remove();
    resting = _group->group();
    resting->rect(
        {.y = 112, .width = 236, .height = 44, .color = rgb(0x34187E), .corner = 22, .stroke = 3, .strokeColor = rgb(0x1E1450)});
    resting->text(line, {.y = 111, .size = 25, .maxWidth = 212});
}

// ---- Auto

void Powerup::createAuto() {
    autoSwitch = _group->group({.y = 122});
    autoSwitch->rect({.width = 216, .height = 84, .alpha = 0.01f})->onTap([this](const Touch&) {
        playSound(sounds::BUTTON_SUB);
        switchAuto();
        return true;
    });
    autoSwitch->image(art::game["autoicon"], {.x = -50});
    fitted(*autoSwitch, "Auto", {.x = -50, .y = -1, .size = 30, .color = black, .maxWidth = 76});
    autoButton = pressable(*autoSwitch, art::game["autooff"], {46, 0}, [this] { switchAuto(); });
    autoText = fitted(*autoSwitch, "", {.x = 46, .size = 27, .maxWidth = 64, .outline = ink::line});
    showAuto();
}

void Powerup::showAuto() {
    const bool on = player().getAutoPowerUp();
    const auto picture = art::game[on ? "autoon" : "autooff"];
    autoButton->setFrames(picture, picture);
    autoText->set(translated(on ? "ON" : "OFF"));
}

void Powerup::switchAuto() {
    auto event = player().commonEventParams();
    const bool on = !player().getAutoPowerUp();
    // Turning Auto on uses a waiting offer at once, as the check in offer() may have passed
    // already. It comes before the setting changes, so use() still sees Auto off and takes the
    // tutorial away without the 3 s.
    if (on) use();
    player().setAutoPowerUp(on);
    showAuto();
    event["powerFlg"] = on ? "on" : "off";
    logEvent("btn_onOff_powerup", event);
}
