/*
 * Draws the player's card and seven counters once, and fills in what can change at each update().
 * The constructor and its two helpers keep references to the texts, badges and pictures that
 * update() then sets from the player's state. The flag's slot and the button under the portrait
 * both lead to openPicker(), which runs the picker on the tab's scope. The name is written at
 * construction only.
 */
#include "game/profile/player_profile.h"

#include "engine/engine.h"
#include "game/kit/by_language.h"
#include "game/kit/fitted_text.h"
#include "game/kit/new_button.h"
#include "game/profile/avatar_and_flags.h"
#include "game/shell/regional.h"
#include "game/state/player.h"
#include "rules/gifts.h"

namespace {
// The usual value is what whole() falls back on, for instance the standard daily tokens.
std::string statistic(std::string_view name, int usual = 0) { return grouped(whole(player().getStatsData(), name, usual)); }
std::string completedCities() { return std::to_string(player().getAchievementsCompleted()); }

// Of "2018-04-23...".
std::string joinedDate() {
    const auto& date = player().getSignupDate();
    // In "2018-04-23" the month is the two characters from 5 and the day those from 8. A shorter
    // text gives month 0, which also keeps substr() from starting past the end and throwing.
    // Without a valid month today's date is shown.
    const int month = date.size() >= 10 ? asWhole(date.substr(5, 2)) : 0;
    if (month >= 1 && month <= 12) return shortDate(asWhole(date.substr(0, 4)), month, asWhole(date.substr(8, 2)));
    const auto today = engine().clock.local();
    return shortDate(today.year, today.month, today.day);
}

// One box: the frame and caption are fixed, while the function is called again at each update.
struct Counter {
    std::string_view box, label;
    std::string (*value)();
    float size = 40;
};
constexpr size_t firstRow = 4;
// The order is that of the boxes on the tab, the first four above and the other three below. The
// length must match that of the counters member, since both are walked by the same index.
constexpr std::array<Counter, 7> allCounters{{
    {"totalbingos", "Total Bingos", [] { return statistic("total_bingos"); }},
    {"dailycredits", "Daily Tokens", [] { return statistic("daily_credits", rules::dailyTokens); }},
    {"dailycash", "Daily Cash", [] { return statistic("daily_cash", rules::dailyCash); }},
    {"joineddate", "Joined on", joinedDate, 48},
    {"achievements", "Achievements", completedCities},
    {"citiescompleted", "Cities Completed", completedCities},
    {"cardsplayed", "Cards Played", [] { return statistic("cards_played"); }},
}};
} // namespace

PlayerProfile::PlayerProfile(Popup& window) : Tab(window, "statstitle", "Profile") {
    const auto card = view->group({.y = -192});
    card->image(art::profile["playercard"]);
    // updatePFF is empty until this call, and update() uses it without asking, so it has to happen
    // in the constructor.
    addPortrait(*card->group({.x = -490, .y = -10}));

    const auto slot = pressable(*card, art::profile["countryflagslot"], {-200, -62}, [this] { openPicker(); });
    // Leaves a rim of 10 at each side and 12 above and below.
    const Point flag = art::profile.size("countryflagslot") - Point{20, 24};
    // The first flag only fills the place until update() sets the player's.
    flagImages = slot->image(art::avatarNFlag["flag1"], {.y = -2, .width = flag.x, .height = flag.y});
    // A name is the player's own text, so it is kept out of translation.
    card->text(shownName(),
               {.x = -72, .y = -66, .size = 70, .anchor = left, .maxWidth = 720, .translate = false, .outline = ink::line});

    constexpr Point bar{140, 86};
    experience.addMaskToProgress({.group = card,
                                  .X1 = bar.x,
                                  .Y1 = bar.y,
                                  .X2 = bar.x,
                                  .Y2 = bar.y,
                                  .texture = art::profile,
                                  .backFrameName = "profileprogressbase",
                                  .frameName = "profileprogress",
                                  .maskPath = "images/mask/levelprogressbarmask.jpg",
                                  .fontSize = 54,
                                  .xpProgressBar = true});
    experience.progressText = card->text("", {.x = bar.x, .y = bar.y - 3, .outline = ink::line});
    vipBadge = card->image(art::avatarNFlag["vipbadge"], {.x = bar.x + 470, .y = bar.y});
    addCounters();
}

void PlayerProfile::addPortrait(Group& place) {
    const float size = place.image(art::profile["profilepic"])->width;
    updatePFF.emplace(place, "images/mask/avatarmaskstats.jpg", size - 20, size + 20);
    const auto star = place.group({.x = -118, .y = -108});
    star->image(art::profile["level"]);
    levelStarText = star->text("", {.y = 3, .color = ink::brown, .font = fontFor("normal_font_num"), .maxWidth = 56});
    levelStarText->setSize(48);
    const auto change = newButton(place, {.up = art::profile["changeavatarup"],
                                          .down = art::profile["changeavatardown"],
                                          .y = 140,
                                          .onRelease = [this] { openPicker(); },
                                          .txt = {.text = "Change", .y = -2, .outlineColor = ink::green}});
    newAvatars = NewsBadge(*change, {100, -30});
}

void PlayerProfile::addCounters() {
    for (size_t i = 0; i < allCounters.size(); ++i) {
        const Counter& counter = allCounters[i];
        const bool above = i < firstRow;
        // Centres both rows: indexes 0 to 3 give -1.5 to 1.5, and 4 to 6 less 5 give -1, 0 and 1.
        // With 356 between columns the upper row reaches from -534 to 534.
        const float column = static_cast<float>(i) - (above ? 1.5f : firstRow + 1);
        const auto box = view->group({.x = 356 * column, .y = above ? 124.0f : 332.0f});
        box->image(art::profile[counter.box]);
        fitted(*box, counter.label, {.y = -67, .size = 35, .maxWidth = 310, .outline = ink::line, .outlineColor = ink::blue});
        // The date is recognised by its function, so a wrapper around joinedDate in the table
        // would lose it the font with letters.
        const bool words = counter.value == joinedDate; // months have names
        counters[i] = box->text("", {.x = 52,
                                     .y = 24,
                                     .color = ink::brown,
                                     .font = fontFor(words ? "normal_font" : "normal_font_num"),
                                     .maxWidth = 200,
                                     .translate = false});
        // Only the date shrinks by language: its 48 becomes 38.4 in Japanese and 40.8 in Thai.
        counters[i]->setSize(counter.size * (words ? byLanguage({{"ja", 0.8f}, {"th", 0.85f}}) : 1));
    }
}

void PlayerProfile::opened() { logProfileEvent("stats_tab"); }

// Runs at each selection of the tab and at each change of the profile, so it sets values and adds
// nothing to the view.
void PlayerProfile::update() {
    updatePFF->update();
    // Without a chosen flag the first is shown.
    UpdatePFF::updateFlagImages(flagImages, player().getCurrentFlag().value_or(1));
    levelStarText->set(std::to_string(player().getCurrentLevel()));
    // If the experience isn't known the bar stands empty, at 0 of 50.
    experience.updateProgress(experienceInLevel().value_or(ProgressUpdate{.playerProgress = 0, .maximumProgress = 50}));
    vipBadge->visible = player().getVIP();
    newAvatars.set(player().getAvatarCounter());
    for (size_t i = 0; i < counters.size(); ++i) counters[i]->set(allCounters[i].value());
}

void PlayerProfile::openPicker() {
    // Set before update(), which passes the counter on to the badge.
    player().setAvatarCounter(-1);
    update();
    scope.start(AvatarAndFlags::show(layer));
}
