// The one file that knows every room: it makes the services in their order, fills the doors and adds the scenes.
#include "game/start.h"

#include "base/files.h"
#include "base/http.h"
#include "base/log_channels.h"
#include "base/preferences.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/phone.h"
#include "game/city/city_build_hint.h"
#include "game/connection/connection.h"
#include "game/daily/daily_wheel.h"
#include "game/daily/reminder.h"
#include "game/daily/settled_popups.h"
#include "game/kit/audio_manager.h"
#include "game/kit/avatar_migration.h"
#include "game/kit/game_logs.h"
#include "game/kit/name_resolver.h"
#include "game/kit/reconnect_ui.h"
#include "game/kit/texture_manager.h"
#include "game/loading/join_intake.h"
#include "game/loading/loading_scene.h"
#include "game/lobby/main_menu_scene.h"
#include "game/offers/admob.h"
#include "game/offers/ads_manager.h"
#include "game/offers/custom_ads.h"
#include "game/offers/icon_ads.h"
#include "game/offers/inapp_message_handler.h"
#include "game/offers/video_reward.h"
#include "game/offers/yodo1.h"
#include "game/profile/profile_tab.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/shell/performance.h"
#include "game/shell/price_list.h"
#include "game/shell/services.h"
#include "game/shell/stack.h"
#include "game/shell/system_event_handler.h"
#include "game/shell/translations.h"
#include "game/sign_in/apple_handler.h"
#include "game/sign_in/auth_handler.h"
#include "game/sign_in/facebook_handler.h"
#include "game/sign_in/google_handler.h"
#include "game/state/player.h"
#include "game/store/free_claims.h"
#include "game/store/in_app_shopping_manager.h"
#include "game/store/shop_ui.h"
#include "game/store/vip.h"
#include "game/top_bar/top_menu.h"
#include "game/tutorial/tutorial.h"

