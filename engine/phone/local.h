// The phone's services on a machine that is no phone, with what tests ask of them and choose for them:
//
//   auto& analytics = local<LocalAnalytics>(engine().phone->analytics);
//   EXPECT_EQ(analytics.events.back().name, "refund");
#pragma once
#include "engine/phone.h"

#include <array>
#include <deque>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

class PhoneSheet;

template <class T, class Service> T& local(const std::unique_ptr<Service>& service) { return dynamic_cast<T&>(*service); }

enum class Outcome { usual, failure, silence };

// Every event is a line in events.log in the game's home: its time, its name and its parameters.
class LocalAnalytics : public Analytics {
public:
    struct Event {
        std::string name;
        Record parameters;
    };
    std::deque<Event> events; // the last ten thousand
    void logEvent(const std::string& name, const Record& parameters) override;

private:
    std::shared_ptr<FILE> file;
    bool opened = false;
};

// One JSON file on the storage server. A value that isn't text is handed out as its JSON.
class LocalRemoteConfig : public RemoteConfig {
public:
    std::map<std::string, std::string> values;
    Outcome outcome = Outcome::usual;
    Later<> fetchData() override;
    std::optional<std::string> getFetchedData(const std::string& key) const override;
};

// The token is the setting "pushToken"; empty, and the phone refuses to register. Reminders go to reminders.log.
class LocalNotifications : public Notifications {
public:
    struct Reminder {
        std::string title, body;
        double due = 0; // seconds since 1970
    };
    std::optional<Reminder> reminder;
    void schedule(const std::string& title, const std::string& body, int hour, int minute) override;
    void listen() override;
};

// The setting "inviter" holds the id of the player whose link opened the game.
class LocalLinks : public Links {
public:
    Outcome outcome = Outcome::usual;
    Later<LinkAnswer> getLink(const std::string& uid) override;
    Later<std::string> fetchDynamicLink() override;
};

// Shows what is bought and its price, and lets the player choose how it ends. What was bought and not used up stays owned
// from start to start, and can't be bought again until then.
class LocalStore : public Store {
public:
    enum Answer { ask, buy, cancel, fail, silence };
    Answer answer = ask;                       // without asking the player, when tests choose
    std::map<std::string, std::string> prices; // by product; whoever starts the game fills them in
    std::set<std::string> lasting;             // what finishing doesn't use up on an iPhone; it ends with its month

    void init(Listener listener) override;
    bool isActive() const override { return active; }
    bool canMakePurchases() const override { return active; }
    Later<Record> loadProducts(const std::vector<std::string>& ids) override;
    void purchase(const std::string& id) override { open(id, false); }
    void subscribe(const std::string& id) override { open(id, true); }
    void finishTransaction(const StoreTransaction& transaction) override;
    void consumePurchase(const std::string& id) override;
    void restore() override;

private:
    void open(const std::string& id, bool subscription);
    void settle(const std::string& id, bool subscription, Answer chosen);
    void refuse(const std::string& id, std::string_view why); // the player has read it when the game hears of it
    void report(std::optional<StoreTransaction> transaction); // in the next frame
    std::string price(const std::string& id) const;
    Listener listener;
    bool active = false;
    std::shared_ptr<PhoneSheet> sheet;
};

// An advertisement of its own that counts down and closes. As a network's, it comes seldom unless the player asks for it: not in
// the first ten minutes of play, and then not within five minutes after the last one or a purchase.
class LocalAds : public Ads {
public:
    enum Answer { run, watched, closedEarly, failed, silence };
    Answer answer = run; // without showing anything, when tests choose
    bool fills = true;   // false: none can be loaded
    bool sparing = true; // false: there is always one, for tests
    static void rest();  // none for the next minutes

    void init(std::function<void(Event)> listener) override;
    void load(Kind kind) override;
    bool isLoaded(Kind kind) const override;
    void show(Kind kind) override;

private:
    void report(Event event); // in the next frame
    Task play(Kind kind);
    void end();
    std::function<void(Event)> listener;
    std::set<Kind> loaded;
    std::shared_ptr<PhoneSheet> sheet;
};

// Offers two accounts. The local server knows each by the token "test:NAME". The setting "accounts" names them.
class LocalSignIn : public SignIn {
public:
    enum Answer { ask, first, second, cancel, silence };
    Answer answer = ask; // without asking the player, when tests choose
    static std::array<std::string, 2> accounts();
    static std::string tokenOf(std::string account);

    Later<Record> facebook() override;
    Later<> initFacebook() override;
    std::optional<std::string> currentFacebookToken() const override { return facebookToken; }
    Later<Record> google() override;
    Later<Record> apple() override;
    Later<Record> initGameServices() override;
    Later<Record> gameServicesLogin(bool userInitiated) override;
    bool gameServicesSignedIn() const override { return gamePlayer.has_value(); }
    void gameServicesSignOut() override { gamePlayer.reset(); }
    Later<Record> serverAuthCode(const std::string& serverId) override;

private:
    Later<std::optional<std::string>> choose(const std::string& provider); // the token, or nothing
    Later<Record> signIn(const std::string& provider, const std::string& field);
    std::optional<std::string> facebookToken, gamePlayer;
    std::shared_ptr<PhoneSheet> sheet;
};

// Knows one page: that of a sign-in, with the same accounts.
class LocalWeb : public Web {
public:
    bool fails = false; // the page can't be loaded
    std::vector<std::string> opened;
    std::unique_ptr<WebView> open(const std::string& address, Box place, Listener listener) override;
};

// What is shared after each round is logged, and nobody has to close a sheet for it; so are opened pages. Mails become files in
// the folder mails of the game's home, and the player is told so.
class LocalSharing : public Sharing {
public:
    bool silent = false; // for tests: nobody hears that something was shared
    struct Mail {
        std::string recipient, subject, body;
    };
    std::vector<std::string> shared; // text and link of each
    std::vector<Mail> mails;
    std::vector<std::string> opened; // addresses

    Later<> share(const std::string& text, const std::string& link) override;
    void mail(const std::string& recipient, const std::string& subject, const std::string& body) override;
    void openStorePage() override;
    void openAddress(const std::string& url) override;

private:
    std::shared_ptr<PhoneSheet> sheet;
};
