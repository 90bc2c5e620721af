/*
 * Carries the player from asking for a seat to the start of the round. joinRoom gets the seat,
 * show opens the screen and routes the room's pushes into hear, and askForCards and takeCards
 * bring the cards; then startRound hands everything to GamePlayV2. The phase decides what a push,
 * a break or a press may do, so it is changed before the calls that depend on it. What belongs to
 * the open screen runs in scope, which destroy closes; what leads on after that runs in
 * afterwards. The listeners in options are exchanged for null when used, so that a second ending
 * finds nobody to tell.
 */
#include "game/round/room_lobby.h"

#include "engine/engine.h"
#include "game/connection/online.h"
#include "game/daily/flash_notice.h"
#include "game/kit/audio_manager.h"
#include "game/kit/game_logs.h"
#include "game/kit/ink.h"
#include "game/kit/reconnect_ui.h"
#include "game/kit/texture_manager.h"
#include "game/kit/veil.h"
#include "game/offers/ads_manager.h"
#include "game/round/game_play_v2.h"
#include "game/round/lost_line.h"
#include "game/shell/plural.h"
#include "game/shell/system_event_handler.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/store/worthwhile.h"
#include "game/top_bar/top_menu.h"
#include "game/tutorial/tutorial.h"

namespace {
constexpr float barGap = 4; // between the panel and the bar above it
constexpr Millis slide = 1s;

// A missing success or canJoin counts as yes, but a code of any value is a refusal, even beside a
// success that is true.
bool refused(const Record& reply) {
    return isFailure(reply) || !flag(reply, "success", true) || !field(reply, "code").is_null() ||
           !flag(reply, "canJoin", true) || flag(reply, "gameCrash");
}

Point clearOfTheCity() { return {screen().middle().x, screen().bottom() - 254}; } // below its signs, and above the bar
} // namespace

RoomLobby::RoomLobby(CardSelectionOptions wishes, Kind kind) : options(std::move(wishes)), kind(std::move(kind)) {
    // The parameter kind has been moved from and hides the member, hence this->kind throughout the
    // constructor.
    player().setScreen(this->kind.name);
    const auto middle = screen().middle();
    _group = options.parent->group({.visible = false});
    veil = darken(*_group, 0.5f);
    panel = _group->group({.x = middle.x, .y = screen().bottom() - this->kind.panel.area.height() / 2});
    background = panel->image(this->kind.panel);
    background->onTap([](const Touch&) { return true; });
    closeBtn = newButton(*panel, {.up = art::cardSelection["Close_up"],
                                  .down = art::cardSelection["Close_down"],
                                  .x = 862,
                                  .y = -348,
                                  .onRelease = [this] { destroy(); },
                                  .sound = sounds::INGAME_DAUB});

    const auto bar = art::cardSelection["Nextround_bar"];
    // The panel stands on the lower edge of the screen, so its top is at bottom minus height. With
    // a bottom of 1000, a panel 600 high and a bar 100 high, the middle of the bar is at 1000 -
    // 600 - 50 - 4 = 346.
    const float barY = screen().bottom() - this->kind.panel.area.height() - bar.area.height() / 2 - barGap;
    _bingoGroup = options.parent->group({.x = middle.x, .y = barY, .visible = false});
    _bingoGroup->image(bar);
    firstLine =
        _bingoGroup->text("Select cards, Round will start after", {.y = -29, .size = 36, .maxWidth = 860, .outline = ink::line});
    secondLine = _bingoGroup->text("", {.size = 50, .color = rgb(0xFFD94A), .maxWidth = 860, .outline = ink::line});
    status(translated("Joining room"));

    _cardAnimation =
        Animation::create({.skeleton = "cardselection_final3", .parent = options.parent, .x = middle.x, .y = middle.y});
    topMenu().toFront();
    topMenu().setReturnListener(scope.guard([this] { returnToCities(); }));
    config.classes.systemEventHandler->setPause(scope.guard([this] { suspended(); }));
    config.classes.systemEventHandler->setResume(scope.guard([this] { resumed(); }));
}

// destroy is not used here: it would tell the listeners, and the derived part of the object is
// gone by now. If destroy has run before, the scope is closed and the seat is not given up a
// second time.
RoomLobby::~RoomLobby() {
    if (isOpen() && config.classes.gameNetworker) { // its lobby has gone
        if (hasBegun()) connection().setCallbacks({});
        leaveRoom();
    }
    scope.close();
    removeView();
}

// Runs again in the destructor after destroy has run it, and then takes away a ring that comeBack
// has put up since. The veil's alpha must be read before the group goes.
void RoomLobby::removeView() {
    uncoverScreen();
    if (_group->shown()) leaveDusk(_group, veil->alpha);
    _group->remove();
    _bingoGroup->remove();
    _cardAnimation->destroy();
}

