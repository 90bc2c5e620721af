// Somebody who plays well, on the server alone: daubs each called number a moment later, calls every bingo, uses the power-ups,
// and builds what can be paid for.
#pragma once
#include "rules/cities.h"
#include "tests/server/bare_client.h"

// Plays whole rounds on the server for tests that need a competent player. playRound() and
// playTournamentRound() take cards first and then hand the room to play(), which runs the clock
// second by second; takeCards() also fills offered, from which usePowerUp() draws. Cards and
// power-ups are asked for by request, but daubs and claims are made on the Round itself. A
// subclass can replace play() and use tap() for somebody less attentive.
class Regular : public BareClient {
public:
    explicit Regular(LoneServer& server, bool powerUps = true, const std::string& device = "phone")
        : BareClient(server, device), powerUps(powerUps) {
        ask("setEventName", {{"eventName", server->keyFile["eventName"]}});
    }
    virtual ~Regular() = default;

    bool playRound(int city, int cards, int tier) { // false: too few tokens
        ask("leaveRoom");
        ask("joinRoom", {{"cityId", city}});
        if (!takeCards("getCard", {{"noOfCards", cards}, {"cityId", city}, {"active", tier}})) return false;
        play(server->cityRoom(city));
        return true;
    }
    bool playTournamentRound(int cards) { // false: today's are played
        ask("leaveTournament");
        ask("playTournament");
        if (!takeCards("getTournamentCard", {{"noOfCards", cards}})) return false;
        play(server->tournamentRoom());
        return true;
    }
    int highestTier() { return account().cities() >= 25 ? 3 : account().cities() >= 9 ? 2 : 1; }

    void build(int city) {
        const auto place = static_cast<size_t>(city - 1);
        // Cash is read again for each building, so what one costs is gone before the next is
        // weighed; a dear one is skipped and a cheaper one after it may still be built. Buildings
        // and cities count from 1, the cost table from 0.
        for (int building = 1; building <= rules::buildingCount; ++building)
            if (!account().hasBuilt(city, building) && account().cash() >= costs.cash[static_cast<size_t>(building - 1)][place])
                ask("addCityBuildings", {{"cityId", city}, {"bId", building}});
        if (account().hasBuilt(city, 1) && !isComplete(city)) ask("cityCompTreasure", {{"cityId", city}});
    }
    // A negative entry marks a city as complete.
    bool isComplete(int city) { return asWhole(account().extended()["city_building"][static_cast<size_t>(city - 1)]) < 0; }

protected:
    bool takeCards(const std::string& route, const Record& wish) {
        const Record reply = ask(route, wish);
        offered = field(reply, "powerUp");
        return reply.contains("card");
    }

    virtual void play(server::Room& room) {
        room.startNow();
        server.pass(1);
        // The round is fetched anew each second, since there is none once it has ended. seen lags
        // one look behind: balls called since the last look are counted now and daubed at the
        // next.
        for (size_t seen = 0; auto* round = room.running(); server.pass(1)) {
            look(room, *round, *round->seat(uid), seen);
            seen = round->soFar().size();
            beat();
        }
        pushes.clear();
    }

    void look(server::Room& room, server::Round& round, server::Seat& seat, size_t seen) {
        for (int card = 0; card < std::ssize(seat.cards); ++card) {
            const auto& allowed = seat.allowed[static_cast<size_t>(card)];
            // forced() is worked out anew for each ball, as a daub may use the allowance up.
            for (size_t ball = 0; ball < seen; ++ball) daub(round, seat, {card, round.soFar()[ball], false, forced(allowed)});
            if (seat.cards[static_cast<size_t>(card)].hasBingo() && round.claim(seat, card)) room.announceBingo();
        }
        if (powerUps && seat.charged()) usePowerUp(round, seat);
    }

    // A second of somebody who finds this part of what there is to tap. Answers the power-up that was used, or 0.
    int tap(server::Room& room, server::Seat& seat, double attention) {
        auto& round = *room.running();
        // Chance is drawn after the checks for whether there is something to tap. Misses are not
        // remembered, so with attention 0.5 a called number is still open after two seconds with a
        // chance of 0.25.
        const auto finds = [&] { return server->random.chance(attention); };
        for (int i = 0; i < std::ssize(seat.cards); ++i) {
            const auto& card = seat.cards[static_cast<size_t>(i)];
            if (card.claimed) continue;
            for (const int number : card.numbers)
                if (round.called(number) && !card.isMarked(number) && finds())
                    round.daub(seat, {i, number, false, forced(seat.allowed[static_cast<size_t>(i)])}, "");
            if (card.hasBingo() && finds() && round.claim(seat, i)) room.announceBingo();
        }
        return seat.charged() && finds() ? usePowerUp(round, seat) : 0;
    }

    int usePowerUp(server::Round& round, server::Seat& seat) { // its kind, 0: none
        // Without this the draw below would range from 0 to -1.
        if (offered.empty()) return 0;
        const auto which = static_cast<size_t>(server->random.whole(0, static_cast<int>(offered.size()) - 1));
        // Offered ids count from 0 and requested kinds from 1, which leaves 0 free to mean none.
        const int kind = whole(offered[which], "id") + 1;
        const Record reply = ask("activatePowerUp", {{"gid", round.gid}, {"id", kind}});
        if (!flag(reply, "success")) return 0;
        offered = reply["power"];
        for (int card = 0; card < std::ssize(seat.cards); ++card) {
            const auto& allowed = seat.allowed[static_cast<size_t>(card)];
            for (const int number : allowed.early) daub(round, seat, {.card = card, .number = number});
            // A copy, so that shuffling leaves the card as it is.
            auto numbers = seat.cards[static_cast<size_t>(card)].numbers;
            server->random.shuffle(numbers);
            // Called numbers are passed over, as they need no wild daub.
            for (const int number : numbers)
                if (allowed.wild > 0 && !round.called(number)) daub(round, seat, {.card = card, .number = number});
        }
        return kind;
    }

    // What a power-up puts under the next daub.
    static int forced(const server::Allowance& allowed) { return allowed.chest ? 1 : allowed.cash ? 2 : 0; }

    static void daub(server::Round& round, server::Seat& seat, const server::Round::Daub& daub) {
        round.daub(seat, daub, "potion_red");
    }

    const bool powerUps; // uses them
    Record offered;      // those that would change something
    const rules::BuildingCosts costs;
};
