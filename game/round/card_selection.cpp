/*
 * Lets the player buy one, two, four or eight cards at a chosen stake, then carries him over the
 * wait until the round starts. The constructor lays out the panel with its choice switched off,
 * and ready() fills in the prices and switches it on once the room's cost is known. A press goes
 * through press() and buy() to the server, and receive() takes the cards, reopens the choice for
 * lack of tokens, or gives up. The selected stake, the state of the eight-card offer and the cost
 * together decide each price, so a change to one of them has to be followed by writePrices().
 * While the player waits, countdown() closes offers and shop step by step, and destroy() settles
 * which cards count as used.
 */
#include "game/round/card_selection.h"

#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/by_language.h"
#include "game/kit/digits.h"
#include "game/kit/fitted_text.h"
#include "game/kit/ink.h"
#include "game/kit/shine.h"
#include "game/kit/texture_manager.h"
#include "game/round/free_ways.h"
#include "game/shell/firebase.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/store/worthwhile.h"
#include "game/top_bar/top_menu.h"
#include "game/tutorial/tutorial.h"

namespace {
constexpr Color gold = rgb(0xFFD94A), brown = rgb(0x873B21), plate = ink::panel;

// Heights on the panel, from its middle.
constexpr float titleY = -323, labelY = -218, picturesY = -92, pricesY = 68, stakeY = 262;
constexpr float eightX = 270, pricesX = -150;

// Read by position together with the two lines of advice, in the constructor and in advise(), so
// both need the same length.
constexpr std::array boostAdvice{"Boost your cards", "for better rewards"};

// Cities count from 1 and the list from 0: city 3 reads gifts[2]. A profile without a list, or a
// city past its end, gives 0, which is no free play.
int giftOfCity() {
    const auto& gifts = field(player().getProfileData(), "gifts");
    const auto city = static_cast<size_t>(player().getActiveCity());
    return gifts.is_array() && city <= gifts.size() ? asWhole(gifts[city - 1]) : 0;
}
bool cityIsFree() { return giftOfCity() == -1; } // for all but eight cards
// The stem of a picture's name; the callers add "_up" or "_down" for the two faces of the button.
const char* buttonLook(bool free) { return free ? "greenfreebutton" : "greenbutton"; }

std::string cardWords(int count) { return count == 1 ? "1 card" : fmt::format("{} cards", count); }

void log(const char* event) { logEvent(event, {{"dayId", player().getNoOfGameDays()}}); }
} // namespace

// The object has to be owned by a shared_ptr from the start, because fail() and returnToCities()
// call shared_from_this().
std::shared_ptr<CardSelection> CardSelection::create(CardSelectionOptions options) {
    return std::shared_ptr<CardSelection>(new CardSelection(std::move(options)));
}

// The order matters: the columns hang their buttons on priceRow, and showTier() reads the columns,
// the stake, the lock notice and its text, so it runs after all of them exist. The prices stay
// transparent until ready() fades them in.
CardSelection::CardSelection(CardSelectionOptions wishes)
    : RoomLobby(std::move(wishes),
                {.name = "card_selection", .leave = "connector.entryHandler.leaveRoom", .panel = art::cardSelection["Base"]}) {
    addTitle();
    priceRow = panel->group();
    // The eight-card column is appended after these three. Other code relies on that order:
    // columns[0] tells whether the choice is enabled, and columns.back() is the column of eight.
    columns = {addColumn(1, -705, 290), addColumn(2, -395, 290), addColumn(4, -75, 310)};
    addEightCards(eightX);
    // The columns were added to the panel after the row, so their backgrounds would otherwise
    // cover its buttons.
    priceRow->toFront();

    panel->rect({.y = stakeY - 10, .width = 1700, .height = 190, .color = plate, .corner = 36, .alpha = 0.3f});
    for (size_t i = 0; i < advice.size(); ++i)
        advice[i] = panel->text(
            boostAdvice[i], {.x = -520, .y = stakeY + (i == 0 ? -27 : 27.f), .size = 46, .maxWidth = 560, .outline = ink::line});
    // The callback reads the selection through stake itself. showTier() changes the pictures, and
    // writePrices() has to follow because the prices depend on the stake.
    stake = std::make_unique<TierSelector>(*panel, Point{230, stakeY}, options.autoBuy.tier, [this] {
        showTier();
        writePrices();
    });

    lockNotice = panel->group({.x = pricesX, .y = pricesY, .visible = false});
    lockNotice->rect({.width = 1080, .height = 112, .color = plate, .corner = 36, .alpha = 0.55f});
    lockNotice->image(art::cardSelection["booster_locked"], {.x = -470, .scale = 0.56f});
    lockText = lockNotice->text("Unlocks at Bingo city:", {.x = 40, .size = 46, .maxWidth = 880, .outline = ink::line});
    showTier();
    enableChoice(false);
    priceRow->alpha = 0;
    // Done apart from enableChoice(), which can switch this button on but not off.
    closeBtn->setEnabled(false);
    log("Card_selection_screen");
}

