// Accounts change hands: a guest signs in, finds an account of his own, or begins one with a name.
#include "rules/message_compressor.h"
#include "server/purchases.h"
#include "server/repairs.h"
#include "server/rivals.h"
#include "server/routes/routes.h"

#include <algorithm>
#include <numeric>

namespace server {
namespace {

Record refused() { return {{"t", true}}; }

Record accountReply(const Account& account) {
    Record reply{{"isGuest", flag(account.data, "isGuest")}};
    for (const char* key : {"hash", "uid", "username", "profileData", "statsData"})
        if (account.data.contains(key)) reply[key] = account.data[key];
    return reply;
}

// Who signs in, by the provider's word. Each provider has its own way to ask; here the local one: "test:NAME".
std::string provenId(const GameServer& server, const Record& body, const std::string& provider) {
    auto token = text(body, provider == "a" ? "email" : "access_token");
    if (const auto at = token.find('@'); provider == "a" && at != std::string::npos) token.resize(at);
    if (!server.testMode || !token.starts_with("test:")) return "";
    token = token.substr(5);
    const bool good = !token.empty() && token.size() <= 64 && std::all_of(token.begin(), token.end(), [](unsigned char c) {
        return std::isalnum(c) || c == '_' || c == '-' || c == '.';
    });
    return good ? token : "";
}

// The present account and the provider belong together from now on.
void joinProvider(Request& request) {
    auto& session = request.session;
    auto& accounts = request.server.accounts;
    if (const auto& owner = field(field(field(session.account->data, "server"), "providers"), session.provider);
        owner.is_string() && owner != session.providerId) { // somebody else on this device begins anew
        auto fresh = accounts.create("", request.server.now().date());
        fresh->data["hash"] = accounts.newHash();
        accounts.link("hash", text(fresh->data, "hash"), fresh->uid());
        request.server.bind(session, fresh);
    }
    session.account->data["isGuest"] = false;
    session.account->own()["providers"][session.provider] = session.providerId;
    accounts.link(session.provider, session.providerId, session.account->uid());
}

// The progress exists once: the account that had it begins anew. Should the answer be lost, the hash that its device still
// holds leads to where the progress went.
void moveProgress(Request& request, Account& to) {
    auto& accounts = request.server.accounts;
    auto& from = request.account();
    request.server.leaveRooms(request.session);
    purchases::follow(request.server, to, from); // also those of the progress that ends
    to.takeProgressOf(from);
    accounts.moveTraces(from.uid(), to.uid());
    const auto device = text(from.own(), "device"), hash = text(from.data, "hash");
    if (accounts.findBy("device", device).get() == &from) accounts.link("device", device, "");
    accounts.link("hash", hash, to.uid());
    to.own()["formerHash"] = hash;
    from.own()["movedTo"] = to.uid();
    from.data.erase("hash");
}

Record check(Request& request, const Record& body) {
    auto& session = request.session;
    const auto provider = text(body, "loginType");
    const auto id = provider == "f" || provider == "g" || provider == "a" ? provenId(request.server, body, provider) : "";
    if (id.empty()) {
        const char* why = request.server.testMode ? "its proof is none" : "test mode is off"; // no provider can be asked yet
        request.note =
            fmt::format("Sign-in: {} by \"{}\": refused, since {}", request.account().uid(), provider.substr(0, 1), why);
        Record refusal = refused();
        if (!request.server.testMode) refusal["notAccepted"] = true;
        return refusal;
    }
    session.provider = provider;
    session.providerId = id;
    session.signedIn = request.server.accounts.findBy(provider, id);
    // One that was begun elsewhere and has no name yet counts too: the player decides whose progress stays.
    const bool existing =
        session.signedIn && (session.signedIn != session.account || session.signedIn->data.contains("username"));
    if (!existing) {
        joinProvider(request);
        takePhoto(request.server, *session.account);
        session.signedIn = session.account;
    }
    auto reply = accountReply(*session.signedIn);
    if (existing) reply.erase("hash"); // comes with the decision
    reply["existingUser"] = existing;
    return MessageCompressor::encode(reply);
}

// The player has chosen: the old progress, or this device's put over it.
Record decide(Request& request, const Record& body) {
    auto& session = request.session;
    auto& accounts = request.server.accounts;
    if (!session.signedIn) return refused();
    const auto account = accounts.find(session.signedIn->uid());
    if (!account) return refused();
    if (account != session.account) {
        request.server.dismiss(account->uid()); // what the other device plays ends first
        forgetFormerHash(accounts, *account);
        request.server.refreshDay(*account);
        repair(*account);
        if (flag(body, "replace")) {
            moveProgress(request, *account);
        } else {
            account->own()["guest"] = request.account().uid();
            request.account().own()["goesOnAs"] = account->uid(); // also for what is paid and not confirmed yet
        }
    }
    accounts.link("hash", text(account->data, "hash"), ""); // the other device has to sign in again
    account->data["hash"] = accounts.newHash();
    accounts.link("hash", text(account->data, "hash"), account->uid());
    account->data["isGuest"] = false;
    request.server.bind(session, account);
    takePhoto(request.server, *session.account);
    auto reply = accountReply(*account);
    reply["existingUser"] = true;
    return MessageCompressor::encode(reply);
}

Record auth(Request& request) {
    const auto body = MessageCompressor::decode(request.body);
    return body.contains("replace") ? decide(request, body) : check(request, body);
}

std::string lowerCase(std::string name) {
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return name;
}

bool isTaken(Accounts& accounts, const Account& wanting, const std::string& name) {
    const auto belongs = [key = lowerCase(name)](const Rival& rival) {
        return lowerCase(rival.name) == key || lowerCase(rival.uid) == key;
    };
    const auto bearer = accounts.bearerOf(name);
    return (!bearer.empty() && bearer != wanting.uid()) || std::ranges::any_of(rivals(), belongs);
}

Record updateUsername(Request& request) {
    auto& account = request.account();
    auto& accounts = request.server.accounts;
    const auto name = text(MessageCompressor::decode(request.body), "username");
    const auto refuse = [](const char* why) { return MessageCompressor::encode({{"isError", true}, {"errMsg", why}}); };
    if (flag(account.data, "isGuest")) return refuse("Please sign in first.");
    const bool plain = std::all_of(name.begin(), name.end(),
                                   [](unsigned char c) { return c < 128 && (std::isalnum(c) || c == '-' || c == '_'); });
    if (name.size() < 4 || name.size() > 16 || !plain) return refuse("Please choose another name.");
    if (isTaken(accounts, account, name)) return refuse("This name is taken.");
    if (account.data.contains("username")) accounts.link("name", lowerCase(account.name()), "");
    else if (text(account.own(), "loginBonus") != "paid") account.own()["loginBonus"] = "due";
    account.data["username"] = name;
    accounts.link("name", lowerCase(name), account.uid()); // Anna and anna are too much alike
    return MessageCompressor::encode(accountReply(account));
}

} // namespace

// Facebook and Google know their user's photo. The local ones have twenty, so that friends can be told apart.
void takePhoto(const GameServer& server, Account& account) {
    for (const char* provider : {"f", "g"}) {
        const auto id = text(field(account.own(), "providers"), provider);
        if (!id.empty()) account.profile()["profile_pic"] = server.portrait(std::accumulate(id.begin(), id.end(), 0) % 20 + 1);
    }
}

void forgetFormerHash(Accounts& accounts, Account& account) {
    accounts.link("hash", text(account.own(), "formerHash"), "");
    account.own().erase("formerHash");
}

void receiveGuest(GameServer& server, Account& account) {
    const auto uid = text(account.own(), "guest");
    account.own().erase("guest");
    if (!server.accounts.read(uid)) return; // a damaged one keeps nobody out
    const auto guest = server.accounts.find(uid);
    const bool isAway = text(guest->own(), "goesOnAs") == account.uid(); // else he plays by himself again
    if (isAway) purchases::follow(server, *guest, account);
}

void addSignInRoutes(GameServer& server) {
    server.add("auth", auth, refused());
    server.add("updateUsername", updateUsername, refused());
}

} // namespace server
