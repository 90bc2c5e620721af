/*
 * Draws the loading picture and runs the start as a chain of coroutines: prepare() drops the old
 * connection, takeFiles() reads the storage, connect() keeps trying for the server. Each entry the
 * server grants starts join(), which leads to a name dialog, or through finish() to the sign-in
 * choice or the lobby. The connection's callbacks and connect() talk only through the flags heard
 * and joined. Leaving the scene ends what runs in its scopes, so steps that replace it stand last
 * in their methods.
 */
#include "game/loading/loading_scene.h"

#include "base/log_channels.h"
#include "base/preferences.h"
#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/connection/silence.h"
#include "game/events/art_prefetch.h"
#include "game/kit/animation_class.h"
#include "game/kit/progress_bar.h"
#include "game/loading/join_intake.h"
#include "game/loading/login_choice.h"
#include "game/loading/remote_files.h"
#include "game/lobby/main_menu_scene.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/shell/translations.h"
#include "game/sign_in/username_dialog.h"
#include "game/state/player.h"

void openLoadingScene(bool reloading) {
    auto& scenes = engine().scenes;
    engine().holdPicture(); // while it is whole
    scenes.go(LoadingScene::name, reloading);
    scenes.remove(scenes.current()); // may end the caller
}

// Three languages have a sheet of their own; every other one gets the picture from the common
// sheet.
static Frame loadingPicture() {
    const auto& language = config.classes.translations->newLang();
    if (language == "ja") return Art("loading_jp")["Loadingscreen_jp"];
    if (language == "ko") return Art("loading_kr")["Loadingscreen_kr"];
    if (language == "th") return Art("loading_th")["Loadingscreen_th"];
    return art::loading["Loadingscreen"];
}

LoadingScene::LoadingScene() = default;
LoadingScene::~LoadingScene() = default;

void LoadingScene::create(const std::any& parameters) {
    // The pointer form of any_cast gives null when the parameter isn't a bool, so an opening
    // without one is logged as false instead of throwing.
    const bool* reloading = std::any_cast<bool>(&parameters);
    logger.log(Logger::ID007, "LoadingScene reloading:", reloading && *reloading);
    drawPicture();
    // 75 ticks of 100ms bring the bar to about three quarters in 7.5 seconds, however the start
    // goes. The last quarter is left to finish().
    slowFill = scope.every(
        100ms,
        [this] {
            showProgress();
            ++progress;
        },
        75);
    engine().preferences->set("notifIcon", true);
    logEvent("scene_LodingScene", {{"dayId", player().getNoOfGameDays()}});
    scope.start(prepare());
}

void LoadingScene::drawPicture() {
    const auto& area = screen();
    const auto middle = area.middle();
    // Long phones see more of the cities at both sides, tablets more of the water.
    view->rect({.x = middle.x, .y = middle.y, .width = area.width + 2, .height = area.height + 2, .color = rgb(0x1E1466)});
    // The picture covers the width at any cost, and the height up to a scale of 1.1. A screen of
    // 1920 x 1080 gives max(0.75, 1.002) = 1.002. One of 1920 x 1440 would need 1.335 for its
    // height and gets 1.1: the picture is then 1188 high, and the plain rectangle behind it shows
    // below.
    const float wide = 2560, high = 1080, largest = 1.1f;
    const float scale = std::max((area.width + 2) / wide, std::min((area.height + 2) / high, largest));
    auto picture = view->group({.x = middle.x, .y = -1, .scale = scale});
    picture->image(art::loading["Loadingscreen_left"], {.x = -wide / 2, .anchor = topLeft});
    picture->image(art::loading["Loadingscreen_right"], {.x = wide / 2, .anchor = topRight});
    picture->image(loadingPicture(), {.anchor = top});
    wexley = picture->image(art::loading["wexley"], {.x = 695, .y = 563});
    if (area.height > 1300) view->image(art::loading["adrift"], {.x = middle.x, .y = area.height - 470});

    bar = std::make_shared<ProgressBarClass>();
    bar->addMaskToProgress({.group = view,
                            .X1 = middle.x,
                            .Y1 = area.height - 58,
                            .X2 = middle.x,
                            .Y2 = area.height - 59.5f,
                            .texture = art::loading,
                            .backFrameName = "loading_basebar",
                            .frameName = "loading_yellowbar",
                            .maskPath = "images/mask/loadingMask.png"});
    star = std::make_shared<AnimationClass>();
    star->createAnimation({.parent = view,
                           .x = middle.x - 440,
                           .y = area.height - 59.5f,
                           .skeleton = "loading_final",
                           .clip = "loading_star",
                           .loop = true});
    status =
        view->text("", {.x = middle.x, .y = area.height - 130, .size = 50, .font = fontFor("normal_font"), .translate = false});
}

void LoadingScene::showProgress() {
    // The star rides on the right end of the fill. Those bounds are on the stage, so they are
    // converted to the view's coordinates first.
    bar->updateProgress({.playerProgress = progress, .maximumProgress = 100, .cb = [this](const Ref<Image>& fill) {
                             star->skeleton->x = view->fromStage({fill->bounds().right, 0}).x;
                         }});
}