// The blocker lies on the stage, not on the panel, so it has to be taken away even if destroy()
// wasn't called.
CardSelection::~CardSelection() { removeDark(); }

Point CardSelection::prices() const { return panel->toStage({pricesX, pricesY}); }

// ---- the panel

void CardSelection::addTitle() {
    const auto players =
        panel->text("Players", {.x = -840, .y = titleY, .size = 44, .anchor = left, .maxWidth = 260, .outline = ink::line});
    playerCount = goldBehind(players, 44);
    const auto name = translated(player().getCityName(player().getActiveCity()));
    // The translation is a format pattern known only at run time, hence fmt::runtime. The result
    // is already translated and must not be looked up again.
    const auto city =
        panel->text(fmt::format(fmt::runtime(translated("{city}_Card Selection")), fmt::arg("city", name)),
                    {.y = titleY, .size = 60, .color = gold, .maxWidth = 420, .translate = false, .outline = ink::line});
    const auto title = panel->text("Card Selection", {.y = titleY, .size = 60, .maxWidth = 560, .outline = ink::line});
    constexpr float gap = 30;
    // Centres the two texts as one line. With widths 400 and 300 the whole is 730: the city stands
    // at -165 and reaches from -365 to 35, the title stands at 215 and reaches from 65 to 365.
    const float all = city->width + gap + title->width;
    city->x = (city->width - all) / 2;
    title->x = (all - title->width) / 2;

    pressable(*panel, art::cardSelection["Info"], {740, titleY}, [this] {
        move(_group, {.alpha = 0, .time = 200ms}); // its veil goes as the other one comes
        information = std::make_unique<RoomInformation>(options.parent, [this] { move(_group, {.alpha = 1, .time = 200ms}); });
    });
}

CardSelection::Column CardSelection::addColumn(int count, float x, float width) {
    Column column{.count = count, .view = panel->group({.x = x})};
    column.view->rect({.y = -62, .width = width, .height = 380, .color = white, .corner = 36, .alpha = ink::line});
    column.view->text(cardWords(count), {.y = labelY, .size = 48, .maxWidth = width - 30, .outline = ink::line});
    const auto frame = art::cardSelection[fmt::format("{}card", count)];
    const auto cards = pressable(*column.view, frame, {0, picturesY}, [this, count] {
        // The picture can still be touched while the prices are hidden or disabled, so it checks
        // for both. One column is enough, as enableChoice() switches all the price buttons
        // together.
        if (priceRow->visible && columns[0].price->isEnabled()) press(count);
    });
    // showTier() changes this picture with the stake, so it is kept.
    if (count == 4) {
        fourCards = cards;
        const auto tag = column.view->group({.x = -width / 2 + 68, .y = -30});
        tag->rect({.width = 120, .height = 72, .color = rgb(0x6A2FCB), .corner = 20, .stroke = 3, .strokeColor = plate});
        tag->text("Shadow", {.y = -15, .size = 32, .maxWidth = 106});
        tag->text("Card", {.y = 15, .size = 32, .maxWidth = 106});
    }
    column.chest = Animation::create({.skeleton = "treasurebox_final", .parent = column.view, .x = width / 2 - 62, .y = -42});
    column.chest->play("treasure_box1jumpanimation");

    const char* look = buttonLook(cityIsFree());
    column.price = newButton(*priceRow, {.up = art::cardSelection[fmt::format("{}_up", look)],
                                         .down = art::cardSelection[fmt::format("{}_down", look)],
                                         .x = x,
                                         .y = pricesY,
                                         .onRelease = [this, count] { press(count); },
                                         .txt = {.text = cityIsFree() ? "FREE" : "", .size = 50, .outlineColor = ink::green}});
    return column;
}