void RoomLobby::show() {
    if (!isOpen()) return;
    _group->visible = _bingoGroup->visible = true;
    engine().letPictureGo();
    connection().setCallbacks({.ON_MESSAGE = scope.guard([this](const Record& push) { hear(push); }),
                               .ON_DISCONNECT = scope.guard([this] { lost(); })});
    // One call a second is what makes silence a count of seconds.
    scope.every(1s, [this] { watch(); });
}

// Three cases. If usualCards() were 4, a player who can't pay for one card gets help, one who can
// pay for two is shown the offers for free tokens, and one who can pay for four the ordinary ones.
void RoomLobby::showOffers() {
    if (!isOpen()) return;
    constexpr auto forFreeTokens = "card_selection_no_token";
    if (lacksTokens(1)) offers().help(forFreeTokens);
    else offers().show(lacksTokens(usualCards()) ? forFreeTokens : "card_selection");
}

// ---- the seat

Later<> RoomLobby::leaveRoom(Leaving why) {
    Record body{{"t", Record::object()}};
    if (why == Leaving::toBuyAgain) body["force"] = false; // servers know it with this value only
    Later<> left;
    const auto hear = scope.guard([this](const Record& reply) {
        silence = 0;
        // Assigned even when the reply names no credit, so an older credit doesn't outlive a newer
        // answer.
        credit = wholeFrom(field(reply, "credit"));
    });
    // Captures left but not this: the caller is told even when the screen has closed meanwhile,
    // and whether or not an answer came.
    connection().request(kind.leave, body, hear).then([left](auto&&) { left.set(); });
    return left;
}

Later<bool> RoomLobby::joinRoom() {
    Later<bool> joined;
    // Must come before join starts: join counts itself among the seats, and destroy answers false
    // to whatever is listed here.
    joinings.push_back(joined);
    if (isOpen()) scope.start(join(joined));
    else joined.set(false);
    return joined;
}

Task RoomLobby::join(Later<bool> joined) {
    // Remembers which request this is. If the first join sees 1 and a countdown then asks for
    // another seat, the list holds 2: the first answer leaves the phase at rejoining, and the
    // second, with 2 == 2, opens the choice.
    const size_t seats = joinings.size();
    // Each failure closes the screen in its own way: offline goes straight to the reconnect
    // window, no answer gives up the line first, and a refusal shows a notice. None sets joined
    // here, since destroy does it.
    if (!co_await isOnline()) co_return lost();
    const auto reply = co_await askForSeat();
    if (!reply) co_return giveUp();
    if (refused(*reply)) co_return turnAway();
    silence = 0;
    gameDetails->join(*reply);
    if (seats == joinings.size() && (phase == Phase::joining || phase == Phase::rejoining)) phase = Phase::choosing;
    ready();
    joined.set(true);
}

void RoomLobby::joinAnew() {
    // Lets nobody through who is asking for cards or holds them, nor a second countdown while the
    // next seat is already being asked for.
    if (!_canCallJoin()) return;
    phase = Phase::rejoining;
    enableChoice(false);
    status(translated("Joining new room"));
    joinRoom();
}

// ---- what the room tells

void RoomLobby::hear(const Record& push) {
    // Any push proves that the line works, so a later loss is no longer put down to the time in
    // the background.
    wasAway = false;
    silence = 0;
    if (flag(push, "gameCrash")) {
        tooLate = 0; // the server gives them back
        return turnAway();
    }
    // The cards came after their round had begun: it has ended without the player, and with it the seat.
    if (flag(push, "start") && push.contains("reward") && hasCards()) return returnToCities();
    if (const auto& count = field(push, "count"); !count.is_null()) {
        // Set before countdown is called, so that the derived class finds the new time there.
        startsAt = engine().clock.steady() + 1s * asWhole(count);
        return countdown(asWhole(count));
    }
    const auto players = wholeFrom(field(push, "playerSize"));
    if (players) showPlayers(*players);
    if (push.contains("card")) { // a ball of the round that the player waits out
        // A negative number is shown as 0. The bar keeps its text while it explains why there is
        // nothing to choose.
        const int left = std::max(0, whole(push, "bingoLeft"));
        if (!barIsTaken()) startsAfter(fmt::format("{} {}", left, counted("Bingos!_counted", left)));
        if (hasCards()) enableRoll(true);
    } else if (push.contains("init")) {
        // The same push means two things: with cards in hand the round starts, with cards still on
        // their way it is missed. With 4 asked for, tooLate becomes 4 and asked 0, so a repeated
        // push doesn't count them twice. If nothing was asked for, it is passed over.
        if (phase == Phase::waiting) startRound(players);
        else if (asked > 0) {
            tooLate = std::exchange(asked, 0);
            missStart();
        }
    }
}

void RoomLobby::status(const std::string& line) {
    secondLine->set(line);
    showFirstLine(false);
}

