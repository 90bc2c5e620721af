#include "game/sign_in/google_handler.h"

#include "engine/engine.h"
#include "engine/phone.h"
#include "game/shell/config.h"

static bool failed(const Record& result) { return flag(result, "isError"); }

GoogleManager::GoogleManager() {
    if (!config.isIOS()) scope.start(init());
}

Task GoogleManager::init() { ready = !failed(co_await engine().phone->signIn->initGameServices()); }

Async<bool> GoogleManager::login(bool userInitiated) {
    if (!ready) co_await init();
    if (!ready) co_return false;
    co_return !failed(co_await engine().phone->signIn->gameServicesLogin(userInitiated));
}

Async<std::optional<std::string>> GoogleManager::getAuthCode(std::string serverId) {
    auto& services = *engine().phone->signIn;
    for (int logins = 0;;) {
        if (!services.gameServicesSignedIn()) {
            if (++logins > 3 || !co_await login(true)) co_return std::nullopt;
            continue;
        }
        co_await wait(5s); // the services need a while after a sign-in
        const auto result = co_await services.serverAuthCode(serverId);
        if (!failed(result)) co_return text(result, "code");
        if (text(result, "errorMessage") != "STATUS_CLIENT_RECONNECT_REQUIRED" || relogins >= 3) co_return std::nullopt;
        ++relogins;
        services.gameServicesSignOut();
        co_await wait(3s);
    }
}

Async<SignInRecord> GoogleHandler::login() {
    Record record{{"loginType", "g"}};
    if (config.isIOS()) {
        const auto code = text(co_await engine().phone->signIn->google(), "authCode");
        if (code.empty()) co_return std::nullopt;
        record["code"] = true;
        record["access_token"] = code;
        addPushToken(record, "notification_token");
        co_return record;
    }
    const auto manager = config.classes.googleManager;
    if (config.isSimulator() || !manager) co_return std::nullopt;
    co_await manager->login(true); // who cancels is asked once more for the code
    const auto code = co_await manager->getAuthCode(text(engine().settings.other, "GOOGLE_SERVER_CLIENT_ID", "pellory"));
    if (!code || code->empty()) co_return std::nullopt;
    record["access_token"] = *code;
    addPushToken(record, "nToken");
    co_return record;
}
