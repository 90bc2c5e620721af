// Files that were damaged cost much, but never an account.
#include "base/files.h"
#include "base/log.h"
#include "game/connection/connection.h"
#include "tests/loading/guest.h"
#include "tests/support/accounts_file.h"

#include <gmock/gmock.h>
#include <sys/stat.h>

namespace {
// A player whose phone and account can be spoiled on purpose. damageMemory() leaves the game
// closed, so comeBack() has to follow; loseAccount() leaves it running at the choice of how to
// sign in.
struct Unlucky : Guest {
    using Guest::Guest;
    std::string comeBack() {
        start();
        toLobby();
        return account().uid();
    }
    void damageMemory(std::string_view content) {
        // Closed first, since a running game could write its own preferences over the damage.
        quit();
        writeFile(home() / "preferences.db", content);
    }
    void loseAccount() { // another phone signs in to it
        // This needs the old hash and so comes before the line that overwrites it. The connections
        // are cut last, when the game's hash no longer fits.
        server().accounts.link("hash", text(account().data, "hash"), "");
        account().data["hash"] = "held by another phone";
        server().disconnectEverybody();
        until("Continue as guest");
    }
};
} // namespace

TEST(DamagedFiles, on_the_phone_lead_back_to_the_account) {
    const std::string noise(5000, '\x5A');
    Unlucky player;
    const auto guest = player.account().uid();
    // Once with 5000 bytes that are no database, once with a file of no length.
    for (const std::string_view content : {std::string_view(noise), std::string_view()}) {
        player.damageMemory(content);
        EXPECT_EQ(player.comeBack(), guest) << content.size();
    }
    player.restart();
    player.until("Continue as guest");
    player.signUp(anna, "Anna_1");
    // Signing up names the guest's account and keeps its uid.
    EXPECT_EQ(player.account().uid(), guest);
    player.damageMemory(noise);
    EXPECT_EQ(player.comeBack(), guest);
    EXPECT_EQ(::player().getUserName(), "Anna_1");

    player.loseAccount();
    player.signUp(ben, "Ben_1"); // the same phone's next account
    const auto second = player.account().uid();
    EXPECT_NE(second, guest);
    // Going back to the first account would be wrong now: whatever leads the phone back must have
    // followed it to the second.
    player.damageMemory("");
    EXPECT_EQ(player.comeBack(), second);
    EXPECT_EQ(::player().getUserName(), "Ben_1");
    struct stat facts{};
    ASSERT_EQ(stat((player.home() / "preferences.account").c_str(), &facts), 0);
    // The owner may read and write this file, and nobody else may do either.
    EXPECT_EQ(facts.st_mode & 0777, 0600u);
}

TEST(DamagedFiles, at_the_server_keep_a_player_waiting_until_they_are_mended) {
    Unlucky player;
    player.signUp(anna, "Anna_1");
    const auto uid = player.account().uid();
    player.quit();
    player.unplug();
    // Both tables in one list, with equally many columns as UNION ALL demands, so that one
    // comparison shows whether the server changed anything.
    const auto everything = [&] {
        return AccountsFile(player.accountsFile()).ask("SELECT * FROM accounts UNION ALL SELECT kind || value, uid FROM keys");
    };
    // The whole records are put aside in the same file, to mend the accounts further down.
    AccountsFile(player.accountsFile()).ask("CREATE TABLE saved AS SELECT * FROM accounts");
    AccountsFile(player.accountsFile()).ask("UPDATE accounts SET data = substr(data, 1, 500)");
    const auto damaged = everything();

    std::vector<std::string> lines;
    const auto before = setLogListener([&](std::string_view line) {
        if (line.starts_with("Server")) lines.emplace_back(line);
    });
    player.plug();
    player.start();
    player.until("Please try again later");
    player.picture("build/damaged-account.png");
    player.tap("Continue");
    const int entries = player.asked("entry");
    player.wait(60s);
    // Fewer than 12 entries in 60 seconds means more than five seconds from one to the next on
    // average.
    EXPECT_LT(player.asked("entry") - entries, 12) << "the server has others to serve";
    EXPECT_FALSE(player.sees("Please try again later")) << "once is enough";
    setLogListener(before);
    // One line about the account, however often the game has asked.
    EXPECT_THAT(lines, testing::ElementsAre(testing::HasSubstr(uid)));
    EXPECT_EQ(everything(), damaged);

    AccountsFile(player.accountsFile()).ask("UPDATE accounts SET data = (SELECT data FROM saved WHERE saved.uid = accounts.uid)");
    // Nobody taps anything: the game goes on trying and gets in once the data is whole, with no
    // restart of the server.
    player.until([] { return connection().isConnected(); }, 12s);
    player.toLobby();
    EXPECT_EQ(player.account().uid(), uid);
    EXPECT_EQ(::player().getUserName(), "Anna_1");
}

TEST(DamagedFiles, at_the_server_are_told_to_who_signs_in_on_another_phone) {
    Unlucky player;
    player.signUp(anna, "Anna_1");
    player.quit();
    player.unplug();
    // This cuts the accounts on file so far, Anna's among them. The tablet is taken later, so its
    // own guest can still reach the lobby.
    AccountsFile(player.accountsFile()).ask("UPDATE accounts SET data = substr(data, 1, 500)");
    player.plug();
    player.takeDevice("tablet");
    player.toLobby();
    player.restart();
    player.until("Continue as guest");
    // Twice, since the first refusal must leave the game able to try again and to be told again.
    for (int attempt = 0; attempt < 2; ++attempt) {
        player.signIn(anna);
        player.until("Please try again later", 5s);
        player.tap("Continue");
        player.wait(1s);
    }
}

TEST(DamagedFiles, at_the_server_can_be_replaced_by_a_copy_of_one_file) {
    Unlucky player;
    player.toLobby();
    player.account().addTokens(1000);
    player.server().accounts.commit();
    // Gives the server time to bring its log into accounts.db, as the copy takes that file alone
    // and has to hold 50 and 1000 tokens.
    player.wait(70s);
    const auto file = player.home().parent_path() / "server/accounts.db", copy = player.home().parent_path() / "copy.db";
    std::filesystem::copy_file(file, copy);
    EXPECT_THAT(AccountsFile(copy).ask("SELECT json_extract(data, '$.profileData.credits') FROM accounts"),
                testing::ElementsAre("1050 "));

    player.account().addTokens(500);
    player.server().accounts.commit();
    // Read while the server runs, because SQLite removes the log when the last connection closes
    // in good order.
    const auto log = readFile(file.string() + "-wal").value();
    player.quit();
    player.unplug();
    writeFile(file.string() + "-wal", log); // as a crash leaves it
    // A log of the newer state must not lie beside the older copy, or SQLite might apply it to a
    // file it doesn't belong to.
    for (const char* side : {"-wal", "-shm"}) std::filesystem::remove(file.string() + side);
    std::filesystem::copy_file(copy, file, std::filesystem::copy_options::overwrite_existing);
    player.plug();
    player.start();
    player.toLobby();
    // The balance is that of the copy; the 500 added afterwards went with the replaced file.
    EXPECT_EQ(player.account().profile()["credits"], 1050);
}
