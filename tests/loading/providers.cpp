// What each provider's sign-in gives the game server to check.
#include "engine/device.h"
#include "engine/phone/local.h"
#include "game/kit/texture_manager.h"
#include "game/sign_in/apple_handler.h"
#include "game/sign_in/facebook_handler.h"
#include "game/sign_in/google_handler.h"
#include "tests/support/player.h"

#include <gtest/gtest.h>

namespace {
// Calls the sign-in handlers directly and compares the record each one would hand to the game
// server. The phone starts offline, so no server takes part, and LocalSignIn plays the provider
// according to its answer field. login() starts ask() as a task in the scope, lets time pass and
// reads the result from the shared answer; tests that must tap something meanwhile start ask()
// themselves. An empty SignInRecord means that nobody signed in.
struct Handset : Player {
    explicit Handset(std::string platform = "Android") : Player({.platform = std::move(platform), .online = false}) { wait(3s); }
    LocalSignIn& accounts() { return local<LocalSignIn>(engine->phone->signIn); }

    // The copy of answer shares its result with the member, which is how the value gets out of the
    // coroutine. The provider is only referred to and has to outlive the task.
    static Task ask(SignInProvider& provider, Later<SignInRecord> answer) { answer.set(co_await provider.login()); }
    SignInRecord login(SignInProvider& provider, Millis atMost = 20s) {
        // A fresh answer for each login, or the result of the one before would be read.
        scope.start(ask(provider, answer = {}));
        wait(atMost);
        // No answer at all must not pass for an empty one, which the tests take as a sign-in that
        // was called off.
        if (!answer.ready()) throw Lost("no answer from the provider");
        SignInRecord record;
        // The answer is ready here, so the callback runs before the local record is returned.
        answer.then([&](SignInRecord signedIn) { record = std::move(signedIn); });
        return record;
    }
    Later<SignInRecord> answer;
    // Declared after answer and therefore destroyed before it.
    Scope scope;
};
} // namespace

TEST(Providers, on_android) {
    Handset phone;
    const auto push = config.token;
    phone.accounts().answer = LocalSignIn::first;
    Record record{{"access_token", "test:Anna"}, {"loginType", "f"}, {"nToken", push}};
    EXPECT_EQ(phone.login(*config.classes.facebookHandler), record);
    // Only the letter of the provider differs between the two on Android.
    record["loginType"] = "g";
    EXPECT_EQ(phone.login(*config.classes.googleHandler), record);
    EXPECT_FALSE(phone.login(*config.classes.appleHandler));
}

TEST(Providers, who_cancels_google_is_asked_a_second_time_for_the_code) {
    Handset phone;
    phone.accounts().answer = LocalSignIn::ask;
    // login() would let the time run without a tap, so the task is started by hand.
    phone.scope.start(Handset::ask(*config.classes.googleHandler, phone.answer));
    for (int i = 0; i < 2; ++i) {
        phone.until("Sign in with Google");
        phone.tap("CANCEL");
        phone.wait(100ms);
    }
    EXPECT_TRUE(phone.answer.ready());
}

// The allowance counts for the whole run, not for each login. With 3 lapses the first three calls
// fail and the fourth gives the code; after that a single lapse is enough to fail.
TEST(Providers, game_services_that_want_a_new_sign_in_get_three) {
    struct Forgetful : LocalSignIn {
        int lapses = 0;
        Later<Record> serverAuthCode(const std::string& serverId) override {
            if (lapses == 0) return LocalSignIn::serverAuthCode(serverId);
            --lapses;
            return atOnce(Record{{"isError", true}, {"errorMessage", "STATUS_CLIENT_RECONNECT_REQUIRED"}});
        }
    };
    Handset phone;
    // The accounts must be replaced before the cast below, which is only right for this type.
    phone.engine->phone->signIn = std::make_unique<Forgetful>();
    auto& services = static_cast<Forgetful&>(phone.accounts());
    services.answer = LocalSignIn::first;
    services.lapses = 3;
    EXPECT_TRUE(phone.login(*config.classes.googleHandler, 35s));
    services.lapses = 1;
    EXPECT_FALSE(phone.login(*config.classes.googleHandler)) << "for as long as the game runs";
}

TEST(Providers, on_an_iphone) {
    Handset phone("ios");
    const auto push = config.token;
    phone.accounts().answer = LocalSignIn::second;
    EXPECT_EQ(phone.login(*config.classes.facebookHandler),
              Record({{"access_token", "test:Ben"}, {"loginType", "f"}, {"nToken", push}}));
    // Here Google and Apple name the push token notification_token and add a code, while Facebook
    // keeps nToken.
    EXPECT_EQ(phone.login(*config.classes.googleHandler),
              Record({{"access_token", "test:Ben"}, {"loginType", "g"}, {"code", true}, {"notification_token", push}}));
    EXPECT_EQ(
        phone.login(*config.classes.appleHandler),
        Record({{"email", "test:Ben@apple.pellory.example"}, {"loginType", "a"}, {"code", true}, {"notification_token", push}}));
    phone.accounts().answer = LocalSignIn::cancel;
    EXPECT_FALSE(phone.login(*config.classes.facebookHandler));
    EXPECT_FALSE(phone.login(*config.classes.appleHandler));
}

// Terse answers with the same empty record whether the player signed in or not. The handler must
// still tell the two apart and find the token elsewhere.
TEST(Providers, facebook_on_an_iphone_may_keep_the_token_to_itself) {
    struct Terse : LocalSignIn {
        Later<Record> facebook() override {
            Later<Record> answer;
            LocalSignIn::facebook().then([answer](const Record&) { answer.set(Record::object()); });
            return answer;
        }
    };
    Handset phone("ios");
    phone.engine->phone->signIn = std::make_unique<Terse>();
    phone.accounts().answer = LocalSignIn::cancel;
    EXPECT_FALSE(phone.login(*config.classes.facebookHandler));
    phone.accounts().answer = LocalSignIn::first;
    EXPECT_EQ(text(phone.login(*config.classes.facebookHandler).value_or(Record()), "access_token"), "test:Anna");
}

TEST(Providers, an_old_iphone_asks_apple_on_a_web_page) {
    Handset phone("ios");
    phone.engine->device->version = "12.4.1";
    // A generic lambda, because a page is left by tapping either a text or a picture.
    const auto visit = [&](const auto& link) {
        phone.scope.start(Handset::ask(*config.classes.appleHandler, phone.answer = {}));
        phone.until("Sign in with your Apple ID");
        phone.tap(link);
        phone.wait(100ms);
        SignInRecord record;
        phone.answer.then([&](SignInRecord signedIn) { record = std::move(signedIn); });
        EXPECT_FALSE(phone.sees("Sign in with your Apple ID"));
        return record;
    };
    EXPECT_EQ(text(visit("Anna").value_or(Record()), "email"), "test:Anna@apple.pellory.example");
    EXPECT_FALSE(visit("Not now"));
    EXPECT_FALSE(visit(art::mainmenu["closeup"]));
    local<LocalWeb>(phone.engine->phone->web).fails = true;
    // login() throws when nothing is answered, so this also shows that a page that fails to load
    // ends the attempt.
    EXPECT_FALSE(phone.login(*config.classes.appleHandler));
}
