// The players as the server knows them. An account is one record with the names that travel to the client; what never
// travels stands under "server". Everything that a request changed is written in one transaction before its answer goes
// out, so a server that is killed has lost nothing that it answered.
#pragma once
#include "engine/random.h"
#include "engine/record.h"

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>

namespace server {

class Account {
public:
    Record data;

    std::string uid() const { return text(data, "uid"); }
    Record& profile() { return data["profileData"]; } // balances, level, cities, what the player owns
    Record& stats() { return data["statsData"]; }
    Record& extra() { return data["extraDetails"]; }          // boosts, daily reward, invitations
    Record& extended() { return data["extdProfileDetails"]; } // buildings, events, quests
    Record& tournament() { return data["dailyTournament"]; }
    Record& own() { return data["server"]; } // what the client never sees

    int tokens() const { return whole(field(data, "profileData"), "credits"); }
    int cash() const { return whole(field(data, "profileData"), "coins"); }
    // Balances never fall below 0 and never run over.
    void addTokens(int64_t amount);
    void addCash(int64_t amount);
    void addPowerUps(int kind, int amount); // kinds 1 to 10
    int powerUps(int kind) const;
    int level() const { return whole(field(data, "profileData"), "level", 1); }
    int cities() const { return whole(field(data, "profileData"), "cities", 1); }

private:
    friend class Accounts;
    std::string saved; // as it stands in the database
};

class Accounts {
public:
    Accounts(const std::filesystem::path& file, Random& random);
    ~Accounts();

    std::shared_ptr<Account> create(const std::string& deviceId, const std::string& signupDate);
    std::shared_ptr<Account> find(const std::string& uid);                             // null when there is none
    std::shared_ptr<Account> findBy(const std::string& key, const std::string& value); // "hash", "device", "name",
                                                                                       // "f", "g", "a" (providers)
    // Makes the account reachable by a key; one key leads to one account. An empty uid frees the key.
    void link(const std::string& key, const std::string& value, const std::string& uid);
    std::string newHash();

    void commit();                                            // writes every account that changed since the last time
    void forEach(const std::function<void(Account&)>& visit); // all accounts, also those that nobody uses now

private:
    struct Database;
    std::shared_ptr<Account> keep(const std::string& text);
    std::unique_ptr<Database> database;
    Random& random;
    std::map<std::string, std::shared_ptr<Account>> known;
    std::map<std::pair<std::string, std::string>, std::string> links; // not yet written
};

} // namespace server
