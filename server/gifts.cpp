#include "server/gifts.h"

#include "server/operators_word.h"

#include <algorithm>
#include <sstream>

namespace server {
namespace {
constexpr int64_t largestGift = 1'000'000;

// The uid of who got it; empty when nobody did.
std::string give(Accounts& accounts, const std::string& line) {
    std::istringstream words(line);
    std::string who;
    int tokens = 0, cash = 0, powerUps = 0;
    if (!(words >> who >> tokens >> cash >> powerUps) || std::min({tokens, cash, powerUps}) < 0) return "";
    const auto account = accounts.find(accounts.bearerOf(who));
    if (!account) return "";
    Record& waiting = account->extended()["manual_reward"];
    for (const auto& [kind, amount] : {std::pair{"t", tokens}, {"c", cash}, {"p", powerUps}})
        waiting[kind] = std::min(int64_t{whole(waiting, kind)} + amount, largestGift);
    return account->uid();
}
} // namespace

std::set<std::string> giveGifts(Accounts& accounts, const std::filesystem::path& file) {
    const auto content = operatorsWord(file);
    if (!content || content->empty() || !removeFile(file)) return {}; // never twice
    std::istringstream lines(*content);
    std::set<std::string> given;
    for (std::string line; std::getline(lines, line);) {
        if (line.empty()) continue;
        try {
            const auto uid = give(accounts, line);
            log("{}: {}", uid.empty() ? "No such player, or not a gift" : "Gift given", line);
            if (!uid.empty()) given.insert(uid);
        } catch (const std::exception&) {
            log("Not given, since the account can't be read: {}", line);
        }
    }
    try {
        accounts.change([&] {
            for (const auto& uid : given) accounts.find(uid);
        });
    } catch (const std::exception& error) { // a full disk, or somebody holds the file: the next save writes them
        log("The gifts aren't saved yet: {}", error.what());
    }
    return given;
}

} // namespace server
