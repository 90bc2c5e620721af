// Buttons, scroll views and text fields under a finger.
#include "engine/widgets.h"
#include "tests/support/picture.h"
#include "tests/support/quiet_engine.h"

#include <SDL_events.h>
#include <SDL_hints.h>
#include <gtest/gtest.h>

namespace {
// Puts a finger on buttons, scroll views and text fields in a quiet engine and checks what their
// callbacks heard. Callbacks append words or letters to one shared string, and told() hands it
// over and empties it, so an expectation covers just what came since the one before. drag()
// presses the first point, then moves and steps once per point and leaves the finger down, so the
// test itself has to lift it. The last test stands outside the fixture: it builds an Engine of its
// own and feeds it SDL events.
class Widgets : public testing::Test {
protected:
    QuietEngine engine;
    // Bound from engine, so engine has to stay declared above it.
    Group& root = engine.stage();
    std::string heard;

    // Each call writes over the same file, so the picture is loaded before the function returns.
    Frame frame(int width, int height) {
        const auto file = engine.path / "frame.png";
        paintPicture(file, width, height, [](int, int) { return white; });
        const auto picture = loadPicture(file);
        return {picture.texture, {0, 0, picture.width, picture.height}};
    }
    ButtonOptions options() {
        const auto face = frame(200, 100);
        return {.up = face,
                .down = face,
                .x = 300,
                .y = 300,
                .onPress = [this] { heard += "press "; },
                .onRelease = [this] { heard += "release "; }};
    }
    void drag(std::initializer_list<Point> way) {
        engine.press(*way.begin());
        for (const Point& point : way) {
            engine.moveFinger(point);
            engine.step();
        }
    }
    std::string told() { return std::exchange(heard, ""); }
};
} // namespace

TEST_F(Widgets, button_is_pressed_released_and_left) {
    auto made = button(root, options());
    engine.tap({300, 300});
    EXPECT_EQ(told(), "press release ");
    drag({{300, 300}, {415, 300}}); // still near
    engine.lift();
    EXPECT_EQ(told(), "press release ");
    // The face is 200 wide around x = 300, so it ends at 400. At 415 the finger is 15 past the
    // edge and keeps the press; at 430 it is 30 past and loses it for good.
    drag({{300, 300}, {430, 300}});
    EXPECT_FALSE(made->pressed());
    engine.moveFinger({300, 300}); // a dead press doesn't come back
    engine.lift();
    EXPECT_EQ(told(), "press ");
    engine.press({300, 300});
    root.visible = false;
    engine.lift();
    EXPECT_EQ(told(), "press ") << "nobody releases what he doesn't see";
    EXPECT_FALSE(made->pressed());
    EXPECT_FALSE(button(root, {.up = frame(10, 10)}));
}

TEST_F(Widgets, small_button_is_hit_beside_its_picture_but_never_on_a_neighbour) {
    const auto face = frame(60, 60);
    // Spans 50 to 950 and is added first, so it lies beneath the rest and catches the taps that no
    // button claims.
    root.rect({.x = 500, .y = 500, .width = 900, .height = 900})->onTap([&](const Touch&) { return heard += "floor ", true; });
    const auto add = [&](std::string name, float x, float scale = 1) {
        // The returned handle is dropped; the button lives on in root. The name is captured by
        // copy because the callback outlives this call.
        button(root, {.up = face, .down = face, .x = x, .y = 300, .scale = scale, .onRelease = [=, this] { heard += name; }});
    };
    // Covers x from 110 to 170. A tap at 165 is only 15 from the left button's picture, yet it
    // belongs to the cell that it really lies on.
    root.rect({.x = 140, .y = 300, .width = 60, .height = 60})->onTap([&](const Touch&) { return heard += "cell ", true; });
    add("left ", 210), add("right ", 290), add("half ", 500, 0.5f), add("wide ", 800, 3);
    // The right button's picture ends at 320: 338 still hits it and 342 doesn't, so a small button
    // reaches about 20 beyond its picture. Between left (ending at 240) and right (starting at
    // 260) the nearer one wins. The half button, 485 to 515, keeps that reach in stage units,
    // while the wide one, 710 to 890, gets none: 708 is floor.
    const std::pair<float, std::string> cases[]{
        {165, "cell "},  {175, "left "}, {245, "left "}, {255, "right "}, {262, "right "}, {338, "right "},
        {342, "floor "}, {467, "half "}, {533, "half "}, {538, "floor "}, {708, "floor "}, {712, "wide "},
    };
    for (const auto& [x, who] : cases) {
        engine.tap({x, 300});
        EXPECT_EQ(told(), who) << x;
    }
}

