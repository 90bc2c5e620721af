/*
 * Runs a game and its server side by side under one clock, and looks and taps on the test's
 * behalf. The server goes up on the reserved ports first; then start() builds the engine, hooks
 * the server into its polling and starts the game. Looking walks the tree of the stage from back
 * to front, and tapping is such a look followed by a touch at the middle of what was found. quit()
 * ends the game but keeps its time, from which the next start() goes on.
 */
#include "tests/support/player.h"

#include "base/network.h"
#include "base/preferences.h"
#include "engine/clips.h"
#include "engine/device.h"
#include "engine/phone/local.h"
#include "game/kit/texture_manager.h"
#include "game/kit/veil.h"
#include "game/start.h"
#include "game/state/player.h"
#include "game/store/trial_stock.h"
#include "tests/support/onlooker.h"

#include <fmt/ranges.h>

namespace {
// Every object that shows, back to front.
void visit(const Ref<Group>& group, const std::function<void(const Ref<>&)>& seen) {
    for (size_t i = 0; i < group->count(); ++i) {
        const auto child = group->child(i);
        // A group that is skipped takes its children along. Alpha is judged object by object, not
        // multiplied down the tree: a child at 1 in a group at 0.03 still counts as seen.
        if (!child->visible || child->alpha <= 0.02f || isFading(child)) continue;
        seen(child);
        if (auto inner = child.as<Group>()) visit(inner, seen);
    }
}

void visitStage(const std::function<void(const Ref<>&)>& seen) {
    visit(Ref<Group>(std::static_pointer_cast<Group>(stage().shared_from_this())), seen);
}

// Every placement counts its askings and never shows; the offers that go by the player's level are out of reach.
void placeNoOffers(server::GameServer& server) {
    Record& remote = server.remoteConfig;
    remote["settings"]["ads_dice_game"] = nullptr;
    // The null entry above is there for this loop to overwrite, so that this placement has a rule
    // like the others. The copy under "iossettings" must come after the loop to hold the same
    // rules.
    for (Record& rule : remote["settings"]) rule = {{"it", 0}};
    remote["iossettings"] = remote["settings"];
    remote.erase("ids");
    remote.erase("static_ads");
    for (const char* caps : {"offerAlternative", "offerAftAlternative"})
        server.keyFile[caps].update({{"gameEnd", 1000}, {"card", 1000}});
}

// All but the power-up wheel, which would come with every purchase of cards from then on.
void skipIntroductions(Preferences& preferences) {
    // This key is among those saved below, so a device that was here before keeps its preferences
    // as they are.
    if (preferences.has("cityTutorial")) return;
    Record seen{{"show_dailyTour", 1}, {"show_dailyChal", 1}, {"show_avatar", 1}, {"show_weeklyChal", 1}};
    for (const char* hint : {"finished", "gameplay", "shadowCard", "dailyReward", "roll", "menuButton", "unlockCity", "navigate",
                             "collection", "booster", "dailyTour"})
        seen["tutorial"][hint] = true;
    for (const char* hint : {"finished", "firstOpen", "afterFirstGame"}) seen["cityTutorial"][hint] = true;
    preferences.save(seen);
}

// A machine agrees to connect to itself at once. A far one answers along the line.
class WeakNetwork : public Network {
public:
    // Keeps only a reference: the line has to outlive the engine that owns this network.
    WeakNetwork(const Clock& clock, const Line& line) : Network(clock), line(line) {}

    std::unique_ptr<WebSocket> connect(const std::string& host, int port, bool secure, WebSocketEvents events) override {
        struct Coming : WebSocket {
            void send(Bytes message) override {
                // Until the delayed connection is made there is no socket, and a message sent so
                // early is dropped.
                if (socket) socket->send(std::move(message));
            }
            void close() override {
                if (socket) return socket->close();
                // Closed before it was open: the pending connection is called off, and a timer
                // reports the closing instead of a direct call. Once there is a socket, it reports
                // for itself.
                opening.cancel();
                scope.after(0ms, closed);
            }
            std::unique_ptr<WebSocket> socket;
            std::function<void()> closed;
            Timer opening;
            Scope scope;
        };
        if (line.delay == 0ms) return Network::connect(host, port, secure, std::move(events));
        auto coming = std::make_unique<Coming>();
        coming->closed = [close = events.close] { close(""); };
        // One way there and one back: a delay of 100 ms opens the connection after 200 ms. The
        // timer belongs to the scope of the very object whose bare pointer it holds.
        coming->opening = coming->scope.after(
            2 * line.delay, [=, this, to = coming.get()] { to->socket = Network::connect(host, port, secure, events); });
        return coming;
    }

