// Accounts outlive the server.
#include "server/accounts.h"
#include "base/files.h"
#include "tests/server/gambler.h"
#include "tests/support/accounts_file.h"

#include <csignal>
#include <gmock/gmock.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace server;

// Checks what the accounts' database keeps, gives up or takes back, mostly by writing through one
// store and reading through another that is opened later on the same file. The first tests drive
// Accounts directly in a temporary folder; those about absent players go through a LoneServer,
// whose utc they move by hand before pass() lets it work. AccountsFile reaches the same database
// with plain SQL, to age, damage or inspect rows behind the store's back. Many expected balances
// rest on the 50 tokens with which a new account begins.
TEST(Accounts, are_found_by_every_key_after_a_restart) {
    TemporaryFolder folder;
    Random random{1};
    std::string uid;
    {
        Accounts accounts(folder.path / "accounts.db", random);
        const auto account = accounts.create("phone", "2026-03-02");
        uid = account->uid();
        account->addTokens(5);
        account->addCash(-1'000'000);
        accounts.link("hash", "secret", uid);
        accounts.link("name", "anna", uid);
        accounts.link("name", "anna", ""); // given back
        accounts.commit();
    }
    // The first store has ended with its scope, so whatever is found from here on was read from
    // the file and not from memory.
    Accounts accounts(folder.path / "accounts.db", random);
    ASSERT_TRUE(accounts.findBy("hash", "secret"));
    EXPECT_EQ(accounts.findBy("hash", "secret")->tokens(), 55);
    EXPECT_EQ(accounts.findBy("device", "phone")->cash(), 0); // never below
    EXPECT_FALSE(accounts.findBy("name", "anna"));
    EXPECT_FALSE(accounts.findBy("hash", ""));
    EXPECT_FALSE(accounts.find("u'; DROP TABLE accounts; --"));
}

TEST(Accounts, in_a_file_that_is_no_database_stop_the_start_and_stay_as_they_are) {
    TemporaryFolder folder;
    Random random{1};
    const auto file = folder.path / "accounts.db";
    // An empty file would pass for a new SQLite database; 200 bytes that don't begin with SQLite's
    // header can't.
    const std::string content(200, 'x');
    writeFile(file, content);
    EXPECT_THAT([&] { Accounts(file, random); }, testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(file.string())));
    EXPECT_EQ(readFile(file), content);
}

TEST(Accounts, lose_nothing_that_was_answered_when_the_server_is_killed) {
    TemporaryFolder folder;
    int answers[2];
    ASSERT_EQ(pipe(answers), 0);
    const pid_t child = fork();
    // The child never leaves this block: it ends by SIGKILL, or by _exit, which runs no
    // destructors. So no orderly closing of the store can save what commit() has not.
    if (child == 0) {
        Random random{1};
        Accounts accounts(folder.path / "accounts.db", random);
        const auto account = accounts.create("phone", "2026-03-02");
        // A new account holds 50 tokens, so the first addition makes 51 and the number sent is the
        // balance just committed. The commit has to come before the write, because a number in the
        // pipe counts as an answer.
        for (int tokens = 51;; ++tokens) {
            account->addTokens(1);
            accounts.commit();
            if (write(answers[1], &tokens, sizeof tokens) < 0) _exit(1);
        }
    }
    int answered = 0;
    while (answered < 300 && read(answers[0], &answered, sizeof answered) > 0) {
    }
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    // The parent's own writing end must be closed before the pipe is drained: while it is open,
    // read() would wait for more instead of reporting the end.
    close(answers[1]);
    // The child may have sent more answers between the last read and its death; the last of them
    // is the one that counts.
    for (int more; read(answers[0], &more, sizeof more) > 0;) answered = more;
    close(answers[0]);
    Random random{1};
    Accounts accounts(folder.path / "accounts.db", random);
    ASSERT_TRUE(accounts.findBy("device", "phone"));
    // More is allowed, since the kill may fall between a commit and its answer: with 412 answered,
    // the file may hold 413.
    EXPECT_GE(accounts.findBy("device", "phone")->tokens(), answered);
}

// Keyed by inode because fdatasync knows a file just by its descriptor and the test by its path;
// both lead to the same inode.
static std::map<ino_t, off_t> onDisk; // of each file, so much survives a power cut
extern "C" int fdatasync(int file) {  // SQLite's way to the disk
    struct stat written{};
    fstat(file, &written);
    onDisk[written.st_ino] = written.st_size;
    return 0;
}