TEST_F(Widgets, disabled_button_shields_what_lies_beneath) {
    int below = 0;
    auto floor = root.rect({.x = 300, .y = 300, .width = 500, .height = 500});
    // The count, never 0 here, converts to true, so the floor takes what it hears.
    floor->onTap([&](const Touch&) { return ++below; });
    floor->onTouch([&](const Touch&) { return ++below; });
    auto made = button(root, options());
    made->setEnabled(false);
    engine.tap({300, 300});
    EXPECT_EQ(told(), "");
    EXPECT_EQ(below, 0);
    made->alpha = 0;
    engine.tap({300, 300});
    // An invisible button no longer shields. One tap then counts three times: the touch that
    // begins, the touch that ends and the tap itself.
    EXPECT_EQ(below, 3);
}

TEST_F(Widgets, button_tells_its_owner_everything_even_its_own_end) {
    auto wanted = options();
    // Declared before the callback, which holds it by reference and needs it filled by the time a
    // touch arrives.
    Ref<Button> made;
    wanted.onEvent = [&](const Touch& touch) {
        // The phase is the index into the letters: began, moved, ended, cancelled.
        heard += "bmec"[touch.phase];
        if (touch.target == made.get() && touch.phase == Touch::ended) made->remove();
        return true;
    };
    made = button(root, wanted);
    // The first move goes to where the finger already is and isn't reported, hence a single m.
    // Lifted outside, the touch is cancelled and not ended, so the button isn't removed yet.
    drag({{300, 300}, {600, 300}});
    engine.lift();
    EXPECT_EQ(told(), "bmc"); // a swipe that began here, with its whole length
    engine.tap({300, 300});
    EXPECT_EQ(told(), "be");
    EXPECT_FALSE(made);
}

TEST_F(Widgets, scroll_view_moves_within_its_content) {
    auto view = scrollView(root, {.x = 100, .y = 100, .width = 300, .height = 200, .horizontal = false});
    // The row spans 0 to 1000 in a window 200 high, so the offset can't go beyond 800.
    auto row = view->content->rect({.x = 150, .y = 500, .width = 300, .height = 1000});
    drag({{200, 250}, {200, 230}, {200, 200}, {200, 150}});
    EXPECT_NEAR(view->offset().y, 100, 25);
    const float before = view->offset().y;
    engine.lift();
    for (int i = 0; i < 90; ++i) engine.step();
    // The content glides on after the finger has left, by at least 20 more.
    EXPECT_GT(view->offset().y, before + 20);
    EXPECT_LE(view->offset().y, 800);
    EXPECT_EQ(view->offset().x, 0);

    int arrived = 0;
    // A goal beyond the content is cut down to the last offset, 800, and still counts as reached.
    view->scrollTo({0, 5000}, 200ms).then([&] { ++arrived; });
    for (int i = 0; i < 10; ++i) engine.step();
    EXPECT_EQ(view->offset(), (Point{0, 800}));
    // No step lies between these two calls and the count: a scroll to where the view already
    // stands and one that takes no time both finish at once.
    view->scrollTo({0, 800}).then([&] { ++arrived; });
    view->scrollTo({0, 0}, 0ms).then([&] { ++arrived; });
    EXPECT_EQ(arrived, 3);
    view->scrollTo({0, 500}).then([&] { ++arrived; });
    engine.step();
    engine.press({200, 200}); // a finger stops it, and whoever waits is told
    EXPECT_EQ(arrived, 4);
    engine.lift();
    for (int i = 0; i < 90; ++i) engine.step();
    // Read after 90 steps without a finger, when the view has come to rest.
    EXPECT_EQ(engine.frames.count(), 0);
}

