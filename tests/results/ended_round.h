// Rounds that nobody has to play: the server settles what the test says that a player did, and the reward screen opens with
// its record.
#pragma once
#include "game/connection/round_end.h"
#include "game/results/game_reward.h"
#include "game/state/player.h"
#include "server/results.h"
#include "server/worth.h"
#include "tests/support/player.h"

#include <optional>

struct EndedRound {
    int cards = 1, daubs = 10;
    std::vector<int> places = {}; // of the bingos won
    std::vector<std::string> chests = {};
    int cash = 0, items = 0, puzzlePieces = 0; // the items on shadow cards: cash where nobody needs one
    int tier = 1;
    bool doubled = false, tournament = false;
};

// The round's record, credited to the player's account.
inline Record settle(Player& player, const EndedRound& played) {
    auto& game = player.server();
    server::Round round("r1", played.tournament ? 1 : ::player().getActiveCity(), played.tournament, game.random);
    server::Seat seat{
        .uid = player.account().uid(), .tier = played.tier, .cards = {static_cast<size_t>(played.cards), server::Card()}};
    seat.places = played.places;
    seat.daubs = played.daubs;
    seat.cashDaubed = played.cash;
    seat.shadowCards = played.items;
    seat.chests = played.chests;
    seat.puzzlePieces = played.puzzlePieces;
    seat.doublePayOut = played.doubled;
    for (const int place : played.places) {
        seat.bingoCash += server::worth::bingoCash(round.city) * played.tier;
        seat.bingoTokens += server::worth::bingoTokens(round.city, played.tier, place, 10);
    }
    return server::settle(player.account(), round, seat, game.now(), game.random);
}

// Tells what the player decided, once the last popup has closed.
inline std::shared_ptr<std::optional<AfterRound>> endRound(Player& player, const EndedRound& played) {
    auto next = std::make_shared<std::optional<AfterRound>>();
    GameReward::create({.reward = takeRoundEnd(settle(player, played)),
                        .isTour = played.tournament,
                        .cardCount = played.cards,
                        .cb = [next](AfterRound after) { *next = after; }});
    return next;
}