namespace {
// What the player's state needs from the engine and the other services, handed to setGetClass when
// it is loaded. The engine's parts are taken when this runs, so they must exist by then. The
// lambdas look their service up only when they are called, which matters because
// classes.avatarMigration, for one, is loaded well after setGetClass.
Outside outside() {
    return {
        .clock = engine().clock,
        .timers = engine().timers,
        .preferences = *engine().preferences,
        .random = engine().random,
        .temporary = engine().files->temporary,
        .screen = engine().screen,
        .ios = engine().device->ios(),
        .logEvent = [](const std::string& event, const Record& parameters) { logEvent(event, parameters); },
        .request = [](const std::string& route, const Record& body,
                      Outside::Reply reply) { connection().request(route, body, std::move(reply)); },
        .download =
            [](const std::string& path, const std::string& name) {
                // The slash between storage and path is added here, so path comes without a
                // leading one. The file lands among the temporary files under the given name.
                engine().http->prefetch(engine().settings.storage + "/" + path, engine().files->temporary, name);
            },
        .migrateAvatars =
            [](Record& profile) {
                AvatarMigration::getInstance().migrate(field(profile, "unlocked_avatar"));
                AvatarMigration::getInstance().updateOldAvatars(whole(profile, "avatar"));
            },
    };
}

// The server says so with each request that comes to nothing; of the phone's own disk once is enough.
void tellOfFullDisk() {
    // Shared, because the service and the timer both read and set it, and both live on after this
    // function has returned.
    const auto playerKnows = std::make_shared<bool>(false);
    // The notice comes with every such answer. The flag is set only if the phone's own preferences
    // are not being kept either, since this notice then covers both; with a sound disk it stays as
    // it was, and the timer can still speak up later.
    connection().addService({.ON_UNSAVED = [playerKnows] {
        *playerKnows |= !engine().preferences->areKept();
        reconnectUI().cantSave();
    }});
    engine().timers.every(1s, [playerKnows] {
        // An open notice only puts the message off: the flag stays false, so the timer tries again
        // each second until the notice has gone. Once told, the flag is not cleared, even if the
        // disk gets room again.
        if (*playerKnows || engine().preferences->areKept() || reconnectUI().isOpen()) return;
        *playerKnows = true;
        reconnectUI().cantSave();
    });
}

// Once, until somebody at the server has mended it and the game goes on.
void tellOfDamagedAccount() {
    // Both listeners share this flag: a refusal sets it and entering the lobby clears it, so a
    // refusal after a successful entry is told again, while repeated ones in between stay quiet.
    const auto playerKnows = std::make_shared<bool>(false);
    connection().addService({.ON_JOIN_LOBBY =
                                 [playerKnows](const Record&) {
                                     *playerKnows = false;
                                     reconnectUI().entered();
                                 },
                             .ON_REFUSED =
                                 [playerKnows] {
                                     // If another notice is open the flag is left as it is, so the
                                     // next refusal can still be told once that notice has gone.
                                     if (*playerKnows || reconnectUI().isOpen()) return; // which may give a better reason
                                     *playerKnows = true;
                                     reconnectUI().cantEnter();
                                 }});
}

// Each one may use those before it.
void createServices() {
    // Each load names the service, then the slot in config that it fills, then whatever that
    // service needs from outside. A new service belongs below those it uses and above those that
    // use it.
    auto& libs = config.libs;
    load(lib("textureManager"), libs.textureManager, engine().device->platform);
    load(lib("AudioManager"), libs.audioManager);
    load(lib("performance"), libs.performance);

    auto& classes = config.classes;
    load(service("GAME_NETWORKER", "scripts.network.GameNetworker"), classes.gameNetworker);
    load(service("SETGET_CLASS", "scripts.setget.SetGetClass"), classes.setGetClass, outside());
    // The order of these additions counts for ON_JOIN_LOBBY: takeEntry is added ahead of the
    // listeners here that settle purchases, videos and the paid spin, so keep a new one behind
    // whatever it depends on.
    connection().addService({.ON_JOIN_LOBBY = takeEntry});
    connection().addService({.ON_JOIN_LOBBY = [](const Record&) {
        if (reconnectUI().isOpen()) tellOfFreeGame(); // in place of the notice that the line was lost
    }});
    connection().addService({.ON_JOIN_LOBBY = settleFreePurchases});
    connection().addService({.ON_JOIN_LOBBY = [](const Record&) { settleVideos(); }});
    tellOfFullDisk();
    connection().addService({.ON_UNANSWERED = [] { // what was granted after all comes with a later answer
        // Before the top menu is built nothing is shown, and a notice that is already open is not
        // replaced by a second one.
        if (topMenu().isBuilt() && !reconnectUI().isOpen()) reconnectUI().create(true);
    }});
    tellOfDamagedAccount();
    connection().addService({.ON_OUTDATED = [] { openLoadingScene(true); }}); // it tells of the update
    load(service("INAPP_MESSAGING", "scripts.firebase.InappMessageHandler"), classes.inappMessaging);
    load(service("ADS_MANAGER", "scripts.firebase.AdsManager"), classes.adsManager);
    load(service("TRANSLATIONS", "scripts.classes.translations"), classes.translations, engine().files->packs / "data" / "texts");
    // The reporter gets functions and not values, because a sign-in can change the player's id and
    // the count of days moves on; both are read when they are asked for.
    load(service("FIREBASE_CLASS", "scripts.firebase.firebaseClass"), classes.firebase,
         Firebase::Reporter{.uid = [] { return player().getLocalID(); }, .day = [] { return player().getNoOfGameDays(); }});
    tryToLoad(service("ADMOB", "scripts.firebase.Admob"), classes.admob);
    load(service("YADO_CLASS", "scripts.firebase.yodo1Classv2"), classes.yodo);
    load(service("STACK", "scripts.Stack"), classes.stack);
    load(service("AVATAR_MIGRATION_CLASS", "scripts.utils.AvatarMigration"), classes.avatarMigration);
    load(service("CUSTOM_AD_CLASS", "scripts.firebase.CustomAds"), classes.customAd);
    load(service("ICON_ADS", "scripts.firebase.IconAds"), classes.iconAds);
    load(service("SYSTEM_EVENT_HANDLER", "scripts.SystemEventHandler"), classes.systemEventHandler, remindOfDailyBonus);
    // The two managers come before the handlers, and authHandler follows them all.
    tryToLoad(service("FACEBOOK_MANAGER", "scripts.authentication.facebookManager"), classes.facebookManager);
    tryToLoad(service("GOOGLE_MANAGER", "scripts.authentication.GoogleManager"), classes.googleManager);
    tryToLoad(service("FACEBOOK_HANDLER", "scripts.authentication.FacebookHandler"), classes.facebookHandler);
    tryToLoad(service("GOOGLE_HANDLER", "scripts.authentication.GoogleHandler"), classes.googleHandler);
    tryToLoad(service("APPLE_HANDLER", "scripts.authentication.AppleHandler"), classes.appleHandler);
    load(service("AUTH_HANDLER", "scripts.authentication.AuthHandler"), classes.authHandler);
    load(service("TUTORIAL_CLASS", "scripts.ui.TutorialClass"), classes.tutorial);
    load(service("CITY_BUILD_HINT_CLASS", "scripts.ui.cityBuild.CityBuildHintClass"), classes.cityBuildHint);
    load(service("TOPMENU_CLASS", "scripts.ui.topMenuUI"), classes.topMenu);
    load(service("GAME_LOG", "scripts.ui.gameplay.GameLogs"), classes.gameLog);
    load(service("VIP_ICON", "scripts.ui.VipIcon"), classes.vipIcon);
    load(service("RESOLVER", "scripts.ui.gameplay.NameResolver"), classes.resolver);
    load(lib("inAppShoppingManager"), libs.inAppPurchase);
    connection().addService({.ON_JOIN_LOBBY = [](const Record&) { DailyWheel::settlePaidSpin(); }}); // after the store's receipts
    // Looks authHandler up at each entry into the lobby instead of holding on to it from here.
    connection().addService({.ON_JOIN_LOBBY = [](const Record&) { config.classes.authHandler->checkAgain(); }});
}

// Lets screens open one another through config.ui without including each other; the login popup
// reaches the loading scene this way. The whole set is assigned at once, so a door that is not
// named here falls back to its default. The ads and offers are looked up only when their door is
// used.
void fillDoors() {
    config.ui = {
        .shop = ShopUI::show,
        .profile = ProfileTab::show,
        .dailyTournament = MainMenuScene::dailyTournament,
        .ad = [] { return ads().show(); },
        .offers = [](std::string placement) { return offers().show(placement); },
        .loadingScene = openLoadingScene,
    };
}

// The language has to be settled first, because the font is chosen from newLang(), and the text
// rules come last, when both are in place.
void speakThePlayersLanguage() {
    auto& texts = *config.classes.translations;
    auto& fonts = *config.libs.textureManager;
    texts.setNewLang(texts.getCurrentLang());
    fonts.changeFontPerLang(texts.newLang());
    // The rules hold references to the translations and the texture manager, not copies. They
    // follow a later change of language by themselves, but must not be used after those services
    // are gone, which is why endGame empties them.
    setTextRules({
        .translate = [&texts](std::string_view text) { return texts.find(text); },
        .sizeFactor = [&texts] { return texts.sizeFactor(); },
        .normalFont = [&fonts] { return fonts.getFontFileName("normal_font"); },
    });
}

// Only the recipes are stored; a scene is made when the engine goes to its name.
void addScenes() {
    engine().scenes.add(LoadingScene::name, [] { return std::make_unique<LoadingScene>(); });
    engine().scenes.add(MainMenuScene::name, [] { return std::make_unique<MainMenuScene>(); });
}
} // namespace

