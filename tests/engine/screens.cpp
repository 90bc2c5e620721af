// Scenes come and go, and leave nothing behind.
#include "base/task.h"
#include "engine/widgets.h"
#include "tests/support/picture.h"
#include "tests/support/quiet_engine.h"

#include <gtest/gtest.h>

namespace {
// Telling also empties the diary, so each check sees what was written since the last one.
struct Diary {
    std::string text;
    std::string told() { return std::exchange(text, ""); }
};

// Writes each moment of its life into the diary, the destructor included. The diary must therefore
// outlive the engine that owns the pages, which is why the test has an inner block.
class Page : public Scene {
public:
    Page(Diary& diary, char name) : diary(diary), name(name) {}
    ~Page() override { write("destroy"); }
    void create(const std::any& parameters) override {
        write("create");
        // A cast of the pointer gives null, and doesn't throw, when the scene was opened without a
        // number.
        if (auto* number = std::any_cast<int>(&parameters)) diary.text += std::to_string(*number) + " ";
    }
    void show() override { write("show"); }
    void hide() override { write("hide"); }

private:
    void write(const char* what) { diary.text += fmt::format("{}:{} ", name, what); }
    Diary& diary;
    char name;
};
} // namespace

TEST(Scenes, follow_one_another) {
    Diary diary;
    {
        QuietEngine engine;
        auto& scenes = engine.scenes;
        for (char name : {'a', 'b'}) scenes.add({name}, [&diary, name] { return std::make_unique<Page>(diary, name); });
        auto popup = engine.stage().rect({.width = 10, .height = 10});
        scenes.go("a", 7);
        // go just notes the wish; the scenes change in the next step.
        EXPECT_EQ(diary.told(), "");
        engine.step();
        EXPECT_EQ(diary.told(), "a:create 7 a:show ");
        EXPECT_EQ(engine.stage().child(1), popup); // the scene is at the back
        scenes.go("b");
        engine.step();
        EXPECT_EQ(diary.told(), "a:hide b:create b:show ");
        scenes.go("a");
        engine.step();
        // The first page was kept while the other one showed, so it is shown again without a
        // second create.
        EXPECT_EQ(diary.told(), "b:hide a:show ");
        scenes.remove("a");
        scenes.go("a");
        engine.step();
        // Removing the page that shows ends it completely, and going to its name makes a new one.
        // The old page is destroyed before the new one is created.
        EXPECT_EQ(diary.told(), "a:hide a:destroy a:create a:show ");
        scenes.go("nowhere");
        engine.step();
        EXPECT_EQ(scenes.current(), "a");
        EXPECT_TRUE(popup);
    }
    EXPECT_EQ(diary.told(), "a:hide a:destroy b:destroy ");
}

// A popup as the game opens thousands of them, closed at any moment of its life.
TEST(Screens, opened_and_closed_ten_thousand_times_leave_nothing) {
    QuietEngine engine;
    engine.step();
    // The engine has timers of its own; the end is compared with these and not with zero.
    const auto ownTimers = engine.timers.count();
    const auto file = engine.path / "frame.png";
    paintPicture(file, 8, 8, [](int, int) { return white; });
    const auto picture = loadPicture(file);
    const Frame face{picture.texture, {0, 0, 8, 8}};
    // The button, the timer and the task below each hold `alive`. If this has expired at the end,
    // all of them were let go.
    std::weak_ptr<int> last;
    for (int i = 0; i < 10'000; ++i) {
        auto alive = std::make_shared<int>(i);
        last = alive;
        Scope scope;
        auto view = engine.stage().group();
        view->data = view; // holds itself
        blocker(*view);
        auto list = scrollView(*view, {.width = 500, .height = 500, .contentHeight = 900});
        auto close =
            button(*list->content,
                   {.up = face, .down = face, .x = 50, .y = 50, .scale = 10, .onRelease = [view, alive] { view->remove(); }});
        // A second ring: the button is held by its own listener. Removing the view must break it
        // as well.
        close->onFace = [close](bool) {};
        view->text("Close", {.x = 50, .y = 50});
        textField(*view, {.x = 300, .y = 300})->takeKeyboard();
        view->setMask(picture);
        view->mask->scaleX = view->mask->scaleY = 1000;
        scope.every(10ms, [view, alive] { view->rotation += 1; });
        // View and token are parameters and not captures: a coroutine copies its parameters into
        // its frame, while captures would die with this temporary lambda. The hour's wait is never
        // over, so the end of `scope` must drop the task.
        scope.start([](Ref<Group> view, std::shared_ptr<int>) -> Task {
            co_await move(view, {.x = 0, .time = 10ms});
            co_await wait(1h);
        }(view, alive));
        // Four ways to go: before any step, by its own button during a touch, by code while the
        // finger is down, and scrolled, with the list removed before the view.
        switch (i % 4) {
        case 0: view->remove(); break;
        case 1: engine.tap({50, 50}); break;
        case 2: engine.step(), engine.press({50, 50}), view->remove(), engine.lift(); break;
        case 3: list->scrollTo({0, 300}), engine.step(), list->remove(), view->remove(); break;
        }
        EXPECT_FALSE(view);
    }
    engine.step();
    engine.step();
    EXPECT_TRUE(last.expired());
    EXPECT_EQ(engine.stage().count(), 0);
    EXPECT_EQ(engine.timers.count(), ownTimers);
    EXPECT_EQ(engine.motions.count(), 0);
    EXPECT_EQ(engine.frames.count(), 0);
    // The two owners are `picture` and `face`; a third would be a leftover mask or button.
    EXPECT_EQ(picture.texture.use_count(), 2);
}
