/*
 * Plays the game at random from a seed and stops at the first thing that isn't as it should be. A
 * newcomer or a veteran is made ready on the server first; then play() takes turns of trouble,
 * taps and pauses, with check() after each turn. Taps draw on a shared count of what was tapped
 * before, so that seldom tapped things come first. At the end, and whenever nothing moves any
 * more, goHome() finds the lobby and compares what the game shows and holds with the account at
 * the server. Whatever fails ends in fail(), which throws with the latest steps. Draws follow from
 * the seed, so a new draw in between shifts those after it.
 */
#include "tests/support/tapper.h"

#include "base/files.h"
#include "engine/phone.h"
#include "engine/phone/local.h"
#include "game/city/build_state.h"
#include "game/connection/connection.h"
#include "game/kit/reconnect_ui.h"
#include "game/kit/texture_manager.h"
#include "game/shell/regional.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "server/key_file.h"
#include "tests/support/bending.h"
#include "tests/support/elsewhere.h"
#include "tests/support/targets.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

namespace {
// Of a text that is a number and nothing else, grouped as the player's language does it; else 0.
int numberIn(const std::string& words) {
    // Takes the digits out, groups them again and compares. Where thousands are grouped by commas,
    // "1,234" comes back the same and counts as 1234, while "x5" comes back as "5" and gives 0.
    std::string digits = words;
    std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
    const int number = asWhole(digits);
    return grouped(number) == words ? number : 0;
}

// What the window in front says that the player gets: numbers beside or under pictures of goods. Gains that fly above it count
// for nothing.
Amounts promised(const Targets& window) {
    // Without a veil there is no window, so nothing is promised and tap() compares nothing.
    if (!window.veiled) return {};
    constexpr Art dialogs("dialogs");
    const std::pair<Frame, Balance> goods[]{{art::cityUnlock["payOutToken"], Balance::tokens},
                                            {art::cityUnlock["payOutCash"], Balance::cash},
                                            {art::cityUnlock["pc_powerups"], Balance::powerUps},
                                            {dialogs["tokens"], Balance::tokens},
                                            {dialogs["cash"], Balance::cash},
                                            {dialogs["powerUps"], Balance::powerUps}};
    Amounts all;
    for (const auto& picture : window.pictures)
        for (const auto& [frame, balance] : goods) {
            // The same piece of the same texture is the same picture, whatever object shows it.
            if (picture->frame.texture != frame.texture || picture->frame.area != frame.area) continue;
            const Point at = picture->bounds().middle();
            // A number belongs to a picture if it is the nearest within 300 and not 50 or more
            // above its middle. One that stands 80 below wins over one 200 to the side; one 60
            // above isn't looked at, however near.
            float nearest = 300;
            int amount = 0;
            for (const auto& text : window.texts) {
                const int number = numberIn(text.as<Text>()->content());
                const Point way = text->bounds().middle() - at;
                if (number > 0 && way.y > -50 && std::hypot(way.x, way.y) < nearest)
                    nearest = std::hypot(way.x, way.y), amount = number;
            }
            // Taking away the negative adds, so several pictures of the same goods sum up. A
            // picture without a number adds 0.
            all = all - Amounts::of(balance, -amount);
        }
    return all;
}

// Power-ups are summed over their kinds, which count from 1, because a window's promise tells just
// how many there are.
Amounts heldBy(const server::Account& account) {
    Amounts held{.tokens = account.tokens(), .cash = account.cash()};
    for (int kind = 1; kind <= rules::powerUpCount; ++kind) held.powerUps += account.powerUps(kind);
    return held;
}

// Both ends of the draw are included, so the list must not be empty. A value that stands twice has
// twice the chance: of {0, 20, 20} comes 20 two times out of three.
template <class T> T oneOf(Random& random, std::initializer_list<T> all) {
    return all.begin()[random.whole(0, static_cast<int>(all.size()) - 1)];
}

// Platform and newcomer come from different bits of the seed, so both platforms get both kinds of
// player: 5 is a newcomer on Android, 6 a veteran on ios.
PlayerOptions optionsFor(uint64_t seed) {
    Random random(seed);
    const auto [width, height] = oneOf<std::pair<int, int>>(random, {{1920, 1080}, {2520, 1080}, {1440, 1080}, {1334, 750}});
    const bool event = random.chance(0.8), boostOffers = random.chance(0.3);
    // The game isn't started here, because Anybody may first put an invitation in place. The
    // lambda copies what it needs, as it can run when these locals are gone.
    return {.platform = seed % 4 < 2 ? "Android" : "ios",
            .language = oneOf(random, {"en", "de", "ja", "fr", "it", "es_419", "pt_BR", "ru", "es_ES", "th", "ko", "nl"}),
            .width = width,
            .height = height,
            .zone = 60 * oneOf(random, {-10, -5, 0, 1, 9, 13}),
            .start = false,
            .adsAndOffers = true,
            .prepare =
                [=](server::GameServer& server) {
                    server.random.seed(seed);
                    server.pace = boostOffers ? 2 : 5; // offers need time in the waiting room
                    Record& keys = server.keyFile;
                    keys["dq"] = server::standardKeyFile()["dq"]; // tasks that can be done
                    if (!event) keys.erase("eventId"), keys.erase("eventName");
                    if (!boostOffers) return; // else at once, and not only after many rounds
                    for (const char* turns : {"adsPurchase", "adsAftPurchase"})
                        keys[turns]["alternative"] = {{"spin", 0}, {"invite", 3}};
                    for (const char* caps : {"offerAlternative", "offerAftAlternative"})
                        keys[caps].update({{"pw", 0}, {"dd", 0}, {"ad", 3}, {"card", 1}});
                },
            .weakLine = true,
            .newcomer = seed % 2 == 1};
}

// The log tells of errors and missing things. Only these lines are none.
bool isComplaint(std::string_view line) {
    // Compared with the beginning of a line, so the same words further on excuse nothing. Any
    // other line counts as a complaint until its beginning is listed here.
    constexpr std::string_view harmless[]{" Loaded ",      "Opens ",     "Shared: ", "A mail lies in ",
                                          "Not fetched: ", "Purchase: ", "Sign-in: "};
    return std::ranges::none_of(harmless, [&](auto beginning) { return line.starts_with(beginning); });
}

// Makes the directory first, since the diary is opened while the Tapper is constructed. The same
// seed gives the same path, so a new run overwrites the old diary.
std::filesystem::path trace(uint64_t seed, std::string_view kind) {
    std::filesystem::create_directories("build/tapper");
    return fmt::format("build/tapper/{}.{}", seed, kind);
}
} // namespace

