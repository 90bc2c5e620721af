// Stories that wait, and the scopes that end them.
#include "engine/engine.h"
#include "tests/support/quiet_engine.h"

#include <gtest/gtest.h>

namespace {
struct Counted { // tells whether a task's frame is still there
    explicit Counted(int& count) : count(count) { ++count; }
    ~Counted() { --count; }
    int& count;
};

class Tasks : public testing::Test {
protected:
    // Moves in frames of 10 ms and rounds up: 25 ms would take three frames. So a wait is met by
    // many short frames and not by one long one.
    void pass(Millis time) {
        for (; time > 0ms; time -= 10ms) engine.step(10ms);
    }
    QuietEngine engine;
    std::string told;
    int alive = 0;
};
} // namespace

TEST_F(Tasks, tell_their_story_in_order_and_give_back_results) {
    struct Local {
        static Async<int> ask(std::string& told) {
            told += "asks ";
            co_await wait(100ms);
            co_return 42;
        }
        // The story keeps told by reference across its waits, so the text has to outlive the
        // scope. It does as a member of the fixture, while the scope is local to the test.
        static Task story(std::string& told) {
            const int answer = co_await ask(told);
            told += std::to_string(answer);
        }
    };
    Scope scope;
    scope.start(Local::story(told));
    // No frame has passed yet: start runs the story at once, through ask, up to its first wait.
    EXPECT_EQ(told, "asks ");
    pass(90ms);
    EXPECT_EQ(told, "asks ");
    pass(30ms);
    EXPECT_EQ(told, "asks 42");
}

TEST_F(Tasks, end_where_they_stand_when_their_scope_closes) {
    struct Local {
        static Task child(int& alive, Later<> never) {
            Counted inner(alive);
            co_await never;
        }
        static Task story(int& alive, Later<> never, std::string& told) {
            Counted outer(alive);
            co_await child(alive, never);
            told = "must not come here";
        }
    };
    Later<> never;
    Scope scope;
    scope.start(Local::story(alive, never, told));
    int fired = 0;
    scope.every(10ms, [&] { ++fired; });
    auto guarded = scope.guard([&] { ++fired; });
    EXPECT_EQ(alive, 2);
    // Closing destroys the waiting frames on the spot, the child's as well as the story's, so both
    // counters are back before any further frame.
    scope.close();
    EXPECT_EQ(alive, 0);
    // Whatever could still reach into the closed scope is tried: the awaited Later, the guarded
    // function and the timer. None may wake a destroyed frame or call its function.
    never.set();
    guarded();
    pass(50ms);
    EXPECT_EQ(fired, 0);
    EXPECT_EQ(told, "");
}

TEST_F(Tasks, may_close_their_own_scope) {
    struct Local {
        static Task story(Scope& scope, int& alive, std::string& told) {
            Counted counted(alive);
            co_await wait(10ms);
            // The story is running, so its frame cannot go yet. It continues to the next co_await
            // and ends there: the line after this one still happens, the last one does not.
            scope.close();
            told = "said good-bye";
            co_await wait(10ms);
            told = "must not come here";
        }
    };
    Scope scope;
    scope.start(Local::story(scope, alive, told));
    pass(100ms);
    EXPECT_EQ(told, "said good-bye");
    EXPECT_EQ(alive, 0);
}

TEST_F(Tasks, throw_through_to_who_waits_and_else_to_the_error_handler) {
    struct Local {
        static Task fails() {
            co_await wait(10ms);
            throw std::runtime_error("no luck");
        }
        static Task catches(std::string& told) {
            try {
                co_await fails();
            } catch (const std::exception& error) {
                told = error.what();
            }
        }
    };
    std::string reported;
    setErrorHandler([&](const std::string& message) { reported = message; });
    Scope scope;
    scope.start(Local::catches(told));
    pass(30ms);
    EXPECT_EQ(told, "no luck");
    EXPECT_EQ(reported, "");
    // Nobody awaits this task, so its exception goes to the error handler.
    scope.start(Local::fails());
    pass(30ms);
    EXPECT_EQ(reported, "no luck");
    // The handler refers to a local text and would outlive it.
    setErrorHandler({});
}

TEST_F(Tasks, timers_fire_once_a_frame_in_order_and_keep_their_beat) {
    Scope scope;
    scope.every(100ms, [&] { told += "a"; }, 3);
    scope.after(50ms, [&] { told += "b"; });
    // The function holds self by reference. It first runs in a later frame, when every has long
    // returned and self is filled.
    Timer self = scope.every(40ms, [&] {
        told += "c";
        self.cancel();
    });
    // Due were c at 40, b at 50 and a at 100. a would also have been due at 200 and 300, but it
    // fires once and is next due at 400, not at 450.
    engine.step(350ms); // a slow frame: each timer once, in the order of their times
    EXPECT_EQ(told, "cba");
    engine.step(40ms);
    EXPECT_EQ(told, "cba");
    engine.step(10ms); // 400: the beat stays
    EXPECT_EQ(told, "cbaa");
    engine.step(100ms);
    // The frame before brought the third and last a at 500, so 600 adds nothing.
    engine.step(100ms);
    EXPECT_EQ(told, "cbaaa");
}

TEST(Timers, let_go_of_what_they_hold_before_the_engine_ends) {
    struct Screen {
        bool& clearedInTime;
        // Runs when the last holder lets go, and notes whether there was still an engine at that
        // moment.
        ~Screen() { clearedInTime = hasEngine(); }
    };
    bool clearedInTime = false;
    {
        QuietEngine engine;
        Scope scope;
        // The timer's function is the only owner of the Screen. If a closed timer were cleared
        // only by the next frame, the Screen would outlast the engine here.
        scope.after(1s, [screen = std::make_shared<Screen>(clearedInTime)] {});
        scope.close(); // and no frame follows
    }
    EXPECT_TRUE(clearedInTime);
}
