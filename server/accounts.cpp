#include "server/accounts.h"

#include "engine/log.h"

#include <algorithm>
#include <array>
#include <fmt/ranges.h>
#include <sqlite3.h>
#include <stdexcept>
#include <unistd.h>

namespace server {
namespace {
constexpr int64_t most = 2'000'000'000; // fits the client's whole numbers

void add(Record& balance, int64_t amount) {
    balance = std::clamp<int64_t>(asWhole(balance) + std::clamp(amount, -most, most), 0, most);
}

Record list(int count, int value) { return Record(std::vector<int>(static_cast<size_t>(count), value)); }

Record newAccount(const std::string& uid, const std::string& signupDate) {
    constexpr int cities = 35, powerUpKinds = 10;
    const Record nothing{{"a", Record::array()}, {"f", Record::array()}, {"d", Record::array()}};
    return {
        {"uid", uid},
        {"isGuest", true},
        {"firstTime", true},
        {"signup_date", signupDate},
        {"refunds", Record::array()},
        {"winningReward", 0},
        {"specials", Record::object()},
        {"profileData",
         {{"credits", 50},
          {"coins", 1000},
          {"power_ups", list(powerUpKinds, 2)},
          {"level", 1},
          {"experience", 0},
          {"minXp", 0},
          {"maxXp", 100},
          {"cities", 1},
          {"collections", list(cities, 0)},
          {"gifts", list(cities, 0)},
          {"achievements", Record::array()},
          {"unlocked_avatar", {1}},
          {"frames", {1}},
          {"daubers", {1}},
          {"avatar", 1},
          {"current_frame", 1},
          {"cflag", 1},
          {"current_dauber", 1},
          {"daub_colour", 9},
          {"isPurchased", false}}},
        {"statsData", {{"cards_played", 0}, {"total_bingos", 0}, {"daily_credits", 17}, {"daily_cash", 600}}},
        {"extraDetails",
         {{"daub_alert", 0},
          {"double_xp", 0},
          {"auto_bingo", 0},
          {"auto_daub", 0},
          {"daily_reward", 0},
          {"daily_spin_timer", 0},
          {"invite_link", ""},
          {"invite_given", 0},
          {"invite_reward", 0},
          {"dice_keys", list(cities, 0).dump()}}},
        {"dailyTournament", Record::object()},
        {"extdProfileDetails",
         {{"reward_unlock", nothing},
          {"event_reward", nothing},
          {"manual_reward", {{"t", 0}, {"c", 0}, {"p", 0}}},
          {"city_building", list(cities, 0)},
          {"event_name", "NoEvent"},
          {"event_xp", 0},
          {"event_req", list(5, 0)},
          {"event_xpReq", {25, 115, 275, 585, 1165}},
          {"puzzle_xpReq", {2, 7, 15, 25, 40}},
          {"puzzle_info", "1,0,0,0"},
          {"quest_info", {{"weekId", 0}, {"compTask", 0}, {"reward", {0, 0, 0}}}}}},
        {"server", Record::object()},
    };
}
} // namespace

void Account::addTokens(int64_t amount) { add(profile()["credits"], amount); }
void Account::addCash(int64_t amount) { add(profile()["coins"], amount); }

void Account::addPowerUps(int kind, int amount) {
    if (kind >= 1 && kind <= 10) add(profile()["power_ups"][static_cast<size_t>(kind - 1)], amount);
}

int Account::powerUps(int kind) const {
    const auto& counts = field(field(data, "profileData"), "power_ups");
    return kind >= 1 && static_cast<size_t>(kind) <= counts.size() ? asWhole(counts[static_cast<size_t>(kind - 1)]) : 0;
}

// ---- the database: accounts by uid, and the keys that lead to them

class Statement {
public:
    Statement(sqlite3* database, const char* sql) {
        if (sqlite3_prepare_v2(database, sql, -1, &statement, nullptr) != SQLITE_OK)
            throw std::runtime_error(std::string("accounts: ") + sqlite3_errmsg(database));
    }
    ~Statement() { sqlite3_finalize(statement); }
    Statement(const Statement&) = delete;

    template <class... Texts> void run(const Texts&... texts) {
        bind(texts...);
        step();
        sqlite3_reset(statement);
    }
    template <class... Texts> std::string read(const Texts&... texts) { // the first column of the first row
        bind(texts...);
        std::string result = step() ? column(0) : "";
        sqlite3_reset(statement);
        return result;
    }
    bool step() {
        const int result = sqlite3_step(statement);
        if (result != SQLITE_ROW && result != SQLITE_DONE)
            throw std::runtime_error(std::string("accounts: ") + sqlite3_errmsg(sqlite3_db_handle(statement)));
        return result == SQLITE_ROW;
    }
    std::string column(int index) const {
        const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, index));
        return text ? std::string(text, static_cast<size_t>(sqlite3_column_bytes(statement, index))) : "";
    }

private:
    template <class... Texts> void bind(const Texts&... texts) {
        int index = 0;
        (sqlite3_bind_text(statement, ++index, texts.data(), static_cast<int>(texts.size()), SQLITE_TRANSIENT), ...);
    }
    sqlite3_stmt* statement = nullptr;
};