// Draws from the inverted seed, so as not to repeat the draws of optionsFor(). An invitation must
// be there before start(). A veteran needs a first start to have an account at all; that is then
// rewritten on the server, and the restart lets the game enter with it.
Anybody::Anybody(uint64_t seed) : Player(optionsFor(seed)) {
    Random random(~seed);
    if (seed % 2 == 1 && random.chance(0.4)) beInvited();
    start();
    if (seed % 2 == 1) return;
    toLobby();
    havePlayed(random);
    if (random.chance(0.5)) haveSignedIn();
    restart();
}

// The inviter needs an account of its own on this server before the link can name it. The inbox is
// created here because the game hasn't run yet.
void Anybody::beInvited() {
    const auto inviter = server().accounts.create("a friend's phone", "")->uid();
    server().accounts.commit();
    settings.other["inviter"] = inviter;
    std::filesystem::create_directories(home() / "inbox");
    writeFile(home() / "inbox/link", "https://pellory.example/invite?by=" + inviter);
}

void Anybody::havePlayed(Random& random) {
    Record &profile = account().profile(), &extended = account().extended();
    // The upper end is drawn first, so that low levels come often and high ones still do. It stays
    // below levelCount because the experience of the next step is read too.
    const int level = random.whole(2, oneOf(random, {10, 40, rules::levelCount - 1}));
    const auto earned = std::ranges::count_if(rules::cities, [&](const auto& city) { return city.level <= level; });
    const int cities = static_cast<int>(earned) - random.whole(0, 1); // the next round may open the last of them
    const int from = rules::experience[level - 1], to = rules::experience[level];
    // Stands at the beginning of the level or one point before the next. If a level went from 100
    // to 250, that would be 100 or 249, and with 249 the next point gained brings a new level.
    profile.update({{"level", level}, {"minXp", from}, {"maxXp", to}, {"experience", oneOf(random, {from, to - 1})}});
    profile["credits"] = oneOf(random, {0, 100, 5000});
    profile["coins"] = oneOf(random, {0, 2000, 200000});
    profile["power_ups"] = std::vector(rules::powerUpCount, oneOf(random, {0, 2, 30}));
    profile["cities"] = cities;
    for (int city = 0; city < cities; ++city) {
        profile["collections"][city] = oneOf(random, {0, 20, 20});
        extended["city_building"][city] = oneOf(random, {0, 21, 1234, 12345, BuildState::CLAIMED}); // a digit a building
    }
    ::player().setActiveCity(oneOf(random, {1, cities}));
    account().own()["created"] = 0; // past the first day: power-ups are used up

    if (random.chance(0.3)) extended["manual_reward"] = {{"t", 100}, {"c", oneOf(random, {0, 500})}, {"p", 5}};
    if (random.chance(0.3)) account().extra()["invite_given"] = 5;
    if (random.chance(0.5)) extended.update({{"event_req", std::vector(5, 9)}, {"event_xp", 20}});
    if (random.chance(0.5)) { // two puzzles wait for their claim, and the third for its last piece
        extended["puzzle_info"] = "3,19,0,2";
        account().own()["pictures"] = {1, 2};
    }
}

