/*
 * Runs the kitchen from opening to farewell: show() holds the screen in its coroutine until
 * something closes it, then resets the potions counter and, if the event has ended, says so. The
 * player's record holds the stock and the mixture holds what has been picked, so the shelf shows
 * the difference between the two. A pick, a return or the reply to getEventInfo() ends in
 * updatePotionsUI(), which redraws the shelf, swaps the two COMBINE buttons and lets advise()
 * choose the tip and the hand.
 */
#include "game/events/halloween_game_ui.h"

#include "base/preferences.h"
#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/kit/by_language.h"
#include "game/kit/dialog.h"
#include "game/kit/shine.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "game/tutorial/tutorial.h"

namespace {
constexpr const Art& sheet = art::halloween_event;

// Has no end of its own and stops with the scope that started it. One beat takes 800 ms: two waits
// and two moves of 200 ms each.
Task zoomInOutForPotions(Ref<> potion) {
    for (;;)
        for (const float scale : {1.f, 1.05f}) {
            co_await wait(200ms);
            co_await move(potion, {.scale = scale, .time = 200ms});
        }
}

Task rock(Ref<> hand) {
    // The waits sit in the loop's head: 1 s before the first swing, then 750 ms between one swing
    // and the next.
    for (co_await wait(1s);; co_await wait(750ms))
        for (const float turn : {-25.f, 0.f}) co_await move(hand, {.rotation = turn, .time = 200ms});
}

bool isOver() { return player().getEventName().empty(); }

Task tellOfEnd(Ref<Group> host) {
    Popup popup({.panel = art::mainmenu["base"], .parent = host});
    dressDialog(popup, "The event is over!", Mood::wave);
    popup.view->text("Any potions left will be kept for the next one.",
                     {.y = -15, .size = 50, .color = ink::brown, .maxWidth = 1040});
    // The button may hold the popup by reference, because this coroutine's frame keeps it until
    // left() is done.
    newButton(*popup.view, {.up = art::mainmenu["okay_button_green_up"],
                            .down = art::mainmenu["okay_button_green_down"],
                            .y = 215,
                            .onRelease = [&] { popup.close(); },
                            .txt = {.text = "OKAY", .size = 54}});
    co_await popup.left();
}
} // namespace

Task HalloweenGameUI::show(Ref<Group> host) {
    {
        // The inner block destroys the kitchen before the steps below, so the farewell does not
        // share the host with it.
        HalloweenGameUI kitchen(host);
        co_await kitchen.left();
    }
    player().setPotionsCounter(-1); // none of them is news any more
    topMenu().updateData();
    // Asked afresh, because BACK and the timer both end in close(): a player who leaves just as
    // the event ends is told as well.
    if (isOver()) co_await tellOfEnd(host);
}

HalloweenGameUI::HalloweenGameUI(const Ref<Group>& host)
    : Popup({.veil = 1, .popIn = false, .parent = host, .sheets = {sheet}}),
      tutorialFlag(!asFlag(engine().preferences->get("eventTutorial"))) {
    // A mix belongs to this screen, so it ends as soon as the scope closes and not only when the
    // members are destroyed.
    scope.onClose([this] { mixing.reset(); });
    fadeIn(layer);
    // createUI() has to come first, since updatePotionsUI() reaches into the shelf, the mixture
    // and both buttons. The first drawing uses the counts at hand; getEventInfo() asks for fresh
    // ones.
    createUI();
    updatePotionsUI();
    if (tutorialFlag) scope.start(explain());
    getEventInfo();
    scope.every(500ms, [this] {
        if (isOver()) close();
    });
}

