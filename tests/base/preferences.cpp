// What the game keeps on the device survives crashes, noise and a full disk.
#include "base/preferences.h"
#include "base/files.h"
#include "base/log.h"
#include "tests/support/quiet_engine.h"
#include <gtest/gtest.h>

#include <csignal>
#include <fstream>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
struct LogLines { // what was logged while this lives
    // The listener that was there before is kept to be put back. The new one holds this, so the
    // object must stay where it was made; lines is declared first and so exists before anything
    // can be logged into it.
    LogLines() : before(setLogListener([this](std::string_view line) { lines.emplace_back(line); })) {}
    ~LogLines() { setLogListener(before); }
    std::vector<std::string> lines;
    LogListener before;
};

struct PreferencesTest : testing::Test {
    TemporaryFolder folder;
    // Nobody has made the folder "home" yet, so opening the preferences has to create it.
    const std::filesystem::path file = folder.path / "home" / "preferences.db";
};
} // namespace

TEST_F(PreferencesTest, values_come_back_as_they_were_saved) {
    // The values are chosen to be easily confused: an empty text, false, 0 and an empty list must
    // each come back as their own kind. The null inside "record" has to stay, while a null given
    // to set removes the key.
    const Record saved = {{"number", 3},
                          {"fraction", 0.1},
                          {"text", "Zürich \"1\""},
                          {"empty", ""},
                          {"no", false},
                          {"zero", 0},
                          {"list", Record::array()},
                          {"key with 'quotes'", 1},
                          {"record", {{"a", {1, 2}}, {"b", nullptr}}}};
    {
        Preferences preferences(file);
        preferences.save(saved);
        // 3.0 takes the place of 3. Both compare equal and both have the type name "number", so
        // the checks below accept either form.
        preferences.save({{"gone", 1}, {"number", 3.0}});
        preferences.set("gone", nullptr);
        preferences.save("app", {{"HASH", "secret"}, {"IS_GUEST", true}});
        // Saves one field of the group only; HASH from the save before has to remain.
        preferences.save("app", {{"IS_GUEST", false}});
    }
    Preferences preferences(file);
    for (auto& [key, value] : saved.items()) {
        EXPECT_EQ(preferences.get(key), value) << key;
        EXPECT_EQ(preferences.get(key).type_name(), std::string(value.type_name())) << key;
    }
    EXPECT_FALSE(preferences.has("gone"));
    EXPECT_FALSE(preferences.has("HASH")) << "a group's values are its own";
    EXPECT_EQ(preferences.get("app", "HASH"), "secret");
    EXPECT_EQ(preferences.get("app", "IS_GUEST"), false);
    // Looks at everything in the folder, so a file that the storage lays beside the database must
    // be closed to other users too.
    for (auto& entry : std::filesystem::directory_iterator(file.parent_path())) {
        struct stat facts{};
        ASSERT_EQ(stat(entry.path().c_str(), &facts), 0);
        EXPECT_EQ(facts.st_mode & 0777, 0600u) << entry.path();
    }
}

// A child saves in pairs and tells each finished save; then it is killed at some moment.
TEST_F(PreferencesTest, a_crash_loses_nothing_that_was_saved) {
    // Every round goes on with the same file and kills later: after 50, 87, 124, 161 and 198
    // numbers have been read.
    for (int round = 0; round < 5; ++round) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t child = fork();
        if (child == 0) {
            Preferences preferences(file);
            // Goes on from the number in the file, so the values keep growing over the rounds and
            // an old one can be told from a new one.
            for (int i = asWhole(preferences.get("first")) + 1;; ++i) {
                preferences.save({{"first", i}, {"second", i}, {"ballast", std::string(500, 'x')}});
                // Written only after save has returned, so every number the parent reads stands
                // for a finished save.
                if (write(ends[1], &i, sizeof i) != sizeof i) _exit(1);
            }
        }
        // The parent has to give up its own writing end, or the loop that empties the pipe would
        // wait forever after the child is dead.
        close(ends[1]);
        int last = 0;
        for (int i = 0; i < 50 + 37 * round; ++i) ASSERT_EQ(read(ends[0], &last, sizeof last), ssize_t(sizeof last));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        // The child may have told more saves before it died; the last of them is the one that
        // counts.
        while (read(ends[0], &last, sizeof last) == sizeof last) {
        }
        close(ends[0]);

        Preferences preferences(file);
        // The file may be ahead of the last number told, as the child can die between saving and
        // telling.
        EXPECT_GE(asWhole(preferences.get("first")), last);
        EXPECT_EQ(preferences.get("first"), preferences.get("second")) << "half a save";
    }
}

