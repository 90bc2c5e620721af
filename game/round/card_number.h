// A square of a card: a number, the daub on it, and what else lies there. It daubs at the tap and tells the server, which may
// take the daub back.
#pragma once
#include "base/task.h"
#include "engine/display.h"
#include "game/kit/animation.h"
#include "game/round/card_table.h"

#include <functional>

enum class CellReward { none = 0, chest = 1, cash = 2 }; // as the server counts them

// What a cell tells its card.
struct CellListeners {
    std::function<void()> daubed;                           // the server is being told
    std::function<void()> FOR_BINGO, TUT_BINGO, AUTO_BINGO; // it says that the card holds a bingo,
    std::function<void()> INSTANT_WIN_BINGO;                // won by an instant win
    std::function<void()> DEACTIVE_WILD_DAUB;               // a wild daub was used up
    std::function<void()> INCREAMENT_BOX, INCREAMENT_CASH;  // a chest or cash was daubed
};

// Where the parts of a cell stand on the card: what flies up from one must not hide behind the next.
struct CellLayers {
    Ref<Group> cells, above;
};

struct CellOptions {
    int number = 0;
    float x = 0, y = 0;
    int cardId = 0; // from 0
    CellReward reward = CellReward::none;
};

struct Release { // of a finger, or what the card does in its place
    bool automatic = false;
    bool boost = false; // an automatic daub of a called number: it fills the meter
};

class CardNumber {
public:
    CardNumber(const CellLayers& layers, CardTable& table, const CellListeners& tell, const CellOptions& options);

    void initEveryThing(); // from now on it can be touched
    Task playAnimation();  // its reward appears, then the same
    void disableTouch();   // its card has claimed
    void becomeFreeCentre();

    void activateClick() { _active = true; } // the number was called, or a power-up allows it
    void call() { called = _active = true; }
    void activateNumber(Release how = {}); // daubs it, or marks one that wasn't called yet
    void blink();                          // flashes when the player misses it
    void wildDaubAnimation();              // any number of the card may be daubed
    void deactivateWildDaub() { _wildDoub = false; }

    void activatePuzzle();
    void addCoinOrChest(CellReward reward);
    void instantWin();

    bool isActive() const { return !_msgSent; } // not daubed
    bool isDaubed() const { return daubed || free; }
    bool hasWon() const { return _canWin && called && daubed; }
    bool isClickActive() const { return _active; }
    bool isTouchEnabled() const { return _isEnable; }
    bool isInstantWinActive() const { return _canWin; }
    bool isPuzzleActive() const { return _isPuzzle; }
    bool isSpecial() const { return reward != CellReward::none; }
    bool isWildDaubActive() const { return _wildDoub; }
    int getNumber() const { return _id; }

private:
    struct Daub : Release {
        bool wild = false;
    };
    bool touched(const Touch& touch);
    void daub(Daub how);
    Task celebrate(Daub how);
    Task askServer(Daub how);
    void takeBack(); // the server refused it
    Task flyUp(std::string words, Color color, float alpha);

    Task overdue();
    Task wild();
    Pause flash();
    void look(); // at rest
    void colourDigits();

    void layReward();
    Task rewardFalls();
    Task starFalls();
    Task showPiece();
    void restPiece();
    Task swing(Millis time);
    std::shared_ptr<Animation> clip(std::string_view skeleton);
    bool quiet() const; // on a page of eight cards that plays by itself

    const int _id, _cardId;
    CardTable& table;
    const CellListeners& tell;
    CellReward reward;
    bool _force = false; // a power-up put the reward there

    Ref<Group> _group, above, _autoDaubAssets;
    Ref<Image> _spe, _puzzle;
    Ref<Group> _daubStyle;
    Ref<Shape> light; // behind a flashing number
    Ref<Text> _textField;

    bool _isEnable = false, free = false, closed = false; // a finger may touch it; it is the centre; its card has claimed
    bool _msgSent = true;                                 // nothing can be done with it: not yet enabled, daubed or closed
    bool _active = false, called = false;                 // the number may be daubed; it has been called
    bool _clicked = false;                                // it is covered, by a daub or the player's own mark
    bool daubed = false;                                  // the server has been told
    bool _wildDoub = false, _canWin = false, _isPuzzle = false, blinks = false, onStar = false;
    Scope scope;
};
