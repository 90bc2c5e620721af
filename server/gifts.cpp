#include "server/gifts.h"

#include "server/operators_word.h"

#include <algorithm>
#include <sstream>
#include <sys/stat.h>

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

// Who writes many lines needs a moment for them.
bool isBeingWritten(const std::filesystem::path& file) {
    using namespace std::chrono_literals;
    std::error_code error;
    const auto age = std::filesystem::file_time_type::clock::now() - std::filesystem::last_write_time(file, error);
    return !error && age >= 0s && age < 1s;
}

// Tells each file that was taken from every other, also from the same one when it comes again.
std::optional<std::string> timeOfTaking(const std::filesystem::path& taken) {
    struct stat file{};
    if (stat(taken.c_str(), &file) != 0) return {};
    return fmt::format("{}.{:09}", file.st_ctim.tv_sec, file.st_ctim.tv_nsec);
}
} // namespace

std::set<std::string> giveGifts(Accounts& accounts, const std::filesystem::path& file) {
    auto taken = file; // stays until all is saved, while the operator may write the next ones
    taken += ".taken";
    std::error_code error;
    if (!std::filesystem::exists(taken, error)) {
        if (operatorsWord(file).value_or("").empty() || isBeingWritten(file)) return {};
        std::filesystem::rename(file, taken, error);
    }
    const auto content = readFile(taken);
    const auto time = timeOfTaking(taken);
    if (!content || !time) return {};

    std::set<std::string> given;
    std::vector<std::string> report;
    const auto take = [&](const std::string& line, const std::string& order) {
        if (line.empty() || accounts.receipt(order)) return; // given, but then the server ended before the file was gone
        try {
            const auto uid = give(accounts, line);
            report.push_back((uid.empty() ? "No such player, or not a gift: " : "Gift given: ") + line);
            if (uid.empty()) return;
            accounts.keepReceipt(order, {uid});
            given.insert(uid);
        } catch (const Unreadable&) {
            report.push_back("Not given, since the account can't be read: " + line);
        }
    };
    try {
        accounts.change([&] {
            std::istringstream lines(*content);
            int number = 0;
            for (std::string line; std::getline(lines, line);) take(line, fmt::format("gift {} of {}", ++number, *time));
        });
    } catch (const NotSaved&) { // of which the accounts have told the log
        return {};
    } catch (const std::exception& error) {
        log("The gifts wait: {}", error.what());
        return {};
    }
    removeFile(taken);
    for (const auto& line : report) log("{}", line);
    return given;
}

} // namespace server
