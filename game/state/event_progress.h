// The potion event, the event items, and what items the player may buy.
#pragma once
#include "base/task.h"
#include "game/state/badge.h"
#include "game/state/given.h"
#include "game/state/outside.h"
#include "rules/events.h"

class EventProgress {
public:
    explicit EventProgress(const Outside& outside)
        : temporary(outside.temporary), request(outside.request), download(outside.download) {}

    // The event that runs now; empty when none does. The server is told, and answers with what the player has in it.
    const std::string& getEventName() const { return eventName; }
    void setEventName(const std::string& name);
    void hearOfEnd(const Record& refusal) { // by which the server may tell that no event runs any more
        if (flag(refusal, "over")) setEventName("");
    }
    const std::string& getUserEventName() const { return userEventName; } // the last one that the player has joined
    void setUserEventName(const Record& name) { userEventName = asText(name, userEventName); }
    const std::string& getEventId() const { return eventId; }
    void setEventId(const Record& id) { eventId = asText(id, eventId); }
    static std::string_view getOldEventName(std::string_view item) { return rules::eventName(item); }

    int getEventXp() const { return xp; }
    void setEventXp(const Record& value) { xp = asWhole(value, xp); }
    const std::vector<int>& getEventXpReq() const { return steps; } // ends each level
    void setEventXpReq(const Record& list) {
        if (auto read = numbersFrom(list); !read.empty()) steps = std::move(read);
    }

    // {yellowCount, redCount, greenCount, pinkCount, blueCount}; null before any are known.
    Record& getPotionsData() { return potions; }
    void setPotionsData(const Record& record);
    void setPotionsDataArr(const Record& counts);        // in the order of rules::potions; an absent one stays as it was
    int getPotionsCounter() const { return newPotions; } // the lobby shows a badge above 1
    void setPotionsCounter(int sign) { newPotions.change(sign); }

    // Event items that the player owns: names of pictures. Missing pictures are fetched. Null without a list.
    const Record& getAvatarEReward() const { return field(rewards, "a"); }
    const Record& getFrameEReward() const { return field(rewards, "f"); }
    const Record& getDaubEReward() const { return field(rewards, "d"); }
    void setEventReward(const Record& record);
    Record& getRewardUnlock() { return onOffer; } // {a, f, d}: what the profile offers for cash
    void setRewardUnlock(const Record& record) {
        if (Record read = recordFrom(record); !read.is_null()) onOffer = std::move(read);
    }

protected:
    void forgetAccount();

private:
    std::filesystem::path temporary;
    decltype(Outside::request) request;
    decltype(Outside::download) download;
    std::string eventName, userEventName, eventId;
    int xp = 0;
    std::vector<int> steps{rules::eventSteps.begin(), rules::eventSteps.end()};
    Record potions, rewards, onOffer;
    Badge newPotions{-1};
    Scope scope; // replies that come after the end of the game find nobody
};