void HalloweenGameUI::createUI() {
    const Screen& area = screen();
    layer->image(sheet["witchbg"], {.width = area.width, .height = area.height, .anchor = topLeft});
    levelBar.emplace(*layer);
    newButton(*layer, {.up = sheet["helpup"], .down = sheet["helpdown"], .x = area.right() - 70, .y = 270, .onRelease = [this] {
                           scope.start(explain());
                       }});
    // std::exchange hands out the old y and stores the next, so the lines stand at 370 and 422.
    for (float y = 370; const char* line : {"VUZIVE DEDOVUV_1", "VUZIVE DEDOVUV_2"})
        layer->text(line, {.x = area.right() - 140,
                           .y = std::exchange(y, y + 52),
                           .size = 45,
                           .color = rgb(0xFFE45C),
                           .maxWidth = 250,
                           .outline = ink::line});
    cookingUI();
    newButton(*layer, {.up = sheet["backup"],
                       .down = sheet["backdown"],
                       .x = 150,
                       .y = area.bottom() - 66,
                       .onRelease = [this] { close(); },
                       .txt = {.text = "BACK", .size = 40, .outlineColor = ink::gold}});
    const auto tipBox = layer->image(sheet["tipmessage"], {.x = 675, .y = area.bottom() - 68});
    // The words have a group of their own, so tip() can clear them and leave the box standing.
    tipLines = layer->group({.x = tipBox->x, .y = tipBox->y - 3});
    cookingCharAnimationUI();
    pointers = layer->group();
}

void HalloweenGameUI::cookingUI() {
    // Indexed by kind, so rules::potions may have at most five entries.
    constexpr std::array<Point, 5> places{{{-185, -436}, {0, -436}, {185, -436}, {-100, -66}, {100, -66}}}; // from its foot
    const auto rack = layer->group({.x = screen().width / 6 + 30, .y = screen().bottom() - 138});
    rack->image(sheet["shelf"], {.anchor = bottom});
    for (size_t kind = 0; kind < shelf.size(); ++kind) {
        const Point at = places[kind];
        auto& potion = shelf[kind];
        potion.picture = rack->image(sheet[rules::potions[kind].name()], {.x = at.x, .y = at.y, .anchor = bottom});
        potion.countTxt = rack->text("x0", {.x = at.x, .y = at.y + 25, .size = 42, .color = rgb(0x9A0A20)});
        potion.picture->onTouch([this, kind](const Touch& touch) {
            if (touch.phase == Touch::ended) potionsListener(kind);
            return true;
        });
    }
}

void HalloweenGameUI::cookingCharAnimationUI() {
    const Point foot{screen().width * 0.71f, screen().bottom() - 90};
    charAnimationObj = Animation::create({.skeleton = "witch", .parent = layer, .x = foot.x, .y = foot.y});
    charAnimationObj->play("idle", {.loop = true});
    mixture.emplace(layer->group({.x = foot.x, .y = foot.y - 95}), [this] { takeBack(); });
    combineBtn = newButton(*layer, {.up = sheet["mixup"],
                                    .down = sheet["mixupdown"],
                                    .x = foot.x,
                                    .y = foot.y + 10,
                                    .onRelease = [this] { combineBtnListener(); },
                                    .txt = {.text = "COMBINE", .size = 50, .maxWidth = 250, .outlineColor = ink::green}});
    // Shares its place with combineBtn; updatePotionsUI() shows one of the two, depending on
    // whether the mixture is full.
    disabledCombineBtn = newButton(*layer, {.up = sheet["mixdisable"],
                                            .down = sheet["mixdisable"],
                                            .x = combineBtn->x,
                                            .y = combineBtn->y,
                                            .txt = {.text = "COMBINE", .size = 50, .maxWidth = 250, .color = rgb(0x9DA4BA)}});
    disabledCombineBtn->setEnabled(false);
}

Task HalloweenGameUI::explain() {
    // Hides the group and not the hand itself: createHandAnimation() may put a new hand into it
    // meanwhile, and that stays hidden too.
    pointers->visible = false;
    co_await tutorial().eventCityInfo(layer);
    pointers->visible = true;
}

GameNetworker::Reply HalloweenGameUI::getEventInfo() {
    // A failed reply leaves the counts as they were and goes to hearOfEnd(). A good one is stored
    // with the player first, because refresh() draws from there.
    return connection().request("connector.entryHandler.getEventInfo", {{"cArr", ""}},
                                [refresh = scope.guard([this] { updatePotionsUI(); })](const Record& reply) mutable {
                                    if (isFailure(reply)) return player().hearOfEnd(reply);
                                    player().setPotionsDataArr(field(reply, "potionsArr"));
                                    refresh();
                                });
}

// ---- choosing

// What stands in the mixture is the player's until it is mixed. Another device may have mixed it meanwhile.
int HalloweenGameUI::held(size_t kind) const {
    // A stock of 3 with 1 in the mixture shows 2. If the stock has dropped to 0 meanwhile, the
    // difference is -1 and shows as 0.
    return std::max(0, whole(player().getPotionsData(), rules::potions[kind].count) - mixture->count(kind));
}

