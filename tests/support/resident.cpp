/*
 * Plays a game through many days, as someone with fixed habits would, and keeps count of what
 * happened. live() alternates nights and evenings; in the evenings play() is called over and over,
 * with look() to observe and goOn() to choose the next tap between rounds. look() compares what
 * shows now with what showed before, so that a thing is counted when it appears and not for as
 * long as it stays. What it notes in the last entry of days also steers playOn() and
 * chooseCards().
 */
#include "tests/support/resident.h"

#include "engine/phone/local.h"
#include "game/kit/texture_manager.h"
#include "game/state/player.h"
#include "game/store/in_app_shopping_manager.h"
#include "rules/card_prices.h"
#include "server/worth.h"
#include "tests/support/analytics.h"
#include "tests/support/targets.h"

#include <fmt/ranges.h>

namespace {
constexpr double aDay = 86'400;

int powerUpsOf(const server::Account& account) {
    int count = 0;
    for (int kind = 1; kind <= rules::powerUpCount; ++kind) count += account.powerUps(kind);
    return count;
}
} // namespace

// The evenings have a generator of their own, so their length doesn't depend on how many numbers
// were drawn during play.
Resident::Resident(uint64_t seed, const Habit& habit) : Beginner(seed), habit(habit), seed(seed), evenings(seed) {}

void Resident::live(int count) {
    for (int day = 1; day <= count; ++day) {
        if (day > 1) night();
        days.emplace_back();
        errands.clear();
        if (day > 1) errands = {"FREE\nDAILY SPIN", "POTION\nLAB"};
        if (day > 1 && habit.videos) errands.insert(errands.end(), 3, "FREE\nBONUS");
        if (day % 2 == 0) errands.push_back("DAILY\nTOURNAMENT");
        if (day == 2) shop();
        broke = false;
        // No count of rounds is -1, so the first refusal of a day is counted even before its first
        // round.
        refusedIn = -1;
        // Six to twelve spells of five minutes make 30 to 60 minutes, or fewer when the tokens run
        // out.
        for (int left = evenings.whole(6, 12); left > 0 && !broke; --left) playOn(5min);
        // Up to ten half minutes more, so that a round under way or cards already bought can end
        // before the day is summed up.
        for (int minutes = 0; minutes < 10 && (seat() || room().hasCards(::player().getLocalID())); ++minutes) play(30s);
        days.back().tokens = account().tokens();
        days.back().tasks = static_cast<int>(std::ranges::count_if(::player().getDailyProgress(), &Quests::Progress::done));
    }
}

// Three such times without a round, and something holds the player up.
void Resident::playOn(Millis time) {
    const int before = days.back().rounds;
    play(time);
    idle = days.back().rounds > before || seat() || broke ? 0 : idle + 1;
    if (idle == 3) throw Lost(fmt::format("no way into a round on day {}; there is: {}", days.size(), texts()));
}

// To some hour of the next day.
void Resident::night() {
    // The next midnight in Greenwich plus 7 to 13 hours: from Monday at 20:00 it goes to Tuesday
    // between 7:00 and 13:00.
    const double morning = (std::floor(engine->clock.utc() / aDay) + 1) * aDay + 7 * 3600 + random.whole(0, 6 * 3600);
    const double asleep = morning - engine->clock.utc();
    if (random.chance(0.5)) return sleep(Millis(static_cast<int64_t>(asleep * 1000)));
    // The other half of the nights end the game. The clock is set first because restart() carries
    // its time over to the new engine.
    engine->clock.setUtc(morning);
    restart();
    // Each new engine starts from the same seed; without this, the days after a restart would draw
    // the same numbers.
    engine->random.seed(seed + days.size());
    toLobby();
}

void Resident::shop() {
    if (!habit.product) return;
    local<LocalStore>(engine->phone->store).answer = LocalStore::buy;
    shopping().purchase({.purchaseId = habit.product, .purchaseType = habit.product});
}

