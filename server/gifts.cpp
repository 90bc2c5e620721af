#include "server/gifts.h"

#include "engine/files.h"
#include "engine/log.h"

#include <algorithm>
#include <sstream>

namespace server {
namespace {
constexpr int64_t largestGift = 1'000'000;

bool give(Accounts& accounts, const std::string& line) {
    std::istringstream words(line);
    std::string who;
    int tokens = 0, cash = 0, powerUps = 0;
    if (!(words >> who >> tokens >> cash >> powerUps) || std::min({tokens, cash, powerUps}) < 0) return false;
    auto account = accounts.find(who);
    std::transform(who.begin(), who.end(), who.begin(), [](unsigned char letter) { return std::tolower(letter); });
    if (!account) account = accounts.findBy("name", who);
    if (!account) return false;
    Record& waiting = account->extended()["manual_reward"];
    for (const auto& [kind, amount] : {std::pair{"t", tokens}, {"c", cash}, {"p", powerUps}})
        waiting[kind] = std::min(int64_t{whole(waiting, kind)} + amount, largestGift);
    return true;
}
} // namespace

void giveGifts(Accounts& accounts, const std::filesystem::path& file) {
    const auto content = readFile(file);
    if (!content || content->empty() || !removeFile(file)) return; // never twice
    std::istringstream lines(*content);
    for (std::string line; std::getline(lines, line);) {
        if (line.empty()) continue;
        try {
            log("{}: {}", give(accounts, line) ? "Gift given" : "No such player, or not a gift", line);
        } catch (const std::exception&) {
            log("Not given, since the account can't be read: {}", line);
        }
    }
    try {
        accounts.commit();
    } catch (const std::exception& error) { // a full disk, or somebody holds the file: the next save writes them
        log("The gifts aren't saved yet: {}", error.what());
    }
}

} // namespace server
