// The one table of listeners: the screen that shows hears the game server, and nobody else.
#pragma once
#include "base/record.h"

#include <deque>
#include <functional>
#include <memory>
#include <vector>

struct Listeners {
    std::function<void(const Record& push)> ON_MESSAGE = {}; // everything that happens in rooms and rounds
    std::function<void(const Record& push)> ON_ACTOR_JOIN = {}, ON_ACTORS_JOIN = {}, ON_ACTOR_LEAVE = {};
    std::function<void(const Record& lobbyData)> ON_JOIN_LOBBY = {}; // again after every reconnection
    std::function<void()> ON_ERROR = {};                             // no first connection, or the lobby refuses the player
    std::function<void()> ON_REFUSED = {};                           // the server can't open the account
    std::function<void()> ON_OUTDATED = {};                          // the server plays with newer games only
    std::function<void()> ON_DISCONNECT = {};                        // an open connection was lost
    std::function<void()> ON_UNSAVED = {};    // a request came to nothing, since the server's disk is full or closed
    std::function<void()> ON_UNANSWERED = {}; // or it was for goods, and no answer has come that anybody could read
};

class CallbackHelper {
public:
    void setListeners(Listeners next);
    void clearListeners(); // everything is dropped until the next table
    void handOver();       // everything is kept for the next table
    void addService(Listeners service) { services.push_back(std::move(service)); }

    template <class Listener, class... Args> void call(Listener Listeners::* code, const Args&... args) {
        dispatch([=](const Listeners& to) {
            if (to.*code) (to.*code)(args...);
        });
    }

private:
    using Event = std::function<void(const Listeners&)>;
    void dispatch(Event event);
    void tell(Event event);
    // Shared, because a listener may install the next table while it runs.
    std::shared_ptr<const Listeners> _listeners = std::make_shared<Listeners>();
    std::vector<Event> kept;
    std::deque<Listeners> services;
    bool keeping = false;
};
