/*
 * Shows the called balls rolling along the bar and the count of bingos left. Balls and counts
 * share one stack, in which a job holds its turn until it calls done(), so they appear in the
 * order they were told. For a ball, enter() starts the caller's voice, makes room, marks the
 * number on the cards and then brings in the ball. For the count, updateBingos() queues a single
 * write when it rises and one step for each number when it falls.
 */
#include "game/round/card_display.h"

#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/kit/texture_manager.h"
#include "game/round/card_management.h"
#include "game/shell/plural.h"

namespace {
constexpr Color brown{0.49f, 0.274f, 0.078f};
constexpr float gap = 23;
constexpr size_t most = 6;
constexpr int lastBingos = 15;  // from here on each one is counted down visibly
constexpr int mostBingos = 500; // more than any round has: whatever a server says, the way down from there takes no time
} // namespace

CardDisplay::CardDisplay(Group& parent, CardManagement& cardsUI)
    : _cardsUI(cardsUI), _group(parent.group({.x = screen().middle().x})), _ballWidth(art::game.size("B_ball").x) {
    const auto bar = _group->image(art::game["numberbar"], {.anchor = top});
    const Point counter{-bar->width / 2 + 130, bar->height / 2};
    _text = _group->text("", {.x = counter.x, .y = counter.y - 42, .color = brown, .font = fontFor("normal_font_num")});
    _text->setSize(70); // numbers are as large in every language
    words = _group->text("Bingos!", {.x = counter.x, .y = counter.y + 14, .size = 46, .color = brown, .maxWidth = 160});

    _animation = Animation::create({.skeleton = "numberbar_dice", .parent = _group, .x = counter.x + 177, .y = counter.y - 10});

    const float width = bar->width - 1.5f * _ballWidth;
    // The window begins 1.4 ball widths from the bar's left end, which leaves room for the
    // counter, and stops 0.1 short of the right end: half of the 1.5 taken off the width is 0.75,
    // and the shift adds 0.65 on the left and takes it back on the right.
    _scrollView = scrollView(*_group, {.x = 0.65f * _ballWidth - width / 2,
                                       .width = width,
                                       .height = bar->height,
                                       .contentWidth = 1500,
                                       .contentHeight = 1000,
                                       .locked = true});
}

void CardDisplay::add(int number) {
    _stack.execute([this, number](Stack::Done done) { scope.start(enter(number, std::move(done))); });
}

Task CardDisplay::callOut(int number) {
    auto& caller = *config.libs.audioManager;
    const auto letter = rules::columnOf(number);
    const Millis untilNumber = letter == "b" ? 600ms : 500ms;
    co_await wait(500ms);
    // The caller is asked for the letter, the pause and the number together, so that other speech
    // doesn't come between them.
    if (!co_await caller.callerIsFree(untilNumber + AudioManager::WORD)) co_return; // it is on the bar
    caller.playVoice(letter);
    co_await wait(untilNumber);
    caller.playVoice(number);
}

Task CardDisplay::enter(int number, Stack::Done done) {
    if (_cardsUI.isGameover()) co_return; // nothing more enters, and nothing is counted
    // Not awaited: the voice runs beside the ball and doesn't hold up the stack.
    scope.start(callOut(number));
    // Must come before the new ball joins _arr, or the newcomer would be rolled to the right with
    // the others.
    makeRoom();
    _cardsUI.activate(number);
    co_await _animation->playOnce("idle", 30ms);

    std::string frame = rules::columnOf(number) + "_ball";
    // The column letter is lower case, but the frame names begin with a capital: b becomes B_ball.
    frame[0] = static_cast<char>(std::toupper(frame[0]));
    const auto ball =
        _scrollView->content->group({.x = 0.82f * _ballWidth + 18, .y = _scrollView->height / 2 - 10, .scale = 0.8f});
    ball->image(art::game[frame]);
    ball->text(std::to_string(number), {.y = 20, .color = black, .font = fontFor("normal_font_num")})->setSize(45);
    _arr.push_back(ball);
    co_await move(ball, {.scale = 1, .time = 100ms});
    // Not awaited either, so the next job may begin while the ball still grows. The next
    // makeRoom() brings it back to normal size.
    move(ball, {.scale = 1.25f, .time = 200ms, .ease = Ease::out}); // the newest stands out
    done();
}

// The balls roll one place to the right, and the oldest fades away.
void CardDisplay::makeRoom() {
    if (_arr.empty()) return;
    const size_t before = _arr.size();
    for (const auto& ball : _arr) move(ball, {.x = _ballWidth + gap, .by = true, .time = 500ms});
    for (const auto& ball : _arr) move(ball, {.scale = 1, .time = 500ms});
    // Counted from the new end. With 6 balls this is index 0, the one about to become the seventh.
    // If an older ball still waits for its removal, there are 7 and index 1 is dimmed instead.
    if (before >= most) move(_arr[before - most], {.scale = 0.85f, .alpha = 0.5f, .time = 500ms});
    // The moves take 500 ms, so the ball has finished rolling when it goes. The size is tested
    // only now, when the newcomer may have joined.
    scope.after(700ms, [this] {
        if (_arr.size() <= most) return;
        _arr.front()->remove();
        _arr.pop_front();
    });
}

void CardDisplay::updateBingos(int count) {
    count = std::clamp(count, 0, mostBingos);
    // Before the first count there is nothing to start from, so from equals count and the loop
    // below queues just that one value.
    const int from = _currentBingoNumber.value_or(count);
    if (count == _currentBingoNumber) return;
    // This is the last count told, which may be ahead of the one on the bar while jobs are
    // waiting.
    _currentBingoNumber = count;
    if (count > from) { // somebody has begun to play
        _stack.execute([this, count](Stack::Done done) { write(count), done(); });
        return;
    }
    // A fall from 10 to 7 queues 10, 9, 8 and 7. The 10 is on the bar already, so countDown()
    // passes it without sound or delay.
    for (int value = from; value >= count; --value)
        _stack.execute([this, value](Stack::Done done) { scope.start(countDown(value, std::move(done))); }, 3s);
}

void CardDisplay::write(int count) {
    _text->set(std::to_string(count));
    words->set(counted("Bingos!_counted", count));
}

Task CardDisplay::countDown(int value, Stack::Done done) {
    // Whether anything is written or not, done() follows, as the next job waits for it.
    if (_text->content() != std::to_string(value)) {
        if (value == 0) {
            playSound(sounds::INGAME_FINALBINGO);
            scope.after(200ms, [] { config.libs.audioManager->stopMusicWithFadeOut(); });
        }
        playSound(sounds::INGAME_LASTBINGOS);
        write(value);
        // The larger numbers change without the shrinking effect, which would hold up the stack
        // for 200 ms each.
        if (value <= lastBingos) {
            _text->setScale(2);
            co_await move(_text, {.scale = 1, .time = 200ms});
        }
    }
    done();
}
