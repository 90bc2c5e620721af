// The key file steers every game without a new build: maintenance, updates, the event, and what tasks and offers go by. Games
// read it at their start, and those that stay open once a day.
#pragma once
#include "base/record.h"

#include <filesystem>

namespace server {

class GameServer;

Record standardKeyFile();

// The standard one with the operator's words in place of its own. Throws std::invalid_argument with what is wrong in them.
Record keyFileWith(std::string_view words, const std::filesystem::path& packs);

// What the operator has written into a file, which may change while the server runs.
class OperatorsKeyFile {
public:
    explicit OperatorsKeyFile(std::filesystem::path file) : file(std::move(file)) {}
    void look(GameServer& server); // takes what has changed, and tells the log; a mistake leaves all as it was

private:
    std::filesystem::path file;
    std::string seen; // its words; none: there is no file, and the standard one holds
};

} // namespace server
