// What a product costs, as the phone's store writes it.
#pragma once
#include "game/state/player.h"

inline std::optional<std::string> priceOf(std::string_view product) {
    for (const auto& item : player().getShopDetails())
        if (text(item, "id") == product) return text(item, "price");
    return {};
}
