#include "tests/support/tapper.h"

#include "engine/phone.h"
#include "engine/phone/local.h"
#include "engine/widgets.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

namespace {
// What a finger can reach.
struct Targets {
    std::vector<Ref<>> buttons;
    std::vector<Ref<Text>> texts;

    void collect(Group& group) {
        const Box whole{0, 0, screen().width, screen().height};
        for (size_t i = 0; i < group.count(); ++i) {
            const auto child = group.child(i);
            if (!child->visible || child->alpha <= 0) continue;
            const auto inner = child.as<Group>();
            const auto text = child.as<Text>();
            if (child->shield || text) {
                const Box box = child->bounds();
                if (!inner && box.shared(whole) == whole) *this = {}; // a veil over all that came before
                else if (!whole.contains(box.middle())) continue;
                else if (text) texts.push_back(text);
                else buttons.push_back(child);
            }
            if (inner && !child.as<Button>()) collect(*inner);
        }
    }
};

Targets targets() {
    Targets found;
    found.collect(stage());
    return found;
}
} // namespace

void Tapper::play(Millis time) {
    for (const auto end = player.engine->clock.now() + time; player.engine->clock.now() < end;) {
        if (random.chance(0.12)) trouble();
        if (inLobby() && random.chance(0.2)) rest();
        if (random.chance(0.02)) player.wait(Millis(random.whole(3000, 15000)));
        if (hasCards() && random.chance(0.7)) payAttention(Millis(random.whole(5000, 120000)));
        tap();
        player.wait(Millis(random.whole(30, 900)));
    }
    goHome();
    for (const auto& event : local<LocalAnalytics>(player.engine->phone->analytics).events)
        if (event.name == "custom_error") fail("an error was reported");
}

// Taps numbers that show twice, which is how bingo is played.
void Tapper::payAttention(Millis time) {
    note("pays attention");
    std::set<std::string> tapped;
    for (const auto end = player.engine->clock.now() + time; hasCards() && player.engine->clock.now() < end; player.wait(600ms)) {
        if (random.chance(0.02)) trouble();
        std::map<std::string, std::vector<Point>> places;
        for (const auto& text : targets().texts)
            if (asWhole(text->content()) > 0) places[text->content()].push_back(text->bounds().middle());
        if (places.empty()) player.tap(screen().middle()); // something is in the way
        for (const auto& [number, points] : places)
            if (points.size() > 1 && tapped.insert(number).second)
                for (const Point at : points) player.tap(at);
    }
}

// Mostly buttons: rather the large ones, and now and then the one nearest to the corner where windows close.
void Tapper::tap() {
    if (random.chance(0.1)) player.type(fmt::format("Tap{}", random.whole(0, 999)));
    const auto [buttons, texts] = targets();
    const auto anyOf = [this](const auto& all) { return all[random.whole(0, static_cast<int>(all.size()) - 1)]->bounds(); };
    Point at{static_cast<float>(random.fraction()) * screen().width, static_cast<float>(random.fraction()) * screen().height};
    if (!buttons.empty() && random.chance(0.15)) {
        const auto farther = [](const Ref<>& a, const Ref<>& b) {
            return a->bounds().right - a->bounds().top < b->bounds().right - b->bounds().top;
        };
        at = (*std::max_element(buttons.begin(), buttons.end(), farther))->bounds().middle();
    } else if (!buttons.empty() && random.chance(0.75)) {
        const Box one = anyOf(buttons), other = anyOf(buttons);
        at = (one.width() * one.height() > other.width() * other.height() ? one : other).middle();
    } else if (!texts.empty() && random.chance(0.8)) {
        at = anyOf(texts).middle();
    }
    const bool twice = random.chance(0.1);
    note(fmt::format("{} {:.0f},{:.0f}", twice ? "taps" : "tap", at.x, at.y));
    player.tap(at);
    if (twice) player.tap(at);
}

void Tapper::trouble() {
    switch (random.whole(1, 14)) {
    case 1: note("connection lost"); return player.server().disconnectEverybody();
    case 2: note("round crashes"); return player.server().crashRound(::player().getLocalID());
    case 3:
        note("away");
        player.engine->suspend();
        return player.engine->resume(Millis(random.whole(1000, 90000)));
    default: spoilAnAnswer();
    }
}

void Tapper::spoilAnAnswer() {
    routes.insert(player.server().log.begin(), player.server().log.end());
    if (routes.empty()) return;
    const auto route = *std::next(routes.begin(), random.whole(0, static_cast<int>(routes.size()) - 1));
    const Record refusals[]{{{"isError", true}}, {{"t", true}}, Record::object()};
    const server::Mishap mishap{.kind = static_cast<server::Mishap::Kind>(random.whole(0, 3)),
                                .refusal = refusals[random.whole(0, 2)],
                                .seconds = 1 + 19 * random.fraction()};
    constexpr const char* kinds[]{"refuse", "drop", "delay", "cut"};
    note(fmt::format("{} {}", kinds[mishap.kind], route));
    player.server().mishap(route, mishap);
}

bool Tapper::inLobby() const { return topMenu().isBuilt() && !::player().getInGame(); }

bool Tapper::hasCards() const {
    const auto& uid = ::player().getLocalID();
    const auto seated = [&](server::Room& room) { return room.hasCards(uid) || (room.running() && room.running()->seat(uid)); };
    return seated(player.server().cityRoom(::player().getActiveCity())) || seated(player.server().tournamentRoom());
}

void Tapper::rest() {
    for (int seconds = 0; inLobby() && !player.heldDifferences().empty(); ++seconds) {
        if (seconds == 120) fail(player.heldDifferences());
        player.wait(1s);
    }
}

// A popup may still hold back what it has to hand out, so the tapping goes on.
void Tapper::goHome() {
    for (const auto end = player.engine->clock.now() + 15min; player.engine->clock.now() < end; player.wait(500ms)) {
        if (inLobby()) rest();
        if (inLobby() && player.agreesWithServer()) return;
        tap();
    }
    fail(inLobby() ? player.agreesWithServer().message() : "the lobby can't be reached");
}

void Tapper::note(const std::string& step) {
    steps.push_back(fmt::format("{:.1f} s, {}: {}", player.engine->clock.now().count() / 1000.0, ::player().getScreen(), step));
    if (steps.size() > 40) steps.pop_front();
}

void Tapper::fail(const std::string& what) {
    const auto picture = fmt::format("build/tapper-{}.png", seed);
    player.picture(picture);
    throw Lost(fmt::format("seed {}: {}\nsee {}, after\n{}", seed, what, picture, fmt::join(steps, "\n")));
}
