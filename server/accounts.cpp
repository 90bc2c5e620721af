/*
 * Player accounts are JSON records: the first half makes, compares and edits them, the second
 * keeps them in an SQLite file. Edits run inside Accounts::change(), which opens a transaction,
 * has find() copy an account before it is touched, and lets write() save what differs and commit.
 * When the work throws, the copies go back into memory and the transaction is rolled back.
 * Accounts in use are shared through the map `known`, loaded scoreboards through `boards`.
 * Accounts that nobody holds leave memory after a save, and rest() empties the write-ahead log
 * into the file in quiet times.
 */
#include "server/accounts.h"

#include "base/log.h"
#include "rules/cities.h"
#include "rules/events.h"
#include "rules/gifts.h"
#include "rules/power_ups.h"
#include "server/purchases.h"
#include "server/worth.h"

#include <algorithm>
#include <array>
#include <fmt/ranges.h>
#include <set>
#include <sqlite3.h>
#include <stdexcept>
#include <unistd.h>

namespace server {
namespace {
constexpr int64_t most = 2'000'000'000; // fits the client's whole numbers

// The amount is limited before the sum, so that even an extreme one can't overflow it; the result
// is limited again. A balance of 50 with -80 ends at 0, not at -30.
void add(Record& balance, int64_t amount) {
    balance = std::clamp<int64_t>(asWhole(balance) + std::clamp(amount, -most, most), 0, most);
}

Record list(int count, int value) { return Record(std::vector<int>(static_cast<size_t>(count), value)); }

// Other players read it in the round's ranking: "SunnyOtter42".
std::string readableUid(Random& random, int highest) {
    constexpr std::array moods{"Sunny", "Lucky", "Merry", "Jolly", "Brave", "Swift", "Cosy", "Witty", "Bold", "Calm",
                               "Keen",  "Rosy",  "Happy", "Fancy", "Zesty", "Perky", "Neat", "Snug",  "Wise", "Peppy"};
    constexpr std::array animals{"Otter", "Fox", "Panda", "Koala", "Owl",  "Robin", "Lynx", "Seal", "Finch", "Bee",
                                 "Tiger", "Elk", "Zebra", "Swan",  "Hare", "Llama", "Wren", "Bear", "Gecko", "Dove"};
    const auto any = [&](const auto& words) { return words[static_cast<size_t>(random.whole(0, std::ssize(words) - 1))]; };
    // The declarators of one declaration are evaluated from left to right, while the order of
    // function arguments is open. So the mood is drawn before the animal, and the number after
    // both.
    const char *mood = any(moods), *animal = any(animals);
    return fmt::format("{}{}{}", mood, animal, random.whole(2, highest));
}

// isAsItBegan() compares against this record and takeProgressOf() resets an account to parts of
// it. A field whose first value depends on the visit has to be listed in writtenByAVisit as well,
// or a fresh account looks as if it had progress.
Record newAccount(const std::string& uid, const std::string& signupDate) {
    constexpr int cities = rules::cityCount;
    // The arrays are spelt out because empty braces would become null in this JSON library.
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
         {{"credits", worth::newcomer.tokens},
          {"coins", worth::newcomer.cash},
          {"power_ups", list(rules::powerUpCount, worth::newcomer.powerUps)},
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
          {"cflag", 0},
          {"current_dauber", 1},
          {"daub_colour", rules::usualDaubColour},
          {"isPurchased", false}}},
        {"statsData",
         {{"cards_played", 0}, {"total_bingos", 0}, {"daily_credits", rules::dailyTokens}, {"daily_cash", rules::dailyCash}}},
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
          {"event_req", list(rules::potions.size(), 0)},
          {"event_xpReq", rules::eventSteps},
          {"puzzle_xpReq", rules::puzzleSteps},
          {"puzzle_info", "1,0,0,0"},
          {"quest_info", {{"weekId", 0}, {"compTask", 0}, {"reward", {0, 0, 0}}}}}},
        {"server", {{"version", Account::newest}}},
    };
}
} // namespace

// forgetSpent() gets the account but not the amount, so it is called when the balance has already
// gone down. Additions don't concern it.
void Account::change(Record& balance, int64_t amount) {
    add(balance, amount);
    if (amount < 0) purchases::forgetSpent(*this);
}

void Account::addTokens(int64_t amount) { change(profile()["credits"], amount); }
void Account::addCash(int64_t amount) { change(profile()["coins"], amount); }

// Kinds count from 1 and the list from 0. A kind outside the range changes nothing and isn't
// reported.
void Account::addPowerUps(int kind, int amount) {
    if (kind >= 1 && kind <= rules::powerUpCount) change(profile()["power_ups"][static_cast<size_t>(kind - 1)], amount);
}

// What is left when purchased tokens are taken off, with "unplayed" ones counted in. With 30
// tokens, 10 unplayed and 25 purchased it is 15; with 50 purchased it is 0, not -10.
int Account::earnedTokens() {
    const int all = tokens() + whole(own(), "unplayed");
    return std::max(0, all - purchases::tokens(*this));
}

