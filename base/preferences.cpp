/*
 * Answers reads from a map in memory and carries each change on to an SQLite table. change()
 * alters the map and notes the key in changed; flush() then writes the noted keys in one
 * transaction and forgets them only once it has committed. Keys in keptTwice also go, as one JSON
 * record, to a second file beside the first. A counter lies in both, and the constructor compares
 * the two to decide whose values win. Whoever changes the map has to flush afterwards, or the
 * change waits for the next flush.
 */
#include "base/preferences.h"

#include "base/files.h"
#include "base/log.h"

#include <fcntl.h>
#include <set>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {
// Made before somebody else does it, who would let others read it.
void makeForOwnerAlone(const fs::path& file) {
    if (const int made = ::open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600); made >= 0) {
        // The mode given to open() counts only for a new file; this narrows one that was there
        // already.
        fchmod(made, 0600);
        ::close(made);
    }
}
} // namespace

// One table of keys and JSON texts. Written ahead to a log of its own without waiting for the disk, so a save costs
// microseconds, and a crash of the game loses none.
struct Preferences::Database {
    // The parameter has been moved from, hence this->file. "a/game.db" gets "a/game.account" as
    // its second file.
    explicit Database(fs::path file)
        : file(std::move(file)), second(fs::path(this->file).replace_extension(".account")),
          copied(readRecord(readFile(second).value_or("")).value_or(nullptr)) {
        // The items of a list would come back as preferences named "0", "1" and so on.
        if (!copied.is_object()) copied = nullptr;
    }
    ~Database() { close(); }

    // False when the file isn't ours to use: noise, or no place to write. Values that can still be read are kept.
    bool open(Values& values) {
        makeForOwnerAlone(file); // SQLite's side files take over the mode
        // The chain stops at the first failure, so that SQLite's error code still tells broken()
        // why.
        return sqlite3_open_v2(file.c_str(), &handle, SQLITE_OPEN_READWRITE, nullptr) == SQLITE_OK &&
               sqlite3_busy_timeout(handle, 100) == SQLITE_OK &&
               run("PRAGMA synchronous = OFF") && // while a new file is made there is nothing to lose
               run("PRAGMA journal_mode = WAL") &&
               run("CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID") &&
               run("PRAGMA synchronous = NORMAL") && read(values) && prepare(put, "REPLACE INTO preferences VALUES (?1, ?2)") &&
               prepare(drop, "DELETE FROM preferences WHERE key = ?1");
    }

    bool broken() const {
        // The low byte is the primary code. A full disk or a missing permission isn't among these
        // three, so such a file stays where it is.
        const int code = sqlite3_errcode(handle) & 0xFF;
        return code == SQLITE_NOTADB || code == SQLITE_CORRUPT || code == SQLITE_ERROR;
    }

    void putAside() {
        close();
        std::error_code ignored;
        fs::rename(file, file.string() + ".broken", ignored);
        // A log left behind belongs to the old file and mustn't meet the new one of the same name.
        for (const char* side : {"-wal", "-shm"}) fs::remove(file.string() + side, ignored);
    }

    // Statements go first, because SQLite refuses to close a connection that still has some. The
    // handles are left null, so closing twice does no harm, and a null put tells flush() and
    // areKept() that there is no database.
    void close() {
        sqlite3_finalize(std::exchange(put, nullptr));
        sqlite3_finalize(std::exchange(drop, nullptr));
        sqlite3_close(std::exchange(handle, nullptr));
    }

    bool run(const char* sql) { return sqlite3_exec(handle, sql, nullptr, nullptr, nullptr) == SQLITE_OK; }
    bool prepare(sqlite3_stmt*& statement, const char* sql) {
        return sqlite3_prepare_v3(handle, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr) == SQLITE_OK;
    }

