/*
 * Builds storage addresses from folder, name and ending and starts a fetch for each. Event
 * pictures follow a fixed pattern of names, such as p_a1.png, while puzzle names come from the
 * player's record.
 */
#include "game/events/art_prefetch.h"

#include "base/files.h"
#include "base/http.h"
#include "engine/engine.h"
#include "game/state/player.h"

static void prefetch(const std::string& folder, const std::string& name, const char* ending) {
    engine().http->prefetch(engine().settings.storage + folder + name + ending, engine().files->temporary, name);
}

// Five avatars, five frames and five daub styles.
static void prefetchItems(const std::string& folder, const std::string& event) {
    for (const char kind : {'a', 'f', 'd'})
        for (int number = 1; number <= 5; ++number) prefetch(folder, fmt::format("{}_{}{}", event, kind, number), ".png");
}

void prefetchPuzzleEventArt() { prefetchItems("/puzzle/puzzle_assets/", "p"); }
void prefetchEventArt(const std::string& eventId) { prefetchItems("/event/", eventId); }

void prefetchPuzzles(int first, int last) {
    const Record names = player().getPuzzleImageName();
    // All or nothing at the upper end: with three names, 2 to 4 fetches nothing, while 0 to 2
    // becomes 1 to 2.
    if (!names.is_array() || last > static_cast<int>(names.size())) return;
    for (int number = std::max(first, 1); number <= last; ++number)
        prefetch("/puzzle/", asText(names[static_cast<size_t>(number - 1)]), ".jpg");
}