// The limit is the length of the stored list and not powerUpCount, so an account whose list is
// shorter or absent answers 0 for the rest.
int Account::powerUps(int kind) const {
    const auto& counts = field(field(data, "profileData"), "power_ups");
    return kind >= 1 && static_cast<size_t>(kind) <= counts.size() ? asWhole(counts[static_cast<size_t>(kind - 1)]) : 0;
}

// "created" is in seconds and the calendar in milliseconds, hence the factor. An account made 10
// hours ago has 14 hours left, one made two days ago has 0.
int64_t Account::firstDayLeft(const Calendar& now) const {
    const auto begun = static_cast<int64_t>(number(field(data, "server"), "created") * 1000);
    return std::max<int64_t>(0, begun + Calendar::msADay - now.ms());
}

bool Account::hasBuilt(int city, int building) const {
    const auto& standing = field(field(data, "extdProfileDetails"), "city_building");
    if (!standing.is_array() || city < 1 || static_cast<size_t>(city) > standing.size()) return false;
    const int buildings = asWhole(standing[static_cast<size_t>(city - 1)]); // a digit each; below 0: all of them
    // With 135 stored, buildings 1, 3 and 5 stand and 2 doesn't. The search is for text within
    // text, so a building has to be a single digit.
    return buildings < 0 || std::to_string(buildings).find(std::to_string(building)) != std::string::npos;
}

// Whatever else it holds, also what a later version adds, is something to lose.
bool Account::isAsItBegan() const {
    // Flattening turns nested records into pairs of a path and a plain value, such as
    // "/profileData/level" and 1, so that one loop can compare them. It is built once and then
    // reused.
    static const Record start = newAccount("", "").flatten();
    // Beginnings of paths at which a difference is no progress. "/server/dealt/" covers whatever
    // lies below it.
    constexpr std::array<std::string_view, 19> writtenByAVisit{"/uid",
                                                               "/hash",
                                                               "/firstTime",
                                                               "/signup_date",
                                                               "/dailyTournament/timerId",
                                                               "/dailyTournament/gameMode/0",
                                                               "/dailyTournament/playerCount",
                                                               "/dailyTournament/previuosRes",
                                                               "/profileData/began",
                                                               "/extraDetails/invite_link",
                                                               "/extdProfileDetails/event_name",
                                                               "/server/version",
                                                               "/server/created",
                                                               "/server/device",
                                                               "/server/week/id",
                                                               "/server/prizesFor",
                                                               "/server/dealt/",
                                                               "/server/eventSeen",
                                                               "/server/pushToken"};
    // Flattened, an empty array or object is null, for which empty() is true. For a string empty()
    // is false in this library, whatever its length, so "" needs a comparison of its own.
    const auto isNothing = [](const Record& value) { return value.empty() || value == 0 || value == false || value == ""; };
    const Record held = data.flatten();
    for (const auto& [place, value] : held.items()) {
        // A place that a new account doesn't have counts as unchanged while it holds nothing: a
        // new counter at 0 passes, at 5 it is something to lose.
        const auto before = start.find(place);
        const bool same = before == start.end() ? isNothing(value) : value == *before;
        if (!same && std::ranges::none_of(writtenByAVisit, [&](auto known) { return place.starts_with(known); })) return false;
    }
    return true;
}

// Moves the progress here and leaves the other account with that of a newcomer. What isn't listed,
// such as the uid, stays with each. The copies of own() are taken first, because the loop replaces
// the "server" part.
void Account::takeProgressOf(Account& other) {
    const Record mine = own(), theirs = other.own(), start = newAccount("", "");
    for (const char* key : {"profileData", "statsData", "extraDetails", "dailyTournament", "extdProfileDetails", "specials",
                            "refunds", "winningReward", "server"})
        data[key] = std::exchange(other.data[key], start[key]);

    // Puts a value back as it was before the move. If there was none, the one that came along with
    // the progress has to go too.
    const auto keep = [](Record& own, const Record& before, const char* key) {
        if (before.contains(key)) own[key] = before[key];
        else own.erase(key);
    };
    // These belong to the account and not to its progress, so both sides get their own back.
    for (const char* key : {"providers", "device", "pushToken", "created", "loginBonus", "invited", "inviter", "formerHash"}) {
        keep(own(), mine, key);
        keep(other.own(), theirs, key);
    }
    // New accounts cost nothing, so what greets a newcomer greets each progress once, whichever account it moves to.
    if (text(theirs, "loginBonus") == "paid") own()["loginBonus"] = "paid";
    // Added after keep(), which would otherwise have undone it. The flag is only ever set here,
    // not cleared.
    if (flag(theirs, "invited")) own()["invited"] = true;
    // The earlier time wins: with 500 here and 300 there it becomes 300, so a move can't lengthen
    // firstDayLeft(). Without a time here, theirs is taken.
    if (theirs.contains("created"))
        own()["created"] = std::min(number(mine, "created", number(theirs, "created")), number(theirs, "created"));
}

