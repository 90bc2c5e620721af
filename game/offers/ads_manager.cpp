/*
 * Decides whether a placement gets an offer now, which one, and how it shows, all from remote
 * records and the player's state. load() must have read the records first. ask() then narrows down
 * step by step: isDue() checks start and interval, chooseCategory() takes the first category whose
 * conditions hold, nextBundle() picks a bundle with something for this player, and waterfall() or
 * continuous() shows one offer or all of them. Asking has effects of its own: counters, turns and
 * free claims are kept in the preferences and move on even when nothing shows in the end.
 */
#include "game/offers/ads_manager.h"

#include "game/offers/custom_ads.h"
#include "game/offers/turns.h"
#include "game/shell/remote_values.h"
#include "game/state/player.h"
#include "game/store/free_claims.h"

#include <algorithm>

namespace {
// The short codes of the records.
constexpr auto START_VALUE = "stv", START_CONDITION = "stc", SESSIONS = "s", GAME_PLAYED = "gp", DICE_PLAYED = "dp",
               INTERVAL = "it", INTERVAL_TYPE = "itt", ADS = "a", TYPE = "t", FREE = "f", CITY = "c", DAY_ID = "d", TOKEN = "to",
               CASH = "ca", COLLECTIONS = "co", POWER_UP = "po", TIME_CONTINOUS = "tmc", WATERFALL = "wf", CONTINOUS = "ct",
               PAYING_USER = "pr", NON_PAYING_USER = "ur";

constexpr Millis beforeOffers = 500ms, betweenOffers = 200ms;

Preferences& preferences() { return *engine().preferences; }
int kept(const std::string& key, int absent = 0) { return asWhole(preferences().get(key), absent); }

// A code that isn't listed measures 1, so a start value of 1 or less is met at once and a higher
// one never.
int startMeasure(const std::string& code) {
    if (code == SESSIONS) return player().getSession();
    if (code == GAME_PLAYED) return player().getGamesPlayed();
    if (code == DICE_PLAYED) return player().getDicePlayed();
    return 1;
}

// What a condition "at most so much" is about.
std::optional<int> limited(const std::string& code) {
    // No value means that the code isn't a limit of this kind. Unknown tokens count as 1, so a
    // limit of 0 tokens isn't met by a balance that hasn't been read; unknown cash counts as 0.
    auto& who = player();
    if (code == DAY_ID) return who.getNoOfGameDays();
    if (code == TOKEN) return who.getCredits().value_or(1);
    if (code == CASH) return who.getCash().value_or(0);
    if (code == COLLECTIONS) return who.getCollections(who.getActiveCity());
    if (code == POWER_UP) return who.getPowerUpsCount();
    return {};
}

bool citiesWithin(const Record& range) { // [least] or [least, most]
    if (!range.is_array() || range.empty() || range.size() > 2) return false;
    const int cities = player().getUnLockedCities();
    // With 3 cities [2, 4] and [2] hold and [4] doesn't. A lower bound that isn't a number becomes
    // one more than the player has, so it fails.
    return asNumber(range[0], cities + 1) <= cities && (range.size() == 1 || cities <= asNumber(range[1]));
}
} // namespace

void AdsManager::load() {
    const RemoteValues remote;
    // A new load also lifts the block that a running series of offers puts on ask().
    _showing = false;
    settings = remote.record(config.isIOS() ? "iossettings" : "settings");
    // Without a usable record there are no rules, and ask() answers false for every placement.
    if (!settings.is_object()) settings = Record::object();
    staticAds = remote.text("static_ads");
    // Emptied first, so categories that are no longer listed don't stay from an earlier load.
    _categoryConditions = _categoryDetails = Record::object();
    for (const auto& name : listedKeys(remote.record("category"), "cat")) {
        const Record category = remote.record(name);
        _categoryConditions[name] = field(category, "condition");
        _categoryDetails[name] = field(category, "detail");
    }
    _bundles = remote.record("bundles");
    _bundleCondition = remote.record("bundle_conditions");
    _idsCondition = remote.record("ids_condition");
}

bool AdsManager::Bundle::mayCome() const {
    // The bundle carries a count of windows from when it was picked. If another window has opened
    // since, the numbers differ and the offer gives way. The player's ration is asked about only
    // for bundles marked as rationed.
    return windows == windowsSoFar() && (!rationed || player().mayCome(Uninvited::offer));
}

