// A bingo card with its button. It passes called numbers and power-ups on to its cells and claims its bingo, once.
#pragma once
#include "game/kit/new_button.h"
#include "game/round/card_number.h"

#include <initializer_list>

class Card {
public:
    // The middle of the card stands at this place.
    Card(Group& parent, CardTable& table, const CardNumbers& numbers, int serverCardId, Point at);

    // Told when the claim has ended the round, with the record that ends it.
    void setMessageProcess(std::function<void(const Record&)> process) { _messageProcess = std::move(process); }

    void enable(); // BINGO can be pressed
    void buttonVisiblity(bool visible);
    void initEveryThing();
    void start(); // rewards appear
    bool hasShadowCard() const { return _shadowCard != nullptr; }
    Later<> playShadowAnimation();

    void activateNumber(int number);
    void canForceBlink(bool on) { _canBlink = on; }
    void activateAutoDoub() { _forceAutoDoub = true; }
    void activateAutoBingo() { _forceAutoBingo = true; }

    // Power-ups and the puzzle choose cells by themselves, unless the server has.
    void activateRandomNumbers(int count, const ChosenCells& chosen);
    void activateRandomPuzzle(int count);
    void addChestOrCoins(CellReward kind);
    void addInstantWin(const ChosenCells& chosen);
    void activateWildDoub(); // one more cell may be daubed, whatever its number

    std::vector<int> puzzleNumbers() const;
    bool isActive() const { return !_bingoCalled; }
    const Ref<Group>& getGroup() const { return _group; }

private:
    using Wish = std::function<bool(const CardNumber&)>;
    CardNumber* cellOf(int number) const;
    std::vector<CardNumber*> open() const;
    std::vector<CardNumber*> choose(int count, std::initializer_list<Wish> wishes, const ChosenCells& byServer = {}) const;
    void deactivateWildDaub();
    void lookForBingo();
    bool claimsByItself() const;
    void bingoHint();
    Task glow();
    void claim();
    Task _checkBingo();
    Task cheer();
    Task badCall();

    CardTable& table;
    const int _serverCardId;
    CellListeners listeners;
    std::vector<std::unique_ptr<CardNumber>> cells;
    std::function<void(const Record&)> _messageProcess;

    Ref<Group> _group;
    Ref<NewButton> _bingoButton;
    Ref<Image> hint; // light around the button
    std::shared_ptr<Animation> _animation, _shadowCard;
    int _wildDaubCount = 0;
    bool _bingoCalled = false, _bingoHintShowing = false;
    bool holdsBingo = false;
    bool _forceAutoBingo = false, _forceAutoDoub = false, _canBlink = false;
    Scope scope;
};