// ---- the database: accounts by uid, the keys that lead to them, the receipts that have paid, and the boards

namespace {
// An account that is deleted by hand takes along whatever led to it. That searches all keys: the server knows those of the ones
// that it deletes, and empties them before. Of receipts nothing stays but that they have paid,
// and its id goes to nobody else: a purchase or a gift may still be on its way to it.
constexpr const char* layout = R"(
PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL;
CREATE TABLE IF NOT EXISTS accounts (uid TEXT PRIMARY KEY, data TEXT NOT NULL) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS keys (kind TEXT, value TEXT, uid TEXT NOT NULL, PRIMARY KEY (kind, value)) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS receipts (value TEXT PRIMARY KEY, uid TEXT NOT NULL, beside TEXT NOT NULL) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS scores (board TEXT, uid TEXT, points INTEGER NOT NULL, PRIMARY KEY (board, uid)) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS formerIds (uid TEXT PRIMARY KEY) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS accountsInAnyCase ON accounts (uid COLLATE NOCASE);
CREATE INDEX IF NOT EXISTS receiptsOf ON receipts (uid);
CREATE INDEX IF NOT EXISTS scoresOf ON scores (uid);
DROP TRIGGER IF EXISTS leaveNoTrace;
DROP TRIGGER IF EXISTS takeTracesAlong;
CREATE TRIGGER IF NOT EXISTS forgetPlayer AFTER DELETE ON accounts WHEN OLD.data <> '' BEGIN
  DELETE FROM keys WHERE uid = OLD.uid;
  UPDATE receipts SET uid = '', beside = '{}' WHERE uid = OLD.uid;
  DELETE FROM scores WHERE uid = OLD.uid;
END;
CREATE TRIGGER IF NOT EXISTS keepId AFTER DELETE ON accounts BEGIN INSERT OR IGNORE INTO formerIds VALUES (OLD.uid); END;)";

// Accounts once held the answers to all their receipts, and the keys told whom each had paid.
constexpr const char* receiptsMoveOut = R"(
BEGIN;
INSERT OR IGNORE INTO receipts SELECT answer.key, uid, answer.value FROM accounts,
  json_each(iif(json_valid(data), data, '{}'), '$.server.receipts') AS answer;
INSERT OR IGNORE INTO receipts SELECT value, uid, '{}' FROM keys WHERE kind = 'receipt';
UPDATE accounts SET data = json_remove(data, '$.server.receipts') WHERE json_valid(data);
DELETE FROM keys WHERE kind = 'receipt';
PRAGMA user_version = 1;
COMMIT;)";

// Scores began without the time at which they were reached, by which equal ones are ordered.
constexpr const char* scoresGetTimes = R"(
BEGIN;
ALTER TABLE scores ADD COLUMN at INTEGER NOT NULL DEFAULT 0;
DROP INDEX IF EXISTS bestFirst;
CREATE INDEX bestFirst ON scores (board, points DESC, at, uid);
COMMIT;)";
} // namespace

// A prepared statement that is finalized with its object. Values are bound as text, which is why
// the SQL casts them where it compares numbers or sets a limit.
class Statement {
public:
    // Compiles the first statement of the text and ignores the rest, so scripts of several
    // statements go through sqlite3_exec instead.
    Statement(sqlite3* database, const char* sql) {
        if (sqlite3_prepare_v2(database, sql, -1, &statement, nullptr) != SQLITE_OK)
            throw std::runtime_error(std::string("accounts: ") + sqlite3_errmsg(database));
    }
    ~Statement() { sqlite3_finalize(statement); }
    Statement(const Statement&) = delete;

    template <class... Texts> void run(const Texts&... texts) {
        bind(texts...);
        while (step()) {
        }
    }
    template <class... Texts> std::string read(const Texts&... texts) { // the first column of the first row
        bind(texts...);
        // column() copies the text, which is needed because SQLite's own pointer is no longer
        // valid after the reset. No row and an empty column both give "".
        std::string result = step() ? column(0) : "";
        // A SELECT stopped at its first row would keep its read transaction open, and that would
        // hold back the checkpoint in rest().
        sqlite3_reset(statement);
        return result;
    }
    template <class... Texts> void bind(const Texts&... texts) { // step() then walks the rows
        // SQLite refuses to bind to a statement that is halfway through its rows, so whatever an
        // earlier walk left open ends here.
        sqlite3_reset(statement);
        // Parameters count from 1, hence the increment before use, while columns count from 0.
        // SQLITE_TRANSIENT makes SQLite copy the text, so temporaries like std::to_string(...) may
        // be passed.
        int index = 0;
        (sqlite3_bind_text(statement, ++index, texts.data(), static_cast<int>(texts.size()), SQLITE_TRANSIENT), ...);
    }
    // True for a row, false at the end; anything else throws. Trouble with the disk becomes
    // NotSaved, which Accounts::change() tells apart from other errors.
    bool step() {
        const int result = sqlite3_step(statement);
        if (result == SQLITE_ROW || result == SQLITE_DONE) return result == SQLITE_ROW;
        // Copied before the reset, since SQLite reuses the memory of its message.
        const std::string why = sqlite3_errmsg(sqlite3_db_handle(statement));
        sqlite3_reset(statement);
        // An extended result code carries the plain one in its lowest byte: 778, a failed write,
        // is 10 + 3 * 256 and so counts as SQLITE_IOERR, 10.
        for (const int disk : {SQLITE_FULL, SQLITE_IOERR, SQLITE_READONLY, SQLITE_CANTOPEN, SQLITE_PERM})
            if ((result & 0xFF) == disk) throw NotSaved(why);
        throw std::runtime_error("accounts: " + why);
    }
    // The text is fetched before its length, as the fetch may convert the value. NULL becomes "".
    std::string column(int index) const {
        const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, index));
        return text ? std::string(text, static_cast<size_t>(sqlite3_column_bytes(statement, index))) : "";
    }
    // Fits statements that select uid, points and at, in this order, and needs a current row:
    // std::stoi throws on an empty text.
    Score score() const { return {column(0), std::stoi(column(1)), std::stoll(column(2))}; }

