// Card selection, from the entry into a room to the start of the round.
#include "tests/round/at_the_room.h"
#include "tests/tour/tour.h"

static Chapter cardSelectionChapter(30, "cards", [](Tour& tour) {
    AtTheRoom player({}, [](server::Account& account) { account.addTokens(500); });
    player.enter();
    player.wait(1500ms);
    tour.picture(player, "card-selection");
});
