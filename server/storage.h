// The files that a game fetches at its start, as a new server has them.
#pragma once
#include "base/record.h"

#include <filesystem>

namespace server {

void requirePacks(const std::filesystem::path& packs); // throws when some of what is served isn't there
Record standardCityBuilding();
Record standardRemoteConfig(const std::filesystem::path& packs, const std::string& storage);

} // namespace server
