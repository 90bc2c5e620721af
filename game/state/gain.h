// What the player holds already, but hasn't been shown yet. The top bar leaves it out until it is released: by a count-up, or
// when the last copy of the gain goes. So a screen that closes in the middle of its celebration loses nothing.
//
//   Gain welcome = player().holdBack({.tokens = 50});
//   co_await topMenu().rewardCollection(welcome);
//
// Replies that bring goods come with theirs: connection/goods.h.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <vector>

enum class Balance { none, tokens, cash, powerUps }; // as server and screens number the kinds of rewards
inline constexpr std::array balances{Balance::tokens, Balance::cash, Balance::powerUps};

struct Amounts { // below 0: spent
    int64_t tokens = 0, cash = 0, powerUps = 0;
    int64_t operator[](Balance balance) const;
    static Amounts of(Balance balance, int64_t amount);
    Amounts operator-(const Amounts& other) const;
    bool operator==(const Amounts&) const = default;
};

class Gain {
public:
    Gain() = default; // of nothing

    Amounts left() const { return held ? *held : Amounts{}; } // not yet released
    int64_t operator[](Balance balance) const { return left()[balance]; }
    explicit operator bool() const { return left() != Amounts{}; }

    Gain take(const Amounts& part) const; // out of this one, to be shown by itself
    Gain take(Balance balance) const { return take(Amounts::of(balance, (*this)[balance])); }
    void release(const Amounts& part) const;
    void release() const { release(left()); }

private:
    friend class Gains;
    using All = std::vector<std::weak_ptr<Amounts>>;
    Gain(std::shared_ptr<All> all, const Amounts& amounts);
    std::shared_ptr<All> all;
    std::shared_ptr<Amounts> held;
};

// All gains that wait to be shown.
class Gains {
public:
    Gain add(const Amounts& amounts) { return {all, amounts}; }
    int64_t sum(Balance balance) const;

private:
    std::shared_ptr<Gain::All> all = std::make_shared<Gain::All>();
};