// Any new message, the empty one too, ends the wait begun by expectAnswer(). Who wants both must
// therefore call say() first and expectAnswer() after it.
void LoadingScene::say(std::string_view words) {
    patience.cancel();
    status->set(words.empty() ? "" : config.classes.translations->find(words));
}

void LoadingScene::expectAnswer() {
    patience.cancel();
    // The time is taken once, here, so silence counts from this call. say() cancels this timer, so
    // the message comes once and not every 250ms.
    patience = scope.every(250ms, [this, since = engine().clock.now()] {
        if (isSilentSince(since)) say("Trying to reconnect");
    });
}

// ---- the way to the lobby

Task LoadingScene::prepare() {
    co_await wait(30ms);
    connection().disconnect(); // the scene before has said its last words, and an old connection would only be waited for
    if (co_await takeFiles()) co_await connect();
}

Async<bool> LoadingScene::takeFiles() {
    const auto asked = engine().clock.now();
    // Both requests are under way before the first is waited for. The key file is looked at first,
    // so a closed gate doesn't wait for the buildings.
    const auto keyFileComes = fetchKeyFile(), buildingsCome = fetchCityBuildingFile();
    const auto keyFile = co_await keyFileComes;
    prefetchPuzzleEventArt();
    const auto event = eventOf(keyFile.value_or(Record()));
    // A failed fetch leaves eventName as it was. If it is still unset, connect() calls takeFiles()
    // again as soon as there is a network.
    if (keyFile) eventName = event ? event->name : "";
    if (event) prefetchEventArt(event->id);
    // A key file that failed counts as an empty one, which names no newer build and no
    // maintenance: the gate is open and the start goes on.
    const StartGate gate = takeKeyFile(keyFile.value_or(Record()));
    wexley->visible = gate == StartGate::open;
    if (gate != StartGate::open) say("");
    switch (gate) {
    case StartGate::maintenance: keyStorePopup.createPopup(KeyStorePopupClass::maintenance); co_return false;
    case StartGate::mandatoryUpdate: keyStorePopup.createPopup(KeyStorePopupClass::mandatoryUpdate); co_return false;
    case StartGate::optionalUpdate: {
        // The popup's handler gets a copy that shares its state with this one. The coroutine
        // sleeps here until the player taps the later button.
        Later<> later;
        keyStorePopup.createPopup(KeyStorePopupClass::optionalUpdate, [later] { later.set(); });
        co_await later;
        wexley->visible = true;
        break;
    }
    case StartGate::open: break;
    }
    const auto buildings = co_await buildingsCome;
    takeCityBuildingFile(buildings.value_or(Record()));
    // One missing file is enough to make goToMainMenu() start takeLateFiles(), and to make
    // connect() test the network before its first attempt.
    hasAllFiles = keyFile && buildings;
    // Only for two failures that took their time. After quick ones connect() tests the network
    // next and says itself what is wrong.
    if (!keyFile && !buildings && engine().clock.now() - asked >= longestSilence) say("Trying to reconnect");
    co_return true;
}

// Not connected, but not silent either: an attempt is still running, and connect() gives it
// another round.
static bool isOnItsWay() { return !connection().isConnected() && !isSilent(); }

// The connection tries by itself after a failure. When nothing has been heard of it for ten seconds, all begins anew; but not
// at the choice to sign in, where a sign-in may be listening in its place.
Task LoadingScene::connect() {
    for (bool reached = hasAllFiles;; reached = false) { // the files came over the same network
        while (!reached && !co_await connection().networkConnection()) {
            say("Connection inturrpted");
            co_await wait(5s);
        }
        // This second reading can end at a popup like the first, and then no connection is made.
        if (!eventName && !co_await takeFiles()) co_return; // there was no network yet
        joined = false;
        // A message that already stands is left alone, since expectAnswer() would in time replace
        // it.
        if (status->content().empty()) expectAnswer();
        do { // until the server has heard the farewell; an earlier attempt to connect may still come through meanwhile
            connection().disconnect(); // and has told its news to nobody
            co_await nextFrame();
        } while (connection().isConnected());
        connection().defaultCallbacks({.connectNow = true,
                                       .onJoin = scope.guard([this](const Record& lobbyData) {
                                           heard = joined = true;
                                           // Replacing the scope ends a join() of an earlier entry
                                           // that still waits for its answer, so two of them don't
                                           // run side by side.
                                           intake = std::make_unique<Scope>();
                                           intake->start(join(lobbyData));
                                       }),
                                       .onError = scope.guard([this] { failed(); }),
                                       .onStatus = scope.guard([this](const std::string&) { heard = true; })});
        // Each round clears heard and sleeps for longestSilence. A callback in that time, a player
        // who is in, the open sign-in choice or a running attempt earns another round; otherwise
        // the line is cut and the outer loop starts over with a network test.
        do {
            heard = false;
            co_await wait(longestSilence);
        } while (heard || joined || loginChoice || isOnItsWay());
        connection().disconnect();
    }
}