private:
    sqlite3_stmt* statement = nullptr;
};

struct Accounts::Database {
    struct Handle {
        sqlite3* file = nullptr;
        // Opens the file and brings its tables up to date, so that the statements prepared
        // afterwards find the columns they name.
        explicit Handle(const std::filesystem::path& path) {
            std::error_code error;
            std::filesystem::create_directories(path.parent_path(), error);
            if (error)
                throw std::runtime_error(
                    fmt::format("can't make the folder {}: {}", path.parent_path().string(), error.message()));
            // The message is formatted before the close because it belongs to the connection. The
            // close is needed here, as a constructor that throws doesn't get its destructor run.
            const auto fail = [&] {
                const auto why = fmt::format("can't keep accounts in {}: {}", path.string(), sqlite3_errmsg(file));
                sqlite3_close(file);
                throw std::runtime_error(why);
            };
            constexpr auto mine = std::filesystem::perms::owner_read | std::filesystem::perms::owner_write;
            // Changing the mode of a file is up to its owner, so a failure here shows a file of
            // another user before SQLite tries to open it.
            if (std::filesystem::exists(path)) std::filesystem::permissions(path, mine, error);
            if (error)
                throw std::runtime_error(fmt::format("can't keep accounts in {0}: {2}. If another user has put it there, "
                                                     "`chown --reference={1} {0}` gives it to the server",
                                                     path.string(), path.parent_path().string(), error.message()));
            if (sqlite3_open(path.c_str(), &file) != SQLITE_OK) fail();
            // For a file that SQLite has just made. It comes before the layout switches to WAL,
            // because SQLite gives the files beside the database the same mode.
            std::filesystem::permissions(path, mine);
            // Waits up to two seconds for a lock that another process holds before a statement
            // fails as busy.
            sqlite3_busy_timeout(file, 2000);
            const auto run = [&](const char* sql) {
                if (sqlite3_exec(file, sql, nullptr, nullptr, nullptr) != SQLITE_OK) fail();
            };
            // Runs at each start, which is why its tables and indexes are made only if they don't
            // exist.
            run(layout);
            // A new file has user_version 0. The script sets it to 1 in the same transaction in
            // which it moves the receipts, so it is done wholly or tried again at the next start.
            if (Statement(file, "PRAGMA user_version").read() == "0") run(receiptsMoveOut);
            // The layout makes `scores` without this column, so a new file passes through here too
            // and gets the index bestFirst along with it.
            if (Statement(file, "SELECT 1 FROM pragma_table_info('scores') WHERE name = 'at'").read().empty())
                run(scoresGetTimes);
        }
        ~Handle() { sqlite3_close(file); }
    } handle;
    // Declared after `handle`, so they are prepared when the tables exist and finalized before the
    // connection closes; sqlite3_close refuses while statements are left.
    Statement begin, commit, rollback, beginPart, endPart, rollbackPart, save, load, next, empty, remove, formerId, link, unlink,
        find, bearer, keepReceipt, receipt, moveReceipts, post, score, scores, better, nextBoard, thinOut, dropScores, moveScores;

