// The server's accounts, as their operator gets at them.
#pragma once
#include "base/files.h"

#include <chrono>
#include <filesystem>
#include <gtest/gtest.h>
#include <sqlite3.h>
#include <string>
#include <vector>

class AccountsFile {
public:
    explicit AccountsFile(const std::filesystem::path& file) { EXPECT_EQ(sqlite3_open(file.c_str(), &database), SQLITE_OK); }
    ~AccountsFile() { sqlite3_close(database); }
    AccountsFile(const AccountsFile&) = delete;

    std::vector<std::string> ask(const std::string& sql) { // the rows, with a blank after each column
        std::vector<std::string> rows;
        const auto take = [](void* rows, int columns, char** values, char**) {
            auto& row = static_cast<std::vector<std::string>*>(rows)->emplace_back();
            for (int i = 0; i < columns; ++i) row += std::string(values[i] ? values[i] : "") + " ";
            return 0;
        };
        EXPECT_EQ(sqlite3_exec(database, sql.c_str(), take, &rows, nullptr), SQLITE_OK) << sqlite3_errmsg(database);
        return rows;
    }

private:
    sqlite3* database = nullptr;
};

// The server waits a moment until such a file is whole.
inline void writeGifts(const std::filesystem::path& file, const std::string& lines) {
    writeFile(file, lines);
    std::filesystem::last_write_time(file, std::filesystem::file_time_type::clock::now() - std::chrono::hours(1));
}
