// The potions that the player has chosen: up to two, standing before the witch.
#pragma once
#include "base/record.h"
#include "engine/display.h"
#include "rules/events.h"

#include <algorithm>
#include <array>
#include <functional>
#include <vector>

class Mixture {
public:
    Mixture(Ref<Group> place, std::function<void()> takenBack); // a touch takes a potion out

    size_t maximumChoose() const { return potionsArr.size(); }
    bool full() const { return maximumChoose() == 2; }
    int count(size_t kind) const { // its place in rules::potions
        return static_cast<int>(std::ranges::count(potionsArr, kind, &Token::kind));
    }
    Ref<> newest() const { return potionsArr.back().view; }
    Record checkCombinationValues() const; // as the server is told of it

    void addPotionsImgNearChar(size_t kind);
    Ref<Group> pourOut(); // empty from now on; the row that still shows is the caller's

private:
    struct Token {
        size_t kind;
        Ref<Group> view = {};
    };
    void draw(Token& token, float x, std::string_view slot);

    Ref<Group> place, imgGroup;
    std::function<void()> takenBack;
    std::vector<Token> potionsArr;
};