void RoomLobby::startsAfter(const std::string& wait) {
    secondLine->set(wait);
    showFirstLine(true);
}

void RoomLobby::tellSeconds(int seconds) { startsAfter(fmt::format("{} {}", seconds, counted("Seconds", seconds))); }

void RoomLobby::showFirstLine(bool visible) {
    firstLine->visible = visible;
    // Alone, the second line moves up from 15 to -7 to fill the place of the first.
    secondLine->y = visible ? 15 : -7;
}

void RoomLobby::enableRoll(bool on) const {
    if (options.enableRollBtn) options.enableRollBtn(on);
}

// ---- the cards

void RoomLobby::askForCards(int count, const std::string& route, Record wish) {
    asked = static_cast<size_t>(count);
    coverScreen();
    wish.update({{"isVIP", player().getVIP()}, {"noOfCards", count}});
    // Marks the newest request. When request 2 goes out before 1 is answered, the answer to 1
    // finds 1 != 2 and changes neither asked nor the cards.
    const int request = ++requests;
    connection()
        .request(route, wish, scope.guard([this, count, request](const Record& reply) {
            if (request != requests) return;
            asked = 0;
            receive(count, reply);
        }))
        .then(scope.guard([this, request](const std::optional<Record>& reply) {
            // asked stays as it is: the cards may still come, and if the round begins before them,
            // hear must know how many were on their way.
            if (!reply && request == requests) lackAnswer();
        }));
}

bool RoomLobby::takeCards(int count, const Record& reply) {
    if (!isFailure(reply)) cards = cardsFrom(field(reply, "card"));
    if (!hasCards()) return false;
    // From here on an init push starts the round, so the phase has to be set before anything
    // waits.
    phase = Phase::waiting;
    firstLine->set(translated("Round will start after"));
    gameDetails->cards(reply);
    config.classes.gameLog->logCardSelect(gameDetails->isTour, count, gameDetails->active);
    // With gs there is no wait and no flight to the corner. The details must have been read by
    // now, since the number of players comes from them and not from a push.
    if (flag(reply, "gs")) startRound(gameDetails->playerSize);
    else scope.start(waitForStart(count));
    return true;
}

void RoomLobby::chooseAgain() {
    uncoverScreen();
    phase = Phase::choosing;
}

// ---- the wait

void RoomLobby::showRing(Point at) {
    if (ring) ring->destroy();
    ring = Animation::create({.skeleton = "progresscirlce", .parent = options.parent, .x = at.x, .y = at.y});
    ring->playWithDelay("progress", 30ms, {.loop = true});
}

void RoomLobby::coverScreen() {
    dim = darken(*options.parent, 0.5f);
    showRing({panel->x, panel->y});
    ring->destroyInTime();
}

void RoomLobby::uncoverScreen() {
    lighten(dim);
    if (ring) ring->destroy();
}

float RoomLobby::corner(int count) {
    constexpr float insets[] = {116, 150, 135, 140};
    // Counts outside 1 to 4 take the nearest entry: 3 gives 135, 0 gives 116 and 6 gives 140.
    return insets[std::clamp(count, 1, 4) - 1];
}

Task RoomLobby::waitForStart(int count) {
    const auto stack = _cardAnimation->getGroup();
    stack->toFront();
    _cardAnimation->play(count == 4 ? "card4_1stshadowcard" : fmt::format("card{}_selection", count));
    // The distance that brings the bar's lower edge to the bottom of the screen: from 396 to 1000
    // it is 604. The panel moves by the same amount, which keeps the gap and takes it out of
    // sight.
    const Move down{
        .y = screen().bottom() - _bingoGroup->bounds().bottom, .by = true, .time = slide, .delay = 200ms, .ease = Ease::inOut};
    move(panel, down);
    move(_bingoGroup, down);
    move(veil, {.alpha = 0, .time = slide, .delay = 200ms});
    // Starts when the slide ends, at 1.2 s, and ends at 2.3 s, together with the flight of the
    // cards that begins at 2 s and takes 300 ms.
    move(dim, {.alpha = 0.01f, .time = 1100ms, .delay = 200ms + slide});
    co_await wait(2s);
    _group->visible = false;
    co_await move(stack, {.x = screen().right() - corner(count), .y = screen().bottom() - corner(count), .time = 300ms});
    // The round may have begun during these waits. Then dim and ring are those of openRound and
    // must stay.
    if (!hasBegun()) uncoverScreen();
}

void RoomLobby::startRound(std::optional<int> playerSize) {
    // Comes first: from now on silence and a trip to the background no longer end the visit,
    // because needsSeat is false.
    phase = Phase::starting;
    topMenu().closeShop();
    connection().handOver(); // the first balls are called while the round is being built
    // openRound closes the screen halfway, and with it scope, so it has to run in afterwards.
    afterwards.start(openRound(playerSize));
}

