/*
 * Builds one page of the puzzle browser and carries out the claim of its reward. The page's look
 * follows from standingOf, which works out from the player's data whether the reward is open,
 * claimable or claimed. A claim strikes the reward off locally, asks the server, flies the
 * winnings to the counters and, if a level came with items, shows its reveal. It runs on the
 * browser's scope with the back button locked, and that lock also tells the other pages that a
 * claim is under way. A successful claim leads to goOn; after a failed one the page stays.
 */
#include "game/events/puzzle_game_ui.h"

#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/events/level_up_reveal.h"
#include "game/events/puzzle_picture.h"
#include "game/kit/busy.h"
#include "game/kit/by_language.h"
#include "game/kit/fitted_text.h"
#include "game/shell/firebase.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/top_bar/reward_update_ui.h"
#include "game/top_bar/top_menu.h"

namespace {
constexpr const Art& sheet = art::puzzle_event;
constexpr float columnWidth = 300;

enum class Standing { open, claimable, claimed };

// Where the server tells only how many rewards wait, they are those of the pictures completed last.
Standing standingOf(int puzzleId) {
    const int current = player().getUnlockedPuzzle(), waiting = player().getNotClaimedReward();
    const int lastCompleted = lastCompletedPuzzle();
    if (puzzleId > lastCompleted) return Standing::open;
    if (const auto listed = numbersFrom(player().getPuzzleNotClaimed()); !listed.empty())
        return std::ranges::count(listed, puzzleId) ? Standing::claimable : Standing::claimed;
    // A count above the number of the current puzzle cannot be matched to pictures, so none before
    // the current one is offered.
    if (puzzleId < current && waiting > current) return Standing::open;
    // With puzzle 5 unfinished, 4 was completed last, and 2 waiting rewards make 3 and 4
    // claimable, 1 and 2 claimed. A negative count is taken as none.
    return puzzleId > lastCompleted - std::max(waiting, 0) ? Standing::claimable : Standing::claimed;
}

int piecesOf(int puzzleId) {
    const int current = player().getUnlockedPuzzle();
    if (puzzleId == current) return std::clamp(player().getUnlockedPiecesCount(), 0, rules::puzzlePieces);
    return puzzleId < current ? rules::puzzlePieces : 0;
}

// Has no end of its own, so it is started on the button's scope. One round takes a second.
Task scalingAnimation(Ref<> button) {
    for (;;)
        for (const float scale : {1.05f, 1.f}) co_await move(button, {.scale = scale, .time = 500ms});
}

// Done before the server answers. Both the count and the list have to shrink: taking out the last
// number leaves the list empty, and standingOf then decides by the count.
void strikeOff(int puzzleId) {
    if (const int waiting = player().getNotClaimedReward(); waiting > 0) player().setNotClaimedReward(waiting - 1);
    if (auto listed = numbersFrom(player().getPuzzleNotClaimed()); std::erase(listed, puzzleId))
        player().setPuzzleNotClaimed(listed);
}

void logLevelUp(const Record& reply) {
    Record event = puzzleEventParams();
    const auto& steps = player().getPuzzleXpReq();
    // The level is the place of newXp among the steps, counted from 1: with steps of 50, 120 and
    // 200, 120 gives 2. Without an exact match puzzleLevel is left out.
    if (const auto reached = std::ranges::find(steps, whole(reply, "newXp")); reached != steps.end())
        event["puzzleLevel"] = reached - steps.begin() + 1;
    for (const char* name : {"puzzle_levelup", "puzzle_levelupReward"}) logEvent(name, event);
}

// Both are totals: the level's on top of the picture's.
std::optional<int64_t> wonByLevel(const Record& reply, std::string_view name) {
    // A total of 112 after the picture and 127 after the level gives 15. If one is missing or the
    // level has added nothing, the result is empty and the reveal shows no box for it.
    const auto before = wholeFrom(field(reply, name)), after = wholeFrom(field(field(reply, "levelUpReward"), name));
    if (!before || !after || *after <= *before) return {};
    return static_cast<int64_t>(*after) - *before;
}
} // namespace

// The comparison counts as 1 while the current picture lacks pieces: puzzle 5 gives 4, and 5 once
// it is full.
int lastCompletedPuzzle() { return player().getUnlockedPuzzle() - (player().getUnlockedPiecesCount() < rules::puzzlePieces); }

// Searches upward, so the lowest claimable number is returned.
int firstOwedPuzzle() {
    for (int puzzle = 1; puzzle <= lastCompletedPuzzle(); ++puzzle)
        if (standingOf(puzzle) == Standing::claimable) return puzzle;
    return 0;
}

Record puzzleEventParams() {
    Record event = player().commonEventParams();
    event["gamesPlayed"] = player().getGamesPlayed();
    event["sessionGamesPlayed"] = player().getSessionGamesPlayed();
    return event;
}