TEST(Accounts, keep_what_was_paid_for_through_a_power_cut) {
    TemporaryFolder folder;
    Random random{1};
    Accounts accounts(folder.path / "accounts.db", random);
    const auto lost = [&] {
        struct stat log{};
        stat((folder.path / "accounts.db-wal").c_str(), &log);
        // The bytes of the write-ahead log that no sync has covered. A log that was never synced
        // has no entry yet, which the map reads as 0, so its whole size counts as lost.
        return log.st_size - onDisk[log.st_ino];
    };
    const auto account = accounts.create("phone", "2026-03-02");
    accounts.commit();
    EXPECT_GT(lost(), 0) << "each request would wait for the disk";
    // Unlike the plain commit above, this change with a receipt in it must be on the disk when
    // change() returns.
    accounts.change([&] {
        accounts.find(account->uid())->addTokens(750);
        accounts.keepReceipt("o1", {account->uid()});
    });
    EXPECT_EQ(lost(), 0);
}

TEST(Accounts, are_whole_in_a_copy_of_their_file_a_minute_after_each_change) {
    TemporaryFolder folder;
    const auto file = folder.path / "accounts.db", copy = folder.path / "copy.db";
    Random random{1};
    Accounts accounts(file, random);
    const auto account = accounts.create("phone", "2026-03-02");
    // The second round shows that a later change gets into the file as well: 55 tokens first, then
    // 60.
    for (int more = 0; more < 2; ++more) {
        account->addTokens(5);
        accounts.commit();
        accounts.rest(1), accounts.rest(61);
        // The log beside the database is not copied, so the copy is complete only if the log's
        // content has been moved into the main file by now.
        std::filesystem::copy_file(file, copy, std::filesystem::copy_options::overwrite_existing);
        EXPECT_EQ(Accounts(copy, random).findBy("device", "phone")->tokens(), account->tokens());
    }
}

TEST(Accounts, leave_the_memory_with_their_players) {
    LoneServer server;
    // Watches the account without keeping it alive; a shared_ptr here would make the test fail by
    // itself.
    std::weak_ptr<Account> hers;
    {
        const BareClient anna(server, "phone");
        hers = server->accounts.find(anna.uid);
        server->disconnectEverybody();
    }
    // Nobody touches her account here: changes that do nothing must be enough for the store to let
    // go of it, within three turns.
    for (int turn = 0; turn < 3; ++turn) server->accounts.change([] {});
    EXPECT_TRUE(hers.expired());
}

TEST(Accounts, that_are_deleted_by_hand_leave_nothing_behind) {
    TemporaryFolder folder;
    const auto file = folder.path / "accounts.db";
    Random random{1};
    std::string anna, ben;
    {
        Accounts accounts(file, random);
        for (auto* uid : {&anna, &ben}) {
            *uid = accounts.create(uid == &anna ? "phone" : "tablet", "2026-03-02")->uid();
            accounts.post("day 1", {*uid, 5});
            accounts.keepReceipt("order of " + *uid, {*uid});
        }
        accounts.commit();
    }
    AccountsFile database(file);
    // Names the accounts table alone; the rows in keys and scores have to go along with it.
    database.ask(fmt::format("DELETE FROM accounts WHERE uid = '{}'", anna));
    for (const char* table : {"accounts", "keys", "scores"})
        EXPECT_THAT(database.ask(fmt::format("SELECT uid FROM {}", table)), testing::ElementsAre(ben + " ")) << table;
    // Both receipts stay, so the orders remain known, but anna's has lost its uid: each column is
    // followed by a space, and an empty one leaves just that space.
    EXPECT_THAT(database.ask("SELECT uid, beside FROM receipts"), testing::UnorderedElementsAre(" {} ", ben + " {} "));
}

TEST(Accounts, of_new_guests_get_names_that_nobody_bears) {
    TemporaryFolder first, second;
    // Equal seeds draw equal names, so the second store would arrive at the first one's name if it
    // were free there.
    Random random{1}, same{1};
    const auto name = Accounts(first.path / "accounts.db", random).create("phone", "2026-03-02")->uid();
    Accounts accounts(second.path / "accounts.db", same);
    auto key = name;
    // Names are taken in lower case, whatever the case of the uid. The letter is unsigned because
    // tolower is undefined for negative values.
    std::ranges::transform(key, key.begin(), [](unsigned char letter) { return std::tolower(letter); });
    accounts.link("name", key, "somebody");
    EXPECT_NE(accounts.create("phone", "2026-03-02")->uid(), name);
}

TEST(Boards, keep_nothing_of_a_change_that_failed) {
    TemporaryFolder folder;
    Random random{1};
    Accounts accounts(folder.path / "accounts.db", random);
    const auto fail = [&] {
        accounts.post("week 1", {"anna", 5});
        // Reads the board inside the change, when it already shows the new score; if that list is
        // remembered, it has to be forgotten with the rest.
        accounts.scores("week 1");
        throw std::runtime_error("half way");
    };
    EXPECT_THROW(accounts.change(fail), std::runtime_error);
    EXPECT_TRUE(accounts.scores("week 1").empty());
}

