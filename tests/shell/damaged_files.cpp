// Files that were damaged cost much, but never an account.
#include "engine/files.h"
#include "tests/loading/guest.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

namespace {
struct Unlucky : Guest {
    using Guest::Guest;
    std::string comeBack() {
        start();
        toLobby();
        return account().uid();
    }
    void damageMemory(std::string_view content) {
        quit();
        writeFile(home() / "preferences.db", content);
    }
    void loseAccount() { // another phone signs in to it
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
    for (const std::string_view content : {std::string_view(noise), std::string_view()}) {
        player.damageMemory(content);
        EXPECT_EQ(player.comeBack(), guest) << content.size();
    }
    player.restart();
    player.until("Continue as guest");
    player.signUp(anna, "Anna_1");
    EXPECT_EQ(player.account().uid(), guest);
    player.damageMemory(noise);
    EXPECT_EQ(player.comeBack(), guest);
    EXPECT_EQ(::player().getUserName(), "Anna_1");

    player.loseAccount();
    player.signUp(ben, "Ben_1"); // the same phone's next account
    const auto second = player.account().uid();
    EXPECT_NE(second, guest);
    player.damageMemory("");
    EXPECT_EQ(player.comeBack(), second);
    EXPECT_EQ(::player().getUserName(), "Ben_1");
    struct stat facts{};
    ASSERT_EQ(stat((player.home() / "preferences.account").c_str(), &facts), 0);
    EXPECT_EQ(facts.st_mode & 0777, 0600u);
}