// The order matters throughout. createServices goes into config.init, and the next steps already
// use what it made: speakThePlayersLanguage reads the translations and the texture manager at
// once. The first scene comes last, when doors, texts, prices and days are all set.
void startGame(Record launchArguments) {
    config.init(std::move(launchArguments), createServices);
    fillDoors();
    speakThePlayersLanguage();
    if (config.CLIENT_DEBUG_MODE) config.libs.performance->newPerformanceMeter();

    // Set before the first scene runs, so that a link opened early already finds its receiver.
    engine().phone->links->onLink = takeInvitation;
    // The starting prices depend on the platform and are in place before any store has answered,
    // so the shop has something to show.
    player().setShopDetails(startPrices(config.isIOS()));
    if (config.isSimulator()) shopping().loadProducts(); // no store will answer there
    // Set before the first scene, because the events that screens log carry this number as their
    // dayId.
    player().setNoOfGameDays();
    player().setIsFirstDay();
    // Scenes are found by name, so they have to be added before the engine is sent to one.
    addScenes();
    engine().scenes.go(LoadingScene::name);
}

// Takes things down in the reverse of the order in which startGame set them up: first what is on
// the screen, then the text rules, then the services.
void endGame() {
    engine().clearStage(); // screens go before the services that they use
    // The rules refer to the translations and the texture manager, so they are emptied before
    // config.close() ends the services; a text drawn afterwards would otherwise reach into objects
    // that are gone.
    setTextRules({});
    config.close();
}