TEST(Boards, of_an_older_server_go_on) {
    TemporaryFolder folder;
    const auto file = folder.path / "accounts.db";
    Random random{1};
    Accounts(file, random).post("week 1", {"anna", 5});
    // Brings the table into a form without times. The index goes first, as SQLite refuses to drop
    // a column that an index uses.
    AccountsFile(file).ask("DROP INDEX bestFirst; ALTER TABLE scores DROP COLUMN at;");

    Accounts accounts(file, random);
    // Has as many points as anna, whose row lost its time: the tie must leave her in front.
    accounts.post("week 1", {"ben", 5, 1000});
    ASSERT_EQ(accounts.scores("week 1").size(), 2u);
    EXPECT_EQ(accounts.scores("week 1")[0].uid, "anna");
}

TEST(Accounts, that_were_written_by_a_clock_ahead_of_time_keep_no_player_waiting) {
    constexpr int aYear = 365 * 86'400;
    LoneServer server;
    server.utc += aYear;
    // Seen from the corrected clock, this timer ends in a year and 18 hours.
    BareClient(server, "phone").account().extra()["daily_spin_timer"] = server.utc + 18 * 3600;
    server->accounts.commit();
    server.utc -= aYear;
    BareClient anna(server, "phone");
    EXPECT_EQ(anna.entry["extraDetails"]["daily_spin_timer"], 0); // the game asks for nothing before
    EXPECT_TRUE(flag(anna.ask("updateCCB", {{"VIPPowerUps", 0}}), "update"));
    EXPECT_EQ(anna.ask("getOtherInfo")["firstDayLeft"], 0);
}

TEST(Accounts, of_guests_who_never_played_go_after_some_weeks) {
    constexpr int aDay = 86'400;
    LoneServer server;
    const auto live = [&](int days) { // so many days pass, and after the last one the server has looked at everybody
        server.utc += days * aDay;
        server.pass(10);
    };
    const std::map<std::string, std::function<void(Gambler&)>> deeds{
        {"plays", [&](Gambler& guest) { guest.buy(1), guest.start(), guest.finish(); }},
        {"buys", [](Gambler& guest) { guest.redeem("boost_daub_alert1", "o1"); }},
        {"buys a look",
         [](Gambler& guest) { guest.ask("unlockRewardGenrator", {{"purchaseName", "dauber"}, {"purchaseId", 2}}); }},
        {"signs in", [](Gambler& guest) { guest.signIn("f", "anna"); }},
        {"takes the day's reward", [](Gambler& guest) { guest.ask("updateCCB", {{"VIPPowerUps", 0}}); }},
        {"invites", [&](Gambler& guest) { Gambler(server, "invited").ask("giveDynamicReward", {{"hostId", guest.uid}}); }},
        {"has a gift", [](Gambler& guest) { guest.account().extended()["manual_reward"]["t"] = 5; }},
    };
    std::map<std::string, std::string> uids;
    for (const auto& [device, deed] : deeds) {
        Gambler guest(server, device);
        uids[device] = guest.uid;
        deed(guest);
    }
    Gambler stays(server, "stays connected");
    uids["looks in"] = BareClient(server, "looks in").uid;
    const BareClient looked(server, "looked");
    const auto hash = text(looked.entry, "hash");
    uids["looked"] = looked.uid;
    server->disconnectEverybody();

    // Twenty days are too few for anybody to go. After the next twenty, "looked" has been away for
    // 40 days but "looks in" for just 20, so only the former is gone.
    live(20);
    for (const auto& [device, uid] : uids) EXPECT_TRUE(server->accounts.read(uid)) << device;
    BareClient(server, "looks in");
    live(20);
    for (const auto& [device, uid] : uids) EXPECT_EQ(server->accounts.read(uid) == nullptr, device == "looked") << device;

    // The hash of the deleted account opens nothing any more and leads to a new account with the
    // usual 50 tokens, whose own hash then works.
    const BareClient again(server, "looked", hash);
    EXPECT_EQ(again.entry["profileData"]["credits"], 50);
    EXPECT_EQ(BareClient(server, "looked", text(again.entry, "hash")).uid, again.uid);
}