    bool read(Values& values) {
        sqlite3_stmt* rows = nullptr;
        if (!prepare(rows, "PRAGMA user_version")) return false;
        // SQLite leaves user_version to the program; here it holds the counter that the second
        // file has under "changes".
        written = sqlite3_step(rows) == SQLITE_ROW ? sqlite3_column_int(rows, 0) : 0;
        sqlite3_finalize(std::exchange(rows, nullptr));
        if (!prepare(rows, "SELECT key, value FROM preferences")) return false;
        auto text = [&](int column) {
            // The text is asked for before its length, since fetching it may convert the value and
            // change the length.
            const auto* start = reinterpret_cast<const char*>(sqlite3_column_text(rows, column));
            return std::string_view(start ? start : "", static_cast<size_t>(sqlite3_column_bytes(rows, column)));
        };
        int step;
        // A row whose text isn't JSON is skipped and stays in the table until its key is written
        // again.
        while ((step = sqlite3_step(rows)) == SQLITE_ROW)
            if (auto value = readRecord(text(1))) values[std::string(text(0))] = std::move(*value);
        sqlite3_finalize(rows);
        return step == SQLITE_DONE;
    }

    // Null deletes the row; deleting one that isn't there succeeds too. SQLITE_STATIC makes SQLite
    // use the strings in place, so key and json have to outlive the step.
    bool write(const std::string& key, const Record* value) {
        auto* statement = value ? put : drop;
        sqlite3_bind_text(statement, 1, key.data(), static_cast<int>(key.size()), SQLITE_STATIC);
        const std::string json = value ? writeRecord(*value) : "";
        if (value) sqlite3_bind_text(statement, 2, json.data(), static_cast<int>(json.size()), SQLITE_STATIC);
        const bool done = sqlite3_step(statement) == SQLITE_DONE;
        sqlite3_reset(statement);
        return done;
    }

    // Writes every key that changed since the last success. When the disk is full, the next save tries again.
    void flush(const Values& values) {
        // Comes before the check for a database, so the second file is written even when the first
        // couldn't be opened.
        copy(values);
        if (changed.empty() || !put) return;
        bool saved =
            run("BEGIN IMMEDIATE") && (changes == written || run(fmt::format("PRAGMA user_version = {}", changes).c_str()));
        for (auto key = changed.begin(); saved && key != changed.end(); ++key) {
            const auto value = values.find(*key);
            // A changed key that is no longer in the map was removed.
            saved = write(*key, value == values.end() ? nullptr : &value->second);
        }
        saved = saved && run("COMMIT");
        if (saved) {
            changed.clear();
            written = changes;
        } else {
            // The message is fetched before the rollback, which would replace it. Some errors make
            // SQLite roll back by itself, and then no transaction is open.
            reportUnwritten(file.string(), sqlite3_errmsg(handle));
            if (!sqlite3_get_autocommit(handle)) run("ROLLBACK");
        }
        failing = !saved;
    }

    // Compares under the old counter first, so only a real difference raises it. With {"a": 5,
    // "changes": 3} on disk, a = 5 writes nothing and a = 6 writes "changes": 4. After a failed
    // write copied stays as it was, and the next comparison differs again.
    void copy(const Values& values) {
        if (!std::ranges::any_of(keptTwice, [&](auto& key) { return changed.contains(key); })) return;
        Record now = Record::object();
        for (const auto& key : keptTwice)
            if (const auto value = values.find(key); value != values.end()) now[key] = value->second;
        now["changes"] = changes;
        if (now == copied) return;
        now["changes"] = ++changes;
        makeForOwnerAlone(sideFile(second));
        if (writeFile(second, writeRecord(now))) copied = std::move(now);
    }

    // The order of declaration matters: second is made from file, and copied is read from second.
    const fs::path file, second;
    Record copied; // what lies in the second one
    std::set<std::string, std::less<>> keptTwice;
    int changes = 0, written = 0; // of what is kept twice: in all, and those that the database knows of. The later file holds
    sqlite3* handle = nullptr;
    sqlite3_stmt *put = nullptr, *drop = nullptr;
    // Keys whose rows are out of date; they outlast a failed flush.
    std::set<std::string, std::less<>> changed;
    bool failing = false;
};

