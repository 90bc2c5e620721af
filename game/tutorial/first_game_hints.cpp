// From PLAY to the first bingo.
#include "engine/engine.h"
#include "game/kit/by_language.h"
#include "game/kit/play_button.h"
#include "game/kit/texture_manager.h"
#include "game/kit/veil.h"
#include "game/shell/firebase.h"
#include "game/tutorial/bubble.h"
#include "game/tutorial/tutorial.h"

namespace {
// Loops until its scope ends. The button's two moves aren't awaited, so they play while the words
// go down 20 and come back; those two waits of 500 ms set the beat, one pulse a second.
Task beckon(Ref<> play, Ref<> words) {
    while (true) {
        move(play, {.scale = 1.1f, .time = 100ms});
        move(play, {.scale = 0.9f, .time = 100ms, .delay = 100ms});
        co_await move(words, {.y = 20, .by = true, .time = 500ms});
        co_await move(words, {.y = -20, .by = true, .time = 500ms});
    }
}

// A round takes 1.5 s, one to light up and half to fade. It never returns, so it is started in a
// scope and not awaited.
Task blink(Ref<> glow) {
    while (true) {
        co_await move(glow, {.alpha = 1, .time = 1s});
        co_await move(glow, {.alpha = 0, .time = 500ms});
    }
}
} // namespace

// The overlay of an earlier call goes first, even if a new one isn't due, so a call may do no more
// than clear it away. With force it doesn't matter whether the first game is still ahead.
void Tutorial::createPlayBtn(Ref<Group> parent, std::function<void(Ref<Button>)> onPlay, bool force) {
    removePlayBtn();
    if (!force && !beforeFirstGame()) return;
    engine().holdPicture();
    const auto overlay = replace(playBtGrp, parent);
    darken(*overlay, veils::deep);
    // The record is written before onPlay runs, so whatever that opens comes after "firstOpen" is
    // set.
    const auto play = playButton(*overlay, [onPlay = std::move(onPlay)](Ref<Button> pressed) {
        logEvent("button_play");
        player().setCityTutorial("firstOpen");
        onPlay(pressed);
    });
    const auto words = bubble(*overlay, {.frame = "hint_startgame",
                                         .at = {play->x, play->bounds().top - 120},
                                         .lines = {"Start a new Bingo game!"},
                                         .size = 40,
                                         .words = {0, -16}});
    overlay->scope().start(beckon(play, words));
    newButton(*overlay, {.up = art::tutorial["skiptutorialup"],
                         .down = art::tutorial["skiptutorialdown"],
                         .x = screen().right() - 200,
                         .y = screen().bottom() - 40,
                         .onRelease =
                             [this, parent] {
                                 // This has to come first: rollBtn() leads to chain(), which shows
                                 // nothing until "gameplay" is recorded. It also turns
                                 // beforeFirstGame() false, so the hints that ask it stay away
                                 // from now on.
                                 player().setTutorial("gameplay");
                                 removePlayBtn();
                                 rollBtn(parent);
                             },
                         .txt = {.text = "Skip Tutorial", .size = 40 * byLanguage({{"ja", 0.8f}}), .outlineColor = ink::blue}});
}

// Also runs when no overlay stands, as createPlayBtn() begins with it. The veil named here has to
// match the one that darken() was given there.
void Tutorial::removePlayBtn() {
    leaveDusk(playBtGrp, veils::deep);
    playBtGrp->remove();
}

void Tutorial::cardSelection(Ref<> background, Ref<> closeBtn) {
    if (!background || !beforeFirstGame()) return;
    closeBtn->visible = false;
    // The bubble shares the background's parent, so both use the same coordinates. It sits 130
    // above the lower edge: with a height of 800 and y at 0, that is 400 - 130 = 270.
    const auto hint =
        bubble(*replace(cardSelcGrp, background->parent()), {.frame = "hint_card",
                                                             .at = {background->x, background->y + background->height / 2 - 130},
                                                             .lines = {"Choose the number of cards you want to play."},
                                                             .size = 40,
                                                             .words = {60, -2},
                                                             .room = 1000});
    hint->shield = true; // the stakes under it are for later
    // True keeps the touch here; false would hand it on, as dismissAtTouch() does on purpose.
    hint->onTouch([](const Touch&) { return true; });
    // Places in the bubble count from its middle, so 270 from the left edge of a picture 1000 wide
    // becomes 270 - 500 = -230.
    pointingHand(*hint, {270 - art::tutorial.size("hint_card").x / 2, 0});
    logEvent("card_selection_tut");
}