TEST(Accounts, that_hold_anything_at_all_never_go_by_themselves) {
    LoneServer server;
    // In milliseconds, and 60 days ahead, so that it still lies in the future after the 40 days
    // that pass below.
    const double later = (server.utc + 60 * 86'400) * 1000;
    // One guest for each good, so that every entry must hold its account alone. The last one
    // stands for a field that the server doesn't know: that keeps an account too.
    const std::vector<std::pair<const char*, Record>> goods{
        {"/specials/card", 2},
        {"/winningReward", {{"token", 5}}},
        {"/refunds", {4}},
        {"/profileData/cflag", 7},
        {"/profileData/gifts/0", -1},
        {"/extraDetails/double_xp", later},
        {"/extdProfileDetails/event_req/3", 1},
        {"/extdProfileDetails/quest_info/reward/0", 20},
        {"/extdProfileDetails/event_reward/a", {"e1_a1"}},
        {"/server/vipUntil", later},
        {"/server/goldenSpins", 1},
        {"/server/freeAlerts", 1},
        {"/server/leagueReward", {{"tokens", 5}}},
        {"/server/questRewards", {{{"token", 20}}}},
        {"/server/pictures", {1}},
        {"/server/aGoodOfTheNextVersion", 1},
    };
    std::vector<std::string> uids;
    for (const auto& [place, good] : goods) {
        const BareClient guest(server, place);
        uids.push_back(guest.uid);
        server->player(guest.uid)->data[Record::json_pointer(place)] = good;
    }
    // Owns nothing and must go, which proves that the others were looked at and spared.
    const auto empty = BareClient(server, "empty").uid;
    server->accounts.commit();
    server->disconnectEverybody();
    server.utc += 40 * 86'400;
    server.start();
    server.pass(10);
    EXPECT_FALSE(server->accounts.read(empty));
    for (size_t i = 0; i < goods.size(); ++i) EXPECT_TRUE(server->accounts.read(uids[i])) << goods[i].first;
}

TEST(Accounts, that_are_damaged_take_no_other_along_and_hold_up_nobody) {
    LoneServer server;
    const auto empty = BareClient(server, "empty").uid, back = BareClient(server, "back").uid;
    server->disconnectEverybody();
    server.start();
    server->accounts.commit();
    AccountsFile file(server.folder.path / "server/accounts.db");
    // The row has a uid of its own but the data of "back", so whatever is decided about the copy
    // must not fall on the real account.
    file.ask("INSERT INTO accounts SELECT 'A copy', data FROM accounts WHERE uid = '" + back + "'");
    for (const char* junk : {"[1]", "7", "{\"dailyTournament\":[]}", "{", ""})
        file.ask(fmt::format("INSERT INTO accounts VALUES ('A {0}', '{0}')", junk));
    server.utc += 20 * 86'400;
    // This visit makes "back" 20 days absent at the end, while "empty" comes to 40.
    ASSERT_EQ(BareClient(server, "back").uid, back);
    server->disconnectEverybody();
    server.start();
    server.utc += 20 * 86'400;
    server.pass(10);
    EXPECT_FALSE(server->accounts.read(empty));
    server.start();
    EXPECT_TRUE(server->accounts.read(back));
    // The copy and the five pieces of junk are all still there.
    EXPECT_EQ(file.ask("SELECT count(*) FROM accounts WHERE uid LIKE 'A %'"), std::vector<std::string>{"6 "});
}

TEST(Accounts, whose_part_of_a_change_ends_it_keep_nothing_of_what_follows) {
    TemporaryFolder folder;
    Random random{1};
    Accounts accounts(folder.path / "accounts.db", random);
    const auto uid = accounts.create("phone", "2026-03-02")->uid();
    accounts.commit();
    AccountsFile file(folder.path / "accounts.db"); // as the system does it when the disk is full
    // ROLLBACK ends the whole transaction, the outer change included, and not just the statement
    // that failed.
    file.ask("CREATE TRIGGER no_room BEFORE INSERT ON scores BEGIN SELECT RAISE(ROLLBACK, 'disk full'); END");
    bool done = false;
    EXPECT_THROW(accounts.change([&] {
        accounts.find(uid)->addTokens(5);
        accounts.onceSaved([&] { done = true; });
        // The failure is caught here, so the outer function goes on although its transaction is
        // gone. The link and the receipt that follow would be saved by themselves if the store
        // didn't notice; instead the outer change has to end in NotSaved.
        EXPECT_THROW(accounts.change([&] { accounts.post("week 1", {uid, 3}); }), std::runtime_error);
        accounts.link("name", "anna", uid);
        accounts.change([&] { accounts.keepReceipt("order", {uid}); });
    }),
                 NotSaved);
    EXPECT_FALSE(done);
    EXPECT_EQ(accounts.bearerOf("anna"), "");
    EXPECT_FALSE(accounts.receipt("order"));
    // The 5 tokens were added before the failure and are taken back in memory as well; the next
    // change then works as usual and gives 55.
    EXPECT_EQ(accounts.find(uid)->tokens(), 50);
    accounts.change([&] { accounts.find(uid)->addTokens(5); });
    EXPECT_EQ(accounts.find(uid)->tokens(), 55);
}