void HalloweenGameUI::potionsListener(size_t kind) {
    if (mixture->full() || held(kind) <= 0) return;
    mixture->addPotionsImgNearChar(kind);
    updatePotionsUI();
}

void HalloweenGameUI::takeBack() {
    // A mix takes two, so one left after a removal means that the mixture was full. From then on
    // advise() no longer explains how to take a potion out.
    if (mixture->maximumChoose() == 1) clickedHandPotion = true;
    updatePotionsUI();
    // Has to follow updatePotionsUI(), whose advise() has just written a tip of its own.
    tip("Add 2 potions to the mixture.");
}

void HalloweenGameUI::updatePotionsUI() {
    for (size_t kind = 0; kind < shelf.size(); ++kind) {
        auto& potion = shelf[kind];
        const auto count = fmt::format("x{}", held(kind));
        potion.countTxt->set(count);
        // Longer counts shrink: "x999" keeps size 35, while "x1000" with its five characters gets
        // 32 - 5 = 27.
        potion.countTxt->setSize(count.size() > 4 ? 32 - static_cast<float>(count.size()) : 35);
        potion.picture->grey = held(kind) > 0 ? 0 : 1;
        // A pulse exists just while the potion is in stock. One that is running is left alone, so
        // a redraw does not restart its beat.
        if (held(kind) <= 0) potion.pulse.reset();
        else if (!potion.pulse) potion.pulse.emplace().start(zoomInOutForPotions(potion.picture));
    }
    combineBtn->visible = mixture->full();
    disabledCombineBtn->visible = !mixture->full();
    // Comes last, because advise() finds the first potion in stock by its pulse.
    advise();
}

// The tip box and the hand tell what to do next.
void HalloweenGameUI::advise() {
    const auto firstHeld = std::ranges::find_if(shelf, [](const ShelfPotion& potion) { return potion.pulse.has_value(); });
    // The order of the cases matters: a full mixture goes before the stock, and a newcomer hears
    // about taking a potion out before being sent to COMBINE.
    if (mixture->full() && tutorialFlag && !clickedHandPotion) {
        tip("You can remove potion from the ", "mixture by tapping on it.");
        createHandAnimation(mixture->newest());
    } else if (mixture->full()) {
        tip("Mix the potions to get ", "something amazing.");
        createHandAnimation(combineBtn);
    } else if (firstHeld != shelf.end()) {
        tip("Tap on the potion to add", "to the mixture");
        createHandAnimation(firstHeld->picture);
    } else if (mixture->maximumChoose() > 0) { // with the player's only one
        tip("Add 2 potions to the mixture.", "Play bingo to get more potions");
        createHandAnimation();
    } else {
        tip("You don’t have any potions.", "Play bingo to get more potions", byLanguage({{"de", 0.9f}, {"ja", 0.8f}}));
        createHandAnimation();
    }
}

// Replaces the whole tip. A single line stands in the middle at 0, two stand at -22 and 22.
void HalloweenGameUI::tip(std::string_view first, std::string_view second, float size) {
    const auto line = [&](std::string_view words, float y) {
        tipLines->text(words, {.y = y, .size = 45 * size * byLanguage({{"th", 0.8f}}), .color = black, .maxWidth = 660});
    };
    tipLines->removeChildren();
    line(first, second.empty() ? 0 : -22);
    if (!second.empty()) line(second, 22);
}

void HalloweenGameUI::createHandAnimation(const Ref<>& target) {
    // Cleared before the tests, so a call without a target just takes the hand away.
    pointers->removeChildren();
    if (!tutorialFlag || !target) return;
    // The target's position counts from its own parent, which may be the rack or the mixture, so
    // it goes by way of the stage into the pointers' coordinates.
    const Point at = pointers->fromStage(target->parent()->toStage({target->x, target->y}));
    // The hand is lifted by 50 to reach a potion's body: it ends 20 above the foot, but 30 below
    // the button's own point.
    const float standing = target == combineBtn ? 0 : 50; // a potion's place is its foot
    const auto hand =
        pointers->image(sheet["finger"], {.x = at.x + 130, .y = at.y + 30 - standing, .anchor = bottomRight, .scale = 1.2f});
    // Runs in the hand's own scope, so the rocking goes when the hand does.
    hand->scope().start(rock(hand));
}
