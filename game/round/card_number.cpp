/*
 * Runs one cell of a card, from its reward falling in to the server's answer to its daub. Touches,
 * automatic daubs and wild daubs meet in activateNumber(), which either toggles the player's pale
 * mark or goes on to daub(). The daub shows at once, while celebrate() and askServer() run beside
 * each other; a refusal leads to takeBack(). _msgSent keeps the cell from being daubed twice, and
 * closed, set when the card claims, keeps it shut even after a refusal.
 */
#include "game/round/card_number.h"

#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/game_logs.h"
#include "game/kit/texture_manager.h"
#include "game/round/game_powerup.h"
#include "game/shell/firebase.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

#include <cmath>

namespace {
constexpr float side = 120;     // of the square that a finger can hit
constexpr float rim = 20;       // of the card
constexpr float trembling = 20; // a finger that moved further didn't mean the cell
constexpr Millis soon = 30ms, beat = 300ms;
constexpr float chestScale = 1.3f;
constexpr Color strongLight = rgb(0xFFA316), weakLight = rgb(0xFFE958);
constexpr float piece = 0.37f; // the puzzle piece is drawn large, to stay sharp while it grows

Ref<Group> mark(Group& cell, const Frame& shape, Color colour) {
    const auto made = cell.group();
    made->image(shape, {.width = 100, .height = 100, .tint = colour});
    made->image(art::game["doubgloss"]);
    return made;
}
} // namespace

CardNumber::CardNumber(const CellLayers& layers, CardTable& table, const CellListeners& tell, const CellOptions& options)
    : _id(options.number), _cardId(options.cardId), table(table), tell(tell), reward(options.reward) {
    _group = layers.cells->group({.x = options.x, .y = options.y});
    above = layers.above->group({.x = options.x, .y = options.y});
    light = _group->rect({.width = side - 6, .height = side - 6, .color = rgb(0xFFC933), .corner = 17, .visible = false});
    _daubStyle = mark(*_group, table.dauber.picture, table.dauber.color);
    _daubStyle->visible = false;
    _textField = _group->text(std::to_string(_id), {.color = black, .font = fontFor("normal_font_num")});
    _textField->setSize(70); // in every language
    // The touch area is created after the light, the mark and the digits, so it lies over them. At
    // 120 wide, with cells 134 apart, it leaves 14 between neighbours.
    const auto area = _group->image(Frame{}, {.width = side, .height = side});
    area->onTouch([this](const Touch& touch) { return touched(touch); });
    layReward();
}

void CardNumber::layReward() {
    if (!isSpecial()) return;
    const bool chest = reward == CellReward::chest;
    // Stays hidden until rewardFalls() has played its clip, and lies beneath the daub.
    _spe = _group->image(art::game[chest ? "treasureboxicon" + table.chestSuffix() : "moneysquare"],
                         {.scale = chest ? chestScale : 1, .alpha = 0.5f, .visible = false});
    _spe->placeBefore(_daubStyle);
}

void CardNumber::becomeFreeCentre() {
    // initEveryThing() passes over a free cell, so it isn't enabled for daubing.
    free = true;
    _textField->visible = false;
    mark(*_group, table.dauber.plain, table.dauber.color);
    _group->image(art::game["star"]);
}

void CardNumber::initEveryThing() {
    if (_isEnable || free || closed) return; // once: by then it may be daubed
    _isEnable = true;
    _msgSent = false;
}

Task CardNumber::playAnimation() {
    // The reward lands before the cell is enabled here, though the card may have enabled it
    // earlier.
    if (isSpecial()) co_await rewardFalls();
    initEveryThing();
}

Task CardNumber::rewardFalls() {
    const auto doub = clip("doub");
    co_await doub->playOnce(reward == CellReward::chest ? "addtreasure" + table.chestSuffix() : "addmoney", soon);
    doub->destroy();
    _spe->visible = true;
}

