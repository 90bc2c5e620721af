// Every heartbeat of the server is answered after the agreed pause. When its next one stays away, the connection is
// dead.
#pragma once
#include "base/record.h"
#include "base/task.h"

// On the game clock, for the events that tell how a round was lost.
struct Ping {
    Millis PING{0}; // from the last beat to the server's answer
    Millis LAST_PING_SENT{0}, LAST_PING_RECEIVED{0};
};

class Heartbeat {
public:
    struct Pace {
        Millis interval{0}, timeout{0}; // an interval of 0: never beat
    };
    static Pace agreed(const Record& handshakeReply);

    Heartbeat(std::function<void()> beat, std::function<void()> timedOut)
        : beat(std::move(beat)), timedOut(std::move(timedOut)) {}

    void handle(const Record& handshakeReply); // the server's heartbeat has come
    void updateTimeout();                      // anything has come
    void disconnect();
    const Ping& ping() const { return times; }

private:
    void sendBeat();
    void check();
    std::function<void()> beat, timedOut;
    std::optional<Pace> pace; // holds for the whole run once the first heartbeat has come
    Millis deadline{0};
    Timer beating, checking;
    Ping times;
    Scope scope;
};