void drawPatterns(Group& card, const Frame& board) {
    // Adds the picture as well as measuring it, so it has to come before the texts that lie on it.
    // With the origin in the middle, top is the upper edge: -500 for a height of 1000, which puts
    // the title at -424.
    const float top = -card.image(board)->height / 2;
    card.text("Possible Bingo Patterns", {.y = top + 76, .size = 55, .maxWidth = 1100, .outline = ink::line});
    const auto line = [&](std::string_view words, float y) {
        card.text(words, {.y = top + y, .size = 40, .color = ink::brown, .maxWidth = 1250});
    };
    line("If any of these patterns are daubed you can press", 225);
    line("the bingo button to call a bingo and get your rewards", 275);
}

void Tutorial::bingoPatterns(Ref<Group> parent) {
    if (!beforeFirstGame()) return;
    const auto card = replace(patternGrp, parent);
    card->x = screen().middle().x, card->y = screen().middle().y - 30;
    card->setScale(0.7f);
    move(card, {.scale = 1, .time = 220ms, .ease = Ease::outBack});
    drawPatterns(*card, art::tutorial["bingopatterns"]);
    card->shield = true;
    card->onTouch([this](const Touch& touch) {
        if (touch.phase == Touch::ended) vanish(patternGrp); // not before: the lift would reach what lies under it
        return true;
    });
}

// Beside the cards, under the meter and its Auto switch. Who has Auto on needs to do nothing, and hears it twice.
void Tutorial::gamePowerUp(Ref<Group> parent, bool daubs) {
    const bool automatic = player().getAutoPowerUp();
    // The order of the tests matters: autoPowerUps grows only before the first game and with Auto
    // on. The first two such calls make it 1 and 2 and go on, the third makes it 3 and returns.
    // Without Auto there is no limit.
    if (!beforeFirstGame() || (automatic && ++autoPowerUps > 2)) return;
    std::vector<std::string_view> lines{automatic ? "Auto uses your powerup." : "Powerup is ready."};
    if (daubs) lines.push_back("It daubs uncalled numbers");
    else if (!automatic) lines.push_back("Use it to get bonus effects");
    const Point size = art::tutorial.size("hint_powerup");
    wiggle(bubble(*replace(gamePowerUpGrp, parent), {.frame = "hint_powerup",
                                                     .at = {screen().right() - size.x / 2 - 4, 276 + size.y / 2},
                                                     .lines = lines,
                                                     .size = 30,
                                                     .words = {0, 8},
                                                     .flowing = true}),
           0.95f);
}

void Tutorial::removePowerUp(Millis delay) {
    // The timer holds this very group and not the member, so a hint that has taken its place by
    // then is left alone.
    gamePowerUpGrp->scope().after(delay, [hint = gamePowerUpGrp] { vanish(hint); });
}

void Tutorial::bingo(Ref<Button> button, Ref<Group> parent, bool force) {
    if (!button->shown() || (!force && !beforeFirstGame())) return;
    const auto hint = replace(bingoGrp, parent ? parent : button->parent()); // on its card, whose page may turn
    // Button and glow may hang in different groups, so the point goes by way of stage coordinates.
    const Point at = hint->fromStage(button->toStage({0, -5}));
    const auto glow = hint->image(art::tutorial["bingoeffect"], {.x = at.x, .y = at.y});
    if (parent) glow->scope().start(blink(glow));
}

void Tutorial::shadowCard(Ref<> card, Ref<Group> mainGroup) {
    if (!card || player().getTutorial("finished") || player().getTutorial("shadowCard")) return;
    if (!player().needsItems(player().getActiveCity())) return; // it wins cash there
    // A local, so replace() finds no earlier hint to take away; the timer below holds on to the
    // group.
    Ref<Group> hint;
    const auto words = bubble(*replace(hint, mainGroup), {.frame = "hint_shadowcard",
                                                          .at = {card->x, card->y + 411}, // under the numbers: some are called
                                                          .lines = {"This is a", "shadow card."},
                                                          .size = 34,
                                                          .apart = 38,
                                                          .words = {-165, 3}});
    addLines(*words, {.frame = "hint_shadowcard",
                      .lines = {"Bingo this card to", "get a collection", "item of this city."},
                      .size = 28,
                      .apart = 30,
                      .words = {150, 3}});
    scope.after(4s, [hint] { // also when the round is over by then
        player().setTutorial("shadowCard");
        vanish(hint);
    });
}
