// Stories that take time, told top to bottom: tasks wait, ask and move things with co_await.
//
//   Task Popup::show() {
//       co_await move(panel, {.y = 540, .time = 200ms});
//       if (auto reply = co_await connection.request("connector.entryHandler.x", body)) ...
//   }
//
// A Scope owns the tasks, timers and callbacks of a screen. When it closes, all of them end where they stand.
#pragma once
#include "base/log.h"
#include "base/timers.h"

#include <cassert>
#include <coroutine>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <variant>

template <class T> class Async;
using Task = Async<void>;

// One running task with everything that it waits for. Its frames live until the task ends or its scope closes.
class Story : public std::enable_shared_from_this<Story> {
public:
    void resume(std::coroutine_handle<> at);
    void end(); // destroys the frames; a story that ends itself goes on to its next wait first
    bool ended() const { return !root; }

private:
    friend class Scope;
    std::coroutine_handle<> root;
    bool running = false, doomed = false;
};

// A result that arrives later, once. Copies share it. Whoever can't answer at once returns one of these.
//
//   Later<int> answer;  ...  answer.set(3);      somewhere else:  int three = co_await answer;
template <class T = void> class Later {
    using Value = std::conditional_t<std::is_void_v<T>, std::monostate, T>;
    struct State {
        std::optional<Value> value;
        std::shared_ptr<Story> story; // the task that waits, if any
        std::coroutine_handle<> at;
        std::function<void(Value&)> callback;
    };
    std::shared_ptr<State> state = std::make_shared<State>();

public:
    bool ready() const { return state->value.has_value(); }

    // The first value counts, further ones are dropped.
    void set(Value value = {}) const {
        auto s = state;
        if (s->value) return;
        s->value = std::move(value);
        if (auto story = std::exchange(s->story, nullptr)) story->resume(s->at);
        if (auto callback = std::exchange(s->callback, nullptr)) guarded([&] { callback(*s->value); });
    }

    // For callers that aren't tasks. Wrap the callback with Scope::guard when it touches a screen.
    template <class F> void then(F f) const {
        auto call = [f = std::move(f)](Value& value) mutable {
            if constexpr (std::is_void_v<T>) f();
            else f(std::move(value));
        };
        if (state->value) guarded([&] { call(*state->value); });
        else state->callback = std::move(call);
    }

    struct Awaiter {
        std::shared_ptr<State> state;
        bool await_ready() const { return state->value.has_value(); }
        template <class Promise> void await_suspend(std::coroutine_handle<Promise> at) {
            assert(!state->story && "one task at a time waits for a result");
            state->story = at.promise().story->shared_from_this();
            state->at = at;
        }
        T await_resume() {
            if constexpr (!std::is_void_v<T>) return std::move(*state->value);
        }
        ~Awaiter() { state->story = nullptr; } // the task may end while it waits
    };
    Awaiter operator co_await() const { return {state}; }
};

// For whoever has the answer at hand.
template <class T> Later<T> atOnce(T value) {
    Later<T> later;
    later.set(std::move(value));
    return later;
}
inline Later<> atOnce() {
    Later<> later;
    later.set();
    return later;
}

namespace detail {
struct PromiseBase {
    Story* story = nullptr;
    std::coroutine_handle<> parent;
    std::exception_ptr error;

    std::suspend_always initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
        struct BackToParent {
            bool await_ready() noexcept { return false; }
            std::coroutine_handle<> await_suspend(std::coroutine_handle<>) noexcept {
                return parent ? parent : std::noop_coroutine();
            }
            void await_resume() noexcept {}
            std::coroutine_handle<> parent;
        };
        return BackToParent{parent};
    }
    void unhandled_exception() {
        if (parent) error = std::current_exception(); // thrown again where the parent waits
        else reportError(std::current_exception());
    }
};

template <class T> struct Promise : PromiseBase {
    std::optional<T> value;
    Async<T> get_return_object();
    void return_value(T v) { value = std::move(v); }
};
template <> struct Promise<void> : PromiseBase {
    Async<void> get_return_object();
    void return_void() {}
};
} // namespace detail

// A function that waits on its way. It starts when it is awaited or handed to Scope::start.
template <class T> class [[nodiscard]] Async {
public:
    using promise_type = detail::Promise<T>;
    using Handle = std::coroutine_handle<promise_type>;

    explicit Async(Handle h) : handle(h) {}
    Async(Async&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Async& operator=(Async&&) = delete;
    ~Async() {
        if (handle) handle.destroy();
    }

    struct Awaiter {
        Handle child;
        bool await_ready() const { return false; }
        template <class Parent> std::coroutine_handle<> await_suspend(std::coroutine_handle<Parent> parent) {
            child.promise().story = parent.promise().story;
            child.promise().parent = parent;
            return child;
        }
        T await_resume() {
            if (child.promise().error) std::rethrow_exception(child.promise().error);
            if constexpr (!std::is_void_v<T>) return std::move(*child.promise().value);
        }
    };
    Awaiter operator co_await() && { return {handle}; }

private:
    friend class Scope;
    Handle handle;
};

template <class T> Async<T> detail::Promise<T>::get_return_object() {
    return Async<T>(std::coroutine_handle<Promise>::from_promise(*this));
}
inline Async<void> detail::Promise<void>::get_return_object() {
    return Async<void>(std::coroutine_handle<Promise>::from_promise(*this));
}

// Owns what a screen, popup or card has started. Closing it ends every task, timer and guarded callback in it.
class Scope {
public:
    Scope() = default;
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;
    ~Scope() { close(); }

    void start(Task task); // runs it up to its first wait
    Timer after(Millis delay, std::function<void()> action);
    Timer every(Millis interval, std::function<void()> action, int times = 0);

    // The callback, made harmless once this scope has closed.
    template <class F> auto guard(F f) {
        return [alive = std::weak_ptr<bool>(alive), f = std::move(f)](auto&&... args) mutable {
            if (!alive.expired()) f(std::forward<decltype(args)>(args)...);
        };
    }
    void onClose(std::function<void()> action); // runs when the scope closes, the last one first

    void close();
    bool closed() const { return !alive; }

private:
    std::shared_ptr<bool> alive = std::make_shared<bool>(true);
    std::vector<std::shared_ptr<Story>> stories;
    std::vector<Timer> timers;
    std::vector<std::function<void()>> closing;
};

// By which all stories wait: the engine lends its own while it runs.
void setStoryTimers(Timers* timers);

// The pause in a story, on the game clock: co_await wait(200ms). Its timer ends with the story.
class Pause {
public:
    explicit Pause(Millis time);
    Pause(const Pause&) = delete;
    ~Pause() { timer.cancel(); }
    auto operator co_await() const { return over.operator co_await(); }

private:
    Later<> over;
    Timer timer;
};
inline Pause wait(Millis time) { return Pause(time); }
// The next frame.
Later<> nextFrame();