    Later<bool> probe(const std::string& host, int port) override {
        if (!line.stalls && line.delay == 0ms) return Network::probe(host, port);
        Later<bool> answer;
        // A round trip that takes as long as the longest probe counts as no answer, just like a
        // line that stalls; both answer false after that longest time.
        const bool reached = !line.stalls && 2 * line.delay < longestProbe;
        scope.after(reached ? 2 * line.delay : longestProbe, [answer, reached] { answer.set(reached); });
        return answer;
    }

private:
    const Line& line;
    Scope scope;
};
} // namespace

Player::Player(PlayerOptions wishes) : options(std::move(wishes)) {
    // The server's files lie in the folder itself and the device's in a folder below it, so
    // another device doesn't change what the server keeps.
    device = options.home.empty() ? folder.path / "device" : options.home;
    settings.home = device;
    settings.host = settings.probeHost = "127.0.0.1";
    settings.port = gamePort.number;
    settings.probePort = filesPort.number;
    settings.storage = "http://127.0.0.1:" + std::to_string(filesPort.number);
    settings.platform = options.platform;
    settings.language = options.language;
    settings.packs = "build/packs";
    plug();
    if (options.weakLine) {
        gameLine = std::make_unique<Line>(gamePort.number);
        filesLine = std::make_unique<Line>(filesPort.number);
    }
    if (!options.online) unplug();
    if (options.start) start();
}

void Player::plug() {
    // A copy, because the server has its own home while the settings of the next start stay those
    // of the device.
    auto serverSettings = settings;
    serverSettings.home = folder.path;
    serverSettings.testMode = true;
    // The server reads the engine's clock while a game runs and the kept time otherwise, so its
    // time doesn't jump when the game quits.
    gameServer = std::make_unique<server::GameServer>(
        serverSettings, server::ServerOptions{.utc = [this] { return engine ? engine->clock.utc() : utc; }, .seed = 1});
    if (!options.adsAndOffers) placeNoOffers(*gameServer);
    // No task is done by the way, for its window would come between the rounds. Tests of the tasks set their own targets.
    gameServer->keyFile["dq"] = Record(rules::dailyTasks.size(), Record{9000, 9000, 9000});
    // Comes last, so that a test can overrule the settings above. It runs for each new server:
    // with online = false once in the constructor and again at plug().
    if (options.prepare) options.prepare(*gameServer);
}

void Player::unplug() { gameServer = nullptr; }

// Members are destroyed in reverse order, so the lines and the server would go before the engine
// that uses them. Quitting here ends the game while they still exist.
Player::~Player() { quit(); }

// A game that runs must be ended by quit() first, as restart() and takeDevice() do; otherwise its
// engine would be replaced without endGame().
void Player::start() {
    const EngineOptions window{
        .width = options.width / Onlooker::shrink(), .height = options.height / Onlooker::shrink(), .utc = utc};
    // Only the game is sent to the ports of the weak lines. The settings themselves keep the real
    // ports, on which plug() puts the server.
    auto itsSettings = settings;
    if (options.weakLine) {
        itsSettings.port = gameLine->port();
        itsSettings.storage = filesLine->address();
    }
    engine = std::make_unique<QuietEngine>(itsSettings, window);
    if (options.weakLine) {
        // Has to be in place before startGame(), so that the game's first connection goes over the
        // weak line too.
        engine->network = std::make_unique<WeakNetwork>(engine->clock, *filesLine);
        for (const auto* line : {gameLine.get(), filesLine.get()}) line->attach(*engine);
    }
    engine->clock.setZone(options.zone);
    // Looks at gameServer anew at each poll, so plug() and unplug() work in the middle of a game.
    engine->addPoll([this] { return gameServer && gameServer->poll(); });
    Onlooker::join();
    stockTrialStore();
    auto& ads = local<LocalAds>(engine->phone->ads);
    ads.fills = options.adsAndOffers;
    ads.sparing = options.newcomer;
    if (!options.newcomer) skipIntroductions(*engine->preferences);
    startGame();
}

int Player::offersAsked(const std::string& placement) const { return asWhole(engine->preferences->get(placement + "interval")); }

void Player::loadAds() {
    auto& ads = local<LocalAds>(engine->phone->ads);
    ads.fills = true;
    for (const auto kind : {Ads::interstitial, Ads::rewardedVideo}) ads.load(kind);
    until([&] { return ads.isLoaded(Ads::interstitial) && ads.isLoaded(Ads::rewardedVideo); });
}

void Player::toLobby() {
    const auto arrived = [&] { return sees(art::mainmenu["playup"]); };
    const auto asGuest = art::loading["continueasguestup"];
    // Either may come first, so it waits for both at once; the guest button is tapped only if the
    // lobby isn't there yet.
    until([&] { return arrived() || sees(asGuest); });
    if (!arrived()) tap(asGuest); // who comes back may sign in
    until(arrived);
}

void Player::takeDevice(const std::string& name) {
    quit();
    // Without a home in the options the first device is called "device", so that name leads back
    // to it.
    device = settings.home = folder.path / name;
    start();
}

