// The tour plays through the game without a display and leaves a picture of every screen in build/tour. A chapter is a file
// of its own:
//
//   static Chapter lobby(20, "lobby", [](Tour& tour) {
//       Player player;
//       player.until("PLAY");
//       tour.picture(player, "lobby");
//   });
#pragma once
#include "tests/support/player.h"

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

class Tour {
public:
    explicit Tour(std::filesystem::path folder) : folder(std::move(folder)) {}
    virtual ~Tour() = default;
    // Leaves "12-lobby.png": the screen as it is now. Say the language or the shape of the screen in the name where it isn't
    // the usual one.
    virtual void picture(Player& player, const std::string& name);
    void note(const std::string& line); // a line below the pictures, such as a measured time

    int number = 0; // of the chapter; its pictures follow from it
    struct Shown {
        std::string file, name;
    };
    std::vector<Shown> pictures;
    std::vector<std::string> notes;

private:
    const std::filesystem::path folder;
    int taken = 0, lastNumber = 0;
};

struct Chapter {
    Chapter(int number, std::string name, std::function<void(Tour&)> play);
    int number; // chapters play in this order: loading 10, lobby 20, card selection 30, round 40, results 50 ...
    std::string name;
    std::function<void(Tour&)> play;
};
std::vector<Chapter>& chapters();