void CardNumber::disableTouch() {
    // While _msgSent is set the cell refuses touches and daubs and stops flashing. takeBack()
    // copies closed into it, so a refused daub doesn't reopen the cell.
    _msgSent = closed = true;
    _isEnable = false;
}

std::shared_ptr<Animation> CardNumber::clip(std::string_view skeleton) {
    return Animation::create({.skeleton = skeleton, .parent = above});
}

// ---- daubing

bool CardNumber::touched(const Touch& touch) {
    if (touch.phase == Touch::began) {
        if (_msgSent || !_isEnable || table._gameOver) return false; // a swipe may begin here
        touch.target->takeFocus();
        playSound(sounds::INGAME_DAUB);
    }
    const bool down = touch.phase == Touch::began || touch.phase == Touch::moved;
    _group->setScale(down ? 0.93f : 1);
    // The distance counts on each axis by itself: 15 across and 18 down is still a tap, 25 across
    // isn't. The cell springs back either way.
    const bool meant = std::abs(touch.x - touch.startX) <= trembling && std::abs(touch.y - touch.startY) <= trembling;
    if (touch.phase == Touch::ended && meant) activateNumber();
    return true;
}

void CardNumber::activateNumber(Release how) {
    if (_msgSent || !_isEnable || table._gameOver) return;
    // This local hides the member of the same name until the end of the method.
    Daub daubed{how};
    if (table.gameDetails->daubTest) _active = true;
    if (_wildDoub && !_active) { // a called number needs no help
        // Made active before the card is told, because the card may answer by releasing the wild
        // daub on all its cells, this one too.
        _active = daubed.wild = true;
        tell.DEACTIVE_WILD_DAUB();
    }
    if (_active) return daub(daubed); // whether it was marked ahead or not
    _clicked = !_clicked;             // the player's own mark, which nobody else hears of
    look();
}

void CardNumber::daub(Daub how) {
    // Set before anyone is told: the card reads the daubs of all cells to look for a bingo, and
    // look() needs them to choose mark and colours.
    _clicked = _msgSent = daubed = true;
    if (how.automatic || how.wild) { // these look alike, whatever style the player has
        _autoDaubAssets = mark(*_group, table.dauber.plain, table.dauber.color);
        _autoDaubAssets->image(art::game["star"], {.x = 42, .y = -43, .scale = 0.42f});
        _autoDaubAssets->placeBefore(_textField);
    }
    look();
    const auto mark = _autoDaubAssets ? Ref<>(_autoDaubAssets) : Ref<>(_daubStyle);
    const float size = mark->scaleX;
    mark->setScale(size * 0.7f);
    move(mark, {.scale = size, .time = 130ms, .ease = Ease::outBack});

    // The player's own daubs and those of the auto daub count for the power-ups; wild ones and
    // those made by a power-up don't.
    if (how.boost || (!how.automatic && !how.wild)) table._powerUps.animate();
    scope.start(celebrate(how));
    scope.start(askServer(how));
    tell.daubed();
}

void CardNumber::look() {
    // The two marks exclude each other: with an automatic or wild one in place, the player's style
    // stays hidden.
    _daubStyle->visible = _clicked && !_autoDaubAssets;
    _daubStyle->alpha = daubed ? 1 : 0.4f; // the player's own mark is paler
    light->visible = false;
    colourDigits();
}

void CardNumber::colourDigits() { _textField->setColor(daubed || onStar ? white : black); }

// With eight cards, those behind the first page daub without clips for plain cells and without
// flying rewards.
bool CardNumber::quiet() const { return table.eightCards() && _cardId >= 2; }