int Resident::slips() {
    int count = 0;
    // Counts purchases of what the habit doesn't include. The null test goes first, as without a
    // product there is nothing to compare.
    for (const auto& [product, times] : account().own()["bought"].items())
        if (!habit.product || product != habit.product) count += asWhole(times);
    return count;
}

server::Room& Resident::room() {
    auto& tournament = server().tournamentRoom();
    const auto& uid = ::player().getLocalID();
    return tournament.seatOf(uid) || tournament.waits(uid) ? tournament : Beginner::room();
}

// ---- what comes

void Resident::come(int& kind) {
    ++kind;
    ++inThisPause;
}

void Resident::countPowerUp(const std::string& kind) {
    ++powerUps;
    const bool hasXp = ::player().getBoosterActive(rules::doubleXp);
    // At most one per use: the kind is already in atWork for this round, or double XP is running
    // anyway. A second "DoubleXP" in a round adds one, not two.
    if (kind == "DoubleXP" || kind == "DoubleWinnings" || kind == "Supercharger")
        wasted += !atWork.insert(kind).second || (kind == "DoubleXP" && hasXp);
}

void Resident::look() {
    // Kept from before Beginner::look(), to tell below whether a round has just begun or ended.
    const bool before = inRound;
    Beginner::look();
    int offers = 0;
    for (const auto& kind : logged("power_up_used", "poweruptype")) countPowerUp(kind);
    for (const auto& event : takeLogged()) {
        if (event == "powerUp_spinner_tab") come(wheels);
        else if (event == "rateus_popup") come(ratings);
        else if (event == "ads_show" || event == "popup_outOf" || event == "popup_expower") come(offers);
    }
    const bool ad = sees("The game goes on in");
    // The exchange remembers the last look, so an ad that stays for many looks is counted once.
    if (!std::exchange(adShows, ad) && ad) come(uninvitedAds);
    const bool site = sees(art::cityBuild["backtocities_up"]);
    if (!std::exchange(siteShows, site) && site && !nextBuilding() && !treasureWaits()) come(idleSites);

    auto* here = seat();
    const bool begins = here && !before;
    if (begins) {
        ++days.back().rounds;
        days.back().ready += powerUpsOf(account()) >= 3;
        lastCard.reset();
        atWork.clear();
    }
    // A pause ends with the first call of the round, not with the seat, so what pops up while the
    // player sits and waits belongs to it.
    if (here && pausing && !room().running()->soFar().empty()) {
        pauses.push_back(std::exchange(inThisPause, 0));
        pausing = false;
    }
    // Set once a round, when the last card is claimed; the time from then to the end of the round
    // is what the player merely watches, and the longest is kept.
    if (here && !lastCard && std::ranges::all_of(here->cards, &server::Card::claimed)) lastCard = engine->clock.now();
    if (before && !here) {
        pausing = true;
        if (lastCard) watching = std::max(watching, engine->clock.now() - *lastCard);
    }
}

bool Resident::treasureWaits() { // for who has built the whole city
    const int buildings = asWhole(account().extended()["city_building"][static_cast<size_t>(::player().getActiveCity() - 1)]);
    // It is the number of digits that counts, not the value: 111 and 321 both stand for three
    // buildings.
    return std::to_string(buildings).size() == rules::buildingCount;
}

// ---- what the player does between the rounds

