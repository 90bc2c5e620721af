// Replies that change what the player holds. They all go one way: the connection takes their totals into the player's state the
// moment that they arrive, also when they come late or their screen has gone. No screen writes a balance; it only shows the gain.
//
//   const Goods goods = co_await connection().requestGoods("connector.entryHandler.getManualReward", {{"pp", 2}});
//   if (!goods) co_return giveButtonsBack();
//   co_await flyToTopBar(goods.gain, {.parent = popup.view});
//
// Tokens, cash, power-ups, looks, the whole profile and the times of boosts are taken in here: goods.cpp has a row for each
// route.
// The end of a round: round_end.h. Answers that are lost or out of order: ledger.h.
#pragma once
#include "base/record.h"
#include "game/state/gain.h"

#include <string_view>

struct Goods {
    enum Outcome { unanswered, refused, granted } outcome = unanswered;
    Record reply = {};
    Gain gain = {}; // by how much the balances have changed; the top bar waits with it for as long as somebody holds it
    explicit operator bool() const { return outcome == granted; }
};

// The server's own failure, an empty record, or something unreadable: never a success, whatever was asked.
bool isFailure(const Record& reply);

bool changesGoods(std::string_view route); // it has a row

// For a route without a row nothing is stored, and all but a failure counts as granted.
Goods takeGoods(std::string_view route, const Record& asked, const Record& reply);
