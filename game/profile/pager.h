// A grid of items on pages that turn by two arrows and by swipes, also by those that begin on a button. Only the pages in sight
// are built.
#pragma once
#include "engine/widgets.h"

#include <map>
#include <vector>

struct PagerArrows { // frames of the profile's sheet
    std::string_view back = "arrowleft", on = "arrowright";
    std::string_view noBack = {}, noOn = {}; // in their places, where there is no further page
};

struct PagerOptions {
    using Refresh = std::function<void()>;
    float y = 0; // of its middle
    size_t count = 0, columns = 5, rows = 2;
    int page = 0; // that shows first
    Point step;   // from one cell to the next
    float pageWidth = 1260;
    PagerArrows arrows = {};
    // Draws an item around the cell's origin. What it gives back brings the item up to date: at once, and at every refresh().
    std::function<Refresh(Group& cell, size_t item)> fill;
};

class Pager {
public:
    Pager(Group& parent, PagerOptions options);
    void refresh();
    int page() const { return current; }

private:
    void addArrow(Group& parent, int way);
    void turn(int way);
    void show();
    void build();
    int lastPage() const;
    float stripX() const { return -options.pageWidth * static_cast<float>(current); }

    struct Page {
        Ref<Group> view;
        std::vector<PagerOptions::Refresh> items;
    };
    const PagerOptions options;
    Ref<Group> strip; // all pages side by side
    std::map<int, Page> pages;
    Ref<> back, on;
    int current;
    Scope scope;
};