    explicit Database(const std::filesystem::path& path)
        : handle(path), begin(handle.file, "BEGIN"), commit(handle.file, "COMMIT"), rollback(handle.file, "ROLLBACK"),
          beginPart(handle.file, "SAVEPOINT part"), endPart(handle.file, "RELEASE part"),
          rollbackPart(handle.file, "ROLLBACK TO part"),
          save(handle.file, "INSERT INTO accounts VALUES (?, ?) ON CONFLICT DO UPDATE SET data = excluded.data"),
          load(handle.file, "SELECT data FROM accounts WHERE uid = ?"),
          next(handle.file, "SELECT uid, data FROM accounts WHERE uid > ? ORDER BY uid LIMIT 10"),
          empty(handle.file, "UPDATE accounts SET data = '' WHERE uid = ?"),
          remove(handle.file, "DELETE FROM accounts WHERE uid = ?"),
          formerId(handle.file, "SELECT uid FROM formerIds WHERE uid = ?"),
          link(handle.file, "INSERT OR REPLACE INTO keys VALUES (?, ?, ?)"),
          unlink(handle.file, "DELETE FROM keys WHERE kind = ? AND value = ?"),
          find(handle.file, "SELECT uid FROM keys WHERE kind = ? AND value = ?"),
          bearer(handle.file, "SELECT uid FROM keys WHERE kind = 'name' AND value = lower(?1) "
                              "UNION ALL SELECT uid FROM accounts WHERE uid = ?1 COLLATE NOCASE"),
          keepReceipt(handle.file, "INSERT INTO receipts VALUES (?, ?, ?)"),
          receipt(handle.file, "SELECT uid, beside FROM receipts WHERE value = ?"),
          moveReceipts(handle.file, "UPDATE receipts SET uid = ?2 WHERE uid = ?1"),
          post(handle.file, "INSERT INTO scores VALUES (?, ?, ?, ?) "
                            "ON CONFLICT DO UPDATE SET points = excluded.points, at = excluded.at"),
          score(handle.file, "SELECT uid, points, at FROM scores WHERE board = ? AND uid = ?"),
          scores(handle.file, "SELECT uid, points, at FROM scores WHERE board = ? ORDER BY points DESC, at, uid"),
          better(handle.file,
                 "SELECT count(*) FROM (SELECT 1 FROM scores WHERE board = ?1 AND points >= CAST(?2 AS INTEGER) "
                 "AND (points > CAST(?2 AS INTEGER) OR (at, uid) < (CAST(?3 AS INTEGER), ?4)) LIMIT CAST(?5 AS INTEGER))"),
          nextBoard(handle.file, "SELECT board FROM scores WHERE board > ? ORDER BY board LIMIT 1"),
          thinOut(handle.file,
                  "DELETE FROM scores WHERE board = ?1 AND uid IN (SELECT uid FROM scores WHERE board = ?1 AND uid NOT IN "
                  "(SELECT uid FROM scores WHERE board = ?1 ORDER BY points DESC, at, uid LIMIT CAST(?2 AS INTEGER)) "
                  "ORDER BY uid LIMIT CAST(?3 AS INTEGER))"), // neighbours, so that little is written
          dropScores(handle.file, "DELETE FROM scores WHERE uid = ?"),
          moveScores(handle.file, "UPDATE scores SET uid = ?2 WHERE uid = ?1") {}

    bool isChanging() const { return !sqlite3_get_autocommit(handle.file); } // some errors end a change by themselves
    std::string_view fileName() const { return sqlite3_db_filename(handle.file, nullptr); }

    // What was committed survives the end of the server, and after this a power cut too.
    void reachDisk() {
        // With synchronous=NORMAL a commit in WAL mode isn't synced to the disk. This syncs the
        // log itself, through the file that SQLite has open for it.
        sqlite3_file* log = nullptr;
        sqlite3_file_control(handle.file, nullptr, SQLITE_FCNTL_JOURNAL_POINTER, &log);
        const bool open = log && log->pMethods;
        // A failure is logged and not thrown, because the commit has already happened and can't be
        // taken back.
        if (open && log->pMethods->xSync(log, SQLITE_SYNC_NORMAL) != SQLITE_OK)
            ::log("Server: the disk doesn't confirm what was written to {}", fileName());
    }

    std::set<std::string> damaged; // the accounts of which the log knows that they can't be read
    int changes = 0;               // until now
    double quiet = 0;              // seconds since the last of them
    bool complete = false;         // the file alone holds everything
};

Accounts::Accounts(const std::filesystem::path& file, Random& random)
    : database(std::make_unique<Database>(file)), random(random) {}
Accounts::~Accounts() = default;

std::shared_ptr<Account> Accounts::create(const std::string& deviceId, const std::string& signupDate) {
    auto uid = readableUid(random, 99);
    // Three places are asked: memory, since a new account may not be in the file yet; names and
    // uids in any case; and ids of deleted accounts.
    const auto taken = [&] { return known.contains(uid) || !bearerOf(uid).empty() || !database->formerId.read(uid).empty(); };
    // The first draw has 20 * 20 * 98 = 39,200 combinations. Each clash widens the number: up to
    // 999, then 9,999, and at most 99,999,999.
    for (int highest = 999; taken(); highest = std::min(highest * 10 + 9, 99'999'999)) uid = readableUid(random, highest);
    auto account = std::make_shared<Account>();
    account->data = newAccount(uid, signupDate);
    known[uid] = account;
    // null notes that there was no such account before this change: takeBack() then removes it
    // instead of restoring it. Outside a change, it waits in memory until write() or commit()
    // saves it.
    if (changing) before[uid] = nullptr;
    link("device", deviceId, uid);
    return account;
}

