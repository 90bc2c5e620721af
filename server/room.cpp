/*
 * Runs a room as a loop of countdown and round, both driven by the time that turn() gets. While
 * there is no round, each second ticks the countdown, and at zero those who hold cards move from
 * the waiting list into a new round, filled up with simulated players. Then balls are called,
 * simulated players daub and queue their claims, and each person is sent home once his play is
 * over. When the last person has gone, the round is dropped and the countdown starts again. Both
 * halves share the optional round, so the helpers that play it may run only while it exists.
 */
#include "server/room.h"

#include <algorithm>
#include <limits>

namespace server {
namespace {
constexpr double lastCalls = 10; // after the last ball, for claims that are on their way, also on a slow line
constexpr double applause = 1;   // after the last bingo
constexpr double farewell = 5;   // after the player's own last card: nobody watches others play on

bool holdsCards(const std::pair<const std::string, Guest>& guest) { return guest.second.cards.has_value(); }
bool hadTime(const Guest& guest) { return guest.seconds >= Room::toChoose; }

bool hasInvited(const Guest& host, const Guest& guest) { return !guest.inviter.empty() && guest.inviter == host.uid; }

// One has invited the other, or they press PLAY together again and again.
bool areFriends(const Guest& one, const Guest& other) {
    // Counts the presses of one that have a press of the other within 15 seconds: 100 and 112
    // match, 100 and 116 don't. Eight such presses make friends.
    constexpr int often = 8, together = 15; // times, and seconds
    const auto bothCame = [&](int when) {
        return std::ranges::any_of(other.came, [&](int then) { return std::abs(when - then) <= together; });
    };
    return hasInvited(one, other) || hasInvited(other, one) || std::ranges::count_if(one.came, bothCame) >= often;
}

// The bingos that he reads: who has no card left sees those that others still play for.
int leftInSight(const Round& round, const Seat& seat) {
    // A beginner without a bingo may still have one left when the shared count is 0, so who has no
    // card left then reads 1 and not 0.
    int most = round.left(seat);
    if (!seat.canWin())
        for (const auto& [uid, other] : round.seats) most = std::max(most, round.left(other));
    return most;
}
} // namespace

Room::Room(int city, bool tournament, Random& random, RoomEvents events)
    : city(city), tournament(tournament), random(random), events(std::move(events)),
      gid("r" + std::to_string(random.whole(100'000, 999'999'999))) {}

void Room::enter(Guest guest) {
    // The clock of an empty room stands still, so the first guest starts a fresh one.
    if (empty()) count = countdown, untilNext = 1, waited = 0;
    const auto uid = guest.uid;
    // A guest who already waits keeps his entry and his cards. Only a new one lifts the countdown,
    // from 4 to 15 for example, while 22 stays, and has the number of players told again.
    if (waiting.try_emplace(uid, std::move(guest)).second) toldPlayers = 0, count = std::max(count, toChoose);
}

bool Room::holdsFriendOf(const Guest& guest) const {
    return std::ranges::any_of(waiting, [&](auto& other) { return areFriends(guest, other.second); });
}

// The last places and seconds are for friends of those who wait: else a crowd would come between them. For who has let a round
// begin without him nobody waits.
bool Room::open(const Guest& guest) const {
    if (!hasTime()) return false;
    const bool hasFriend = holdsFriendOf(guest);
    // Strangers get in while fewer than 24 wait, friends while fewer than 30 do.
    if (waiting.size() + (hasFriend ? 0 : keptForFriends) >= mostPeople) return false;
    if (std::ranges::none_of(waiting, holdsCards)) return true;
    // With 15 seconds or more on the clock, enter() doesn't lift the countdown, so a guest who has
    // had his time delays nobody.
    return hadTime(guest) ? count >= toChoose : hasFriend || waited <= toChoose;
}

bool Room::hasTime() const {
    if (round) return false;
    // A newcomer may lift the countdown to 15 seconds, so the last one is let in when cards have
    // waited for 30: 30 + 15 = 45.
    return std::ranges::none_of(waiting, holdsCards) || (count > 0 && waited + toChoose <= patience);
}

void Room::leave(const std::string& uid) {
    waiting.erase(uid);
    if (!round) return;
    round->leave(uid);
    // This may drop the round, hence the second look at it below.
    clearTable();
    if (round && round->soFar().empty()) fillWithBots(); // there is time to take his place
}

void Room::buy(Seat seat) {
    const auto uid = seat.uid;
    if (lateEntry && round) {
        waiting.erase(uid);
        events.starts(round->join(std::move(seat)));
        return;
    }
    // Creates the guest if he wasn't waiting, which is why his uid is set here. Buying again
    // replaces the earlier cards.
    auto& guest = waiting[uid];
    guest.uid = uid;
    guest.cards = std::move(seat);
}

void Room::takeBack(const std::string& uid) {
    if (const auto guest = waiting.find(uid); guest != waiting.end()) guest->second.cards.reset();
}

bool Room::hasCards(const std::string& uid) const {
    const auto guest = waiting.find(uid);
    return guest != waiting.end() && guest->second.cards;
}

void Room::turn(double seconds) {
    if (empty()) return;
    if (!round) {
        untilNext -= seconds;
        // Catches up on every second of a long step and keeps the rest: with 0.2 left, a step of
        // 2.5 ticks three times and leaves 0.7.
        while (untilNext <= 0 && !round) {
            untilNext += 1;
            tickCountdown();
        }
        return;
    }
    // Before the ball, so that claims which the new ball brings keep their full hesitation.
    playBots(seconds);
    untilBall -= seconds;
    if (untilBall <= 0 && round->isPlayed()) {
        // Added and not set, so that a late turn doesn't shift the beat: at -0.2 the next ball
        // comes in 2.3 seconds. One turn calls one ball at most.
        untilBall += amongBeginners() ? gentleBall : nextBall;
        call();
    }
    // Comes last, as it may drop the round.
    sendHome(seconds);
}

double Room::untilDue() const {
    if (empty()) return std::numeric_limits<double>::infinity();
    if (!round) return untilNext;
    double due = round->isPlayed() ? untilBall : std::numeric_limits<double>::infinity();
    for (const auto& [uid, seat] : round->seats) due = std::min(due, seat.leavesIn);
    for (const auto& claim : botClaims) due = std::min(due, claim.in);
    return due;
}

void Room::tickCountdown() {
    waited = std::ranges::any_of(waiting, holdsCards) ? waited + 1 : 0;
    for (auto& [uid, guest] : waiting) ++guest.seconds;
    const auto isReady = [](auto& guest) { return holdsCards(guest) || hadTime(guest.second); };
    // Once nobody needs more time to choose, 22 seconds become 10, but only if somebody has cards.
    if (waited && std::ranges::all_of(waiting, isReady)) count = std::min(count, lastCall);
    if (count > 0) {
        toWaiting({{"count", count}});
        if (const int now = playersNow(); now != std::exchange(toldPlayers, now)) toWaiting({{"playerSize", now}});
        --count;
        return;
    }
    toWaiting({{"count", 0}});
    // Without any cards the countdown just begins again.
    if (std::exchange(waited, 0)) start();
    else count = countdown;
}

int Room::playersNow() const {
    // At 30 seconds 10 - 6 = 4 players are shown, at 14 there are 8, and below 5 all ten.
    const int filled = static_cast<int>(players) - count / 5; // the simulated ones trickle in
    return std::max(static_cast<int>(waiting.size()), filled);
}

void Room::start() {
    round.emplace(gid, city, tournament, random);
    if (!foreseeable) round->hideOrder();
    // Drawn now, so that nextGid() already names the round after this one.
    gid = "r" + std::to_string(random.whole(100'000, 999'999'999));
    for (auto guest = waiting.begin(); guest != waiting.end();) {
        if (!guest->second.cards) {
            ++guest;
            continue;
        }
        events.starts(round->join(std::move(*guest->second.cards)));
        guest = waiting.erase(guest);
    }
    fillWithBots();
    toRound({{"init", true}, {"playerSize", round->seats.size()}});
    untilBall = firstBall;
    // Simulated players come back under the same uid, and an old claim would use up a card of the
    // new round.
    botClaims.clear();
}

void Room::fillWithBots() {
    auto pool = rivals();
    random.shuffle(pool);
    // Goes by the number of seats, not of rivals taken: one who already sits there adds none, and
    // the next is tried. Ten people or more leave no room for any.
    for (size_t i = 0; round->seats.size() < players; ++i) {
        Seat seat{.uid = pool[i].uid, .name = pool[i].name, .otherInfo = pool[i].otherInfo(), .bot = pool[i].number};
        constexpr std::array usual{1, 2, 2, 4}, gentle{1, 1, 1, 2};
        seat.cards = Round::dealCards((amongBeginners() ? gentle : usual)[random.whole(0, 3)], 1, tournament, random);
        round->join(std::move(seat));
    }
}

// Where all people are new nobody plays at full strength, so that the first rounds bring a bingo.
bool Room::amongBeginners() const {
    return std::ranges::all_of(round->seats, [](auto& entry) { return entry.second.bot || entry.second.beginner; });
}

void Room::call() {
    const int ball = round->callBall();
    if (!ball) return;
    Record push{{"card", {{"number", ball}, {"type", rules::columnOf(ball)}}}, {"bingoLeft", round->left()}};
    toWaiting(push);
    toRound(std::move(push), "bingoLeft");
    const bool gentle = amongBeginners();
    for (auto& [uid, seat] : round->seats) {
        if (!seat.bot) continue;
        const double strength = rivals()[static_cast<size_t>(seat.bot - 1)].strength;
        // A number missed at its own ball has another chance of 0.4 at each later one. At strength
        // 0 a quarter is missed, and 0.25 * 0.6 * 0.6 = 0.09 is still open two balls later.
        for (size_t i = 0; i < seat.cards.size(); ++i) {
            auto& card = seat.cards[i];
            // A card with a bingo has its claim queued already and must not get a second one.
            if (card.claimed || card.hasBingo()) continue;
            // Every number is found sooner or later, the weaker players miss some for a while.
            for (int number : round->soFar())
                if (random.chance(number != ball ? 0.4 : gentle ? 0.6 : 0.75 + 0.25 * strength))
                    round->daub(seat, {.card = static_cast<int>(i), .number = number}, "");
            if (!card.hasBingo()) continue;
            const double hesitation = gentle ? 3 + 6 * random.fraction() : 1.2 + (1 - strength) * 5 * random.fraction();
            botClaims.push_back({uid, static_cast<int>(i), hesitation});
        }
    }
}

void Room::playBots(double seconds) {
    for (size_t i = 0; i < botClaims.size();) {
        botClaims[i].in -= seconds;
        if (botClaims[i].in > 0) {
            ++i;
            continue;
        }
        const auto claim = botClaims[i];
        botClaims.erase(botClaims.begin() + static_cast<std::ptrdiff_t>(i));
        // The bingos may have run out while he hesitated; then claim() refuses and nothing is
        // told.
        if (auto* seat = round->seat(claim.uid); seat && round->claim(*seat, claim.card)) announceBingo();
    }
}

void Room::announceBingo() {
    // Needs a claim that has just succeeded: it reads the last rank, and there is none before the
    // first bingo.
    const auto& newest = round->ranks().back();
    Record row{{"rank", newest.place}, {"uid", newest.name}, {"otherInfo", newest.otherInfo}};
    if (newest.bot) row["otherInfo"]["b"] = rivals()[static_cast<size_t>(newest.bot - 1)].picture();
    toRound({{"done", true}, {"ranks", Record::array({std::move(row)})}}, "left");
}

// Each player's round ends for itself, soon after there is nothing left for him to win.
void Room::sendHome(double seconds) {
    // Collected first, for taking a seat out of the map would break the loop over it.
    std::vector<std::string> leaving;
    for (auto& [uid, seat] : round->seats) {
        if (seat.bot || !round->over(seat)) continue;
        const double longest = round->left(seat) == 0 ? applause : seat.canWin() ? lastCalls : farewell;
        // The first time infinity gives way to the limit, later the rest runs down. A shorter
        // limit cuts in: with 3 of 5 seconds left, the last bingo of the round makes it 1.
        seat.leavesIn = std::min(seat.leavesIn - seconds, longest);
        if (seat.leavesIn <= 0) leaving.push_back(uid);
    }
    for (const auto& uid : leaving) {
        // The extracted node keeps the seat alive for the callback, while the round no longer
        // counts him.
        auto seat = round->seats.extract(uid);
        events.over(*round, seat.mapped());
    }
    clearTable();
}

// Once no person plays any more.
void Room::clearTable() {
    if (round->isWatched()) return;
    round.reset();
    count = countdown, untilNext = 1;
}

Record Room::brokenOff() { return {{"gameCrash", true}, {"errorMessage", "The round broke off."}}; }

std::vector<Seat> Room::crash() {
    std::vector<Seat> hurt;
    if (!round) return hurt;
    toRound(brokenOff());
    // Copied, because the seats go with the round. RoomEvents::over isn't called for them.
    for (auto& [uid, seat] : round->seats)
        if (!seat.bot) hurt.push_back(seat);
    round.reset();
    count = countdown, untilNext = 1;
    return hurt;
}

void Room::toWaiting(const Record& push) {
    // The callback must not take this guest out of the room, or the loop loses its place.
    for (auto& [uid, cards] : waiting) events.push(uid, push);
}

void Room::toRound(Record push, const char* left) {
    for (auto& [uid, seat] : round->seats) {
        if (seat.bot) continue;
        if (left) push[left] = leftInSight(*round, seat);
        events.push(uid, push);
    }
}

} // namespace server
