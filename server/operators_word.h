// What the operator has written into a file beside the accounts, for the running server to take.
#pragma once
#include "base/files.h"
#include "base/log.h"

namespace server {

// Empty when there is no file; nothing when the server may not read it, which the log hears once.
inline std::optional<std::string> operatorsWord(const std::filesystem::path& file) {
    std::error_code none;
    if (auto word = readFile(file)) return word;
    if (!std::filesystem::exists(file, none)) return "";
    reportMissing("permission to read", file.string());
    return {};
}

} // namespace server