Task CardNumber::celebrate(Daub how) {
    const bool chest = reward == CellReward::chest;
    // A chest counts as a daub for the daily quest however it was daubed, a plain cell only if it
    // wasn't automatic, and cash not at all.
    if (chest || (!isSpecial() && !how.automatic)) player().setRawDataForDailyQuest(DailyQuest::daub);
    if (chest) player().setRawDataForDailyQuest(DailyQuest::chest);
    if (isSpecial() || how.automatic) playSound(sounds::INGAME_REWARD_DAUB);
    if (isSpecial()) {
        (chest ? tell.INCREAMENT_BOX : tell.INCREAMENT_CASH)();
    } else if (how.automatic && quiet()) {
        co_return;
    }
    const auto doub = clip("doub");
    if (isSpecial()) co_await doub->playOnce(chest ? "doubtreasure" + table.chestSuffix() : "doubmoney", soon);
    else if (how.automatic) co_await doub->playOnce("freedoubeffect", soon);
    if (_isPuzzle) co_await showPiece();
    co_await doub->playOnce("doubeffect", soon);
    doub->destroy();
}

Task CardNumber::askServer(Daub how) {
    // Holds the details for as long as the answer takes, as they are needed again for the log.
    const auto details = table.gameDetails;
    Record body{{"gid", details->gid}, {"number", _id}, {"cardId", _cardId}, {"instantWin", _canWin}, {"puzzle", _isPuzzle}};
    // Sent only for a reward that a power-up laid here, not for one that was dealt with the card.
    if (_force) body["force"] = static_cast<int>(reward);
    const Later<Record> answer; // however late it comes
    connection().request("connector.entryHandler.activate", body, [answer](const Record& reply) { answer.set(reply); });
    Record reply = co_await answer;
    // A daub test still waits for the server but then puts its own success in place of the answer.
    if (details->daubTest) reply = {{"pickSuccess", true}, {"reward", {{"coin", 10}, {"xp", 100}}}};

    config.classes.gameLog->logDaub(details->isTour, details->gid,
                                    {.type = static_cast<int>(reward), .automatic = how.automatic, .instantWin = _canWin});
    if (_spe) _spe->alpha = 0;
    if (!flag(reply, "pickSuccess")) takeBack();
    if (flag(reply, "isBingo")) {
        const bool instantWin = _canWin;
        // The card has often found the bingo itself by now. Telling it again is harmless, because
        // the hint and the claim each happen once.
        tell.FOR_BINGO();
        tell.TUT_BINGO();
        tell.AUTO_BINGO();
        if (instantWin) tell.INSTANT_WIN_BINGO();
    }
    if (quiet()) co_return;
    const auto& won = field(reply, "reward");
    const int coin = whole(won, "coin"), xp = whole(won, "xp");
    // One after the other, so the texts don't overlap. An amount of zero shows nothing, and a wild
    // daub shows its name in place of the xp.
    if (coin) co_await flyUp("+" + grouped(coin), {0.05f, 0.839f, 0}, 1);
    if (xp && how.wild) co_await flyUp(translated("Wild Daub"), {1, 0, 0}, 0.7f);
    else if (xp) co_await flyUp(fmt::format("+{}xp", xp), {0.035f, 0.753f, 0.925f}, 0.7f);
}

void CardNumber::takeBack() {
    _active = _clicked = daubed = false;
    _msgSent = closed; // the card may have claimed meanwhile
    _autoDaubAssets->remove();
    // Cleared as well as removed, because look() and the next daub() decide by this reference
    // which mark to show.
    _autoDaubAssets = nullptr;
    if (_puzzle) restPiece();
    look();
}

Task CardNumber::flyUp(std::string words, Color color, float alpha) {
    const auto flying = above->group();
    flying->image(table.whitePatch, {.scale = 0.5f, .alpha = alpha});
    const auto text =
        flying->text(words, {.size = 60, .color = color, .maxWidth = 190, .translate = false, .outline = 0.1f, .alpha = alpha});
    // On a card 700 wide, a text of 190 may reach 350 - 20 - 95 = 235. In the last column, at x =
    // 266, it is moved 31 to the left. The cell's own place is subtracted because the text hangs
    // in the cell's group.
    const float reach = art::game.size("card").x / 2 - rim - text->width / 2; // where the card ends, its page may end too
    flying->x = std::clamp(above->x, -reach, reach) - above->x;
    co_await move(flying, {.y = -100, .time = 600ms});
    flying->remove();
}

// ---- waiting for the player