Task RoomLobby::openRound(std::optional<int> playerSize) {
    lighten(dim);
    dim = shade(stage(), 0.5f); // the round comes out of the dusk
    showRing(clearOfTheCity());
    stage().add(ring->getGroup());
    co_await config.callAtGoodFrame();
    // While waiting for the frame the player may have closed the screen, which has then given up
    // the seat itself.
    if (!isOpen()) co_return;
    if (playerSize) gameDetails->playerSize = playerSize;
    destroy(true);
    // Between the closed screen and the new round there are 60 ms in which the menu can still turn
    // the player back; whichever comes first decides.
    const Later<bool> begins; // false: the player returns to the cities just now
    topMenu().setReturnListener([begins] { begins.set(false); });
    const auto soon = afterwards.after(60ms, [begins] { begins.set(true); });
    if (!co_await begins) {
        // The round has begun on the server, so what was free is spent all the same. destroy(true)
        // kept the seat, so it is given up here.
        gameDetails->useUp(cards.size());
        connection().setCallbacks({}); // nobody comes for what was kept
        leaveRoom();
        tellLobby({PlayStep::turnedBack});
        co_return;
    }
    // The listener passes to the round, and tellLobby has nobody left to tell.
    GamePlayV2::create({.cards = cards,
                        .gameDetails = gameDetails,
                        .callback = std::exchange(options.listener, nullptr),
                        .parent = options.parent});
}

void RoomLobby::openTokenShop() { topMenu().openParticularShop("token"); }

void RoomLobby::tellLobby(PlayStep step) {
    if (const auto listener = std::exchange(options.listener, nullptr)) listener(step);
}

// ---- breaks

void RoomLobby::watch() {
    // silence grows only while a seat is needed, and is compared before it is raised: with a limit
    // of 10, the eleventh silent second gives up.
    if (needsSeat() && silence++ >= longestRoomSilence) giveUp();
}

void RoomLobby::giveUp() {
    connection().giveUpLine();
    lost();
}

void RoomLobby::lost() {
    if (!isOpen()) return;
    // Copied first, because a listener told by destroy may let go of this object.
    const bool away = wasAway;
    destroy();
    reconnectUI().create(!away);
}

// The line is good, but the server has no place for the player.
void RoomLobby::turnAway() {
    destroy();
    flashNotice({}, "Something went wrong", screen().middle().y, 2500ms);
}

void RoomLobby::suspended() {
    if (staysOnResume()) return;
    wasAway = false;
    // Tells resumed that the seat is gone. It also keeps an answer to join that comes late from
    // opening the choice again.
    phase = Phase::away;
    connection().setEmptyCallbacks();
    leaveRoom(); // else the round would start, and use up the cards, without the player
}

void RoomLobby::resumed() {
    wasAway = true;
    if (phase != Phase::away) return;
    // Asked before destroy, since the answer decides whether the next selection follows at once or
    // the room is simply left.
    const auto again = toBuyAgain();
    destroy(bool(again));
    afterwards.start(comeBack({again ? PlayStep::wantsCards : PlayStep::resumed, again}));
}

// The room has gone on without the player: the lobby opens the next selection, unless the player turns back to the cities.
Task RoomLobby::comeBack(PlayStep step) {
    showRing(clearOfTheCity());
    const Later<bool> goesOn;
    // Turning back is offered only if a new selection would follow; a plain return just waits the
    // 5 seconds.
    if (step.reason != PlayStep::resumed) topMenu().setReturnListener([goesOn] { goesOn.set(false); });
    const auto soon = afterwards.after(5s, [goesOn] { goesOn.set(true); });
    if (!co_await goesOn) step = {PlayStep::turnedBack};
    ring->destroy();
    tellLobby(step);
}

void RoomLobby::destroy(bool keepRoom) {
    if (!isOpen()) return;
    const auto self = weak_from_this().lock();    // the lobby may let go of it when it hears
    engine().holdPicture(keepRoom ? 300ms : 0ms); // until what follows shows
    config.classes.systemEventHandler->setPause({});
    if (hasBegun() && !keepRoom) connection().setCallbacks({}); // nobody comes for what was kept
    // Closed before onClose is told, so that a listener calling destroy again gets no further than
    // the first line.
    scope.close();
    tutorial().removeSelectionHints();
    if (const auto listener = std::exchange(options.onClose, nullptr)) listener(keepRoom);
    if (!keepRoom) leaveRoom();
    removeView();
    reconnectUI().clear();
    art::cardSelection.release();
    player().setScreen("mainmenu");
    // The list is emptied before anyone is told, so that a caller who reacts at once doesn't
    // change it during the loop.
    for (const auto& joined : std::exchange(joinings, {})) joined.set(false);
}
