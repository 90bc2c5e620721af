/*
 * Watches over a connection by trading beats with the server. handle() takes the server's beat,
 * and after the agreed interval sendBeat() answers and sets up check(); the next server beat
 * cancels that check, else timedOut is called. disconnect() stops both timers but keeps the pace,
 * so a later connection starts again with its first beat.
 */
#include "game/connection/heartbeat.h"

#include "engine/engine.h"
#include "game/connection/trace.h"

namespace {
constexpr Millis tolerance = 1s;

Millis seconds(double value) { return Millis(int64_t(std::min(value, 86400.) * 1000)); }
Millis now() { return engine().clock.now(); }
} // namespace

Heartbeat::Pace Heartbeat::agreed(const Record& handshakeReply) {
    double interval = 0, timeout = 0;
    // The user part is read second and overrules sys where it names a heartbeat. A heartbeat of 5
    // without a timeout gives 30 s from sys, or 25 s from user.
    const auto take = [&](const Record& from, int usualBeats) {
        if (field(from, "heartbeat").is_null()) return;
        interval = number(from, "heartbeat");
        timeout = number(from, "timeout");
        if (timeout < 1) timeout = usualBeats * interval;
    };
    take(field(handshakeReply, "sys"), 6);
    take(field(handshakeReply, "user"), 5);
    for (const char* whose : {"sys", "user"})
        for (const auto& [name, value] : field(handshakeReply, whose).items()) trace(whose, name, ":", writeRecord(value));
    trace("timeout", timeout, "heartbeat", interval);
    if (interval < 1) return {};
    return {seconds(interval), seconds(timeout)};
}

void Heartbeat::handle(const Record& handshakeReply) {
    if (!pace) pace = agreed(handshakeReply);
    if (pace->interval == 0ms || beating.active()) return;
    checking.cancel();
    times.PING = now() - times.LAST_PING_SENT;
    times.LAST_PING_RECEIVED = now();
    beating = scope.after(pace->interval, [this] { sendBeat(); });
}

void Heartbeat::sendBeat() {
    beat();
    times.LAST_PING_SENT = now();
    updateTimeout();
    checking = scope.after(pace->timeout, [this] { check(); });
}

void Heartbeat::updateTimeout() {
    if (pace) deadline = now() + pace->timeout;
}

// Only a heartbeat cancels the check. Other messages move the deadline and may hasten the verdict, never put it off.
void Heartbeat::check() {
    // Sent at 0 s with 10 s allowed, the check at 10 s finds a gap of 0 and looks again at 11 s,
    // where the full second ends it. Had a message at 8 s moved the deadline to 18 s, the gap of 8
    // s would end it at 10 s.
    const Millis gap = std::chrono::abs(deadline - now());
    if (gap < tolerance) {
        checking = scope.after(gap + tolerance, [this] { check(); });
        return;
    }
    trace("error timeout");
    disconnect();
    timedOut();
}

void Heartbeat::disconnect() {
    beating.cancel();
    checking.cancel();
}
