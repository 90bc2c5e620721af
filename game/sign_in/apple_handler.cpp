#include "game/sign_in/apple_handler.h"

#include "engine/engine.h"
#include "engine/phone.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"
#include "game/kit/texture_manager.h"
#include "game/shell/config.h"

static std::string setting(const char* name, const char* usual) { return text(engine().settings.other, name, usual); }

// The server knows the account by a code that works once; the suffix makes an address of it.
static Record signInRecord(const std::string& code) {
    Record record{{"email", code + setting("APPLE_EMAIL_SUFFIX", "@apple.pellory.example")}, {"loginType", "a"}, {"code", true}};
    addPushToken(record, "notification_token");
    return record;
}

Async<SignInRecord> AppleHandler::login() {
    if (!config.isIOS()) co_return std::nullopt;
    if (config.OSVersion() < 13) co_return co_await appleLoginOlderVerIOS();
    const auto code = text(co_await engine().phone->signIn->apple(), "email");
    if (code.empty()) co_return std::nullopt;
    co_return signInRecord(code);
}

// The page ends by loading an address that carries the code, or an error.
static std::optional<std::string> codeIn(const std::string& address, bool failed) {
    if (failed || address.find("code=") == std::string::npos) return {};
    return address.substr(address.find('=') + 1);
}

Async<SignInRecord> AppleHandler::appleLoginOlderVerIOS() {
    Later<std::optional<std::string>> done;
    const auto popup = Popup::open({.popIn = false});
    const auto& screen = ::screen();
    newButton(*popup->view, {.up = art::mainmenu["closeup"],
                             .down = art::mainmenu["closedown"],
                             .x = screen.width / 2 - 80,
                             .y = -screen.height / 2 + 80,
                             .onRelease = [done] { done.set({}); }});
    const auto address = setting("APPLE_AUTHORIZE_URL", "https://apple.pellory.example/auth/authorize") +
                         "?client_id=" + setting("APPLE_SERVICE_ID", "pellory") +
                         "&redirect_uri=" + setting("APPLE_REDIRECT_URI", "https://pellory.example/apple") +
                         "&response_type=code&scope=name%20email&response_mode=form_post";
    const float top = screen.height * 0.2f;
    const auto page = engine().phone->web->open(address, {0, top, screen.width, top + screen.height * 0.75f},
                                                [done](const std::string& next, bool failed) {
                                                    const auto code = codeIn(next, failed);
                                                    if (code || failed || next.find("error=") != std::string::npos)
                                                        done.set(code);
                                                });
    const auto code = co_await done;
    popup->close();
    if (!code || code->empty()) co_return std::nullopt;
    co_return signInRecord(*code);
}
