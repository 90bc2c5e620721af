// Accounts outlive the server.
#include "server/accounts.h"
#include "engine/files.h"
#include "tests/support/quiet_engine.h"

#include <csignal>
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace server;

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
    if (child == 0) {
        Random random{1};
        Accounts accounts(folder.path / "accounts.db", random);
        const auto account = accounts.create("phone", "2026-03-02");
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
    close(answers[1]);
    for (int more; read(answers[0], &more, sizeof more) > 0;) answered = more;
    close(answers[0]);
    Random random{1};
    Accounts accounts(folder.path / "accounts.db", random);
    ASSERT_TRUE(accounts.findBy("device", "phone"));
    EXPECT_GE(accounts.findBy("device", "phone")->tokens(), answered);
}
