// The window that lists what the player gets: a title, a line, and a tile for each kind of goods.
#pragma once
#include "game/kit/popup.h"

#include <string>

class GoodsPopup : public Popup {
public:
    struct Tile {
        std::string_view icon;
        std::string amount;
        std::string_view label;
    };
    static Tile tokensTile(int64_t amount);
    static Tile cashTile(int64_t amount);
    static Tile powerUpsTile(int64_t amount);

protected:
    static constexpr float buttonY = 350;
    GoodsPopup(const Ref<Group>& host, std::string_view title, std::string_view line);
    void dataUI(const std::vector<Tile>& tiles, float middleY); // in rows of three; seven stand in rows of four
    void giveWayToCounters();                                   // which are about to come up in the title's place

private:
    Ref<Text> title;
};
