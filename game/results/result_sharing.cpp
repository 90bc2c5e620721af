/*
 * Builds the texts a player can send to friends and hands one of them to the phone's share sheet.
 * The caller chooses between the invitation and the league text, then waits on the returned
 * answer.
 */
#include "game/results/result_sharing.h"

#include "engine/engine.h"
#include "engine/phone.h"
#include "game/shell/plural.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

std::string inviteText() {
    return translated("Hey! Download & collect your extra 25 free powerups and  play alongside me in this free Bingo game");
}

std::string leagueText(int bingos, int rank, int leagueId) {
    constexpr std::array<const char*, rules::leagueCount> names{"Bronze", "Silver", "Gold", "Platinum", "Diamond"};
    // Ids start at 1, so 3 gives Gold. An id outside the range, such as 0, falls back to Bronze
    // instead of reading beyond the table.
    const bool known = leagueId >= 1 && leagueId <= rules::leagueCount;
    const auto text = counted("I just won {bingos} Bingos and reached Rank {rank} ({league} League) in {game} game. "
                              "Click on the link to Challenge me.",
                              bingos);
    // The {game} mark is not among these arguments, so counted must already have replaced it; fmt
    // throws on a name it doesn't know.
    return fmt::format(fmt::runtime(text), fmt::arg("bingos", bingos), fmt::arg("rank", rank),
                       fmt::arg("league", translated(names[known ? static_cast<size_t>(leagueId - 1) : 0])));
}

Later<> shareResult(const std::string& text) {
    // Both handlers hold a copy of the same answer, and the first to fire releases the caller.
    Later<> closed;
    engine().phone->sharing->share(text, ::text(player().getExtraData(), "invite_link")).then([closed] { closed.set(); });
    engine().timers.after(60s, [closed] { closed.set(); });
    return closed;
}