// The order matters: addRewards needs the column from createUI, and claimRewardFunction needs the
// buttons from addRewards. The page must be owned by a shared_ptr, since a press on its claim
// button calls shared_from_this.
PuzzleGameUI::PuzzleGameUI(Group& parent, Point at, int puzzleId, PuzzleBook book)
    : puzzleId(puzzleId), book(std::move(book)), view(parent.group({.x = at.x, .y = at.y})) {
    createUI();
    addRewards();
    claimRewardFunction();
}

void PuzzleGameUI::createUI() {
    const PuzzlePicture picture(*view, puzzleId);
    view->image(sheet["puzzlebaselarge"]);
    column = view->group({.x = 510});
    fitted(*column, fmt::format("{} {}", translated("Puzzle"), puzzleId),
           {.y = -290, .size = 60, .color = ink::brown, .maxWidth = columnWidth, .translate = false});
    const float size = byLanguage({{"ja", 0.8f}});
    piecesLabel = fitted(*column, "Pieces found", {.y = -205, .size = 38 * size, .color = ink::brown, .maxWidth = columnWidth});
    column->image(sheet["piecesfound"], {.y = -135});
    fitted(*column, fmt::format("{}/{}", piecesOf(puzzleId), rules::puzzlePieces), {.y = -137, .size = 46});
}

void PuzzleGameUI::addRewards() {
    const auto reward = player().getPuzzleRewardInfo(puzzleId).value_or(rules::PuzzleReward{.cash = 220, .token = 12});
    fitted(*column, "Rewards", {.y = -42, .size = 38, .color = ink::brown, .maxWidth = columnWidth});
    rewards = column->group();
    const auto add = [&](std::string_view frame, float x, int amount, size_t usualDigits, float smaller) {
        const auto digits = grouped(amount);
        // The length counts the characters of the grouped text. Tokens keep size 30 up to 2
        // characters, and 3 give 26 - 3 = 23; for cash, 6 characters give 30 - 6 = 24.
        const float size = digits.size() > usualDigits ? smaller - static_cast<float>(digits.size()) : 30;
        fitted(*rewards, digits, {.x = x, .y = 130, .size = size, .color = ink::brown});
        return rewards->image(sheet[frame], {.x = x, .y = 50});
    };
    tokenImg = add("tokenreward", -75, reward.token, 2, 26);
    cashImg = add("cashreward", 75, reward.cash, 5, 30);

    Caption claim{.text = "Claim!", .size = 45 * byLanguage({{"de", 0.8f}, {"ja", 0.7f}})};
    greyClaimBtn = newButton(*rewards, {.up = sheet["claimpgrey"], .down = sheet["claimpgrey"], .y = 245, .txt = claim});
    greyClaimBtn->setEnabled(false);
    // Set after the grey button has been made, so that only the live one has the green outline.
    claim.outlineColor = ink::green;
    claimBtn = newButton(*rewards, {.up = sheet["claimpup"],
                                    .down = sheet["claimpdown"],
                                    .y = 245,
                                    .onRelease = [this] { claimBtnListener(); },
                                    .txt = claim});
}

// The two buttons lie on the same spot and one of them shows. For a claimed reward both go, as
// afterClaimUI removes the group they are in.
void PuzzleGameUI::claimRewardFunction() {
    const Standing standing = standingOf(puzzleId);
    claimBtn->visible = standing == Standing::claimable;
    greyClaimBtn->visible = !claimBtn->visible;
    if (standing == Standing::claimable) claimBtn->scope().start(scalingAnimation(claimBtn));
    if (standing == Standing::claimed) afterClaimUI();
}

void PuzzleGameUI::afterClaimUI() {
    // The constructor, a press and the reply to a claim can all lead here, hence the test before
    // anything is changed.
    if (!rewards) return;
    rewards->remove();
    piecesLabel->set(translated("Completed"));
    column->image(sheet["tick"], {.y = 85, .scale = 1.5f});
    fitted(*column, "Claimed", {.y = 190, .size = 50, .color = ink::green, .maxWidth = columnWidth});
}

// ---- the claim

void PuzzleGameUI::claimBtnListener() {
    // The back button is the browser's, so a claim begun on one page also holds up a claim on
    // another.
    const bool claiming = !book.backBtn->isEnabled();
    if (!claiming && standingOf(puzzleId) == Standing::claimed) return afterClaimUI(); // the answer to the last claim was lost
    if (connection().isConnected() && !claiming) book.scope.start(claimRewardUInAnimation(shared_from_this()));
}