TEST_F(PreferencesTest, noise_is_put_aside_and_what_can_be_read_is_kept) {
    const std::string noise(5000, '\x5A');
    std::filesystem::create_directories(file.parent_path());
    writeFile(file, noise);
    LogLines log;
    {
        Preferences preferences(file);
        EXPECT_EQ(log.lines.size(), 1u);
        preferences.set("tokens", 5);
        // Makes the file long enough that the damage below, from byte 12288 to 17287, falls inside
        // it.
        preferences.set("long", std::string(200'000, 'x'));
    }
    EXPECT_EQ(readFile(file.string() + ".broken"), noise);

    // Damage in the middle of a good file.
    std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(4096 * 3) << noise;
    Preferences preferences(file);
    preferences.set("more", 1);
    // A second object reads from the disk while the first is still open, so the value must have
    // been written and not only remembered.
    EXPECT_EQ(Preferences(file).get("more"), 1);
}

TEST_F(PreferencesTest, what_can_still_be_read_outlasts_the_next_start) {
    {
        Preferences preferences(file);
        for (int i = 100; i < 400; ++i) preferences.set(std::to_string(i), std::string(500, 'x'));
    }
    // Rounds the middle down to a multiple of 4096: a file of 200,704 bytes gives 100,352, which
    // is 24.5 blocks, so the noise starts at 24 * 4096 = 98,304.
    const auto half = static_cast<std::streamoff>(std::filesystem::file_size(file) / 2 / 4096 * 4096);
    std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(half) << std::string(5000, '\x5A');
    const auto kept = Preferences(file).keys().size();
    EXPECT_GT(kept, 0u);
    // The first start has already dealt with the damage. The same count at the second shows that
    // what it rescued was written back.
    EXPECT_EQ(Preferences(file).keys().size(), kept);
}

TEST_F(PreferencesTest, a_full_disk_is_told_once_and_saved_when_there_is_room) {
    Preferences preferences(file);
    preferences.set("before", 1);
    // Going over the size limit raises this signal, which ends the process by default. Ignored, it
    // lets the write fail with an error, much as on a full disk.
    const auto ignored = std::signal(SIGXFSZ, SIG_IGN);
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    // Only the soft limit falls to one byte. The hard one stays, as a process without special
    // rights could not raise it again.
    const rlimit full{1, usual.rlim_max};
    LogLines log;
    setrlimit(RLIMIT_FSIZE, &full);
    for (int i = 0; i < 20; ++i) preferences.set("during", i);
    preferences.set("before", nullptr);
    const bool written = writeFile(folder.path / "file", "text");
    // Lifted before the first expectation, because a failing one prints, perhaps into a file that
    // is under the same limit.
    setrlimit(RLIMIT_FSIZE, &usual);
    std::signal(SIGXFSZ, ignored);

    EXPECT_FALSE(written);
    EXPECT_EQ(log.lines.size(), 1u) << "for the preferences and the file";
    EXPECT_TRUE(listFolder(folder.path) == std::vector<std::string>{"home"}) << "nothing half written is left";
    EXPECT_EQ(preferences.get("during"), 19);
    // Memory has moved on, but the file still holds the state from before the disk was full,
    // including the value removed since.
    EXPECT_EQ(Preferences(file).get("before"), 1);
    // The first save that succeeds also brings what failed earlier: the last "during" and the
    // removal of "before".
    preferences.set("after", 1);
    Preferences again(file);
    EXPECT_EQ(again.get("during"), 19);
    EXPECT_FALSE(again.has("before"));
}

TEST_F(PreferencesTest, the_later_account_holds_when_only_one_of_its_two_files_was_written) {
    const auto copy = std::filesystem::path(file).replace_extension(".account");
    const auto signIn = [&](const char* hash) {
        Preferences preferences(file);
        preferences.save("app", {{"HASH", hash}});
        preferences.keepGroupTwice("app"); // as one of an older version, which kept it once
    };
    // Each of the two files takes its turn as the one that was left behind.
    for (const auto& unwritten : {file, copy}) {
        signIn("first");
        const auto before = readFile(unwritten).value();
        signIn("second");
        // Puts the old content back, as if the game had stopped between the two writes: one file
        // now says "first" and the other "second".
        writeFile(unwritten, before);
        // The second start shows that the first did not let the older hash win afterwards.
        for (int start = 0; start < 2; ++start) EXPECT_EQ(Preferences(file).get("app", "HASH"), "second") << unwritten;
        std::filesystem::remove(unwritten);
        EXPECT_EQ(Preferences(file).get("app", "HASH"), "second") << unwritten;
    }
}

TEST_F(PreferencesTest, a_game_without_a_place_to_write_goes_on) {
    LogLines log;
    // No folder can be made under /proc, so the values live in memory only. The failed opening and
    // the set after it give one log line together.
    Preferences preferences("/proc/nowhere/preferences.db");
    preferences.set("tokens", 5);
    EXPECT_EQ(preferences.get("tokens"), 5);
    EXPECT_EQ(log.lines.size(), 1u);
}