// Clearing joined lets connect() give up on this line if nothing more comes. The first two
// failures pass without a word and the third is reported; the count runs on for as long as the
// scene lives.
void LoadingScene::failed() {
    heard = true;
    joined = false;
    if (++failures > 2 && !loginChoice) say("Trying to reconnect");
}

Task LoadingScene::join(Record lobbyData) {
    say("");
    expectAnswer();
    firstTime |= flag(lobbyData, "firstTime");
    const auto outcome = co_await takeJoin(firstTime, eventName);
    // Without an answer, a message about reconnecting still holds and stays.
    if (outcome != Joined::unanswered) say("");
    switch (outcome) {
    // Hands the matter back to connect(), which would otherwise wait for good on a player it
    // believes to be in.
    case Joined::unanswered: joined = false; break;
    case Joined::nameless:
        // The line may drop and come back while the player types. The dialog runs in a scope apart
        // from intake, so it outlives the new entry and must not be opened twice.
        if (naming) break;
        wexley->visible = false;
        naming = std::make_unique<Scope>();
        naming->start(giveName());
        break;
    case Joined::ready:
        if (std::exchange(naming, nullptr)) wexley->visible = true; // the name was taken, and the answer was lost
        co_await finish();
        break;
    }
}

Task LoadingScene::giveName() {
    const auto account = co_await chooseUsername({});
    if (account) AuthHandler::takeAccount(*account);
    // Reached with or without an account. It may end this coroutine, so nothing can follow it.
    openLoadingScene();
}

Task LoadingScene::finish() {
    constexpr Millis step = 25ms;
    // From here on only the loop below moves the bar; the slow timer would count on top of it.
    slowFill.cancel();
    config.libs.textureManager->getTexture(art::mainmenu.key); // the lobby's first sheet is read meanwhile
    const auto start = engine().clock.now();
    // The fill follows the clock, not the frames: 25ms for each percent, so from 75 it takes 625ms
    // and from 20 two seconds. When a later entry comes here again, progress is 100 already, and
    // the loop doesn't touch a bar that has been cleared.
    for (const int from = progress; progress < 100;) {
        co_await nextFrame();
        progress = std::min(100, from + static_cast<int>((engine().clock.now() - start) / step));
        showProgress();
    }
    say("");
    // A player with a name, a first-time user and the simulator go straight on; anyone else is
    // asked to sign in, once per scene.
    if (!player().getUserName().empty() || player().getFirstTimeUser() || config.isSimulator()) {
        co_await goToMainMenu();
    } else if (!loginChoice) {
        engine().holdPicture();
        bar->clear();
        bar->progressBack->remove();
        star->clear();
        // The guest's way to the lobby runs in the scene's scope. In intake, the next entry would
        // cut it off.
        loginChoice = std::make_unique<LoginChoice>(*view, wexley, [this] { scope.start(goToMainMenu()); });
        if (const auto why = connection().whySignedOut(); !why.empty()) loginChoice->explain(why);
    }
}

// Asks again every 20 seconds, but only for the file that is still missing. Nothing is applied
// until both are there.
Task takeLateFiles() {
    std::optional<Record> keyFile, buildings;
    for (;;) {
        if (!keyFile) keyFile = co_await fetchKeyFile();
        if (!buildings) buildings = co_await fetchCityBuildingFile();
        if (keyFile && buildings) break;
        co_await wait(20s);
    }
    takeCityBuildingFile(*buildings);
    const StartGate gate = takeKeyFile(*keyFile);
    takeEvent(*keyFile);
    prefetchPuzzleEventArt(); // what has failed as well
    // An optional update doesn't disturb a running game. For the other two the loading scene opens
    // again once the lobby is calm, and its own reading of the key file brings up the popup.
    if (gate != StartGate::maintenance && gate != StartGate::mandatoryUpdate) co_return;
    while (!MainMenuScene::isCalm()) co_await wait(1s);
    openLoadingScene(true);
}

Task LoadingScene::goToMainMenu() {
    // Started on the stage because this scene's own scope ends a few lines below.
    if (!hasAllFiles) stage().scope().start(takeLateFiles());
    star->clear();
    for (const char* sheet : {"loading", "loading_jp", "loading_kr", "loading_th"}) Art(sheet).release();
    art::mainmenu.load();
    auto& preferences = *engine().preferences;
    if (!preferences.has("sound")) preferences.save({{"sound", true}, {"music", true}, {"voice", true}});
    // Both null and false count as no colour chosen yet.
    if (const Record& colour = preferences.get("currentDaubColor"); colour.is_null() || colour == false)
        preferences.set("currentDaubColor", rules::usualDaubColour);
    if (!preferences.has("pSpinCount")) preferences.set("pSpinCount", 1);
    const auto clouds = view->make<Skeleton>("clouds"); // behind which the lobby is built
    clouds->x = screen().middle().x, clouds->y = screen().middle().y;
    clouds->show("static");
    clouds->alpha = 0;
    // The wait lasts as long as the fade, so the clouds are opaque when the scenes change. The
    // removal comes last, as it ends this coroutine's scope.
    move(clouds, {.alpha = 1, .time = 60ms});
    co_await wait(60ms);
    engine().scenes.go(MainMenuScene::name);
    engine().scenes.remove(LoadingScene::name);
}
