#include "tests/support/tapper.h"

#include "engine/log.h"
#include "engine/phone.h"
#include "engine/phone/local.h"
#include "engine/widgets.h"
#include "game/kit/texture_manager.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "server/storage.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

namespace {
// Whether an object listens is no business of the game's, so only its heirs may ask.
struct Ears : Object {
    static bool on(const Object& object) { return object.*&Ears::listeners != nullptr; }
};

// What a finger can reach.
struct Targets {
    std::vector<Ref<>> buttons;
    std::vector<Ref<>> texts;
    std::vector<Ref<TextField>> fields;
    bool veiled = false; // a window is open

    void collect(Group& group) {
        const Box whole{0, 0, screen().width, screen().height};
        for (size_t i = 0; i < group.count(); ++i) {
            const auto child = group.child(i);
            if (!child->visible || child->alpha <= 0) continue;
            const auto inner = child.as<Group>();
            const auto text = child.as<Text>();
            const auto field = child.as<TextField>();
            if (field) fields.push_back(field);
            if (child->shield || Ears::on(*child) || text || field) {
                const Box box = child->bounds();
                if (!inner && box.shared(whole) == whole) *this = {.veiled = child->shield};
                else if (whole.contains(box.middle())) (text ? texts : buttons).push_back(child);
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

// Where windows close.
Point nearestToTheCorner(const std::vector<Ref<>>& buttons) {
    const auto nearness = [](const Ref<>& button) { return button->bounds().middle().x - button->bounds().middle().y; };
    return std::ranges::max(buttons, {}, nearness)->bounds().middle();
}

template <class T> T oneOf(Random& random, std::initializer_list<T> all) {
    return all.begin()[random.whole(0, static_cast<int>(all.size()) - 1)];
}

PlayerOptions optionsFor(uint64_t seed) {
    return {.platform = seed % 4 < 2 ? "Android" : "iOS",
            .adsAndOffers = true,
            .prepare =
                [seed](server::GameServer& server) {
                    server.random.seed(seed);
                    server.pace = 5;
                    server.keyFile["dq"] = server::standardKeyFile()["dq"]; // tasks that can be done
                },
            .newcomer = seed % 2 == 1};
}
} // namespace

Anybody::Anybody(uint64_t seed) : Player(optionsFor(seed)) {
    if (seed % 2 == 1) return;
    toLobby();
    Random random(seed);
    account().profile()["level"] = random.whole(2, 40);
    account().profile()["credits"] = oneOf(random, {0, 100, 5000});
    account().profile()["coins"] = oneOf(random, {0, 2000, 200000});
    const int cities = random.whole(1, 4);
    account().profile()["cities"] = cities;
    for (int city = 0; city < cities; ++city) {
        account().profile()["collections"][city] = oneOf(random, {0, 20, 20});
        account().extended()["city_building"][city] = city + 1 < cities ? 5 : random.whole(0, 4);
    }
    account().own()["created"] = 0; // past the first day: power-ups are used up
    restart();
}

Tapper::Tapper(Player& player, uint64_t seed) : player(player), seed(seed), random(seed) {
    clearMissingThings(); // of the tests before
    player.engine->random.seed(seed);
}

void Tapper::play(Millis time) {
    for (const auto end = now() + time; now() < end; check()) {
        if (random.chance(0.04)) trouble();
        if (inLobby() && random.chance(0.2)) rest();
        if (random.chance(0.01)) player.wait(Millis(random.whole(3000, 15000)));
        if (hasCards() && random.chance(0.7)) payAttention(Millis(random.whole(5000, 120000)));
        act();
        player.wait(Millis(random.whole(30, 900)));
    }
    goHome();
    check();
}

void Tapper::act() {
    if (!targets().fields.empty() && random.chance(0.3)) type();
    else if (random.chance(0.1)) swipe();
    else tap();
}

// Taps numbers that show twice, which is how bingo is played.
void Tapper::payAttention(Millis time) {
    note("pays attention");
    std::set<std::string> tapped;
    for (const auto end = now() + time; hasCards() && now() < end; player.wait(600ms)) {
        if (random.chance(0.02)) trouble();
        std::map<std::string, std::vector<Point>> places;
        for (const auto& text : targets().texts)
            if (const auto& words = text.as<Text>()->content(); asWhole(words) > 0)
                places[words].push_back(text->bounds().middle());
        if (places.empty() || random.chance(0.1)) tap(); // something is in the way, or a power-up may be ready
        for (const auto& [number, points] : places)
            if (points.size() > 1 && tapped.insert(number).second)
                for (const Point at : points) player.tap(at);
    }
}

void Tapper::tap() {
    const auto found = targets();
    // A door pays for the taps behind it, or the screen with the most doors would get all the time.
    if (const auto here = ::player().getScreen(); here != screenName) {
        screenName = here;
        door = lastTapped;
    }
    if (door) *door += 0.1;
    const bool bored = found.veiled && lastTapped && random.chance(std::min(0.3, *lastTapped / 20));
    const Point at = !found.buttons.empty() && bored                 ? nearestToTheCorner(found.buttons)
                     : !found.buttons.empty() && random.chance(0.85) ? leastTapped(found.buttons)
                     : !found.texts.empty() && random.chance(0.6)    ? leastTapped(found.texts)
                                                                     : anywhere();
    const bool twice = random.chance(0.1);
    note(fmt::format("{} {:.0f},{:.0f}", twice ? "taps" : "tap", at.x, at.y));
    player.tap(at);
    if (twice) player.tap(at);
}

// Draws lots: what was never tapped has the best chance, and everything keeps one.
Point Tapper::leastTapped(const std::vector<Ref<>>& objects) {
    Point at;
    double all = 0;
    for (const auto& object : objects) {
        const Box box = object->bounds();
        const auto coarse = [](float length) { return static_cast<int>(length / 40); }; // buttons breathe
        double& count = taps[{coarse(box.middle().x), coarse(box.middle().y), coarse(box.width()), coarse(box.height())}];
        const double weight = 1 / std::pow(1.0 + count, 2);
        all += weight;
        if (!random.chance(weight / all)) continue;
        lastTapped = &count;
        at = box.middle();
    }
    ++*lastTapped;
    return at;
}

void Tapper::swipe() {
    const Point from = anywhere();
    Point to = anywhere();
    if (random.chance(0.8)) (random.chance(0.5) ? to.x = from.x : to.y = from.y);
    note(fmt::format("swipe {:.0f},{:.0f} to {:.0f},{:.0f}", from.x, from.y, to.x, to.y));
    player.engine->press(from);
    for (int frames = random.whole(2, 12), frame = 1; frame <= frames; ++frame) {
        const float share = static_cast<float>(frame) / static_cast<float>(frames);
        player.engine->step();
        player.engine->moveFinger({std::lerp(from.x, to.x, share), std::lerp(from.y, to.y, share)});
    }
    player.engine->lift();
}

void Tapper::type() {
    const auto field = targets().fields.back();
    const std::string letters =
        oneOf(random, {"Tapper", "Jo 7", " ", "Zoë", "빙고", "'\"%s{}\\", "A name that is far too long for it"});
    note("types " + letters);
    player.tap(field->bounds().middle());
    for (int erased = random.whole(0, 20); field && erased > 0; --erased) field->erase();
    player.type(letters);
    if (field && random.chance(0.5)) field->submit();
}

void Tapper::trouble() {
    switch (random.whole(1, 20)) {
    case 1: note("connection lost"); return player.server().disconnectEverybody();
    case 2: note("round crashes"); return player.server().crashRound(::player().getLocalID());
    case 3: return leave(Millis(random.whole(1000, 90000)));
    case 4: return leave(oneOf(random, {5h, 24h, 24h, 8 * 24h}));
    case 5: return restart();
    case 6: return loseNetwork();
    case 7: { // comes back just before midnight, which then passes in the middle of whatever it does
        const Millis sinceMidnight(std::llround(std::fmod(player.engine->clock.utc(), 86400) * 1000));
        return leave(std::max<Millis>(24h - sinceMidnight - Millis(random.whole(1000, 30000)), 1s));
    }
    case 8:
    case 9:
    case 10: return changeMoods();
    default: spoilAnAnswer();
    }
}

void Tapper::spoilAnAnswer() {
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

void Tapper::changeMoods() {
    auto& store = local<LocalStore>(player.engine->phone->store);
    auto& ads = local<LocalAds>(player.engine->phone->ads);
    store.answer = oneOf(random, {LocalStore::ask, LocalStore::buy, LocalStore::cancel, LocalStore::fail});
    ads.answer = oneOf(random, {LocalAds::run, LocalAds::watched, LocalAds::closedEarly, LocalAds::failed});
    ads.fills = random.chance(0.8);
    constexpr const char *stores[]{"asks", "sells", "cancels", "fails"}, *videos[]{"run", "are watched", "are closed", "fail"};
    note(fmt::format("the store {}, ads {}{}", stores[store.answer], videos[ads.answer], ads.fills ? "" : " and don't load"));
}

void Tapper::leave(Millis time) {
    note(fmt::format("away for {} s", time / 1s));
    player.engine->suspend();
    player.engine->resume(time);
}

void Tapper::restart() {
    note("restart");
    check();
    earlierStarts = now();
    player.restart();
    player.engine->random.seed(seed + steps.size());
}

void Tapper::loseNetwork() {
    note("network lost");
    check();
    player.unplug();
    for (const auto end = now() + Millis(random.whole(1000, 30000)); now() < end; player.wait(700ms)) act();
    note("network back");
    player.plug();
}

void Tapper::check() {
    routes.insert(player.server().log.begin(), player.server().log.end());
    if (!missingThings().empty()) fail(fmt::format("missing: {}", missingThings()));
    for (const auto& event : local<LocalAnalytics>(player.engine->phone->analytics).events)
        if (event.name == "custom_error") fail("an error was reported: " + writeRecord(event.parameters));
}

void Tapper::rest() {
    for (int seconds = 0; inLobby() && !player.heldDifferences().empty(); ++seconds) {
        if (seconds == 120) fail(player.heldDifferences());
        player.wait(1s);
    }
}

// A popup may still hold back what it has to hand out, so the tapping goes on. One round leads to the next: it may take long.
void Tapper::goHome() {
    for (const auto end = now() + 1h; now() < end; player.wait(500ms)) {
        if (inLobby()) rest();
        if (canPlay() && player.agreesWithServer()) return;
        act();
    }
    fail(canPlay() ? player.agreesWithServer().message() : "the lobby can't be reached");
}

bool Tapper::inLobby() const { return topMenu().isBuilt() && !::player().getInGame(); }

bool Tapper::canPlay() const { return inLobby() && player.sees(art::mainmenu["playup"]) && !targets().veiled; }

bool Tapper::hasCards() {
    const auto& uid = ::player().getLocalID();
    const auto seated = [&](server::Room& room) { return room.hasCards(uid) || (room.running() && room.running()->seat(uid)); };
    return seated(player.server().cityRoom(::player().getActiveCity())) || seated(player.server().tournamentRoom());
}

Point Tapper::anywhere() {
    return {static_cast<float>(random.fraction()) * screen().width, static_cast<float>(random.fraction()) * screen().height};
}

void Tapper::note(const std::string& step) {
    steps.push_back(fmt::format("{:.1f} s, {}: {}", now().count() / 1000.0, ::player().getScreen(), step));
}

void Tapper::fail(const std::string& what) {
    const auto picture = fmt::format("build/tapper-{}.png", seed);
    player.picture(picture);
    const auto last = steps.end() - std::min<ptrdiff_t>(std::ssize(steps), 40);
    throw Lost(fmt::format("seed {}: {}\nsee {}, after\n{}", seed, what, picture, fmt::join(last, steps.end(), "\n")));
}