// Below level 1 the column shows an inactive picture, without a chest or a touch area; showTier()
// therefore checks for a chest before playing it. The button beneath is made in either case.
void CardSelection::addEightCards(float x) {
    Column column{.count = 8, .view = panel->group({.x = x})};
    column.view->rect({.x = 203, .y = -62, .width = 755, .height = 380, .color = white, .corner = 36, .alpha = ink::line});
    column.view->text("8 cards", {.y = labelY, .size = 48, .maxWidth = 300, .outline = ink::line});
    eightCards = Animation::create({.skeleton = "8card", .parent = column.view, .y = picturesY});
    const bool known = whole(player().getProfileData(), "level") >= 1;
    eightCards->play(known ? "8card_idle" : "inactive", {.loop = true});
    if (known) {
        // An almost transparent rectangle catches the taps over the animation. Unlike the other
        // columns' pictures it goes through pressEight(), which can show the offer instead of
        // buying.
        column.view->rect({.y = picturesY, .width = 300, .height = 210, .alpha = 0.01f})->onTap([this](const Touch&) {
            if (!priceRow->visible || !columns[0].price->isEnabled()) return false;
            playSound(sounds::BUTTON_SUB);
            pressEight();
            return true;
        });
        column.chest = Animation::create({.skeleton = "treasurebox_final", .parent = column.view, .x = 112, .y = -42});
        column.chest->play("treasure_box1jumpanimation");
    }

    column.price = newButton(*priceRow, {.up = art::cardSelection[eightLook() + "_up"],
                                         .down = art::cardSelection[eightLook() + "_down"],
                                         .x = x,
                                         .y = pricesY,
                                         .onRelease = [this] { pressEight(); }});
    // Stays hidden until writePrices() decides between a word and digits.
    eightWords = column.price->text(
        "", {.y = -4, .size = 50, .maxWidth = 200, .outline = ink::line, .outlineColor = ink::green, .visible = false});

    constexpr float info = 390; // its middle, from the column's
    column.view->image(art::cardSelection["8card_info"], {.x = info, .y = -62, .width = 320, .height = 290});
    const auto line = [&](const char* words, float y, float size) {
        return column.view->text(words, {.x = info, .y = y, .size = size, .color = brown, .maxWidth = 280});
    };
    line("Guaranteed!", -172, 40);
    shadowText = line("2 Shadow cards", -129, 36);
    // Smaller for Japanese, 32 * 0.88 = 28.16, so that the lines keep their size relative to each
    // other.
    const float small = 32 * byLanguage({{"ja", 0.88f}});
    line("Auto daub enabled", -78, small);
    line("for 3 to 8 cards.", -44, small);
    line("More cards,More", 8, small);
    line("Wins,More Rewards", 42, small);
    columns.push_back(column);
}

void CardSelection::writePrice(Column& column, int price) {
    constexpr float x = 28; // beside the coin on the button
    column.digits = digits(*column.price, art::cardSelection, std::to_string(price), {.x = x, .y = -4, .gap = -1, .scale = 1.3f});
    // The digits are separate pictures on the button, so they have to follow its face: 8 lower
    // while it is down, back to the remembered height when it comes up.
    column.price->onFace = [row = column.digits, rest = column.digits->y](bool down) { row->y = rest + (down ? 8 : 0); };
}

std::string CardSelection::eightLook() const { return eight.open ? buttonLook(eight.freeGame) : "emptygreenbutton"; }

// Removes the old digits first, so a column that has become free or closed is left without any.
// Eight cards show a price only if they are open and not free; otherwise a word takes its place.
void CardSelection::writePrices() {
    for (auto& column : columns) {
        column.digits->remove();
        if (!isFree(column.count) && (column.count < 8 || eight.open)) writePrice(column, priceOf(column.count));
    }
    columns.back().price->setFrames(art::cardSelection[eightLook() + "_up"], art::cardSelection[eightLook() + "_down"]);
    eightWords->visible = !eight.open || eight.freeGame;
    eightWords->set(translated(eight.open ? "FREE" : "Unlock"));
}