// All flashing numbers keep time with one another.
Pause CardNumber::flash() {
    const auto now = engine().clock.now();
    light->visible = true;
    // The colour depends on the clock alone. At 1000 ms, 1000 / 300 = 3 is odd, so the light is
    // weak, and the wait is 300 - 100 = 200 ms, up to the next change at 1200.
    light->color = now / beat % 2 == 0 ? strongLight : weakLight;
    colourDigits();
    return wait(beat - now % beat);
}

void CardNumber::blink() {
    if (!std::exchange(blinks, true)) scope.start(overdue());
}

Task CardNumber::overdue() {
    // The player gets five seconds to find the number alone. A daub in that time means that no
    // flash comes.
    co_await wait(5s);
    while (!_msgSent) co_await flash();
    look();
}

void CardNumber::wildDaubAnimation() {
    if (!std::exchange(_wildDoub, true)) scope.start(wild());
}

Task CardNumber::wild() {
    while (_wildDoub && !_msgSent) co_await flash();
    // Puts the light out, whether the cell was daubed or the wild daub was spent elsewhere.
    look();
}

// ---- what power-ups lay on the cell

void CardNumber::addCoinOrChest(CellReward kind) {
    // Comes first, since both the icon and the falling clip are chosen by it.
    reward = kind;
    _force = true;
    layReward();
    scope.start(rewardFalls());
}

void CardNumber::instantWin() {
    // Holds at once, so a daub made while the star is still falling already counts as an instant
    // win for the server.
    _canWin = true;
    scope.start(starFalls());
}

Task CardNumber::starFalls() {
    const auto star = clip("instantwin");
    co_await star->playOnce("in", soon);
    // The star falls above all cells and then slips in under this cell's digits, which turn white
    // only now.
    star->getGroup()->placeBefore(_textField);
    onStar = true;
    colourDigits();
    star->playWithDelay("idle", soon, {.loop = true});
}

void CardNumber::activatePuzzle() {
    _isPuzzle = true;
    // Begins at 4 * 0.37 = 1.48 and shrinks to 0.74, its size at rest; a daub makes it grow to
    // 1.11.
    _puzzle = above->image(art::game["puzzle"], {.scale = 4 * piece});
    scope.start(swing(1s));
    move(_puzzle, {.scale = 2 * piece, .alpha = 0.9f, .time = 1s}).then(scope.guard([this] { restPiece(); }));
}

void CardNumber::restPiece() {
    // Sets everything anew, because takeBack() also calls this after showPiece() has enlarged,
    // brightened and perhaps hidden the piece.
    _puzzle->visible = true;
    _puzzle->setScale(2 * piece);
    _puzzle->alpha = 0.9f;
    _puzzle->placeBefore(_daubStyle);
}

// The piece leaps up at its daub. The next clip begins while it is still there.
Task CardNumber::showPiece() {
    auto event = player().commonEventParams();
    event.update({{"gamesPlayed", player().getGamesPlayed()},
                  {"sessionGamesPlayed", player().getSessionGamesPlayed()},
                  {"puzzleString", player().getPuzzleStringCal()}});
    logEvent("puzzle_daub", event);
    // Lifted out of the cell, so that neighbours don't cover it as it grows.
    above->add(_puzzle);
    _puzzle->alpha = 1;
    scope.start(swing(1600ms));
    co_await move(_puzzle, {.scale = 3 * piece, .time = 600ms});
    scope.after(1s, [this] {
        // If the server has refused the daub by then, the piece is back at rest and has to stay
        // visible.
        if (_msgSent) _puzzle->visible = false;
    });
}

Task CardNumber::swing(Millis time) {
    const auto end = engine().clock.now() + time;
    // Turns to -30 and 30 by turns, 200 ms each, so one second gives about five turns before the
    // piece straightens up.
    for (float turn = -30; engine().clock.now() < end; turn = -turn) co_await move(_puzzle, {.rotation = turn, .time = 200ms});
    move(_puzzle, {.rotation = 0, .time = 100ms});
}
