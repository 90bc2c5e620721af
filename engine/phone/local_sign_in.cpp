/*
 * Signs the player in with one of two named accounts, without any provider being asked. choose()
 * is where an account is picked, by the player on a sheet or by the answer set beforehand, and it
 * yields a token or nothing. The sign-ins wrap that token in the Record the game expects from each
 * provider. The Facebook token and the game services' player are remembered in memory only, and
 * serverAuthCode() needs gameServicesLogin() to have succeeded before.
 */
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/phone/local.h"
#include "engine/phone/phone_sheet.h"

namespace {
// What the game gets when no account was chosen, whether by CANCEL or because another sheet was
// open.
const Record nothing = {{"isError", true}, {"canceled", true}, {"errorMessage", "cancelled"}};

Later<Record> soon(Record result) {
    Later<Record> later;
    engine().timers.after(0ms, [later, result] { later.set(result); });
    return later;
}

} // namespace

std::array<std::string, 2> LocalSignIn::accounts() {
    const Record& named = field(engine().settings.other, "accounts");
    std::array<std::string, 2> accounts{"Anna", "Ben"};
    // Names left out keep their default: a list with only "Cleo" gives Cleo and Ben. A setting
    // that is no list is not indexed at all.
    for (size_t i = 0; i < accounts.size() && i < named.size() && named.is_array(); ++i)
        accounts[i] = asText(named[i], accounts[i]);
    return accounts;
}

// "Anna B." is known to the server as "test:Anna_B."
std::string LocalSignIn::tokenOf(std::string account) {
    // The character is taken as unsigned because isalnum is undefined for negative values, which
    // bytes of accented letters can have in a plain char.
    std::replace_if(
        account.begin(), account.end(), [](unsigned char c) { return !std::isalnum(c) && c != '.' && c != '-'; }, '_');
    return "test:" + account;
}

Later<std::optional<std::string>> LocalSignIn::choose(const std::string& provider) {
    Later<std::optional<std::string>> later;
    if (answer == silence) return later;
    const auto accounts = LocalSignIn::accounts();
    const auto tell = [this, later](std::optional<std::string> token) {
        sheet = nullptr;
        later.set(std::move(token));
    };
    // Nothing is shown here, but the answer still waits for the timer, so the caller has its Later
    // before it is set.
    if (answer != ask || sheet) { // one sheet at a time
        std::optional<std::string> token;
        // The comparison serves as index: false is 0, the first account, and true is 1, the
        // second. With a sheet open the token stays empty, which counts as cancelled.
        if (!sheet && answer != cancel) token = tokenOf(accounts[answer == second]);
        engine().timers.after(0ms, [later, token] { later.set(token); });
        return later;
    }
    sheet = std::make_shared<PhoneSheet>("Sign in with " + provider, PhoneSheet::Options{.width = 1000, .height = 680});
    // Raised before use, y puts the accounts at -60 and 70, above CANCEL at 230.
    float y = -190;
    for (const auto& account : accounts)
        sheet->button(account, {0, y += 130}, bluePaint, [tell, account] { tell(tokenOf(account)); }, 640);
    sheet->button("CANCEL", {0, 230}, redPaint, [tell] { tell({}); });
    return later;
}

Later<Record> LocalSignIn::signIn(const std::string& provider, const std::string& field) {
    Later<Record> later;
    choose(provider).then(
        [later, field](const std::optional<std::string>& token) { later.set(token ? Record{{field, *token}} : nothing); });
    return later;
}

Later<Record> LocalSignIn::facebook() {
    Later<Record> later;
    const char* field = engine().device->ios() ? "token" : "facebookToken";
    signIn("Facebook", field).then([this, later, field](const Record& result) {
        // A cancelled sign-in has no such field, so an earlier token stays.
        if (result.contains(field)) facebookToken = text(result, field);
        later.set(result);
    });
    return later;
}

Later<> LocalSignIn::initFacebook() { return nextFrame(); }
Later<Record> LocalSignIn::google() { return signIn("Google", "authCode"); }
Later<Record> LocalSignIn::apple() { return signIn("Apple", "email"); }

Later<Record> LocalSignIn::initGameServices() {
    if (answer == silence) return {};
    return soon({{"isError", engine().device->ios()}});
}

Later<Record> LocalSignIn::gameServicesLogin(bool userInitiated) {
    // Only a player who asked for it sees a sheet. Otherwise the answer comes at once from what is
    // known: no error if somebody is signed in, an error if nobody is.
    if (gamePlayer || !userInitiated) return soon({{"isError", !gamePlayer}});
    Later<Record> later;
    choose("Google").then([this, later](const std::optional<std::string>& token) {
        gamePlayer = token;
        later.set(token ? Record{{"isError", false}} : nothing);
    });
    return later;
}

Later<Record> LocalSignIn::serverAuthCode(const std::string&) {
    if (answer == silence) return {};
    if (!gamePlayer) return soon({{"isError", true}, {"errorMessage", "nobody is signed in"}});
    return soon({{"isError", false}, {"code", *gamePlayer}});
}