Preferences::Preferences(const fs::path& file) : database(std::make_unique<Database>(file)) {
    std::error_code ignored;
    fs::create_directories(file.parent_path(), ignored);
    bool opened = database->open(values);
    if (!opened && database->broken()) {
        log("The preferences in {} are broken: put aside", file.string());
        database->putAside();
        opened = database->open(values);
        // What could be read before the damage has to be written into the new, empty file.
        for (auto& [key, value] : values) database->changed.insert(key);
    }
    // The message has to be taken before close() drops the handle. From here on the values live in
    // memory, and those kept twice in the second file.
    if (!opened) {
        reportUnwritten(file.string(), sqlite3_errmsg(database->handle));
        database->close();
    }
    const int copied = whole(database->copied, "changes");
    for (const auto& [key, value] : database->copied.items()) {
        if (key == "changes") continue;
        database->keptTwice.insert(key);
        // With 5 in the copy and 4 in the database, the copy's value wins; with 5 in both, it only
        // fills in missing keys. This calls change() and not set(), whose flush could replace
        // copied in the middle of the loop.
        if (!has(key) || copied > database->written) change(key, value);
        // Here the database was later: marking the key makes the flush below renew the second
        // file.
        if (get(key) != value) database->changed.insert(key);
    }
    // Counting goes on from the higher one, so the next change is later than both files.
    database->changes = std::max(copied, database->written);
    database->flush(values);
}

Preferences::~Preferences() { database->flush(values); } // there may be room again

bool Preferences::areKept() const { return database->put && !database->failing; }

// The reference holds until the key is removed; a later set() shows through it.
const Record& Preferences::get(std::string_view key) const {
    static const Record none;
    const auto found = values.find(key);
    return found == values.end() ? none : found->second;
}

// In no particular order; a group appears under its key in brackets.
std::vector<std::string> Preferences::keys() const {
    std::vector<std::string> all;
    for (const auto& entry : values) all.push_back(entry.first);
    return all;
}

void Preferences::set(std::string_view key, Record value) {
    change(key, std::move(value));
    database->flush(values);
}

void Preferences::save(const Record& changes) {
    for (auto& [key, value] : changes.items()) change(key, value);
    database->flush(values);
}

void Preferences::change(std::string_view key, Record value) {
    // An absent key reads as null, so removing one ends here and the find() below always has
    // something to erase. Saving an equal value costs no write.
    if (get(key) == value) return;
    if (value.is_null()) values.erase(values.find(key));
    else values.insert_or_assign(std::string(key), std::move(value));
    database->changed.emplace(key);
}

// A group is one record under a key of its own.
static std::string groupKey(std::string_view group) { return fmt::format("[{}]", group); }

const Record& Preferences::group(std::string_view group) const { return get(groupKey(group)); }

const Record& Preferences::get(std::string_view group, std::string_view key) const { return field(this->group(group), key); }

void Preferences::keepTwice(std::string_view key) {
    // Keys found in the second file are in the set since the constructor, so naming them again at
    // a start writes nothing.
    if (!database->keptTwice.emplace(key).second || !has(key)) return;
    database->changed.emplace(key); // it was kept once until now
    database->flush(values);
}

void Preferences::keepGroupTwice(std::string_view group) { keepTwice(groupKey(group)); }

void Preferences::save(std::string_view group, const Record& changes) {
    // Merges into a copy: {"a": 1, "b": 2} saved with {"a": null, "c": 3} becomes {"b": 2, "c":
    // 3}. A group that loses its last field stays as an empty record.
    Record merged = this->group(group);
    if (merged.is_null()) merged = Record::object();
    for (auto& [key, value] : changes.items()) {
        if (value.is_null()) merged.erase(key);
        else merged[key] = value;
    }
    set(groupKey(group), std::move(merged));
}