// With every provider, so that the account can be had on another device.
void Anybody::haveSignedIn() {
    // The token has "test:" before the id, and what is linked is the id alone: "test:abc" becomes
    // "abc". It goes into the account's own record and into the server's links, which have to
    // agree.
    const auto id = LocalSignIn::tokenOf(LocalSignIn::accounts().front()).substr(std::string_view("test:").size());
    account().data.update({{"isGuest", false}, {"username", "Traveller"}});
    for (const char* provider : {"f", "g", "a"}) {
        account().own()["providers"][provider] = id;
        server().accounts.link(provider, id, account().uid());
    }
}

// The bends have a generator of their own, because they are drawn when the server sends something.
// Out of the common one they would shift the taps that follow.
Tapper::Tapper(Player& player, uint64_t seed, std::set<std::string> spoilable)
    : player(player), seed(seed), spoilable(std::move(spoilable)), random(seed), bends(~seed), diary(trace(seed, "txt")) {
    clearMissingThings(); // of the tests before
    player.engine->random.seed(seed);
    // Keeps the first complaint and doesn't throw here, in the middle of whatever is logging; the
    // next check() makes a failure of it.
    formerListener = setLogListener([this](std::string_view line) {
        if (complaint.empty() && isComplaint(line)) complaint = line;
    });
}

// Listener and bend both hold this object's address, so they must go before it does. A failure
// inside loseNetwork() leaves the player unplugged, hence the question before the server is
// touched.
Tapper::~Tapper() {
    setLogListener(formerListener);
    if (player.isPlugged()) player.server().bend = {};
}

void Tapper::play(Millis time) {
    bendMessages();
    changeMoods();
    // These can hit a route before its first request, which the routes gathered by check() can't.
    // With no spoilable routes it does nothing.
    for (int mishaps = random.whole(0, 12); mishaps > 0; --mishaps) spoilAnAnswer(spoilable);
    for (const auto end = now() + time; now() < end; check()) {
        // Before more trouble: a restart or a lost connection would get it out of any dead end.
        if (!hasCards() && (stuck() || now() - lastHome > 3min)) {
            // Coming home sets lastHome and lastChange anew, so both kinds of patience start
            // again. Whoever has cards is left alone, as waiting for a round may take long.
            goHome();
            if (random.chance(0.3)) pressPlay();
        }
        if (random.chance(0.05)) trouble();
        if (inLobby() && random.chance(0.2)) rest();
        if (random.chance(0.01)) player.wait(Millis(random.whole(3000, 15000)));
        if (hasCards() && random.chance(0.7)) payAttention(Millis(random.whole(5000, 120000)));
        act();
        player.wait(Millis(random.whole(30, 900)));
    }
    goHome();
    pressPlay();
    check();
}

// With a field on the screen it types in 30 of 100 turns, swipes in 7 and taps in 63; without one
// it swipes in 10 and taps in 90.
void Tapper::act() {
    if (!targets().fields.empty() && random.chance(0.3)) type();
    else if (random.chance(0.1)) swipe();
    else tap();
}

