/*
 * Interpolates by the time passed, not by frames, so a slow frame skips values instead of
 * lengthening the run.
 */
#include "game/kit/count_up.h"

#include "engine/engine.h"
#include "game/shell/regional.h"

Task countUp(Ref<Text> text, CountUp how) {
    const auto start = engine().clock.now();
    const auto show = [&](int64_t value) { text->set(how.before + grouped(value) + how.after); };
    while (text) {
        const auto passed = engine().clock.now() - start;
        // A time of 0 leaves here, before the division below.
        if (passed >= how.time) break;
        const double part = static_cast<double>(passed.count()) / static_cast<double>(how.time.count());
        // From 100 to 200 in 800 ms, 200 ms give a part of 0.25 and show 125.
        show(how.from + static_cast<int64_t>(static_cast<double>(how.to - how.from) * part));
        co_await nextFrame();
    }
    show(how.to);
}
