#include "game/sign_in/facebook_handler.h"

#include "engine/engine.h"
#include "engine/phone.h"
#include "game/shell/config.h"

static Task startPlugin(bool& ready) {
    co_await wait(2s);
    co_await engine().phone->signIn->initFacebook();
    ready = true;
}

FacebookManager::FacebookManager() {
    if (config.isIOS() && !config.CLIENT_DEBUG_MODE) scope.start(startPlugin(canStart));
}

std::optional<std::string> FacebookManager::getAccessToken() const {
    return canStart ? engine().phone->signIn->currentFacebookToken() : std::nullopt;
}

Async<SignInRecord> FacebookHandler::login() {
    Record record{{"loginType", "f"}};
    if (config.isSimulator()) { // developers sign in as themselves
        const auto token = text(engine().settings.other, "facebookTestToken");
        if (token.empty()) co_return std::nullopt;
        record["access_token"] = token;
        record["username"] = "ergo";
        co_return record;
    }
    const auto result = co_await engine().phone->signIn->facebook();
    for (const char* failure : {"isError", "error", "canceled"})
        if (const Record& value = field(result, failure); !value.is_null() && value != false) co_return std::nullopt;
    auto token = text(result, config.isIOS() ? "token" : "facebookToken");
    if (token.empty() && config.isIOS() && config.classes.facebookManager)
        token = config.classes.facebookManager->getAccessToken().value_or("");
    if (token.empty()) co_return std::nullopt; // nothing that the server could check
    record["access_token"] = token;
    addPushToken(record, "nToken");
    co_return record;
}