// A locked stake swaps the whole row of prices for the notice, which also stops the pictures of
// the cards from buying, since they check the row's visibility.
void CardSelection::showTier() {
    const int tier = stake->selected;
    priceRow->visible = !stake->locked();
    lockNotice->visible = stake->locked();
    if (stake->locked())
        lockText->set(translated("Unlocks at Bingo city:") + " " +
                      translated(player().getCityName(rules::cardTiers[static_cast<size_t>(tier - 1)].cities)));
    // The first tier's names carry no number: tier 3 takes "4card_3", tier 1 plain "4card".
    const auto four = art::cardSelection[tier == 1 ? "4card" : fmt::format("4card_{}", tier)];
    fourCards->setFrames(four, four);
    shadowText->set(translated(fmt::format("{} Shadow cards", rules::shadowCards(tierOf(8), 8))));
    // The number stands twice in the higher tiers' names: tier 2 plays
    // "treasure_box2jumpanimation2".
    const auto jump = tier == 1 ? "treasure_box1jumpanimation" : fmt::format("treasure_box{0}jumpanimation{0}", tier);
    for (auto& column : columns)
        if (column.chest) column.chest->playWithDelay(jump, 30ms);
}

// ---- the purchase

bool CardSelection::isFree(int count) const { return count == 8 ? eight.freeGame : cityIsFree(); }
int CardSelection::priceOf(int count) const { return isFree(count) ? 0 : rules::priceOfCards(cost, stake->selected, count); }

// What the server gets as "price" is this code, not an amount. Two cards at tier 3 give 2 + 4 * 2
// = 10; a locked stake counts as tier 1.
int CardSelection::priceCode(int count) const {
    const int tier = stake->locked() ? 1 : stake->selected;
    return count == 8 ? 8 : count + 4 * (tier - 1);
}

// Where nobody has told the credit, the server decides.
bool CardSelection::canPay(int count) const {
    // An unknown credit is replaced by the price itself, so the test passes. With a price of 30
    // and 10 credits, a credit of 15 falls short at 25, while an unknown one gives 40. The sum is
    // made in 64 bits so that it can't overflow.
    const int price = priceOf(count);
    return price <= int64_t{player().getCredits().value_or(0)} + credit.value_or(price);
}

// Reckons with the lowest tier whatever stake is selected, and with nothing at all if the city or
// the eight cards are free.
bool CardSelection::lacksTokens(int count) const {
    const int price = cityIsFree() || (eight.open && eight.freeGame) ? 0 : rules::priceOfCards(cost, 1, count);
    return price > int64_t{player().getCredits().value_or(0)} + credit.value_or(price);
}

// A higher stake is no help to who can't pay for his usual cards.
void CardSelection::advise() {
    auto words = lacksTokens(usualCards()) ? freeWay() : std::array{translated(boostAdvice[0]), translated(boostAdvice[1])};
    for (size_t i = 0; i < advice.size(); ++i) advice[i]->set(words[i]);
}

// Payment is checked first, so a player who is short of tokens reaches the shop even when
// canPress() would refuse. "again" marks a purchase that ready() repeats by itself.
void CardSelection::press(int count, bool again) {
    log("Waiting_for_game_screen");
    if (!canPay(count)) return openTokenShop();
    if (!canPress()) return;
    phase = Phase::asking;
    buy(count, again);
}

void CardSelection::pressEight() {
    // Bought behind the closed offer, or a VIP's time has run out or his next day begun: now the button says something else.
    if (const auto now = EightCards::today(); now.open != eight.open || now.freeGame != eight.freeGame) return showEight();
    if (eight.open) {
        log("e8game");
        press(8);
        return;
    }
    eightOffer = std::make_unique<EightCardOffer>(
        options.parent, [this] { showEight(); },
        [this] {
            destroy();
            // The stake is read when the delay ends, after destroy(), so the selector has to
            // outlast it.
            afterwards.after(100ms, [this] { tellLobby({PlayStep::wantsCards, {.tier = stake->selected}}); });
        });
}

// The new state comes first, since both calls below read it.
void CardSelection::showEight() {
    eight = EightCards::today();
    showTier();
    writePrices();
}

