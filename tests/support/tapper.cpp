#include "tests/support/tapper.h"

#include "engine/phone.h"
#include "engine/phone/local.h"
#include "engine/widgets.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

namespace {
struct Targets {
    std::vector<Ref<>> buttons, texts; // back to front
    void collect(Group& group) {
        for (size_t i = 0; i < group.count(); ++i) {
            const auto child = group.child(i);
            if (!child->visible || child->alpha <= 0.02f) continue;
            if (const auto button = child.as<Button>(); button && button->isEnabled()) buttons.push_back(child);
            else if (child.as<Text>()) texts.push_back(child);
            else if (const auto inner = child.as<Group>()) collect(*inner);
        }
    }
};
} // namespace

void Tapper::play(Millis time) {
    for (const auto end = player.engine->clock.now() + time; player.engine->clock.now() < end;) {
        if (random.chance(0.12)) trouble();
        if (inLobby() && random.chance(0.2)) rest();
        tap();
        player.wait(Millis(random.chance(0.06) ? random.whole(3000, 15000) : random.whole(30, 700)));
    }
    goHome();
    for (const auto& event : local<LocalAnalytics>(player.engine->phone->analytics).events)
        if (event.name == "custom_error") fail("an error was reported");
}

// Mostly buttons, and rather those in front.
void Tapper::tap() {
    Targets targets;
    targets.collect(stage());
    const auto& kind = random.chance(0.75) ? targets.buttons : targets.texts;
    Point at{static_cast<float>(random.fraction()) * screen().width, static_cast<float>(random.fraction()) * screen().height};
    if (!kind.empty() && random.chance(0.95)) {
        const int last = static_cast<int>(kind.size()) - 1;
        at = kind[static_cast<size_t>(std::max(random.whole(0, last), random.whole(0, last)))]->bounds().middle();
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
