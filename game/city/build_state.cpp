/*
 * Keeps one building value per city in the player's list, remembers ordered buildings in the
 * preferences until they stand, and holds prices against what the player has. A BuildState is a
 * copy of its city's value and changes nothing until storeFor writes it back. orderBuilding adds
 * pairs of city and building, and countOrderedBuildings takes out those that BuildState::of finds
 * standing.
 */
#include "game/city/build_state.h"

#include "base/preferences.h"
#include "engine/engine.h"
#include "game/state/player.h"

BuildState BuildState::of(int city) {
    const Record& list = player().getCityBuildingData();
    // Cities count from 1, the list from 0. A city without an entry reads as 0.
    return BuildState(list.is_array() && city >= 1 && city <= static_cast<int>(list.size()) ? asWhole(list[city - 1]) : 0);
}

void BuildState::storeFor(int city) const {
    // Cities before this one that have no entry get 0: storing city 3 in a list of one makes three
    // entries and sets the last.
    Record list = player().getCityBuildingData();
    while (static_cast<int>(list.size()) < city) list.push_back(0);
    list[city - 1] = value;
    player().setCityBuildingData(list);
}

bool BuildState::built(int building) const { return CityProgress::stands(value, building); }

int BuildState::stars() const {
    int count = 0;
    for (int building = 1; building <= rules::buildingCount; ++building) count += built(building);
    return count;
}

bool BuildState::awaitsClaim() const { return stars() == rules::buildingCount && !claimed(); }

void orderBuilding(int city, int building) {
    Record orders = listFrom(engine().preferences->get("orderedBuildings"));
    const Record order{city, building};
    if (std::find(orders.begin(), orders.end(), order) != orders.end()) return; // refused before
    orders.push_back(order);
    engine().preferences->set("orderedBuildings", orders);
}

void countOrderedBuildings() {
    Record open;
    for (const auto& order : listFrom(engine().preferences->get("orderedBuildings"))) {
        if (BuildState::of(order[0]).built(order[1])) player().countToday(DailyQuest::building);
        else open.push_back(order);
    }
    // Storing just the open ones keeps a counted building from being counted again at the next
    // call.
    engine().preferences->set("orderedBuildings", open);
}

BuildingCost::BuildingCost(int city, int building)
    : cash(player().getBuildingReqsCash(city, building).value_or(2)),
      items(player().getBuildingReqsCollection(city, building).value_or(5)) {
    const auto cashHeld = player().getCash();
    const int itemsHeld = player().getCollections(city);
    // Cash that isn't known counts neither as lacking nor as enough: no offer for it, but not
    // affordable either.
    lacksCash = cashHeld && *cashHeld < cash;
    lacksItems = itemsHeld < items;
    affordable = cashHeld && itemsHeld > 0 && !lacksCash && !lacksItems;
}

std::string_view BuildingCost::offer() const {
    if (lacksCash) return lacksItems ? "city_building_noboth" : "city_building_nocash";
    return lacksItems ? "city_building_nocol" : "";
}

Record cityEventParams(int city) {
    Record parameters = player().commonEventParams();
    parameters.update({{"tokens", player().getShown(Balance::tokens)},
                       {"cash", player().getShown(Balance::cash)},
                       {"powerUps", player().getShown(Balance::powerUps)},
                       {"collPerCity", player().getCollections(city)}});
    return parameters;
}
