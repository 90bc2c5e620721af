// The arrows beside a city, which lead to its neighbours.
#include "engine/engine.h"
#include "engine/preferences.h"
#include "game/kit/animation_class.h"
#include "game/shell/config.h"
#include "game/state/player.h"
#include "game/state/tables/cities.h"

void AnimationClass::createAnimationArrowBtn(const ClipOptions& options, std::function<void(int city)> listener,
                                             TouchListener swiped) {
    if (!create(Kind::plain, options)) return;
    const auto tapped = [right = options.clip == "arrowright", listener = std::move(listener)] {
        if (!listener) return;
        if (right) {
            auto& preferences = *engine().preferences;
            Record tutorial = preferences.get("tutorial");
            if (!tutorial.is_object()) tutorial = Record::object();
            tutorial["unlockCity"] = true;
            preferences.set("tutorial", tutorial);
        }
        const int city = config.classes.setGetClass->getActiveCity() + (right ? 1 : -1);
        if (city >= 1 && city <= tables::cityCount) listener(city);
    };
    touchArea({options.x, options.y}, 200, 200, tapped, std::move(swiped));
}