void Resident::goOn() {
    // The order of the questions is their priority: the first that fits decides, and at most one
    // tap follows before the screen is looked at again.
    const auto found = targets();
    if (sees("Contact Support")) return Beginner::goOn(); // a window about the connection, over a screen that stays live
    if (found.button(art::cardSelection["1card"])) return chooseCards();
    if (const auto cards = found.button(art::dailyTour[habit.cards > 2 ? "dt_4card" : "dt_2card"]))
        return room().hasCards(::player().getLocalID()) ? void() : tap(cards->bounds().middle());
    if (const auto play = found.button("Play Game")) return tap(play->bounds().middle());
    if (const auto back = found.button(art::halloween_event["backup"])) return brew() ? void() : tap(back->bounds().middle());
    if (const auto results = found.button("CONTINUE")) return tap(results->bounds().middle());
    if (sees("WIN FREE DAILY REWARDS") && !found.button("COLLECT"))
        if (const auto spin = found.button("SPIN")) return tap(spin->bounds().middle());
    if (sees("SPIN & WIN UP TO")) { // for money
        const auto close = found.button(art::dailySpin["Close_up"]);
        // While the button to close isn't there yet, it waits rather than tap anything else.
        return close ? tap(close->bounds().middle()) : void();
    }
    if (const auto video = habit.videos ? found.button("Get") : Ref<>()) return tap(video->bounds().middle());
    if (doErrands(found)) return;
    Beginner::goOn();
}

bool Resident::doErrands(const Targets& found) {
    if (!found.play || found.veiled) return false;
    while (!errands.empty()) {
        const auto icon = errands.front();
        // Struck off before the look, so an errand whose icon doesn't show is dropped instead of
        // holding up the others. The three entries for the bonus allow three taps, one a call.
        errands.erase(errands.begin());
        if (!sees(icon)) continue;
        tap(where(icon).middle());
        return true;
    }
    return false;
}

// One potion into the mixture, or the two that are in it. False: there are too few.
bool Resident::brew() {
    if (sees(art::halloween_event["mixup"])) return tap(art::halloween_event["mixup"]), true;
    auto shelf = texts();
    std::erase_if(shelf, [](const auto& words) { return !words.starts_with('x'); });
    constexpr size_t kinds = rules::potions.size();
    if (shelf.size() < kinds) return false;
    std::vector<size_t> held;
    // The last texts that begin with x are taken as the counts, in the order of the potions. With
    // three kinds, x9, x0, x2, x1 would leave the second and third to choose from.
    for (size_t kind = 0; kind < kinds; ++kind)
        if (shelf[shelf.size() - kinds + kind] != "x0") held.push_back(kind);
    if (held.empty()) return false;
    const size_t kind = held[static_cast<size_t>(random.whole(0, static_cast<int>(held.size()) - 1))];
    return tap(art::halloween_event[rules::potions[kind].name()]), true;
}

void Resident::chooseCards() {
    if (room().hasCards(::player().getLocalID())) return;
    auto& held = account();
    const int city = ::player().getActiveCity(), tier = habit.dearest ? rules::openTier(held.cities()) : 1;
    const bool free = asWhole(held.profile()["gifts"][static_cast<size_t>(city - 1)]) == -1;
    const Point panel = where(art::cardSelection["Base"]).middle();
    // One tap raises the tier and the method returns; later calls go on until the label of the
    // wanted tier shows.
    if (tier > 1 && !sees(std::string(rules::cardTiers[static_cast<size_t>(tier - 1)].label)))
        return tap(art::cardSelection["Boost_+_button_up"]);
    int count = habit.cards;
    if (count == 8 && held.level() < 10) count = 4;
    const auto lacks = [&](int cards) {
        // A free gift covers fewer than eight cards; eight are paid for even then.
        return !(free && cards < 8) && rules::priceOfCards(server::worth::card(city), tier, cards) > held.tokens();
    };
    // Asked again after the same number of rounds, the same refusal isn't counted twice.
    if (lacks(count) && std::exchange(refusedIn, days.back().rounds) != days.back().rounds) ++days.back().refused;
    while (count > 1 && lacks(count)) count /= 2;
    if ((broke = lacks(count))) return;
    constexpr float pricesY = 68;
    // Places are measured from the middle of the panel. The habit has to be 1, 2, 4 or 8 cards,
    // for any other count lands on the place for eight.
    const float x = count == 1 ? -705 : count == 2 ? -395 : count == 4 ? -75 : 270;
    tap(panel + Point{x, pricesY});
}