// Taps numbers that show twice, which is how bingo is played.
void Tapper::payAttention(Millis time) {
    note("pays attention");
    // Numbers already tapped during this call. If 17 shows in two places, both are tapped once,
    // and the next passes, 600 ms apart, leave 17 alone.
    std::set<std::string> tapped;
    for (const auto end = now() + time; hasCards() && now() < end; player.wait(600ms)) {
        if (random.chance(0.02)) trouble();
        if (!inRound() && random.chance(0.6)) tap(); // at what is offered to those who wait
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
        // Points at the count of what was tapped last before the screen changed. Ten taps on the
        // new screen add 1 to it, as if the door itself had been tapped once more: from a count of
        // 1 to 2 its weight falls from 1/4 to 1/9.
        door = lastTapped;
    }
    if (door) *door += 0.1;
    // The more often the last target was tapped, the sooner a window bores: a count of 2 gives a
    // chance of 0.1, and from 6 on it stays at 0.3.
    const bool bored = found.veiled && lastTapped && random.chance(std::min(0.3, *lastTapped / 20));
    // Unless bored, and with buttons and texts in sight, a button is taken in 85 of 100 cases, a
    // text in 9 and any point in 6. Texts are tapped too because they may react without being
    // known as buttons.
    const Point at = !found.buttons.empty() && bored                 ? nearestToTheCorner(found.buttons)
                     : !found.buttons.empty() && random.chance(0.85) ? leastTapped(found.buttons)
                     : !found.texts.empty() && random.chance(0.6)    ? leastTapped(found.texts)
                                                                     : anywhere();
    const bool twice = random.chance(0.1);
    note(fmt::format("{} {:.0f},{:.0f}", twice ? "taps" : "tap", at.x, at.y));
    // Where messages are bent, with every third seed, a window may show wrong numbers, so its
    // promise isn't held against the server. Nor is it without a network.
    const Amounts promise = player.isPlugged() && seed % 3 != 0 ? promised(found) : Amounts{};
    const Amounts before = promise == Amounts{} ? Amounts{} : heldBy(player.account());
    const int entries = promise == Amounts{} ? 0 : player.asked("entry");
    player.tap(at);
    if (twice) player.tap(at);
    if (promise == Amounts{}) return;
    player.wait(100ms);
    if (player.asked("entry") != entries) return; // who enters also gets back what unplayed cards have cost
    // Nothing may come, as the tap can have hit something else or the answer was spoiled. But if
    // something comes, it must be the whole promise, and once: of 5 promised tokens, 0 and 5 pass,
    // while 3 fail, and so do 10 after a double tap.
    const Amounts got = heldBy(player.account()) - before;
    if (got != Amounts{} && got != promise)
        fail(fmt::format("promised are {} tokens, {} cash and {} power-ups, {}, {} and {} came", promise.tokens, promise.cash,
                         promise.powerUps, got.tokens, got.cash, got.powerUps));
}

// Draws lots: what was never tapped has the best chance, and everything keeps one.
Point Tapper::leastTapped(const std::vector<Ref<>>& objects) {
    Point at;
    double all = 0;
    for (const auto& object : objects) {
        const Box box = object->bounds();
        // Place and size are counted in steps of 40, so a middle at 410 or at 430 is the same
        // target. The screen isn't part of the key: things alike in place and size share their
        // count across screens.
        const auto coarse = [](float length) { return static_cast<int>(length / 40); }; // buttons breathe
        double& count = taps[{coarse(box.middle().x), coarse(box.middle().y), coarse(box.width()), coarse(box.height())}];
        // Draws in one pass, without knowing the sum beforehand. The first object is taken for
        // certain, and each later one replaces the choice with its share of the weights so far.
        // With counts 0 and 1 the weights are 1 and 1/4, so the second is taken with 0.25 / 1.25 =
        // 0.2. The list must not be empty, or nothing would be chosen to count below.
        const double weight = 1 / std::pow(1.0 + count, 2);
        all += weight;
        if (!random.chance(weight / all)) continue;
        // The address stays good while more targets are added, because a std::map doesn't move its
        // elements.
        lastTapped = &count;
        at = box.middle();
    }
    ++*lastTapped;
    return at;
}