TEST_F(Widgets, scroll_view_takes_a_drag_over_from_its_rows) {
    auto view = scrollView(root, {.x = 100, .y = 100, .width = 400, .height = 400, .horizontal = false});
    auto wanted = options();
    wanted.x = 200, wanted.y = 200;
    // The view's x and y are its corner, so (200, 200) in the content is (300, 300) on the stage.
    auto row = button(*view->content, wanted);
    view->setContentSize(400, 2000);
    engine.tap({300, 300});
    EXPECT_EQ(told(), "press release ");
    drag({{300, 300}, {330, 300}}); // not its way
    engine.lift();
    EXPECT_EQ(told(), "press release ");
    // Up is the view's way. Once it takes the drag over, the row loses its press and its onRelease
    // never runs, which is why only "press " is heard.
    drag({{300, 300}, {300, 285}, {300, 270}, {300, 240}});
    EXPECT_FALSE(row->pressed());
    EXPECT_GT(view->offset().y, 20);
    engine.lift();
    EXPECT_EQ(told(), "press ");
    view->scrollTo({0, 0}, 0ms);
    EXPECT_TRUE(row->bounds().top < 500);
    // On the stage the row now spans 500 to 600, and the window ends at 500. The tap at 540 is on
    // the row's picture but outside the window.
    row->y = 450; // below the window: out of sight, out of reach
    engine.tap({300, 540});
    EXPECT_EQ(told(), "");
}

TEST_F(Widgets, scroll_view_asks_its_own_listener_first) {
    bool takes = false;
    auto view = scrollView(root, {.x = 100,
                                  .y = 100,
                                  .width = 400,
                                  .height = 400,
                                  .contentHeight = 2000,
                                  .locked = true,
                                  .onTouch = [&](const Touch& touch) {
                                      // Both takes and heard are held by reference, so the test
                                      // can change the listener's answer between two drags.
                                      heard += "bmec"[touch.phase];
                                      return takes;
                                  }});
    drag({{300, 300}, {300, 200}});
    engine.lift();
    EXPECT_EQ(told(), "bme");
    takes = true;
    // The window spans 100 to 500. A listener that took the touch hears its move and its end even
    // out at (900, 900).
    drag({{300, 300}, {900, 900}});
    engine.lift();
    EXPECT_EQ(told(), "bme");
    EXPECT_EQ(view->offset(), Point{});
}

TEST_F(Widgets, text_field_is_typed_in) {
    auto field = textField(root, {.x = 500, .y = 500, .longest = 5});
    field->onEvent = [&](TextField::Event event) {
        // Began, editing, ended, submitted, by index. setText() raises no event, so correcting
        // "no" to "yes" from inside the callback doesn't call it again.
        heard += "bets"[event];
        if (event == TextField::editing && field->text() == "no") field->setText("yes");
        if (event == TextField::submitted) field->leaveKeyboard();
    };
    // Nothing has tapped the field yet, so this goes nowhere.
    engine.type("lost");
    engine.tap({500, 500});
    engine.type("é한");
    field->erase();
    EXPECT_EQ(field->text(), "é");
    // The limit of 5 counts characters, not bytes: é takes two bytes but one place, which leaves
    // room for 1234. One call to type() is one editing event, however long the text.
    engine.type("123456");
    EXPECT_EQ(field->text(), "é1234");
    field->setText("n");
    engine.type("o");
    EXPECT_EQ(field->text(), "yes");
    field->submit();
    engine.type("lost");
    EXPECT_EQ(field->text(), "yes");
    EXPECT_EQ(told(), "beeeest"); // began, edited four times, submitted, ended
}

