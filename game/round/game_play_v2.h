// A round of bingo, from "Ready!" to the reward screen. It keeps what the server says in a queue and handles one push at a
// time: called balls, the bingos of all players, the end.
//
//   connection().handOver();   // at the push that starts the round: balls may be called before the screen stands
//   GamePlayV2::create({.cards = cards, .gameDetails = details, .callback = listener, .parent = view});
//
// The listener is told once: as soon as a round has broken off, or by the last popup after one that came to its end.
#pragma once
#include "base/task.h"
#include "engine/display.h"
#include "game/round/card_display.h"
#include "game/round/card_management.h"
#include "game/round/game_boost_details.h"
#include "game/round/game_powerup.h"
#include "game/round/play_loop.h"
#include "game/round/rankings.h"

#include <deque>
#include <memory>

struct RoundOptions {
    std::vector<CardNumbers> cards; // 1, 2, 3, 4 or 8
    SharedDetails gameDetails = std::make_shared<GameDetails>();
    PlayLoop callback = {};
    Ref<Group> parent = {}; // none: above everything
};

class GamePlayV2 {
public:
    static void create(RoundOptions options); // a round that still runs breaks off first
    static void clear();                      // breaks off the round that runs, if any
    ~GamePlayV2();

private:
    explicit GamePlayV2(RoundOptions options);
    void build();
    void createPatternsHint();
    void showPatterns();
    void listen();
    Task intro();
    void openCurtain();
    Task shout(const char* word);
    void readPushes();
    void process(const Record& push);
    void watch();

    // A round ends once. The first reason counts, and nothing that comes later.
    Task roundOver(Record reward);
    void giveUp();   // with the cards
    void breakOff(); // no rewards, and back to the lobby
    void clearAway();
    Task leave();
    void lose(const std::string& event, const std::string& reason, const Record& push); // the server gave up
    void lineLost(const std::string& reason);
    void returnToCities();

    const RoundOptions options;
    const SharedDetails gameDetails;
    Ref<Group> view, curtain; // the curtain: words over a dark screen
    Ref<Image> background;
    std::unique_ptr<GameBoostDetails> boosts;
    std::unique_ptr<Powerup> meter;
    std::unique_ptr<CardManagement> cards;
    std::unique_ptr<CardDisplay> bar;
    std::unique_ptr<Rankings> rankings;
    std::deque<Record> pushes; // not yet handled, the oldest first
    int silence = 0;           // seconds since the last push
    bool resumed = false;      // the game came back from the background during this round
    bool goesOn = false;       // for the others: only this player leaves, or has lost the line
    Scope playing;             // until the round ends
    Scope scope;
};
