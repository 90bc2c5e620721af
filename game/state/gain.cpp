/*
 * Keeps account of amounts the player holds but hasn't seen. Copies of a gain share one Amounts,
 * and the common list points to it weakly, so an amount leaves the sum by release or when its last
 * copy goes.
 */
#include "game/state/gain.h"

int64_t Amounts::operator[](Balance balance) const {
    switch (balance) {
    case Balance::tokens: return tokens;
    case Balance::cash: return cash;
    case Balance::powerUps: return powerUps;
    case Balance::none: break;
    }
    return 0;
}

Amounts Amounts::of(Balance balance, int64_t amount) {
    const auto when = [&](Balance kind) { return balance == kind ? amount : 0; };
    return {when(Balance::tokens), when(Balance::cash), when(Balance::powerUps)};
}

Amounts Amounts::operator-(const Amounts& other) const {
    return {tokens - other.tokens, cash - other.cash, powerUps - other.powerUps};
}

Gain::Gain(std::shared_ptr<All> others, const Amounts& amounts)
    : all(std::move(others)), held(std::make_shared<Amounts>(amounts)) {
    // Entries of vanished gains are dropped only here; until then sum skips them.
    std::erase_if(*all, [](const auto& gain) { return gain.expired(); });
    all->push_back(held);
}

Gain Gain::take(const Amounts& part) const {
    if (!held) return {};
    // Taking 20 out of 50 leaves 30 here and 20 in the new gain, so the sum stays 50.
    release(part);
    return {all, part};
}

void Gain::release(const Amounts& part) const {
    if (held) *held = *held - part;
}

int64_t Gains::sum(Balance balance) const {
    int64_t total = 0;
    for (const auto& gain : *all)
        if (const auto held = gain.lock()) total += (*held)[balance];
    return total;
}
