// Wexley at the foot of build mode: on a banner he says what to do next, or why it can't be done. A line stays until the next.
#pragma once
#include "base/task.h"
#include "game/shell/config.h"
#include "game/tutorial/wexley_banner.h"

enum class BuildHint { welcome = 1, tapBuilding, pressBuild, wellDone, pressClaim, noItems, noCash };

class CityBuildHint {
public:
    // The welcome passes on to tapBuilding by itself, which says what lacks when nothing can be built; after wellDone comes the
    // follow-up, unless another hint came first.
    void changeHints(const Ref<Group>& host, BuildHint hint, std::function<void()> followUp = {});
    void lookAgain(); // whether what he says is lacking still lacks: the shop may have brought it
    void clear() { wexley.view->remove(); }

private:
    BuildHint said = BuildHint::welcome;
    WexleyBanner wexley;
    Timer timerId;
    Scope scope;
};

inline CityBuildHint& cityBuildHint() { return *config.classes.cityBuildHint; }
