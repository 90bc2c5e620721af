// Advertisements that cover the game for a while. One of each kind can be loaded ahead.
#pragma once
#include <functional>

class Ads {
public:
    enum Kind { interstitial, rewardedVideo };
    enum Event { ready, rewardEarned, closed, failure }; // the reward is earned before the ad closes

    virtual ~Ads() = default;
    virtual void init(std::function<void(Event)> listener) = 0;
    virtual void load(Kind kind) = 0;
    virtual bool isLoaded(Kind kind) const = 0;
    virtual void show(Kind kind) = 0;
};
