/*
 * Gathers the chapters as they are constructed and, while one plays, gives its pictures numbered
 * names, saves them and lists them with the notes.
 */
#include "tests/tour/tour.h"

#include <cstdio>

// The list is created at the first call, so a static chapter in another file can register whatever
// the order of initialization.
std::vector<Chapter>& chapters() {
    static std::vector<Chapter> all;
    return all;
}

Chapter::Chapter(int number, std::string name, std::function<void(Tour&)> play)
    : number(number), name(std::move(name)), play(std::move(play)) {
    chapters().push_back(*this);
}

void Tour::picture(Player& player, const std::string& name) {
    if (number != lastNumber) taken = 0;
    lastNumber = number;
    // The first picture has no letter, the second gets 'a' + 1, and the 26th reaches z.
    const auto letter = taken ? std::string(1, static_cast<char>('a' + taken)) : ""; // 12, 12b, 12c ...
    const auto file = fmt::format("{:02}{}-{}.png", number, letter, name);
    ++taken;
    player.picture((folder / file).string());
    pictures.push_back({file, name});
    std::printf("  %s\n", file.c_str());
}

void Tour::note(const std::string& line) {
    notes.push_back(line);
    std::printf("  %s\n", line.c_str());
}
