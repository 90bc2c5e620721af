/*
 * Runs the profile window from opening to closing and switches between its five tabs. show() holds
 * the window as a local of its coroutine and keeps the bookmarks between openings. select() makes
 * a tab's content when it is missing, shows it, updates it and then tells it that it was opened.
 * Later changes of the profile go through update() to the shown tab and to the two badges.
 */
#include "game/profile/profile_tab.h"

#include "game/kit/fitted_text.h"
#include "game/kit/new_button.h"
#include "game/offers/ads_manager.h"
#include "game/profile/achievements.h"
#include "game/profile/avatar_frames.h"
#include "game/profile/collection_item.h"
#include "game/profile/custom_dauber.h"
#include "game/profile/player_profile.h"
#include "game/state/player.h"

namespace {
// Tabs differ in their constructors: some take the window alone, others the bookmarks too. This
// gives them one signature, so the table can hold plain function pointers.
template <class T> std::unique_ptr<Tab> make(Popup& window, Bookmarks& bookmarks) {
    if constexpr (std::constructible_from<T, Popup&>) return std::make_unique<T>(window);
    else return std::make_unique<T>(window, bookmarks);
}

struct Entry {
    std::string_view caption, off, on;
    std::unique_ptr<Tab> (*make)(Popup&, Bookmarks&);
};
// These are indexes into the table below and into tabs, so they must follow its order.
enum { stats, daub, frames };
constexpr Entry column[]{
    {"Stats", "statsoff", "statson", make<PlayerProfile>},
    {"Daub Styles", "daubstylesoff", "daubstyleson", make<CustomDauber>},
    {"Custom Frames", "framesoff", "frameson", make<AvatarFrames>},
    {"City Completion", "collectionoff", "collecctionon", make<CollectionItem>},
    {"Achievements", "achievementoff", "achievementon", make<Achievements>},
};
} // namespace

Task ProfileTab::show(Ref<Group> host) {
    static std::weak_ptr<Object> lobby; // in which it was opened last
    // Static because tabs hold a reference to it, and one writes its page there when the window is
    // destroyed.
    static Bookmarks bookmarks;
    // Stores the new host and compares the old one. The weak pointer gives null once that lobby is
    // gone, so a new lobby at the same address isn't taken for it.
    const bool first = std::exchange(lobby, host->weak_from_this()).lock().get() != host.get();
    if (first) bookmarks = {};
    ProfileTab window(host, bookmarks);
    if (first) logProfileEvent("profile_tab_opened");
    co_await window.left();
    if (!player().getInGame()) offers().show("return_to_mainMenu");
}

ProfileTab::ProfileTab(const Ref<Group>& host, Bookmarks& bookmarks)
    : Popup({.panel = art::profile["profilebase"], .veil = 0.5f, .parent = host, .sheets = {art::profile}}),
      bookmarks(bookmarks) {
    for (size_t tab = 0; tab < tabs.size(); ++tab) addButton(tab);
    addCloseButton(*this, [this] { close(); });
    // Needs all five buttons, since activateButton() goes through every one. It must also precede
    // the listener below, as update() uses the shown tab's content unchecked.
    select(stats);
    whenProfileChanges(scope, [this] { update(); }); // answers that come late, and what is earned meanwhile
}

void ProfileTab::addButton(size_t tab) {
    const Entry& entry = column[tab];
    // The buttons stand 166 apart, from -314 down to 350.
    const auto place = view->group({.x = -732, .y = -314 + 166 * static_cast<float>(tab)});
    const auto off = pressable(*place, art::profile[entry.off], {}, [this, tab] { select(tab); });
    fitted(*off, entry.caption, {.y = 40, .size = 34, .maxWidth = 236, .outline = ink::line, .outlineColor = ink::violet});
    const auto on = place->group();
    on->image(art::profile[entry.on]);
    fitted(*on, entry.caption, {.y = 40, .size = 34, .color = ink::brown, .maxWidth = 236});
    tabs[tab] = {off, on, NewsBadge(*place, {-112, -56}), nullptr};
}

void ProfileTab::activateButton(size_t tab) {
    for (size_t other = 0; other < tabs.size(); ++other) {
        tabs[other].activeButton->visible = other == tab;
        tabs[other].inActiveButton->visible = other != tab;
        // Tabs that haven't been selected yet have no content to hide.
        if (tabs[other].content) tabs[other].content->view->visible = other == tab;
    }
}

void ProfileTab::select(size_t tab) {
    auto& content = tabs[shown = tab].content;
    // The counters are set before update() below, which redraws the badges from them.
    if (tab == daub) player().setDauberCounter(-1);
    if (tab == frames) player().setFrameCounter(-1);
    if (tab == daub || tab == frames) content = nullptr; // their lists may have grown; the others keep their page
    // A dropped tab is already destroyed here and its view removed, so the old and new contents
    // never overlap.
    if (!content) content = column[tab].make(*this, bookmarks);
    activateButton(tab);
    update();
    content->opened();
}

// Hidden tabs aren't refreshed; they catch up when select() turns to them.
void ProfileTab::update() {
    tabs[shown].content->update();
    tabs[daub].badge.set(player().getDauberCounter());
    tabs[frames].badge.set(player().getFrameCounter());
}