struct Accounts::Database {
    struct Handle {
        sqlite3* file = nullptr;
        explicit Handle(const std::filesystem::path& path) {
            std::filesystem::create_directories(path.parent_path());
            if (sqlite3_open(path.c_str(), &file) != SQLITE_OK) throw std::runtime_error("accounts: can't open " + path.string());
            std::filesystem::permissions(path, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
            sqlite3_busy_timeout(file, 2000);
            const char* tables = "PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL;"
                                 "CREATE TABLE IF NOT EXISTS accounts (uid TEXT PRIMARY KEY, data TEXT NOT NULL) WITHOUT ROWID;"
                                 "CREATE TABLE IF NOT EXISTS keys (kind TEXT, value TEXT, uid TEXT NOT NULL,"
                                 " PRIMARY KEY (kind, value)) WITHOUT ROWID;";
            if (sqlite3_exec(file, tables, nullptr, nullptr, nullptr) != SQLITE_OK)
                throw std::runtime_error(std::string("accounts: ") + sqlite3_errmsg(file));
        }
        ~Handle() { sqlite3_close(file); }
    } handle;
    Statement begin, commit, rollback, save, load, link, unlink, find;

    explicit Database(const std::filesystem::path& path)
        : handle(path), begin(handle.file, "BEGIN IMMEDIATE"), commit(handle.file, "COMMIT"), rollback(handle.file, "ROLLBACK"),
          save(handle.file, "INSERT OR REPLACE INTO accounts VALUES (?, ?)"),
          load(handle.file, "SELECT data FROM accounts WHERE uid = ?"),
          link(handle.file, "INSERT OR REPLACE INTO keys VALUES (?, ?, ?)"),
          unlink(handle.file, "DELETE FROM keys WHERE kind = ? AND value = ?"),
          find(handle.file, "SELECT uid FROM keys WHERE kind = ? AND value = ?") {}
};

Accounts::Accounts(const std::filesystem::path& file, Random& random)
    : database(std::make_unique<Database>(file)), random(random) {}
Accounts::~Accounts() = default;

std::shared_ptr<Account> Accounts::create(const std::string& deviceId, const std::string& signupDate) {
    std::string uid;
    do uid = "u" + std::to_string(random.whole(100'000'000, 999'999'999));
    while (find(uid));
    auto account = std::make_shared<Account>();
    account->data = newAccount(uid, signupDate);
    known[uid] = account;
    if (!deviceId.empty()) link("device", deviceId, uid);
    return account;
}

std::shared_ptr<Account> Accounts::keep(const std::string& text) {
    auto record = readRecord(text);
    if (!record || !record->is_object()) return nullptr;
    auto account = std::make_shared<Account>();
    account->data = std::move(*record);
    account->saved = text;
    return known[account->uid()] = account;
}

std::shared_ptr<Account> Accounts::find(const std::string& uid) {
    if (const auto entry = known.find(uid); entry != known.end()) return entry->second;
    const auto text = database->load.read(uid);
    return text.empty() ? nullptr : keep(text);
}

std::shared_ptr<Account> Accounts::findBy(const std::string& key, const std::string& value) {
    if (value.empty()) return nullptr;
    const auto fresh = links.find({key, value});
    const auto uid = fresh == links.end() ? database->find.read(key, value) : fresh->second;
    return uid.empty() ? nullptr : find(uid);
}

void Accounts::link(const std::string& key, const std::string& value, const std::string& uid) {
    if (!value.empty()) links[{key, value}] = uid;
}

std::string Accounts::newHash() {
    std::array<unsigned char, 16> secret; // whoever knows the hash plays as this player
    if (getentropy(secret.data(), secret.size()) != 0) throw std::runtime_error("accounts: no randomness for a hash");
    return fmt::format("{:02x}", fmt::join(secret, ""));
}

void Accounts::commit() {
    bool open = false;
    const auto begin = [&] {
        if (!std::exchange(open, true)) database->begin.run();
    };
    try {
        for (auto& [uid, account] : known) {
            auto text = account->data.dump(-1, ' ', false, Record::error_handler_t::replace);
            if (text == account->saved) continue;
            begin();
            database->save.run(uid, text);
            account->saved = std::move(text);
        }
        for (const auto& [key, uid] : links) {
            begin();
            if (uid.empty()) database->unlink.run(key.first, key.second);
            else database->link.run(key.first, key.second, uid);
        }
        if (open) database->commit.run();
        links.clear();
    } catch (...) {
        if (open) guarded([&] { database->rollback.run(); });
        for (auto& [uid, account] : known) account->saved.clear(); // all is written again next time
        throw;
    }
    std::erase_if(known, [](auto& entry) { return entry.second.use_count() == 1; }); // nobody plays with it now
}

void Accounts::forEach(const std::function<void(Account&)>& visit) {
    std::vector<std::string> uids;
    for (auto& [uid, account] : known) uids.push_back(uid);
    {
        Statement all(database->handle.file, "SELECT uid FROM accounts");
        while (all.step()) uids.push_back(all.column(0));
    }
    std::sort(uids.begin(), uids.end());
    uids.erase(std::unique(uids.begin(), uids.end()), uids.end());
    for (const auto& uid : uids)
        if (auto account = find(uid)) visit(*account);
}

} // namespace server