// Rooms that had cards are through with them after a minute and a half; what is left of a long night passes at once.
void Player::sleep(Millis time) {
    engine->suspend();
    // Ten minutes make 90 steps of a second, and resume() gets the other 510 seconds. Five seconds
    // make four steps, since the last second is left to resume().
    for (int seconds = 0; seconds < 90 && time > 1s; ++seconds, time -= 1s) {
        engine->step(1s);
        if (gameServer) gameServer->poll();
    }
    engine->resume(time);
}

void Player::quit() {
    // A test may have quit already when the destructor calls this again.
    if (!engine) return;
    endGame();
    // Read before the engine goes: the next start and a server without a game both take their time
    // from here.
    utc = engine->clock.utc();
    engine.reset();
}

Ref<> Player::find(const std::string& words) const {
    Ref<> found, partly;
    visitStage([&](const Ref<>& object) {
        const auto text = object.as<Text>();
        if (!text || text->bounds().empty()) return;
        // The last match wins, which is the one in front. A text that says exactly the words is
        // preferred even to one further forward that merely contains them: "PLAY" before "PLAY
        // AGAIN".
        if (text->content() == words) found = object;
        else if (text->content().find(words) != std::string::npos) partly = object;
    });
    return found ? found : partly;
}

Ref<> Player::find(const Frame& picture) const {
    Ref<> found;
    visitStage([&](const Ref<>& object) {
        const auto image = object.as<Image>();
        // Pictures can share a texture, so the area within it has to match as well.
        if (image && image->frame.texture == picture.texture && image->frame.area == picture.area) found = object;
    });
    return found;
}

void Player::tap(const std::string& words) {
    const auto object = find(words);
    if (!object) throw Lost(fmt::format("nothing to tap says \"{}\" among: {}", words, texts()));
    engine->tap(object->bounds().middle());
}

void Player::tap(const Frame& picture) {
    const auto object = find(picture);
    if (!object) throw Lost(fmt::format("the picture to tap doesn't show; there is: {}", texts()));
    engine->tap(object->bounds().middle());
}

bool Player::sees(const std::string& words) const { return static_cast<bool>(find(words)); }
bool Player::sees(const Frame& picture) const { return static_cast<bool>(find(picture)); }

bool Player::seesRing() const {
    Box ring;
    visitStage([&](const Ref<>& object) {
        const auto clip = object.as<Skeleton>();
        if (clip && clip->has("progress")) ring = clip->bounds();
        else if (object.as<Image>() && object->alpha > 0.5f && object->bounds().contains(ring.middle())) ring = {};
    });
    // A ring can be visible to the walk and yet stand outside the screen.
    const Box area{0, 0, screen().right(), screen().bottom()};
    return !ring.empty() && area.contains(ring.middle());
}

Box Player::where(const std::string& words) const { return sees(words) ? find(words)->bounds() : Box{}; }
Box Player::where(const Frame& picture) const { return sees(picture) ? find(picture)->bounds() : Box{}; }

std::vector<Ref<Text>> Player::all(const std::string& words) const {
    std::vector<Ref<Text>> found;
    visitStage([&](const Ref<>& object) {
        if (const auto text = object.as<Text>(); text && text->content() == words) found.push_back(text);
    });
    return found;
}

std::vector<std::string> Player::texts() const {
    std::vector<std::string> all;
    visitStage([&](const Ref<>& object) {
        if (const auto text = object.as<Text>(); text && !text->content().empty()) all.push_back(text->content());
    });
    return all;
}

void Player::wait(Millis time) {
    // The last step is cut to fit: 100 ms make steps of 33, 33, 33 and 1.
    for (constexpr Millis frame = 33ms; time > 0ms; time -= frame) engine->step(std::min(time, frame));
}

void Player::until(const std::function<bool()>& condition, Millis atMost, std::source_location here) {
    const auto end = engine->clock.now() + atMost;
    // The condition is asked before the time, so one that holds already costs no step, and one
    // that comes true with the last step still counts.
    while (!condition()) {
        if (engine->clock.now() >= end)
            throw Lost(fmt::format("{}:{} waited in vain; there is: {}", here.file_name(), here.line(), texts()));
        engine->step();
    }
}

void Player::until(const std::string& words, Millis atMost) {
    // Has a loop of its own so that the message can name the words that were missing.
    const auto end = engine->clock.now() + atMost;
    while (!sees(words)) {
        if (engine->clock.now() >= end) throw Lost(fmt::format("\"{}\" never came; there is: {}", words, texts()));
        engine->step();
    }
}

server::Account& Player::account() {
    // Needs a game that runs and a server that is plugged in, for the id comes from one and the
    // account from the other.
    const auto account = gameServer->player(player().getLocalID());
    if (!account) throw std::runtime_error("the server doesn't know this player");
    return *account;
}

int Player::asked(const std::string& route) const {
    return static_cast<int>(std::count(gameServer->log.begin(), gameServer->log.end(), route));
}
