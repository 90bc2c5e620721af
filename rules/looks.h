// What players wear: avatars, frames, styles of daubs and flags.
#pragma once
#include "base/record.h"

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>

namespace rules {

// Number 1 of each kind is everybody's. Each of the first thirty cities has one of its own: its number + 1.
inline constexpr int lastCityLook = 31;
inline constexpr int renumbered = 30; // added to an avatar of earlier versions
inline constexpr int diceFrame = 100; // added to a city's frame: the one of its dice board
inline constexpr int flagCount = 195;
inline constexpr int lookPrice = 500; // cash

constexpr int cityLook(int id) { return id > 1 && id <= lastCityLook ? id : 0; } // 0: no city has this one
constexpr bool isRenumbered(int avatar) { return avatar > lastCityLook && avatar <= lastCityLook + renumbered; }

struct LookKind {
    std::string_view purchaseName;
    std::string_view owned;  // the profile's list of numbers
    std::string_view letter; // its list in event_reward and in reward_unlock

    // Rewards of events go by keys, and are worn by the ids 300 to 309: "e1_a1" ... "e1_a5", "p_a1" ... "p_a5".
    std::string keyOf(int id) const { // empty for all others
        const int place = id - firstEventId;
        if (place < 0 || place >= 2 * each) return "";
        return (place < each ? "e1_" : "p_") + std::string(letter) + std::to_string(place % each + 1);
    }
    std::optional<int> idOf(std::string_view key) const {
        for (int id = firstEventId; id < firstEventId + 2 * each; ++id)
            if (keyOf(id) == key) return id;
        return {};
    }
    Record itemOf(int id) const { // as the lists name it: by its key, or else by its number
        const auto key = keyOf(id);
        return key.empty() ? Record(id) : Record(key);
    }
    static constexpr int firstEventId = 300, each = 5;
};
inline constexpr LookKind avatars{"avatar", "unlocked_avatar", "a"}, frames{"frame", "frames", "f"},
    daubers{"dauber", "daubers", "d"};

inline bool lists(const Record& list, const Record& item) { return std::find(list.begin(), list.end(), item) != list.end(); }
inline void addOnce(Record& list, const Record& item) {
    if (!lists(list, item)) list.push_back(item);
}
inline void strike(Record& list, const Record& item) {
    if (list.is_array()) std::erase(list.get_ref<Record::array_t&>(), item);
}

} // namespace rules