// The uid inside the record must match the key of its row; a record under a wrong key counts as
// unreadable.
static bool isAccountOf(const std::string& uid, const std::optional<Record>& record) {
    return record && text(*record, "uid") == uid && field(*record, "profileData").is_object();
}

// Looks in memory first, so that one uid has one Account which its users share. Two copies would
// overwrite each other's changes when saved.
std::shared_ptr<Account> Accounts::load(const std::string& uid) {
    if (const auto entry = known.find(uid); entry != known.end()) return entry->second;
    // Optional, to tell a missing row from an empty one: the first is an unknown player, the
    // second a damaged account.
    std::optional<std::string> row;
    for (database->load.bind(uid); database->load.step();) row = database->load.column(0);
    auto record = readRecord(row.value_or(""));
    const bool readable = isAccountOf(uid, record);
    // Readable again or gone, the account leaves the list, so that later damage is logged anew.
    // Otherwise insert() reports true just the first time, which keeps the log to one line.
    if (readable || !row) database->damaged.erase(uid);
    else if (database->damaged.insert(uid).second) log("Server: the account {} in {} can't be read", uid, database->fileName());
    if (!readable) return nullptr;
    auto account = std::make_shared<Account>();
    account->data = std::move(*record);
    // The text as the file has it. write() compares with it and skips accounts that didn't change.
    account->saved = std::move(*row);
    return known[uid] = account;
}

// The way to an account that is going to be changed. Within a change, call it before the first
// edit, even if the pointer is already at hand, or undo() has nothing to go back to.
std::shared_ptr<Account> Accounts::find(const std::string& uid) {
    auto account = load(uid);
    // Thrown rather than answered with null, so that a caller doesn't take a damaged account for a
    // missing one.
    if (!account && database->damaged.contains(uid)) throw Unreadable(uid);
    // try_emplace keeps the first copy, so a second find() after an edit doesn't replace the
    // original state.
    if (account && changing) before.try_emplace(uid, account->data);
    return account;
}

// Takes no copy for undo(), hence the const. A damaged account gives null here, like a missing
// one.
std::shared_ptr<const Account> Accounts::read(const std::string& uid) { return load(uid); }

std::shared_ptr<Account> Accounts::findBy(const std::string& key, const std::string& value) {
    const auto uid = value.empty() ? "" : database->find.read(key, value);
    return uid.empty() ? nullptr : find(uid);
}

// Linked names are compared in lower case, so they have to be linked that way; uids are compared
// in any case.
std::string Accounts::bearerOf(const std::string& name) { return database->bearer.read(name); }

// An empty uid removes the key. Otherwise a key that led elsewhere now leads to this uid, as its
// row is replaced.
void Accounts::link(const std::string& key, const std::string& value, const std::string& uid) {
    if (value.empty()) return;
    if (uid.empty()) database->unlink.run(key, value);
    else database->link.run(key, value, uid);
}

void Accounts::keepReceipt(const std::string& order, const Receipt& receipt) {
    // A plain INSERT: a second receipt for the same order breaks the primary key and throws, which
    // undoes the change that was about to pay again.
    database->keepReceipt.run(order, receipt.uid, writeRecord(receipt.beside));
    // Makes write() sync the log after the commit.
    paid = true;
}

std::optional<Receipt> Accounts::receipt(const std::string& order) {
    std::optional<Receipt> found;
    auto& row = database->receipt;
    // An unreadable `beside` becomes an empty object, so the order still counts as paid.
    for (row.bind(order); row.step();) found = {row.column(0), readRecord(row.column(1)).value_or(Record::object())};
    return found;
}

// On a board in memory: a score without points stands on none.
static void replace(std::vector<Score>& rows, const Score& before, const Score& after) {
    // A binary search, so the rows must be in the order of Score::isBetter, and `before` must
    // equal its row in points and time: the row found is erased without another look.
    const auto place = [&](const Score& row) { return std::ranges::lower_bound(rows, row, Score::isBetter); };
    if (before.points) rows.erase(place(before));
    if (after.points) rows.insert(place(after), after);
}

Score Accounts::post(const std::string& board, const Score& score) {
    const auto before = this->score(board, score.uid);
    // Equal points keep the earlier time, so posting the same result again doesn't cost a player
    // the place among equals.
    if (before.points == score.points) return before;
    database->post.run(board, score.uid, std::to_string(score.points), std::to_string(score.at));
    posted = true;
    // A board that isn't loaded needs nothing: scores() will read the new row from the file.
    if (const auto known = boards.find(board); known != boards.end()) replace(known->second, before, score);
    return score;
}

Score Accounts::score(const std::string& board, const std::string& uid) {
    Score found{uid};
    auto& row = database->score;
    for (row.bind(board, uid); row.step();) found = row.score();
    return found;
}

