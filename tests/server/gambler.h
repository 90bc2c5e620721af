// A client that plays rounds and buys things, one request at a time; the test decides which balls are called.
#pragma once
#include "tests/server/bare_client.h"

struct Gambler : BareClient {
    using BareClient::BareClient;
    Record buy(int count, int city = 1) {
        ask("joinRoom", {{"cityId", city}});
        room = server->roomOf(uid);
        return dealt = ask("getCard", {{"cityId", city}, {"noOfCards", count}});
    }
    Record enterTournament() {
        ask("playTournament");
        room = server->roomOf(uid);
        return dealt = ask("getTournamentCard", {{"noOfCards", 1}});
    }
    void start() {
        server.pass(1); // a round that she has walked out of ends
        room->startNow();
        server.pass(1);
    }
    void daub(int cell) { // after its ball
        const int number = dealt["card"][0][static_cast<size_t>(cell)];
        room->running()->callNext({number});
        room->running()->callBall();
        daubNumber(number);
    }
    bool daubNumber(int number, int card = 0) {
        return flag(ask("activate", {{"gid", dealt["gid"]}, {"cardId", card}, {"number", number}, {"instantWin", true}}),
                    "pickSuccess");
    }
    bool claim() { return flag(ask("checkBingo", {{"gid", dealt["gid"]}, {"cardId", 0}}), "bingo"); }
    bool win() { // with the first column
        for (int cell = 0; cell < 5; ++cell) daub(cell);
        return claim();
    }
    void finish() {
        while (room->running()->callBall()) {
        }
        server.pass(12);
    }
    bool usePowerUp(int kind) {
        const auto reply = ask("activatePowerUp", {{"gid", dealt["gid"]}, {"id", kind}});
        cells = field(reply, "cells");
        return flag(reply, "success");
    }
    Record redeem(const std::string& product, const std::string& order, const std::string& buyer = "") {
        const Record paid{{"productId", product}, {"orderId", order}};
        return ask("verifyPurchase", {{"receipt", {{"receipt", paid.dump()}, {"buyer", buyer}}}});
    }
    Record signIn(const std::string& provider, const std::string& name) {
        return askInCodes("auth", {{"loginType", provider}, {"access_token", "test:" + name}});
    }
    server::Room* room = nullptr;
    Record dealt, cells; // the cards, and what the last power-up acts on
};
