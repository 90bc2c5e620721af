// Rooms, cards and everything a player does in a round.
#include "rules/card_prices.h"
#include "rules/levels.h"
#include "rules/power_ups.h"
#include "rules/tournament.h"
#include "server/events.h"
#include "server/league.h"
#include "server/paid_cards.h"
#include "server/results.h"
#include "server/routes/routes.h"
#include "server/worth.h"

#include <algorithm>
#include <set>

namespace server {
namespace {

// How others see the player: in what the account wears, and with nothing that the client could smuggle in.
Record shownToOthers(Request& request) {
    auto& account = request.account();
    Record info{{"avatar", whole(account.profile(), "avatar", 1)},
                {"frame", whole(account.profile(), "current_frame", 1)},
                {"nogames", std::clamp(whole(field(request.body, "otherInfo"), "nogames"), 0, 999)},
                {"isVIP", account.isVip(request.server.now())}};
    if (const auto photo = text(account.profile(), "profile_pic"); !photo.empty()) info["picLink"] = photo;
    return info;
}

bool isNew(const Account& account) { return roundsPlayed(account) < 3; }

bool isUnlucky(Account& account) {
    constexpr int many = 4; // rounds in a row without a bingo
    return whole(account.own(), "dry") >= many;
}

// It works already, or counts for nothing: another one would change nothing in this round.
bool isIdle(Request& request, const Seat& seat, int kind) {
    const auto& account = request.account();
    if (kind == rules::superCharger) return seat.fullMeter == rules::superCharged;
    if (kind == rules::doublePayOut) return seat.doublePayOut;
    return kind == rules::doubleRoundXp &&
           (seat.doubleXp || doublesXp(account, request.server.now()) || account.level() >= rules::levelCount);
}

// The power-ups that the meter may draw from. On the first day they cost nothing, and chance draws the next one here: with a
// kind of their choice, used again and again, a few new accounts would win the whole round. It waits until it is used, or idle.
Record pool(Request& request, const Seat& seat) {
    auto& account = request.account();
    auto& drawn = account.own()["freePowerUp"];
    if (!account.onFirstDay(request.server.now())) drawn = nullptr;
    else
        while (drawn.is_null() || isIdle(request, seat, asWhole(drawn)))
            drawn = request.server.random.whole(1, rules::powerUpCount);
    Record list = Record::array();
    for (int kind = 1; kind <= rules::powerUpCount; ++kind)
        if (drawn.is_null() ? account.powerUps(kind) > 0 && !isIdle(request, seat, kind) : drawn == kind)
            list.push_back({{"id", kind - 1}, {"c", std::max(account.powerUps(kind), 1)}});
    return list;
}

Record dealt(Request& request, const Seat& seat) {
    Record cards = Record::array(), rewards = Record::array(), shadows = Record::array();
    for (size_t i = 0; i < seat.cards.size(); ++i) {
        const auto& card = seat.cards[i];
        cards.push_back(card.numbers);
        rewards.push_back({{"cash", card.cash}, {"chest", card.chests}});
        if (card.shadow) shadows.push_back(i + 1);
    }
    return {{"card", cards},
            {"numberRewards", rewards},
            {"powerUp", pool(request, seat)},
            {"sc", shadows},
            {"soFar", Record::array()}};
}

Record leaveRoom(Request& request) {
    request.server.leaveRooms(request.session);
    return {{"success", true}, {"credit", whole(request.account().own(), "unplayed")}};
}

constexpr int tournament = 0; // in place of a city

// Nobody gets cards in a room that he hasn't entered, or while he plays.
bool waitsIn(Request& request, int city) {
    const auto* room = request.session.room;
    return room && (room->tournament ? tournament : room->city) == city && room->waits(request.account().uid());
}

// By this friends are known: they come together.
std::vector<int> timesOfComing(const Record& before, const Calendar& now) {
    constexpr size_t remembered = 10;
    constexpr int aMinute = 60;
    std::vector<int> times;
    for (const auto& time : before) times.push_back(asWhole(time));
    const auto seconds = static_cast<int>(now.utc);
    if (!times.empty() && seconds - times.back() < aMinute) times.pop_back(); // he chooses other cards for the same round
    times.push_back(seconds);
    if (times.size() > remembered) times.erase(times.begin());
    return times;
}

// Who waits in a room keeps his place, but not when its round begins without him: the game asks again in the last second.
void enter(Request& request, int city) {
    auto& server = request.server;
    auto& session = request.session;
    const auto uid = request.account().uid();
    const bool waited = waitsIn(request, city);
    if (waited && (session.room->hasCards(uid) || session.room->hasTime())) return;
    const auto& known = request.account().own();
    if (!waited) session.came = timesOfComing(field(known, "came"), server.now());
    Guest guest{.uid = uid, .inviter = text(known, "inviter"), .came = session.came, .seconds = waited ? Room::toChoose : 0};
    auto& room = server.freeRoom(std::max(city, 1), city == tournament, guest);
    server.enterRoom(session, room, std::move(guest));
}

Record joinRoom(Request& request) {
    const int city = whole(request.body, "cityId");
    if (city < 1 || city > request.account().cities()) return {{"success", false}};
    enter(request, city);
    return {{"success", true}, {"cost", worth::card(city)}};
}

// For the cards that he has chosen. When that came too late for the round of his room, another one begins sooner.
Room* roomToPlay(Request& request, int city) {
    if (!waitsIn(request, city)) return nullptr;
    if (request.session.room->running() && !request.session.room->lateEntry) enter(request, city);
    request.account().own()["came"] = request.session.came;
    return request.session.room;
}

Record getCard(Request& request) {
    auto& account = request.account();
    const auto now = request.server.now();
    const int count = whole(request.body, "noOfCards"), city = whole(request.body, "cityId");
    int tier = std::clamp(whole(request.body, "active", 1), 1, rules::openTier(account.cities()));
    const bool possible = count == 1 || count == 2 || count == 4 || count == 8;
    auto* room = possible && city >= 1 && city <= account.cities() ? roomToPlay(request, city) : nullptr;
    if (!room) return {{"noCard", true}};

    cards::giveBack(account); // those that were chosen before
    request.server.accounts.onceSaved([room, uid = account.uid()] { room->takeBack(uid); });
    const auto& gift = account.profile()["gifts"][static_cast<size_t>(city - 1)];
    const auto& specials = account.data["specials"];
    const bool vip = account.isVip(now);
    auto reason = asWhole(gift) == -1 ? Seat::newCity : Seat::none;
    if (count == 8) {
        const int bought = whole(specials, "card"); // a tier
        const int openAt = whole(request.server.keyFile, "eightCard", 10);
        const bool vipGame = vip && !bought && whole(account.own(), "vipCardsOn") != now.day();
        if (account.level() < openAt && !flag(specials, "newCard") && !bought && !vipGame) return {{"noCard", true}};
        reason = bought ? Seat::bought : vipGame ? Seat::vip : Seat::none;
        if (reason != Seat::none) tier = rules::toTier(bought); // else the cheapest, whatever is asked for
    }
    Seat seat{.uid = account.uid(),
              .name = account.name(),
              .otherInfo = shownToOthers(request),
              .tier = tier,
              .cost = reason == Seat::none ? rules::priceOfCards(worth::card(city), tier, count) : 0,
              .gift = reason,
              .cards = Round::dealCards(count, tier, false, request.server.random),
              .chestTurn = whole(account.own(), "chestTurn"),
              .lacksPowerUps = sumOf(account.profile()["power_ups"]) < rules::fewPowerUps,
              .tokenChests = worth::tokenChests(account.earnedTokens()),
              .beginner = isNew(account) || isUnlucky(account),
              .doubleXp = doublesXp(account, now)}; // also when that ends in the middle of the round
    const auto cost = cards::pay(account, seat, city, now);
    if (!cost) return {{"noCredit", true}};
    auto reply = dealt(request, seat);
    reply.update({{"gid", room->nextGid()}, {"cost", *cost}, {"gift", gift}});
    if (const auto* round = room->lateEntry ? room->running() : nullptr) {
        reply.update({{"gid", round->gid}, {"gs", true}, {"playerSize", round->seats.size() + 1}});
        for (const int ball : round->soFar()) reply["soFar"].push_back({{"number", ball}, {"type", rules::columnOf(ball)}});
    }
    request.server.accounts.onceSaved([&session = request.session, room, seat] {
        room->buy(seat);
        session.unheard = seat.cards.size() < 8; // eight are made up for, as the game promises
    });
    return reply;
}

// The round that the player sits in, if the request speaks of it.
struct Place {
    Round* round = nullptr;
    Seat* seat = nullptr;
    explicit operator bool() const { return seat != nullptr; }
};
Place placeOf(Request& request) {
    auto* room = request.session.room;
    auto* round = room ? room->running() : nullptr;
    if (!round || text(request.body, "gid") != round->gid) return {};
    request.session.unheard = false; // whoever speaks of it has seen his cards
    return {round, round->seat(request.account().uid())};
}

Record activate(Request& request) {
    const auto place = placeOf(request);
    if (!place) return {{"pickSuccess", false}};
    const bool event = takesPartInEvent(request.server, request.account());
    const auto answer = place.round->daub(*place.seat,
                                          {.card = whole(request.body, "cardId", -1),
                                           .number = whole(request.body, "number"),
                                           .puzzle = flag(request.body, "puzzle"),
                                           .force = whole(request.body, "force")},
                                          event ? rules::potions[request.server.random.whole(0, 4)].name() : "");
    if (!answer.good) return {{"pickSuccess", false}};
    return {{"pickSuccess", true}, {"isBingo", answer.bingo}, {"reward", {{"coin", answer.coin}, {"xp", answer.xp}}}};
}

bool hasWon(const Seat& seat, int card) {
    if (card < 0 || static_cast<size_t>(card) >= seat.cards.size()) return false;
    const auto& held = seat.cards[static_cast<size_t>(card)];
    return held.claimed && held.hasBingo(); // after a bad call it takes no more daubs
}

Record checkBingo(Request& request) {
    const auto place = placeOf(request);
    const int card = whole(request.body, "cardId", -1);
    if (place && hasWon(*place.seat, card)) return {{"bingo", true}}; // asked again: the answer was lost
    const bool won = place && place.round->claim(*place.seat, card);
    if (!won) return {{"bingo", false}};
    request.session.room->announceBingo();
    if (constexpr int london = 1; place.round->tournament || place.round->city != london) { // as the daily challenge asks
        auto& bingos = request.account().own()["challengeBingos"];
        bingos = asWhole(bingos) + 1;
    }
    return {{"bingo", true}};
}

// The numbers under which the game shows some.
std::set<int> puzzlePieces(const Record& body) {
    std::set<int> numbers;
    for (const auto& number : field(body, "puzzle"))
        if (numbers.size() < Round::mostPieces) numbers.insert(asWhole(number));
    return numbers;
}

bool worksWithoutDaubs(int kind) { return kind == rules::doublePayOut || kind == rules::doubleRoundXp; }

Record activatePowerUp(Request& request) {
    const auto place = placeOf(request);
    const int kind = whole(request.body, "id");
    auto& account = request.account();
    auto& drawn = account.own()["freePowerUp"];
    const bool free = drawn == kind; // also when the first day has ended since
    const bool held = account.powerUps(kind) > 0 && !account.onFirstDay(request.server.now());
    // The round has ended while the power-up was on its way: nobody is to blame, and it stays with the player.
    const bool over = !place || (place.round->over(*place.seat) && !worksWithoutDaubs(kind));
    if (over) return {{"success", false}, {"over", true}};
    if (!place.seat->charged() || !(free || held)) return {{"success", false}};
    const bool paid = !free && !isIdle(request, *place.seat, kind);
    if (paid) cards::usePowerUp(account, kind);
    drawn = nullptr;
    const auto cells = place.round->cellsFor(*place.seat, kind, puzzlePieces(request.body), request.server.random);
    Seat after = *place.seat;
    place.round->usePowerUp(after, kind, cells);
    after.idlePowerUp = paid && !worksWithoutDaubs(kind) ? kind : 0;
    Record reply{{"success", true}, {"power", pool(request, after)}, {"left", account.powerUps(kind)}};
    request.server.accounts.onceSaved([place, after = std::move(after)] { *place.seat = after; });
    if (!cells.empty()) reply["cells"] = cells;
    return reply;
}

Record getWeeklyRank(Request& request) { return weeklyRanking(request.server.accounts, request.account(), request.server.now()); }

// ---- the tournament's rooms: the same, with cards that cost nothing

// Who asks for a seat when a round has just begun with him has never seen its cards: it isn't used up.
Record playTournament(Request& request) {
    auto* room = request.session.room;
    const bool plays = room && room->tournament && room->seatOf(request.account().uid());
    if (plays && room->running()->soFar().empty()) cards::giveBack(request.account());
    enter(request, tournament);
    return {{"success", true}};
}

Record getTournamentCard(Request& request) {
    auto& account = request.account();
    const int count = whole(request.body, "noOfCards");
    auto* room = count >= 1 && count <= 4 ? roomToPlay(request, tournament) : nullptr;
    if (!room) return {{"code", 500}};
    cards::giveBack(account);
    const auto& today = account.tournament();
    if (whole(today, "userGamePlayed") >= static_cast<int>(field(today, "gameMode").size()) * rules::roundsASet)
        return {{"code", 500}};
    cards::takeForTournament(account);
    Seat seat{.uid = account.uid(),
              .name = account.name(),
              .otherInfo = shownToOthers(request),
              .cards = Round::dealCards(count, 1, true, request.server.random),
              .beginner = isNew(account), // bad luck counts for nothing here: others compare themselves
              .doubleXp = doublesXp(account, request.server.now())};
    auto reply = dealt(request, seat);
    reply["gid"] = room->nextGid();
    request.server.accounts.onceSaved([&session = request.session, room, seat] {
        room->buy(seat);
        session.unheard = true;
    });
    return reply;
}

} // namespace

void addRoomRoutes(GameServer& server) {
    const Record no{{"success", false}};
    server.add("leaveRoom", leaveRoom);
    server.add("joinRoom", joinRoom, no);
    server.add("getCard", getCard, {{"code", 500}});
    server.add("activate", activate, {{"pickSuccess", false}});
    server.add("checkBingo", checkBingo, {{"bingo", false}});
    server.add("activatePowerUp", activatePowerUp, no);
    server.add("getWeeklyRank", getWeeklyRank, Record::object());
    server.add("leaveTournament", leaveRoom);
    server.add("playTournament", playTournament, no);
    server.add("getTournamentCard", getTournamentCard, {{"code", 500}});
}

} // namespace server