Later<bool> AdsManager::ask(const std::string& placement, bool rationed) {
    const Record& rule = field(settings, placement);
    // isDue() stands last because it counts: an asking without a rule, or during a series of
    // offers, leaves the interval untouched.
    if (!rule.is_object() || _showing || !isDue(placement, rule)) return atOnce(false);
    const auto category = chooseCategory(placement, rule);
    auto bundle = category ? nextBundle(placement, *category) : std::nullopt;
    // Has to be set before mayCome() reads it, here and again after the wait.
    if (bundle) bundle->rationed = rationed;
    if (!bundle || !bundle->mayCome()) return atOnce(false);

    Later<bool> closed;
    if (bundle->mode == WATERFALL) scope.start(waterfall(placement, *bundle, closed));
    else if (bundle->mode == CONTINOUS) scope.start(continuous(placement, *bundle, closed));
    else closed.set(false);
    return closed;
}

// ---- which offers

// Counts this asking.
bool AdsManager::isDue(const std::string& placement, const Record& rule) {
    // Without a condition of its own the start value is measured in games played.
    const bool started = number(rule, START_VALUE) <= startMeasure(text(rule, START_CONDITION, GAME_PLAYED));
    const int interval = whole(rule, INTERVAL, 1);
    // The first asking finds no count and takes the interval itself, so it is due at once. With an
    // interval of 3 the counts run 3, 4, 5, 6, and the first and fourth askings are due. Askings
    // before the start aren't counted.
    int64_t count = kept(placement + "interval", interval);
    if (started) preferences().set(placement + "interval", count + 1);
    if (text(rule, INTERVAL_TYPE) == GAME_PLAYED) { // after a round, one of all such placements has its turn
        count = player().getGamesPlayed();
        if (count == kept("lastPlayedGame")) return false;
        // The round is used up here even if the interval then says no, so another such placement
        // that asks after the same round gets false.
        preferences().set("lastPlayedGame", count);
    }
    // An interval of 0 or less switches the placement off; the test stands before the remainder,
    // which must not divide by 0.
    return started && interval > 0 && count % interval == 0;
}

std::optional<std::string> AdsManager::chooseCategory(const std::string& placement, const Record& rule) const {
    // The order of the list is the order of preference.
    for (const auto& category : textsOf(field(rule, ADS))) {
        if (!applies(placement, category)) continue;
        // Counted when the category is chosen, even if no bundle or offer comes of it. Categories
        // without this limit keep no count.
        if (const auto times = placement + category + TIME_CONTINOUS;
            field(_categoryConditions, category).contains(TIME_CONTINOUS))
            preferences().set(times, kept(times) + 1);
        return category;
    }
    return {};
}

// All conditions are tested: a free item is left in the shop also when another one fails.
bool AdsManager::applies(const std::string& placement, const std::string& category) const {
    const Record& conditions = field(_categoryConditions, category);
    // A category without conditions always applies.
    if (!conditions.is_object()) return true;
    bool all = true;
    for (const auto& condition : conditions.items()) {
        const std::string& code = condition.key();
        const Record& value = condition.value();
        if (code == CITY) all &= citiesWithin(value);
        else if (code == TIME_CONTINOUS) all &= kept(placement + category + code) < asNumber(value);
        else if (code == TYPE) all &= asText(value) != FREE || leavesFreeItem(category);
        else if (const auto held = limited(code)) all &= *held <= asNumber(value, -1);
    }
    return all;
}

// Until the player has claimed it. The category has its turn only when that can be done now.
bool AdsManager::leavesFreeItem(const std::string& category) const {
    // Only the first offer in the "all" list of the first bundle counts. A category without such a
    // bundle list has nothing to leave and passes; a bundle without a first offer fails.
    const auto bundles = textsOf(field(field(_categoryDetails, category), "ot"));
    if (bundles.empty()) return true;
    const auto offers = textsOf(field(field(_bundles, bundles.front()), "all"));
    if (offers.empty() || offers.front().empty()) return false;
    const auto claimed = offers.front() + "_";
    // 0 stands for not claimed yet. Any other value ends the category's turns for this condition.
    if (!preferences().has(claimed)) preferences().set(claimed, 0);
    if (preferences().get(claimed) != 0) return false;
    if (!freeClaimWaits(offers.front())) leaveFreeClaim(offers.front()); // it shows again and again
    return canBeTaken(offers.front());
}

