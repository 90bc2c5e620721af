// The players as the server knows them. An account is one record with the names that travel to the client; what never
// travels stands under "server". Everything that a request changed is written in one transaction before its answer goes
// out, so a server that is killed has lost nothing that it answered.
#pragma once
#include "base/random.h"
#include "base/record.h"
#include "server/calendar.h"
#include "server/score.h"

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

namespace server {

class Account {
public:
    static constexpr int newest = 3; // the version with which accounts begin; repairs.cpp brings the older ones there
    Record data;

    std::string uid() const { return text(data, "uid"); }
    std::string name() const { return text(data, "username", uid()); } // as other players read it
    Record& profile() { return data["profileData"]; }                  // balances, level, cities, what the player owns
    Record& stats() { return data["statsData"]; }
    Record& extra() { return data["extraDetails"]; }          // boosts, daily reward, invitations
    Record& extended() { return data["extdProfileDetails"]; } // buildings, events, quests
    Record& tournament() { return data["dailyTournament"]; }
    Record& own() { return data["server"]; } // what the client never sees

    int tokens() const { return whole(field(data, "profileData"), "credits"); }
    int cash() const { return whole(field(data, "profileData"), "coins"); }
    // Balances never fall below 0 and never run over.
    void addTokens(int64_t amount);
    int earnedTokens(); // that he holds and hasn't paid for, credit for cards among them
    void addCash(int64_t amount);
    void addPowerUps(int kind, int amount); // kinds 1 to 10
    int powerUps(int kind) const;
    int level() const { return whole(field(data, "profileData"), "level", 1); }
    int cities() const { return whole(field(data, "profileData"), "cities", 1); }
    bool hasBuilt(int city, int building) const;
    bool isAsItBegan() const; // its guest has neither played nor bought, and nobody has given him anything
    bool isVip(const Calendar& now) const { return number(field(data, "server"), "vipUntil") > static_cast<double>(now.ms()); }
    bool onFirstDay(const Calendar& now) const { return firstDayLeft(now) > 0; }
    int64_t firstDayLeft(const Calendar& now) const; // in ms: power-ups are free for so long

    // All that was reached with the other account replaces what this one had, and the other begins anew. Both stay who they are.
    void takeProgressOf(Account& other);

private:
    friend class Accounts;
    void change(Record& balance, int64_t amount);
    std::string saved; // as it stands in the database
};

// A receipt that has paid.
struct Receipt {
    std::string uid;                  // whom
    Record beside = Record::object(); // what its answer told that no balance tells: the potions it brought, the wheel's prize
};

// The disk is full, or nobody may write there. The accounts have told the log.
struct NotSaved : std::runtime_error {
    using runtime_error::runtime_error;
};

// The account is there and can't be read: find() and findBy() throw this, and for read() there is none. The log has been told,
// and the account stays as it is until somebody has mended it.
struct Unreadable : std::runtime_error {
    using runtime_error::runtime_error;
};

class Accounts {
public:
    Accounts(const std::filesystem::path& file, Random& random);
    ~Accounts();

    std::shared_ptr<Account> create(const std::string& deviceId, const std::string& signupDate);
    std::shared_ptr<Account> find(const std::string& uid);       // null when there is none
    std::shared_ptr<const Account> read(const std::string& uid); // the same, for who only looks: it costs less
    // Keys: "hash", "device", "name", and the providers "f", "g", "a".
    std::shared_ptr<Account> findBy(const std::string& key, const std::string& value);
    // The uid of who goes by this name or uid, whatever the case of its letters; empty when nobody does.
    std::string bearerOf(const std::string& name);
    // Makes the account reachable by a key; one key leads to one account. An empty uid frees the key.
    void link(const std::string& key, const std::string& value, const std::string& uid);
    std::string newHash();

    // A receipt pays once, whoever brings it. They stand apart from the accounts, which are written whole with each change. The
    // change that keeps one survives a power cut as well.
    void keepReceipt(const std::string& order, const Receipt& receipt);
    std::optional<Receipt> receipt(const std::string& order);

    // Where players meet: a board for each day of the tournament and each week of the leagues.
    // Answers what stands there now: who had as many points before keeps his time.
    Score post(const std::string& board, const Score& score);
    Score score(const std::string& board, const std::string& uid);     // without points when it isn't there
    const std::vector<Score>& scores(const std::string& board);        // the best first; valid until the next change
    int better(const std::string& board, const Score& than, int most); // how many scores are; counts no further than most
    // Old boards would fill the disk. Each call looks at the next one and takes some of its scores away, should it have more than
    // the best that are kept; of a board without a number all are.
    using PlacesKept = std::function<std::optional<int>(const std::string& board)>;
    void thinOut(const PlacesKept& placesKept);

    // The same for accounts: of the next few, those go that nobody uses and that may. Nothing but its hash and its device may
    // lead to such a one.
    void forget(const std::function<bool(const Account&)>& mayGo);

    // Scores and receipts go where the account's progress went.
    void moveTraces(const std::string& from, const std::string& to);

    // Does the work and writes what it did to the accounts that it found or made, to keys, receipts and boards: all of it or,
    // when the work or the writing throws, nothing, in memory as well. A change inside another is a part of that one, and alone
    // falls away when somebody catches what it throws.
    void change(const std::function<void()>& work);
    // For what can't be undone: it waits until the running change is written, and falls away with it. Outside a change it comes
    // at once.
    void onceSaved(std::function<void()> step);
    void commit(); // writes whatever was done to accounts outside a change
    // Time has passed. After a minute without a change the file alone holds everything, and a copy of it is a whole backup.
    void rest(double seconds);

private:
    struct Database;
    std::shared_ptr<Account> load(const std::string& uid);
    void changeInside(const std::function<void()>& work);
    void write();
    void undo();
    void takeBack(); // what the running change did to accounts, in memory
    std::unique_ptr<Database> database;
    Random& random;
    std::map<std::string, std::shared_ptr<Account>> known;
    bool changing = false, unwritable = false;
    std::vector<std::function<void()>> next;          // once the running change is written
    std::map<std::string, Record> before;             // the accounts of the running change as it found them; null: it made them
    std::string lookedAt;                             // the last account in memory of which it was asked whether anybody uses it
    std::map<std::string, std::vector<Score>> boards; // those that were lately read
    std::string thinned, visited;                     // the last board and the last account that were looked at for it
    bool posted = false, paid = false;                // in the running change: a score, a receipt
    bool broken = false;                              // a part of the running change has ended it, as a full disk does
};

} // namespace server