void Tapper::swipe() {
    const Point from = anywhere();
    Point to = anywhere();
    // Four of five swipes go exactly up and down or sideways, as lists are scrolled; the others go
    // askew.
    if (random.chance(0.8)) (random.chance(0.5) ? to.x = from.x : to.y = from.y);
    note(fmt::format("swipe {:.0f},{:.0f} to {:.0f},{:.0f}", from.x, from.y, to.x, to.y));
    player.engine->press(from);
    // A frame passes before each move, so the game sees the finger on its way and not just at its
    // ends. With 4 frames it is at 0.25, 0.5, 0.75 and then exactly at the end.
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
        random.chance(0.3)
            ? fmt::format("Tap{}", steps.size()) // a name that nobody has yet
            : oneOf(random, {"Tapper", "Jo 7", " ", "Zoë", "빙고", "'\"%s{}\\", "A name that is far too long for it"});
    note("types " + letters);
    player.tap(field->bounds().middle());
    // Erases 0 to 20 letters, so the new ones replace the old text or follow what is left of it.
    // The tap or the typing may close the field, which is why it is asked for again before each
    // use.
    for (int erased = random.whole(0, 20); field && erased > 0; --erased) field->erase();
    player.type(letters);
    if (field && random.chance(0.5)) field->submit();
}

void Tapper::trouble() {
    // One lot of 24 for each case. The default has the six from 19 to 24, so every fourth trouble
    // spoils a route that the game has already used.
    switch (random.whole(1, 24)) {
    case 1: note("connection lost"); return player.server().disconnectEverybody();
    case 2: note("round crashes"); return player.server().crashRound(::player().getLocalID());
    case 3: return leave(Millis(random.whole(1000, 90000)));
    case 4: return leave(oneOf(random, {Millis(20min), Millis(3h), Millis(9h), Millis(24h), Millis(8 * 24h)}));
    case 5: return restart();
    case 6: return loseNetwork();
    case 7: return leave(shortlyBeforeMidnight());
    case 8:
    case 9:
    case 10: return changeMoods();
    case 11: return getMessage();
    case 12:
    case 13: return spoilAnAnswer(spoilable);
    // The name of the home directory tells which device is in use, and the other one is taken.
    case 14: return restart(player.home().filename() == "tablet" ? "device" : "tablet");
    case 15:
    case 16: return stallLine();
    case 17:
    case 18: return playElsewhere(player, random, [this](const std::string& what) { note(what); });
    default: spoilAnAnswer(routes);
    }
}

void Tapper::spoilAnAnswer(const std::set<std::string>& among) {
    if (among.empty()) return;
    // The set is sorted, so the same draw finds the same route in each run with this seed.
    const auto route = *std::next(among.begin(), random.whole(0, static_cast<int>(among.size()) - 1));
    const Record refusals[]{{{"isError", true}}, {{"t", true}}, Record::object()};
    const server::Mishap mishap{.kind = static_cast<server::Mishap::Kind>(random.whole(0, 3)),
                                .refusal = refusals[random.whole(0, 2)],
                                .seconds = 1 + 19 * random.fraction()};
    // Indexed by the drawn kind, so the words must stand in the order of Mishap::Kind.
    constexpr const char* kinds[]{"refuse", "drop", "delay", "cut"};
    note(fmt::format("{} {}", kinds[mishap.kind], route));
    player.server().mishap(route, mishap);
}

void Tapper::bendMessages() {
    bending = seed % 3 == 0;
    if (!bending) return;
    player.server().bend = [this](const std::string& route, Record& message) {
        // While bending is paused nothing is drawn, and messages pass as they are.
        if (!bending || !bends.chance(route == "onChat" ? 0.02 : 0.1)) return;
        const Record whole = message;
        note(fmt::format("bent {} {}", route, bendOneField(message, bends)));
        if (route == "entry" && whole.contains("h")) message["h"] = whole["h"]; // another id would be another player
        bent = true;
    };
}

// As the game does it itself after a lost answer.
void Tapper::askForTheTruth(int seconds) {
    // Bending stops first, so that the new entry is answered with whole messages. It is asked for
    // at seconds 0, 10, 20 and so on, and only if something was bent since game and server last
    // agreed.
    bending = false;
    if (bent && seconds % 10 == 0) connection().enterAgain();
}

