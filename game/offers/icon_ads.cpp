/*
 * Keeps a gift picture in the lobby and decides which offer a tap on it opens. create builds the
 * group and calls load, which reads the remote record through get, draws the gift and starts a
 * timer. Each tick then puts the id of one offer into current, and the tap hands that id to
 * customAds. load can be called again for new remote values, since it first clears the old timer,
 * picture and id.
 */
#include "game/offers/icon_ads.h"

#include "game/kit/animation.h"
#include "game/kit/veil.h"
#include "game/offers/ads_manager.h"
#include "game/offers/custom_ads.h"
#include "game/offers/turns.h"
#include "game/shell/remote_values.h"
#include "game/state/player.h"

const Record& IconAds::get() {
    record = readRecord(offers().getStaticAds().value_or("")).value_or(Record());
    if (!flag(record, "show")) record = nullptr;
    return record;
}

void IconAds::create(Group& parent, float x, float y) {
    destroy();
    group = parent.group({.x = x, .y = y});
    load();
}

void IconAds::load() {
    ticking.cancel();
    group->removeChildren();
    current.clear();
    const double seconds = number(get(), "time");
    if (!group || seconds < 1 || !field(record, "data").is_object()) return;

    gift = group->group();
    Animation::create({.skeleton = "icons", .parent = gift, .scale = 0.8f, .dontClear = true})->play("icon_gift", {.loop = true});
    gift->rect({.width = 160, .height = 160, .alpha = 0.01f})->onTap([this](const Touch&) { // swipes pass
        if (!duskFalls()) customAds().show(current, "icon_ads");
        return true;
    });
    tick();
    constexpr double aDay = 86'400;
    // Rounded to whole milliseconds and held to a day at most: 2.5 seconds give 2500, and 100,000
    // seconds give 86,400,000.
    ticking = engine().timers.every(Millis(std::lround(std::min(seconds, aDay) * 1000)), [this] { tick(); });
}

// The offers for everybody, then those for payers or for the others.
void IconAds::tick() {
    const Record& lists = field(record, "data");
    auto numbers = textsOf(field(lists, "o"));
    // A payer for whom the record has no p array gets the u list, like the others.
    const bool payers = player().getIsPurchased() && field(lists, "p").is_array();
    std::ranges::copy(textsOf(field(lists, payers ? "p" : "u")), std::back_inserter(numbers));
    std::erase_if(numbers, [](const auto& number) { return !customAds().suits("ids" + number); });
    current = numbers.empty() ? "" : "ids" + nextInTurn("iconId", numbers);
    gift->visible = !numbers.empty();
}

void IconAds::destroy() {
    ticking.cancel();
    group->remove();
    current.clear();
}