// The reference holds until `boards` is cleared: by undo(), by a failed part, or by asking for a
// fifth board while four are loaded.
const std::vector<Score>& Accounts::scores(const std::string& board) {
    if (const auto known = boards.find(board); known != boards.end()) return known->second;
    constexpr size_t most = 4; // yesterday's and this week's, and those before them
    if (boards.size() >= most) boards.clear();
    auto& all = boards[board];
    auto& rows = database->scores;
    for (rows.bind(board); rows.step();) all.push_back(rows.score());
    return all;
}

// Counts who ranks ahead: more points, or equal points reached earlier, or at the same time with a
// smaller uid. Behind 90 and 70 at time 5, a 70 at time 9 gets 2. Counting stops at `enough`.
int Accounts::better(const std::string& board, const Score& than, int enough) {
    return asWhole(Record(
        database->better.read(board, std::to_string(than.points), std::to_string(than.at), than.uid, std::to_string(enough))));
}

// Trims one board per call, down to the number of best places that placesKept gives. A board for
// which it gives nothing is left as it is.
void Accounts::thinOut(const PlacesKept& placesKept) {
    constexpr int aFew = 100; // nobody has to wait for more
    const auto board = database->nextBoard.read(thinned);
    const auto kept = board.empty() ? std::nullopt : placesKept(board);
    const int before = sqlite3_total_changes(database->handle.file);
    if (kept) database->thinOut.run(board, std::to_string(*kept), std::to_string(aFew));
    // A full hundred deleted means that there may be more, so `thinned` stays and the next call
    // takes the same board. A surplus of 250 goes as 100, 100 and 50.
    const bool more = sqlite3_total_changes(database->handle.file) - before == aFew;
    if (!more) thinned = board; // after the last one it is empty, and the first one's turn comes again
}

// Looks at the next ten accounts in the file and deletes those that may go. The deleting waits
// until the walk is over, so that it doesn't alter the table under an open SELECT.
void Accounts::forget(const std::function<bool(const Account&)>& mayGo) {
    std::vector<Account> going;
    auto& row = database->next;
    std::string last; // after the last one it is empty, and the first one's turn comes again
    for (row.bind(visited); row.step();) {
        last = row.column(0);
        // Accounts in memory are in use or may hold unsaved changes, so they are passed over. So
        // are unreadable ones, which stay in the file.
        auto record = known.contains(last) ? std::nullopt : readRecord(row.column(1));
        if (!isAccountOf(last, record)) continue;
        Account account;
        account.data = std::move(*record);
        if (mayGo(account)) going.push_back(std::move(account));
    }
    visited = last;
    for (auto& account : going) {
        const auto uid = account.uid();
        // A key goes only if it still leads to this account, since a later link() may have given
        // the same device to another.
        for (const auto& [kind, value] :
             {std::pair{"hash", text(account.data, "hash")}, {"device", text(account.own(), "device")}})
            if (database->find.read(std::string(kind), value) == uid) link(kind, value, "");
        // With its data emptied, the row no longer meets the condition of the trigger
        // forgetPlayer; keepId still notes the uid.
        database->empty.run(uid);
        database->remove.run(uid);
    }
}

// `to` ends up with the scores of `from`, not with the better of both: 30 replaces 90. Receipts
// move along, and those that `to` had stay.
void Accounts::moveTraces(const std::string& from, const std::string& to) {
    // The boards in memory come first, because score() reads from the file what both had, and the
    // statements below change that.
    for (auto& [board, rows] : boards) {
        const auto moved = score(board, from);
        replace(rows, score(board, to), {to, moved.points, moved.at});
        replace(rows, moved, {});
    }
    posted = true;
    database->moveReceipts.run(from, to);
    // Board and uid are the primary key together, so the old rows of `to` must go before others
    // can take their place.
    database->dropScores.run(to);
    database->moveScores.run(from, to);
}

std::string Accounts::newHash() {
    std::array<unsigned char, 16> secret; // whoever knows the hash plays as this player
    if (getentropy(secret.data(), secret.size()) != 0) throw std::runtime_error("accounts: no randomness for a hash");
    // Sixteen bytes become 32 digits; the padding keeps two for a small one, as in 07 for 7.
    return fmt::format("{:02x}", fmt::join(secret, ""));
}

// Runs the work as one transaction. Called within another change it becomes a part of that, which
// can fail alone if the caller catches the error.
void Accounts::change(const std::function<void()>& work) {
    if (changing) return changeInside(work);
    database->begin.run();
    changing = true;
    try {
        work();
        // Inside the try, so that a failed save or COMMIT takes the memory back too.
        write();
    } catch (const NotSaved& error) {
        undo();
        // Logged once until write() has saved an account again, so a full disk doesn't fill the
        // log.
        if (!std::exchange(unwritable, true)) log("Server: nothing can be saved in {}: {}", database->fileName(), error.what());
        throw;
    } catch (...) {
        undo();
        throw;
    }
    changing = posted = paid = false;
    before.clear();
    // The steps run after `changing` is false and from a list taken out of `next`, so a step may
    // itself begin a change or call onceSaved().
    for (const auto& step : std::exchange(next, {})) step();
}