// The same cards at the same price, which the player can still pay. Else he chooses anew.
bool CardSelection::isAsBefore(const CardChoice& choice) const {
    // Comparing the price catches a gift that is gone: cards that cost 0 last time and 20 now
    // aren't bought again unasked.
    return choice.tier == stake->selected && choice.price == priceOf(choice.count) && canPay(choice.count) &&
           (choice.count < 8 || eight.open);
}

// Remembers the choice for a later repeat: ready() compares it with the new prices, and a finished
// offer hands it to the lobby. The active tier is set before the request because the request
// carries it.
void CardSelection::buy(int count, bool again) {
    chosen = {count, stake->selected, priceOf(count)};
    repeats = again;
    gameDetails->active = tierOf(count);
    Record wish{{"freeVIPCard", eight.vipGame},
                {"price", priceCode(count)},
                {"cityId", player().getActiveCity()},
                {"active", gameDetails->active},
                {"otherInfo", otherInfo()}};
    if (again) wish["tutGame"] = true;
    askForCards(count, "connector.entryHandler.getCard", wish);
}

void CardSelection::lackAnswer() {
    phase = Phase::unanswered;
    status(translated("Something went wrong"));
    uncoverScreen();
    // Half transparent to show that nothing can be bought yet; ready() fades the row in again as
    // its alpha is below 1.
    priceRow->alpha = 0.5f;
    tutorial().removeSelectionHints();
    closeBtn->visible = true; // a newcomer's hint has hidden it
}

void CardSelection::receive(int count, const Record& reply) {
    // Cleared before anything else, so that a refusal which leads back to ready() doesn't start
    // the same purchase again.
    const bool again = std::exchange(repeats, false);
    if (flag(reply, "noCredit")) return lackTokens(count);
    ring->destroy();
    if (again) player().spendRefunds(whole(reply, "cost"));
    if (reply.contains("cost")) countCards(count);
    if (!takeCards(count, reply)) fail();
}

// The server holds less than the game knew of, and is asked how much. Whoever buys tokens now can go on choosing.
void CardSelection::lackTokens(int count) {
    chosen = {};
    connection().enterAgain();
    chooseAgain();
    priceRow->alpha = 1;
    // Cards thought to be free were refused for lack of credit, so the free game is marked as
    // used. This has to precede showEight(), which reads the state anew.
    if (isFree(count)) EightCards::useUp(count);
    showEight();
    openTokenShop();
}

void CardSelection::fail() {
    // Keeps the object alive through tellLobby(), even if destroy() or the lobby lets go of the
    // other references.
    const auto self = shared_from_this();
    destroy();
    tellLobby({PlayStep::turnedBack});
}

// Once the city shows, there may be an offer.
Task CardSelection::waitForStart(int count) {
    co_await RoomLobby::waitForStart(count);
    if (count < 8) {
        label = options.parent->group({.x = screen().right() - corner(count), .y = screen().bottom() - 32});
        label->rect({.width = 190, .height = 52, .color = plate, .corner = 20, .alpha = 0.85f});
        label->text(cardWords(count), {.size = 38, .maxWidth = 170});
    }
    tutorial().bingoPatterns(options.parent);
    if (beforeFirstGame()) co_return; // no offers before the first round
    offers = std::make_shared<WaitingOffers>(
        options.parent,
        WaitingOffers::Answers{.leave =
                                   [this] {
                                       // Set before leaving, so that countdown() returns at once
                                       // and no longer touches the screen.
                                       phase = Phase::atOffer;
                                       _bingoGroup->visible = false; // it counted for the room that is left
                                       leaveRoom(Leaving::toBuyAgain);
                                   },
                               .gone =
                                   [this] {
                                       // destroy() clears the member, which would end the offer
                                       // with the screen. It is moved out for that moment and put
                                       // back afterwards.
                                       const auto playing = std::exchange(offers, nullptr); // it goes on without the screen
                                       destroy(true);
                                       offers = playing;
                                       topMenu().setReturnListener(afterwards.guard([this] { returnToCities(); }));
                                   },
                               .finished =
                                   [this] {
                                       // The picture is held longer than the 100ms before the
                                       // lobby is asked for new cards, so the gap between the two
                                       // screens doesn't show.
                                       engine().holdPicture(400ms); // until the next cards show
                                       offers = nullptr;
                                       destroy(true);
                                       afterwards.after(100ms, [this] { tellLobby({PlayStep::wantsCards, chosen}); });
                                   }});
    // With the start five seconds away or less no offer opens. Otherwise the offer is told how
    // much time is left.
    if (lock) WaitingOffers::takeTurn();
    else offers->openNext(startsAt.value_or(0s) - engine().clock.steady());
    if (!offers->dims()) co_return;
    // The offer dims what lies beneath it, so the cards and their label are raised above it.
    _cardAnimation->getGroup()->toFront();
    label->toFront();
}

