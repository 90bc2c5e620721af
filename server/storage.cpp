// The files that a game fetches at its start: key file, city-building file, remote values and pictures.
#include "server/storage.h"

#include "base/files.h"
#include "rules/cities.h"
#include "rules/events.h"
#include "server/game_server.h"

#include <map>
#include <sstream>

namespace server {
namespace {
// A phone keeps an offer's picture for as long as its name stays. So the name tells the price that is drawn on it:
// cash_pack_1.png is offered as cash_pack_1-4.99.png.
void namePicturesByPrice(Record& remote, const std::filesystem::path& prices) {
    std::istringstream table(readFile(prices).value_or(""));
    std::map<std::string, std::string> charged;
    for (std::string product, price; std::getline(table, product, '\t') && std::getline(table, price);) {
        // Only digits and dots stay, since the price becomes part of a file name: "$4.99" turns
        // into "4.99".
        std::erase_if(price, [](char c) { return c != '.' && (c < '0' || c > '9'); });
        charged[product] = price;
    }
    for (Record& offer : remote) {
        // An offer to buy is a row of four: product first, picture third, "purchase" last. Other
        // values of the config pass unchanged.
        if (!offer.is_array() || offer.size() != 4 || offer[3] != "purchase") continue;
        const std::filesystem::path picture = asText(offer[2]);
        if (const auto price = charged.find(asText(offer[0])); price != charged.end())
            offer[2] = picture.stem().string() + "-" + price->second + picture.extension().string();
    }
}

// Undoes namePicturesByPrice: cash_pack_1-4.99.png has the stem cash_pack_1-4.99, which is cut at
// its last dash and gets .png back. Without a dash rfind gives npos, and substr keeps the whole
// name.
std::filesystem::path withoutPrice(std::filesystem::path picture) {
    const auto name = picture.stem().string();
    return picture.replace_filename(name.substr(0, name.rfind('-')) + picture.extension().string());
}
} // namespace

void requirePacks(const std::filesystem::path& packs) {
    // With an error code exists() answers false where it would throw, so that trouble ends in the
    // message below, which names the first part not found.
    std::error_code none;
    for (const char* part : {"data/remote_config.json", "data/offer_prices.tsv", "data/wheels.tsv", "storage"})
        if (!std::filesystem::exists(packs / part, none))
            throw std::runtime_error(fmt::format("there is no {}; art/make makes the packs", (packs / part).string()));
}

// An empty row: these buildings give nothing of the kind.
static Record rows(const rules::BuildingTable& table) {
    Record list = Record::array();
    for (const auto& building : table) {
        Record row = Record::array();
        // A value that isn't set leaves no gap: the ones after it move up.
        for (const auto& value : building)
            if (value) row.push_back(*value);
        list.push_back(std::move(row));
    }
    return list;
}

Record standardCityBuilding() {
    const rules::BuildingCosts costs;
    const rules::BuildingRewards rewards;
    Record treasures = Record::array();
    for (const auto& city : rules::cities) treasures.push_back(city.treasure);
    return {
        {"requirements", {{"cash", rows(costs.cash)}, {"collections", rows(costs.collections)}}},
        {"buildingRewards", {{"token", rows(rewards.token)}, {"powerUps", rows(rewards.powerUps)}, {"cash", rows(rewards.cash)}}},
        {"treasureCount", treasures}};
}

Record standardRemoteConfig(const std::filesystem::path& packs, const std::string& storage) {
    constexpr std::string_view ownAddress = "{storage}";
    auto file = readFile(packs / "data" / "remote_config.json").value_or("");
    // The search goes on behind the inserted address, so that the new text isn't itself searched.
    for (size_t at = 0; (at = file.find(ownAddress, at)) != file.npos; at += storage.size())
        file.replace(at, ownAddress.size(), storage);
    Record remote = readRecord(file).value_or(Record::object());
    namePicturesByPrice(remote, packs / "data" / "offer_prices.tsv");
    return remote;
}

// The three records that the server holds are matched by the end of the path, whatever folder is
// asked for, and come before the files on disk. An HttpFile left as it is means 404.
HttpFile GameServer::file(const std::string& path) {
    const auto json = [](const Record& record) { return HttpFile{200, "application/json", record.dump()}; };
    if (path.ends_with("/key_android.txt") || path.ends_with("/key_ios.txt")) return json(keyFile);
    if (path.ends_with("/cityBuilding.json")) return json(cityBuilding);
    if (path.ends_with("/remote_config.json")) return json(remoteConfig);

    std::filesystem::path found = packs / "storage";
    // Starts behind the leading slash: "/a/b.png" gives "a", then "b.png". For "/" nothing is
    // appended, and the folder itself fails the test for a regular file.
    size_t from = 1;
    while (from < path.size()) { // every part of the path has to be a plain name
        const auto to = std::min(path.find('/', from), path.size());
        const auto name = path.substr(from, to - from);
        if (!Files::plainName(name)) return {};
        found /= name;
        from = to + 1;
    }
    std::error_code none;
    // The exact name goes first, because a picture may have a dash of its own that withoutPrice
    // would take for the start of a price.
    if (!std::filesystem::is_regular_file(found, none)) found = withoutPrice(found);
    if (!std::filesystem::is_regular_file(found, none)) return {};
    const auto content = readFile(found);
    if (!content) return {};
    return {200, path.ends_with(".png") ? "image/png" : path.ends_with(".jpg") ? "image/jpeg" : "text/plain", *content};
}

} // namespace server
