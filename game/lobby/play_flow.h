// What a press on PLAY sets going: see play_loop.h for how card selections and rounds come back here.
#pragma once
#include "game/kit/animation.h"
#include "game/kit/new_button.h"
#include "game/round/play_loop.h"

#include <memory>

class CardSelection;
class MainMenuUI;

class PlayFlow {
public:
    explicit PlayFlow(MainMenuUI& lobby);
    ~PlayFlow();

    // The bar's PLAY, or the one that the tutorial shows. Gives the loop that card selections and rounds call.
    PlayLoop handleButtonEvent(Ref<Button> pressed);

    // Can the active city's collection and the player's cash pay for a building that doesn't stand yet?
    static bool calculateBuildReq();

private:
    // One press, with all that follows from it.
    struct Press {
        ~Press();
        Ref<Button> button;
        int retries = 0;
        Ref<Shape> blocker;
        std::shared_ptr<Animation> spinner;
        void unblock(); // the screen can be touched again
    };
    using SharedPress = std::shared_ptr<Press>;
    PlayLoop loop(SharedPress press);
    Task playLoop(SharedPress press, PlayStep step);
    Task interlude(PlayStep step);
    Task openCardSelection(SharedPress press, CardChoice autoBuy);
    Task takeSeat(SharedPress press, CardChoice autoBuy);
    void restoreLobby(const SharedPress& press);
    void block(Press& press) const;
    std::shared_ptr<Animation> spinner() const;

    MainMenuUI& lobby;
    std::shared_ptr<CardSelection> selection;
    std::unique_ptr<Scope> seating; // of that selection
    Scope scope;
};