// ---- the room

Async<std::optional<Record>> CardSelection::askForSeat() {
    co_return co_await connection().request("connector.entryHandler.joinRoom", {{"cityId", player().getActiveCity()}});
}

void CardSelection::ready() {
    // The cost has to be taken over first, as all the prices are derived from it. For a repeat the
    // eight-card state is read anew too, since it may have changed since the last purchase.
    cost = gameDetails->cost;
    repeats ? showEight() : writePrices();
    advise();
    if (priceRow->alpha < 1) fadeIn(priceRow);
    enableChoice(true);
    // Leaves repeats as it is, so the next call of ready() can still carry out the repeat.
    if (!canPress()) return; // a countdown has ended meanwhile, and brings another seat
    if (!std::exchange(repeats, false)) return;
    // buy() sets repeats again for this request, and receive() clears it on the reply.
    if (isAsBefore(chosen)) press(chosen.count, true);
    else chosen = {};
}

void CardSelection::enableChoice(bool on) {
    for (auto& column : columns) column.price->setEnabled(on);
    stake->setEnabled(on && !beforeFirstGame()); // in a moment the first game's hint will cover it
    if (on) closeBtn->setEnabled(true);
}

void CardSelection::countdown(int seconds) {
    if (phase == Phase::atOffer) return;
    // Without cards a new seat is sought one second before the start, so such a player doesn't get
    // as far as zero in this room.
    if (seconds == 1 && !hasCards()) return joinAnew();
    if (seconds == 0) {
        if (hasCards()) status(translated("Starting"));
        return;
    }
    advise();
    if (barIsTaken()) return;
    tellSeconds(seconds);
    if (seconds <= 4) playSound(sounds::INGAME_LASTBINGOS);
    if (!hasCards()) return;
    // The steps tighten: at 5 seconds offers and shop close and the roll is disabled, from 4 a
    // sound plays, from 3 the stage is blocked. Should the count rise above 3 again, the blocker
    // goes.
    lock = seconds <= 5;
    enableRoll(!lock);
    if (lock) {
        offers = nullptr;
        topMenu().closeShop();
    }
    if (seconds <= 3) createDark();
    else removeDark();
}

void CardSelection::missStart() {
    // Eight cards don't draw on the city's gift, so it is kept for them.
    if (tooLate < 8 && cityIsFree()) gameDetails->gift = 0;
}

void CardSelection::showPlayers(int count) {
    // A count of 1 is passed over and the number shown before stays.
    if (count != 1) playerCount->set(grouped(count));
}

void CardSelection::returnToCities() {
    const auto self = shared_from_this();
    // It has to go before destroy(), which returns early when the screen is already closed and
    // would leave the offer standing.
    offers = nullptr; // also one that has outlasted the screen
    destroy();
    tellLobby({PlayStep::turnedBack});
}

bool CardSelection::staysOnResume() const {
    return RoomLobby::staysOnResume() || _darkImage || (eightOffer && eightOffer->isUnderWay());
}

// Nobody opens anything while the round is about to start.
void CardSelection::createDark() {
    // countdown() calls this at 3, 2 and 1, and one blocker is enough.
    if (!_darkImage) _darkImage = blocker(stage());
}

// A second call does nothing, so cards aren't used up twice. Cards that came too late are counted
// first; otherwise those of a round that has begun, unless the room is kept. This happens before
// the base class clears up.
void CardSelection::destroy(bool keepRoom) {
    if (!isOpen()) return;
    engine().holdPicture();
    if (tooLate > 0) gameDetails->useUp(tooLate);
    else if (hasBegun() && !keepRoom) gameDetails->useUp(cards.size());
    removeDark();
    // The label hangs on the parent, not on the panel, and so needs removing by itself.
    label->remove();
    offers = nullptr;
    eightOffer = nullptr;
    information = nullptr;
    RoomLobby::destroy(keepRoom);
}
