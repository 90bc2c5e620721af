/*
 * Shows a sign-in panel drawn on the stage, with a plate for each local account and one to
 * decline. Opening it records the address, builds the panel and reports that same address to the
 * listener through a timer. A tapped plate reports the redirect address taken from the query,
 * extended by a code or an error. Both reports wait for a timer, so the listener doesn't run
 * inside open() or a touch handler.
 */
#include "engine/engine.h"
#include "engine/phone/local.h"
#include "engine/phone/phone_sheet.h"

namespace {
// The value of a key in an address's query, as it stands there.
std::string queryValue(const std::string& address, const std::string& key) {
    // In "a?x=1&uri=b" the search for "uri" stops at "?", then at "&", where "uri=" matches and
    // "b" is returned. Matching from the separator through the "=" keeps "uri" from being found
    // inside "redirect_uri". The value isn't percent-decoded.
    for (auto at = address.find('?'); at != std::string::npos; at = address.find('&', at + 1))
        if (address.compare(at + 1, key.size() + 1, key + "=") == 0) {
            const auto from = at + key.size() + 2;
            return address.substr(from, address.find('&', from) - from);
        }
    return "";
}

class SignInPage : public WebView {
public:
    SignInPage(const std::string& address, Box place, Web::Listener heard) : listener(std::move(heard)) {
        const auto redirect = queryValue(address, "redirect_uri");
        view = ::stage().group({.x = place.middle().x, .y = place.middle().y});
        view->rect({.width = place.width(), .height = place.height()})->onTouch([](const Touch&) { return true; });
        view->text("Sign in with your Apple ID",
                   {.y = -place.height() / 2 + 110, .size = 60, .color = rgb(0x20242E), .translate = false});
        float y = -150;
        // y grows before it is used: the first plate lies at -20, the second at 110, and "Not now"
        // 130 below the last.
        for (const auto& account : LocalSignIn::accounts())
            link(account, y += 130, bluePaint, redirect + "?code=" + LocalSignIn::tokenOf(account));
        link("Not now", y + 130, redPaint, redirect + "?error=user_cancelled_authorize");
    }
    ~SignInPage() override { view->remove(); }

private:
    void link(const std::string& words, float y, Paint paint, const std::string& address) {
        const auto plate = view->rect({.y = y, .width = 640, .height = 96, .color = paint.face, .corner = 18});
        view->text(words, {.y = y, .size = 44, .translate = false});
        plate->onTap([this, address](const Touch&) {
            engine().timers.after(0ms, scope.guard([this, address] { listener(address, false); })); // it may close the page
            return true;
        });
    }
    Web::Listener listener;
    Ref<Group> view;
    Scope scope;
};
} // namespace

std::unique_ptr<WebView> LocalWeb::open(const std::string& address, Box place, Listener listener) {
    opened.push_back(address);
    auto page = std::make_unique<SignInPage>(address, place, listener);
    // The page isn't captured, so this report comes even if the page is gone by then; fails is
    // copied as it is now.
    engine().timers.after(0ms, [listener, address, fails = fails] { listener(address, fails); });
    return page;
}