std::optional<AdsManager::Bundle> AdsManager::nextBundle(const std::string& placement, const std::string& category) const {
    const Record& detail = field(_categoryDetails, category);
    // The first of the three lists that exists is used, even if it is empty.
    const Record& names = field(detail, detail.contains("ot") ? "ot" : detail.contains("r") ? "r" : "ur");
    if (names.is_null()) return {};
    // At most as many tries as there are names: the turn moves on with each one, and without this
    // bound the search would go round for ever when nothing suits the player.
    for (int left = std::ssize(names); left > 0; --left) {
        const auto name = nextInTurn(placement + category, textsOf(names));
        if (name.empty()) return {};
        Bundle bundle = bundleNamed(name, placement + category);
        const bool holdsAny = !bundle.offers.empty();
        std::erase_if(bundle.offers, [](const auto& id) { return !customAds().suits(id); });
        if (!holdsAny || !bundle.offers.empty()) return bundle; // else nothing in it is for this player
    }
    return {};
}

AdsManager::Bundle AdsManager::bundleNamed(const std::string& name, const std::string& category) const {
    auto how = textsOf(field(_bundleCondition, name));
    // Short or absent lists are filled up with empty texts, so the three references below are
    // always valid. A single "wf" gives that mode and no random choice.
    how.resize(3);
    const std::string &mode = how[0], &random = how[1], &randomFor = how[2];
    const Record& lists = field(_bundles, name);
    const bool forAll = lists.contains("all");
    const auto audience = player().getIsPurchased() ? PAYING_USER : NON_PAYING_USER;
    // The turn's key holds placement, category and bundle, so the same bundle goes through its
    // offers separately in each place. A list for all is shuffled for everyone; otherwise only the
    // audience named in the third entry gets a random choice.
    return Bundle{.turn = category + name,
                  .offers = textsOf(field(lists, forAll ? "all" : audience)),
                  .mode = mode.empty() ? WATERFALL : mode,
                  .random = !random.empty() && (forAll || randomFor == audience)};
}

// ---- how they show

Task AdsManager::waterfall(std::string placement, Bundle bundle, Later<bool> closed) {
    // The task goes on after ask() has returned, so it owns its copies of the bundle and the
    // placement.
    co_await wait(beforeOffers);
    if (!bundle.mayCome()) { // an ad was faster, or the player
        closed.set(false);
        co_return;
    }
    const int count = static_cast<int>(bundle.offers.size());
    std::string offer;
    // The turn moves on only after the wait and the test above, so an offer that had to give way
    // comes first the next time.
    if (!bundle.random) offer = nextInTurn(bundle.turn, bundle.offers);
    else if (count > 0) offer = bundle.offers[static_cast<size_t>(engine().random.whole(0, count - 1))];
    if (!offer.empty()) co_await showWithFollowUp(offer, placement);
    // Tells that an offer had its turn, not that the player bought it.
    closed.set(!offer.empty());
}

Task AdsManager::continuous(std::string placement, Bundle bundle, Later<bool> closed) {
    // Keeps ask() from starting another bundle in the pauses between these offers.
    _showing = true;
    co_await wait(beforeOffers);
    const bool mayCome = bundle.mayCome(); // or an ad was faster, or the player
    size_t shown = 0;
    // An empty name ends the series early. With two names and an empty one after them shown stops
    // at 2 of 3, and the answer is false.
    for (; mayCome && shown < bundle.offers.size() && !bundle.offers[shown].empty(); ++shown) {
        if (shown > 0) co_await wait(betweenOffers);
        co_await showWithFollowUp(bundle.offers[shown], placement);
    }
    closed.set(mayCome && shown == bundle.offers.size());
    _showing = false;
}

// Who buys may get something for free. Nothing follows that, whatever the configuration says.
Task AdsManager::showWithFollowUp(std::string offer, std::string placement) {
    const auto closed = customAds().show(offer, placement);
    // A result that is there already means that nothing came up, so the player's ration isn't
    // used.
    if (!closed.ready()) player().nowComes(Uninvited::offer);
    const bool bought = co_await closed;
    // A copy and not a reference, because load() may replace the records while the follow-up is on
    // the screen.
    const Record followUp = field(_idsCondition, offer);
    if (!bought || !followUp.is_string()) co_return;
    // The claim is left before the second popup, so the free item still waits if that popup can't
    // come or is closed untouched.
    leaveFreeClaim(asText(followUp));
    countBoughtAlert();
    if (canBeTaken(asText(followUp))) co_await customAds().show(asText(followUp));
}