TEST_F(Widgets, text_field_shows_the_end_of_a_long_text_and_a_blinking_caret) {
    auto field = textField(root, {.x = 500, .y = 500, .width = 200, .color = white});
    // Draws the stage to a file and looks for white along y = 500 only, from left up to but not
    // including right.
    const auto inked = [&](int left, int right) {
        engine.savePicture(engine.path / "field.png");
        const Pixels pixels(engine.path / "field.png");
        for (int x = left; x < right; ++x)
            if (pixels.near(x, 500, white)) return true;
        return false;
    };
    EXPECT_FALSE(inked(400, 600));
    field->takeKeyboard();
    const bool caret = inked(400, 600);
    // Whether the caret is lit at first doesn't matter; half a second later it has to be the other
    // way round.
    engine.step(500ms);
    EXPECT_NE(inked(400, 600), caret);
    // Far wider than the 200 of the field, so its end is shown: the blanks at the right edge, the
    // letters left of them. Leaving the keyboard takes the caret away, which would otherwise be
    // found as ink.
    engine.type(std::string(30, 'H') + "      ");
    field->leaveKeyboard();
    EXPECT_TRUE(inked(400, 500));
    EXPECT_FALSE(inked(575, 1000)) << "the blanks at its end";
    EXPECT_FALSE(inked(0, 399));
}

TEST(Window, hands_on_mouse_and_keys) {
    // Has to come before the engine opens its window. The override priority beats an environment
    // variable that names another driver.
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    TemporaryFolder home;
    Settings settings{.home = home.path};
    settings.packs = "build/packs";
    Engine engine(settings, {.width = 640, .height = 360, .ownClock = true}); // a third of the game's units
    // The event only waits in SDL's queue until the step reads it.
    const auto happens = [&](SDL_Event event) {
        SDL_PushEvent(&event);
        engine.step();
    };
    const auto click = [&](Uint8 button) {
        // (500, 300) in the window is (1500, 900) on the stage, the middle of the field.
        for (const Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP})
            happens({.button = {.type = type, .button = button, .x = 500, .y = 300}});
    };
    const auto key = [&](SDL_Keycode code) { happens({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = code}}}); };
    auto field = textField(engine.stage(), {.x = 1500, .y = 900});
    int submitted = 0;
    field->onEvent = [&](TextField::Event event) { submitted += event == TextField::submitted; };

    // The right button doesn't give the field the keyboard, so the text and the keys that follow
    // are lost; submitted would otherwise reach 2.
    click(SDL_BUTTON_RIGHT);
    happens({.text = {.type = SDL_TEXTINPUT, .text = "lost"}});
    key(SDLK_BACKSPACE);
    key(SDLK_RETURN);
    click(SDL_BUTTON_LEFT);
    happens({.text = {.type = SDL_TEXTINPUT, .text = "ab"}});
    key(SDLK_BACKSPACE);
    // An unfinished syllable is shown behind the text but isn't part of it. The finished one then
    // replaces it instead of being added to it.
    happens({.edit = {.type = SDL_TEXTEDITING, .text = "하"}});
    const auto shown = field->child(0).as<Text>();
    EXPECT_EQ(shown->content(), "a하");
    EXPECT_EQ(field->text(), "a") << "the syllable isn't finished";
    happens({.text = {.type = SDL_TEXTINPUT, .text = "한"}});
    EXPECT_EQ(shown->content(), "a한");
    key(SDLK_RETURN);
    EXPECT_EQ(submitted, 1);
    happens({.type = SDL_QUIT});
    EXPECT_FALSE(engine.running());
}
