// Pages of the web, shown within the game.
#pragma once
#include "base/geometry.h"

#include <functional>
#include <memory>
#include <string>

class WebView { // destroying it closes the page
public:
    virtual ~WebView() = default;
};

class Web {
public:
    virtual ~Web() = default;
    // Hears of every address that the page is about to load, and of those that can't be loaded.
    using Listener = std::function<void(const std::string& address, bool failed)>;
    virtual std::unique_ptr<WebView> open(const std::string& address, Box place, Listener listener) = 0;
};
