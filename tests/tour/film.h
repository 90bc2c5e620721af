// Films a chapter in place of taking its pictures: every frame as it shows in a window, a third as large, and contact sheets of
// those in which something has changed. A seam between two screens is found on them in seconds.
#pragma once
#include "engine/inside/window.h"
#include "tests/support/onlooker.h"
#include "tests/tour/tour.h"

class Film : public Tour {
public:
    Film(const std::filesystem::path& folder, const Chapter& chapter);
    ~Film() override { develop(); }
    void picture(Player&, const std::string&) override {}

private:
    void shoot();
    void develop(); // the next sheet
    const std::filesystem::path frames, sheets;
    int shot = 0, developed = 0;
    Surface last;                // that was chosen for a sheet
    std::vector<Surface> chosen; // for the next one, small and with their numbers
    Onlooker onlooker{{.shrink = 3, .onFrame = [this](double) { shoot(); }}};
};