// self is not read, but as a parameter it keeps the page alive until the coroutine ends, since
// this, book and puzzleId are still used after the player may have leafed on.
Task PuzzleGameUI::claimRewardUInAnimation(std::shared_ptr<PuzzleGameUI> self) {
    book.backBtn->setEnabled(false);
    strikeOff(puzzleId);
    // Read now, because the reply makes afterClaimUI remove the icons before flyRewards needs
    // their places.
    const Point token = tokenImg->bounds().middle(), cash = cashImg->bounds().middle();
    // Holds the page only weakly, as the reply may come when claim and page are gone. The level
    // bar is the browser's and is updated with or without the page.
    auto showClaimed = book.scope.guard([page = weak_from_this(), &bar = book.levelUpObj](const Record& reply) {
        if (const auto built = page.lock()) built->afterClaimUI();
        bar.testingFunction(reply);
    });
    Goods goods;
    {
        Busy busy(*book.layer, claimBtn->bounds().middle(), 0.8f);
        goods = co_await connection().requestGoods("connector.entryHandler.claimReward", {{"pId", puzzleId}, {"newForm", true}},
                                                   [showClaimed](const Record& reply) mutable {
                                                       // The server's puzzle string takes the place of what
                                                       // strikeOff has put down, before showClaimed changes
                                                       // the page.
                                                       player().setPuzzleStringCal(field(reply, "puzzleString"));
                                                       takeLevelUpItems(field(reply, "levelUpReward"));
                                                       showClaimed(reply);
                                                   });
    }
    if (!goods) {
        player().setPuzzleStringCal(player().getPuzzleStringCal()); // what the server has said last holds again
        book.backBtn->setEnabled(true);
        logEvent("failed_PC", {{"dayId", player().getNoOfGameDays()}, {"puzzleString", player().getPuzzleStringCal()}});
        co_return;
    }
    Record event = puzzleEventParams();
    event["puzzleId"] = player().getCurrentPuzzle();
    logEvent("button_puzzleClaim", event);

    const Record& won = field(goods.reply, "levelUpReward");
    LevelUpReveal reveal{.event = LevelUpReveal::puzzles,
                         .levelUpReward = won,
                         .token = wonByLevel(goods.reply, "token"),
                         .cash = wonByLevel(goods.reply, "cash"),
                         .gain = {},
                         .skipped = [this] { goOn(); }};
    // Has to come before flyRewards. With 27 tokens gained, 15 of them the level's, 15 go to the
    // reveal and 12 stay in goods.gain for the flight.
    reveal.gain = goods.gain.take({.tokens = reveal.token.value_or(0), .cash = reveal.cash.value_or(0)});
    // On the browser's layer and not in the page's view, so the count-ups go on when the next page
    // comes.
    const auto overlay = book.layer->group();
    co_await flyRewards(overlay, goods.gain, token, cash);
    if (!won.is_object()) {
        goOn();
        co_await wait(3s); // the count-ups have ended
        co_return overlay->remove();
    }

    co_await wait(2s);
    overlay->remove();
    const auto holds = [&](const char* kind) { return won.contains(kind); };
    // With none of these kinds in the level's reward there is no reveal to call skipped, so goOn
    // is called here.
    if (std::ranges::none_of(std::array{"avatar", "daub", "frame", "token"}, holds)) co_return goOn();
    logLevelUp(goods.reply);
    co_await xpRewardUI(book.layer, reveal);
}

Task PuzzleGameUI::flyRewards(Ref<Group> overlay, Gain gain, Point token, Point cash) {
    constexpr Millis flight = 500ms;
    const auto fly = [&](Balance balance, std::string_view frame, Point from) {
        if (gain[balance] <= 0) return;
        const Point to = topMenu().isBuilt() ? topMenu().counter(balance).place() - Point{90, 0} : Point{screen().middle().x, 30};
        const auto icon = overlay->image(art::avatarNFlag[frame], {.x = from.x, .y = from.y, .scale = 0.6f});
        // Captured by copy, because flyRewards waits no longer than the flight and may have ended
        // when this runs.
        move(icon, {.x = to.x, .y = to.y, .time = flight}).then([=] {
            icon->remove();
            RewardUpdateUI().update(balance, gain, overlay);
        });
    };
    // Drops fades that are still under way from an earlier claim, which would work against the two
    // below. The title starts to come back after 500 + 2400 = 2900 ms.
    stopMoves(book.title);
    move(book.title, {.alpha = 0, .time = flight});
    move(book.title, {.alpha = 1, .time = 200ms, .delay = flight + 2400ms});
    fly(Balance::tokens, "token", token);
    fly(Balance::cash, "cash", cash);
    co_await wait(flight);
}

void PuzzleGameUI::goOn() {
    // The unlocked button also lets claimBtnListener accept the next claim.
    book.backBtn->setEnabled(true);
    book.moveToNext();
}