void Tapper::changeMoods() {
    auto& store = local<LocalStore>(player.engine->phone->store);
    auto& ads = local<LocalAds>(player.engine->phone->ads);
    auto& accounts = local<LocalSignIn>(player.engine->phone->signIn);
    store.answer = oneOf(random, {LocalStore::ask, LocalStore::buy, LocalStore::cancel, LocalStore::fail});
    ads.answer = oneOf(random, {LocalAds::run, LocalAds::watched, LocalAds::watched, LocalAds::closedEarly, LocalAds::failed});
    ads.fills = random.chance(0.8);
    accounts.answer = oneOf(random, {LocalSignIn::ask, LocalSignIn::first, LocalSignIn::first, LocalSignIn::second});
    // Both lists are indexed by the answers, so their order must be that of the enums.
    constexpr const char *stores[]{"asks", "sells", "cancels", "fails"}, *videos[]{"run", "are watched", "are closed", "fail"};
    note(fmt::format("the store {}, ads {}{}", stores[store.answer], videos[ads.answer], ads.fills ? "" : " and don't load"));
}

void Tapper::getMessage() {
    const auto [type, extra] = oneOf<std::pair<const char*, const char*>>(
        random, {{"shop", "token"}, {"purchase", "tokens1"}, {"purchase", "vip_premium"}, {"register", ""}});
    note(fmt::format("a message: {} {}", type, extra));
    writeFile(player.home() / "inbox/inapp", writeRecord({{"type", type}, {"extra", extra}}));
    player.wait(1s); // what is bought so isn't what the window under the next tap has promised
}

void Tapper::leave(Millis time) {
    note(fmt::format("away for {} s", time / 1s));
    player.sleep(time);
}

// So that it passes in the middle of whatever the player does next.
Millis Tapper::shortlyBeforeMidnight() {
    const auto there = player.server().now();
    // The end of the server's day, that of its week, and the player's own midnight, which is given
    // in seconds.
    const Millis midnights[]{Millis(there.msToEndOfDay()), Millis(there.msToEndOfWeek()),
                             Millis(std::llround(::player().getTimeToMidnight() * 1000))};
    // Wakes 1 to 30 seconds before. If midnight is just 20 seconds away and 30 are taken off, the
    // result would be -10, so it sleeps at least 1 second.
    return std::max<Millis>(midnights[random.whole(0, 2)] - Millis(random.whole(1000, 30000)), 1s);
}

void Tapper::restart(const std::string& device) {
    note(device.empty() ? "restart" : "takes the " + device);
    check();
    // Must come before the restart, which begins a new clock at 0. After 90 seconds of the first
    // start, second 10 of the next is 100 here; otherwise the time limits of loops under way would
    // move off.
    earlierStarts = now();
    if (device.empty()) player.restart();
    else player.takeDevice(device);
    // The new engine needs its seed again. The number of steps makes it another one than at the
    // last start, yet the same in each run.
    player.engine->random.seed(seed + steps.size());
    changeMoods();
}

void Tapper::loseNetwork() {
    note("network lost");
    // The server's log is read now, as check() isn't called until the network is back.
    check();
    player.unplug();
    for (const auto end = now() + Millis(random.whole(1000, 30000)); now() < end; player.wait(700ms)) act();
    note("network back");
    player.plug();
    bendMessages();
}

void Tapper::stallLine() {
    note("the line stalls");
    player.stall(true);
    for (const auto end = now() + Millis(random.whole(1000, 30000)); now() < end; player.wait(700ms)) act();
    player.stall(false);
    note("the line goes on");
    player.wait(1s); // what was asked for meanwhile isn't what the window under the next tap has promised
}

void Tapper::check() {
    routes.insert(player.server().log.begin(), player.server().log.end());
    if (!complaint.empty()) fail(complaint);
}

void Tapper::rest() {
    if (targets().naming) return; // a new account is the player's only once it has its name
    // Differences may last while answers are under way, so they fail only after 120 seconds, with
    // a new entry every 10 seconds if messages were bent. Leaving the lobby ends the wait without
    // a verdict.
    for (int seconds = 0; inLobby() && !player.heldDifferences().empty(); ++seconds) {
        askForTheTruth(seconds);
        if (seconds == 120) fail(player.heldDifferences());
        player.wait(1s);
    }
    bendMessages();
}