void Accounts::changeInside(const std::function<void()>& work) {
    database->beginPart.run();
    // The part collects copies of its own. Say 100 tokens at the start, 80 when the part begins
    // and 50 within it: if the part fails the account returns to 80, if the whole change fails to
    // 100.
    auto outside = std::exchange(before, {});
    const size_t planned = next.size();
    try {
        work();
        database->endPart.run();
    } catch (...) {
        // Drops the steps that the part had planned and keeps those from before it.
        next.resize(planned);
        if (posted) boards.clear();
        takeBack();
        before = std::move(outside);
        // ROLLBACK TO leaves the savepoint in place, so it is released as well. If an error has
        // already ended the transaction, a new one is begun to catch later writes, and `broken`
        // makes write() refuse it.
        if (database->isChanging()) database->rollbackPart.run(), database->endPart.run();
        else broken = true, database->begin.run(); // so that nothing of what follows is kept either
        throw;
    }
    outside.merge(before); // which knows how the accounts were still earlier
    before = std::move(outside);
}

// For effects that can't be taken back. Within a change the step waits for the commit and is
// dropped by undo(); outside one it runs at once.
void Accounts::onceSaved(std::function<void()> step) {
    if (changing) next.push_back(std::move(step));
    else step();
}

// Only the accounts of this change are written, and the next few in memory are looked at: those that nobody uses any more leave
// it. So a request costs the same however many play.
void Accounts::write() {
    if (broken || !database->isChanging()) throw NotSaved("a part of the change has ended it");
    std::vector<std::string> unused;
    // Goes round the map from where the last call stopped, up to eight accounts; with three in
    // memory it looks at three, so none comes up twice.
    for (size_t i = std::min<size_t>(known.size(), 8); i > 0; --i) {
        auto next = known.upper_bound(lookedAt);
        if (next == known.end()) next = known.begin();
        lookedAt = next->first;
        // A count of 1 means that the map is the sole owner.
        if (next->second.use_count() == 1) unused.push_back(lookedAt);
    }
    std::vector<std::pair<Account*, std::string>> written;
    const auto save = [&](const std::string& uid) {
        auto& account = *known.at(uid);
        // Bytes that aren't valid UTF-8 are replaced, where the default would throw and the whole
        // change would fail.
        auto text = account.data.dump(-1, ' ', false, Record::error_handler_t::replace);
        if (text == account.saved) return;
        database->save.run(uid, text);
        // `saved` isn't set yet: should the commit fail, it must still tell what the file holds.
        written.emplace_back(&account, std::move(text));
    };
    for (const auto& [uid, data] : before) save(uid);
    // These may have been edited outside a change, so they are saved before they leave the memory.
    for (const auto& uid : unused)
        if (!before.contains(uid)) save(uid);
    database->commit.run();
    if (paid) database->reachDisk();
    // Without a written account nothing shows that the disk takes data again.
    if (!written.empty()) unwritable = false;
    for (auto& [account, text] : written) account->saved = std::move(text);
    // Comes last, because `written` points into these accounts.
    for (const auto& uid : unused) known.erase(uid);
}

void Accounts::undo() {
    changing = paid = broken = false;
    next.clear();
    if (std::exchange(posted, false)) boards.clear();
    takeBack();
    // Asked first, as some errors have already ended the transaction, and ROLLBACK without one is
    // an error.
    if (database->isChanging()) guarded([&] { database->rollback.run(); });
}

void Accounts::takeBack() {
    for (auto& [uid, data] : std::exchange(before, {})) {
        if (data.is_null()) known.erase(uid);
        else known.at(uid)->data = std::move(data);
    }
}

// Expects the seconds since its last call. A change in SQLite's count of altered rows starts the
// minute again: called every 5 seconds, the twelfth call, counting the one that noticed the
// change, does the work.
void Accounts::rest(double seconds) {
    constexpr double aMinute = 60;
    auto& file = *database;
    const int changes = sqlite3_total_changes(file.handle.file);
    if (std::exchange(file.changes, changes) != changes) file.quiet = 0, file.complete = false;
    if (file.complete || (file.quiet += seconds) < aMinute) return;
    file.quiet = 0; // should somebody read the file just now and hold some of it back, there is a next minute
    int beside = 0, moved = 0;
    // Passive means that it waits for nobody and copies what it can. `beside` gets the number of
    // pages in the log, `moved` how many of them are in the file; when they differ it is tried
    // again.
    const int done = sqlite3_wal_checkpoint_v2(file.handle.file, nullptr, SQLITE_CHECKPOINT_PASSIVE, &beside, &moved);
    file.complete = done == SQLITE_OK && moved == beside;
}

void Accounts::commit() {
    change([&] {
        // find() enters every account in memory into `before`, which is the list that write()
        // saves. Those whose text hasn't changed cost no write.
        for (const auto& [uid, account] : known) find(uid);
    });
}

} // namespace server
