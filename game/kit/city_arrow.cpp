// The arrows beside a city, which lead to its neighbours.
#include "game/kit/animation_class.h"
#include "game/state/player.h"
#include "rules/cities.h"

void AnimationClass::createAnimationArrowBtn(const ClipOptions& options, std::function<void(int city)> listener,
                                             TouchListener swiped) {
    if (!create(Kind::plain, options)) return;
    // The direction is fixed here by the clip: "arrowright" leads to the next city, every other
    // clip to the previous one.
    const auto tapped = [right = options.clip == "arrowright", listener = std::move(listener)] {
        if (!listener) return;
        if (right) player().setTutorial("unlockCity");
        // Read at the tap, so the arrow follows a change of the active city. In city 1 the left
        // arrow arrives at 0, and the listener isn't called.
        const int city = player().getActiveCity() + (right ? 1 : -1);
        if (city >= 1 && city <= rules::cityCount) listener(city);
    };
    touchArea({options.x, options.y}, 200, 200, tapped, std::move(swiped));
}