bool Tapper::stuck() {
    const size_t buttons = targets().buttons.size();
    // Only the number of buttons is compared, and only from one call to the next. The count is
    // renewed with each call, so asking is part of the measuring.
    if (std::exchange(buttonsSeen, buttons) != buttons) lastChange = now();
    return now() - lastChange > 30s;
}

// One round leads to the next, so each of them renews its patience.
void Tapper::goHome() {
    note("goes home");
    const auto latest = now() + 1h;
    // Ten minutes from now or from the last moment with cards, but not beyond one hour: cards held
    // until minute 8 give time until minute 18. Whoever runs out of it drops to the failure at the
    // end.
    for (auto end = now() + 10min; now() < std::min(end, latest); player.wait(500ms)) {
        check();
        if (hasCards()) end = now() + 10min;
        if (inLobby()) rest();
        // No tap may put the top bar right. But a popup may yet come, with what it has held back.
        for (int seconds = 0; canPlay() && connection().isConnected() && !reconnectUI().isOpen(); ++seconds) {
            auto agreement = player.agreesWithServer(1s);
            askForTheTruth(seconds);
            if (const auto level = text(player.account().profile(), "level"); agreement && player.all(level).empty())
                agreement = testing::AssertionFailure() << "level " << level << " doesn't show";
            const auto tasks = player.taskDifferences();
            // These are weighed only if balances and level agree already, so the message names the
            // first thing that differs.
            if (const auto others = player.otherDifferences() + player.calendarDifferences() + tasks;
                agreement && !others.empty()) {
                agreement = testing::AssertionFailure() << others;
                if (seconds % 10 == 9 && !tasks.empty()) connection().enterAgain();
                player.wait(1s);
            }
            if (agreement) {
                lastHome = lastChange = now();
                // All has been compared and agrees, so whatever was bent before is made good and
                // bending may go on.
                bent = false;
                bendMessages();
                return note("is at home");
            }
            if (seconds == 80) fail(agreement.message()); // the lobby asks for a new week 70 seconds after midnight
        }
        act();
    }
    fail("the lobby can't be reached");
}

void Tapper::pressPlay() {
    note("presses PLAY");
    // Taps until PLAY is gone or covered, as one tap may get lost. If the lobby isn't free to
    // begin with, there is nothing to do.
    for (const auto end = now() + 1min; canPlay(); player.wait(1s)) {
        if (now() > end) fail("PLAY doesn't answer");
        player.tap(art::mainmenu["playup"]);
    }
}

bool Tapper::inLobby() const { return topMenu().isBuilt() && !::player().getInGame(); }

bool Tapper::canPlay() const {
    if (!inLobby()) return false;
    const auto found = targets();
    return found.play && !found.veiled;
}

// Asks the server's rooms and not the screen, so a player counts as seated even when the game has
// lost its connection.
std::array<server::Room*, 2> Tapper::rooms() const {
    return {&player.server().cityRoom(::player().getActiveCity()), &player.server().tournamentRoom()};
}

bool Tapper::inRound() const {
    return std::ranges::any_of(rooms(),
                               [](auto* room) { return room->running() && room->running()->seat(::player().getLocalID()); });
}

bool Tapper::hasCards() const {
    return inRound() || std::ranges::any_of(rooms(), [](auto* room) { return room->hasCards(::player().getLocalID()); });
}

Point Tapper::anywhere() {
    return {static_cast<float>(random.fraction()) * screen().width, static_cast<float>(random.fraction()) * screen().height};
}

void Tapper::note(const std::string& step) {
    steps.push_back(fmt::format("{:.1f} s, {}: {}", now().count() / 1000.0, ::player().getScreen(), step));
    // The endl writes the line out at once, so the step that ends the process still stands in the
    // file.
    diary << steps.back() << std::endl;
}

void Tapper::fail(const std::string& what) {
    const auto picture = trace(seed, "png").string();
    player.picture(picture);
    // The last 40 steps, or as many as there are: with 12 it begins at the first and not before
    // it.
    const auto last = steps.end() - std::min<ptrdiff_t>(std::ssize(steps), 40);
    throw Lost(fmt::format("seed {}: {}\nsee {}, after\n{}", seed, what, picture, fmt::join(last, steps.end(), "\n")));
}
