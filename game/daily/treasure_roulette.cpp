/*
 * Opens a chest, asks the server for its content and rolls a strip of cards to the prize. show
 * drives the steps in order: openTreasure fetches the reply, scroll stops at the card, and
 * popupAnim announces the gift and waits for a touch. What was won is handed to the TreasureKeeper
 * as soon as the reply arrives, so the animation only displays a result that is already recorded.
 * A reply whose code is unknown skips the animations and closes the window.
 */
#include "game/daily/treasure_roulette.h"

#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/fitted_text.h"
#include "game/kit/ink.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"

#include <array>
#include <map>

namespace {
constexpr Art sheet{"treasure"};
constexpr std::string_view TREASURE_OPEN = sounds::REWARD_MISC, TREASURE_SCROLL = sounds::DAILY_SPIN,
                           TREASURE = sounds::REWARD_MISC3;
constexpr float cardScale = 1.3f;
constexpr std::array<std::string_view, 7> cards{"card_adfree", "card_avatar", "card_coin", "card_colourset",
                                                "card_life",   "card_title",  "card_tools"};
// How often the strip repeats the seven cards. The prize is taken from the second run, so at least
// two are needed, and more make the roll longer.
constexpr int runs = 5;

struct Result {
    TreasureKind kind;
    std::string_view card;
};
// Gives nothing for a missing or unknown code; callers rely on that to leave out the prize. The
// card names must also occur in cards, or scroll would find no prize to stop at.
std::optional<Result> resultOf(const Record& reply) {
    static const std::map<std::string, Result> codes{
        {"AG", {TreasureKind::addfree, "card_adfree"}}, {"AV", {TreasureKind::avatar, "card_avatar"}},
        {"CN", {TreasureKind::coins, "card_coin"}},     {"DT", {TreasureKind::drawtool, "card_tools"}},
        {"LF", {TreasureKind::life, "card_life"}},      {"TT", {TreasureKind::titles, "card_title"}}};
    const auto found = codes.find(text(reply, "msg"));
    return found == codes.end() ? std::nullopt : std::optional(found->second);
}

void keep(TreasureKeeper& keeper, const Record& reply) {
    // Done before the code is looked at, so rewards are stored even when the reply names no known
    // prize.
    if (const Record& rewards = field(reply, "rewards"); !rewards.is_null()) keeper.setRewards(rewards);
    const auto result = resultOf(reply);
    if (!result) return;
    const TreasureKind kind = result->kind;
    // A coin prize carries the new balance under another key than the rest do. A reply without
    // that key leaves the count as it was.
    if (const Record& coins = field(reply, kind == TreasureKind::coins ? "coins" : "totalCoins"); !coins.is_null())
        keeper.setCoinsCount(asWhole(coins));
    if (kind == TreasureKind::avatar) keeper.setOwned(kind, field(field(reply, "avatar"), "avatarDetails"));
    if (kind == TreasureKind::drawtool) keeper.setOwned(kind, field(field(reply, "dt"), "tools"));
    if (kind == TreasureKind::titles) keeper.setOwned(kind, field(reply, "allTitles"));
    if (kind == TreasureKind::addfree) keeper.setRemoveAdd();
}

std::string announce(const TreasureKeeper& keeper, TreasureKind kind, const Record& gift) {
    switch (kind) {
    case TreasureKind::coins:
        return fmt::format(fmt::runtime(translated("You won {coins} coins!")), fmt::arg("coins", grouped(asWhole(gift))));
    case TreasureKind::life: return translated("All your hearts are refilled!");
    case TreasureKind::avatar: return translated("You gain new Avatar!");
    case TreasureKind::drawtool: return translated("You obtain Drawing Tool!");
    case TreasureKind::titles:
        return fmt::format(fmt::runtime(translated("You obtain the title {title}")),
                           fmt::arg("title", keeper.getTitleText(gift)));
    case TreasureKind::addfree: break;
    }
    return translated("You won Ad-Free. You can now play Ad-Free for 1 week!");
}
} // namespace

Task TreasureRoulette::show(Ref<Group> host, std::shared_ptr<TreasureKeeper> keeper, TreasureOptions options) {
    TreasureRoulette window(host, keeper, options);
    co_await wait(2s);
    const Record reply = co_await window.openTreasure();
    // Refers into reply, which therefore has to stay in this coroutine until the last use below.
    const Record& gift = field(reply, "giftId");
    auto result = resultOf(reply);
    if (result) {
        // The server's code is the same for tools and colour packs; only the keeper can tell them
        // apart by the gift, and the strip then stops at another card.
        if (result->kind == TreasureKind::drawtool && keeper->isColourPack(gift)) result->card = "card_colourset";
        co_await window.scroll(result->card);
        co_await window.popupAnim(result->kind, result->card, gift);
    }
    if (options.showBanner) options.showBanner();
    window.close();
    // After close, so that the added coins aren't announced beneath the roulette.
    if (result && result->kind == TreasureKind::coins) keeper->showAddedCoins(asWhole(gift));
    if (text(reply, "msg") == "N") keeper->tell("You don't have enough coins to purchase this item");
}

TreasureRoulette::TreasureRoulette(const Ref<Group>& host, std::shared_ptr<TreasureKeeper> owner, const TreasureOptions& how)
    : Popup({.veil = 0.75f, .popIn = false, .parent = host, .sheets = {sheet}}), keeper(std::move(owner)), options(how) {
    // isReward matters only together with isPurchase: a purchase that is a reward gets the third
    // skin, a plain purchase the second, and everything else the first.
    const char* skin = !options.isPurchase ? "treasurebox_1" : options.isReward ? "treasurebox_3" : "treasurebox_2";
    chest = Animation::create(
        {.skeleton = "Treasure", .parent = view, .x = options.at.x, .y = options.at.y, .scale = options.scale, .skin = skin});
    chest->play("treasure_shake", {.loop = true});
}

Async<Record> TreasureRoulette::openTreasure() {
    playSound(TREASURE_OPEN, {.volume = 1});
    chest->play("treasure_open", {.completed = scope.guard([this] { chest->play("treasure_glow", {.loop = true}); })});
    Record body = Record::object();
    if (options.isPurchase) body["isPurchase"] = true;
    if (options.isReward) body["isReward"] = true;
    if (options.usePurchasedTres) body["usePurchasedTres"] = true;
    // The callback holds its own share of the keeper and does not touch the window, so recording
    // the prize doesn't depend on the window's lifetime.
    const auto answer = connection().request("connector.gameHandler.GiveTreasure", body,
                                             [keeper = keeper](const Record& reply) { keep(*keeper, reply); });
    // Counts the opening before the answer is awaited, and so also when none comes.
    if (!options.isPurchase && !options.usePurchasedTres) keeper->increaseTreasureOpenedCount();
    // A failed request becomes an empty record, which has no known code, so show closes without a
    // prize.
    co_return (co_await answer).value_or(Record());
}

// From the strip's last card back to the prize in its second run.
Task TreasureRoulette::scroll(std::string_view card) {
    co_await wait(900ms);
    chest->destroy();
    blocker(*layer, {.alpha = 0.85f})->placeBefore(view);
    view->image(sheet["rewardstrip"], {.width = sheet.size("rewardstrip").x * 1.5f, .height = screen().height});
    // The winning card's height sets the spacing of the whole strip, so places turn into heights
    // by one multiplication.
    const float step = sheet.size(card).y * cardScale;
    // Of the 35 cards, places 0 to 34, place 33 starts in the middle, with one more below it. For
    // card_coin, third in the list, the prize is place 7 + 2 = 9, so the strip moves down by 24
    // steps.
    const auto strip = view->group({.y = -step * (runs * cards.size() - 2)});
    Ref<Image> prize;
    for (size_t place = 0; place < runs * cards.size(); ++place) {
        const auto name = cards[place % cards.size()];
        const auto shown = strip->image(sheet[name], {.y = step * static_cast<float>(place), .scale = cardScale, .grey = 1});
        // Integer division gives the run: places 7 to 13 yield 1, the second. The card occurs once
        // in a run, so exactly one picture is kept.
        if (place / cards.size() == 1 && name == card) prize = shown;
    }
    view->image(sheet["selection"], {.scale = cardScale});
    view->image(sheet["rewardpointer"], {.scale = cardScale});
    co_await wait(100ms);
    playSound(TREASURE_SCROLL, {.volume = 1, .duration = 4500ms});
    // Moving the strip to the negative of the prize's own height brings that card to the view's
    // origin, under the selection frame.
    co_await move(strip, {.y = -prize->y, .time = 5s, .ease = Ease::out});
    // The cards were all drawn grey; colour returns only to the prize, once the strip has stopped.
    prize->grey = 0;
    co_await wait(300ms);
}

Task TreasureRoulette::popupAnim(TreasureKind kind, std::string_view frame, Record gift) {
    playSound(TREASURE, {.volume = 1});
    // Clears away the strip and its pointer; the opaque blocker then hides whatever else lies
    // behind the view.
    view->removeChildren();
    blocker(*layer, {.alpha = 1})->placeBefore(view);
    Animation::create({.skeleton = "popupglow", .parent = view, .scale = 2})->play("treasure_final", {.loop = true});
    view->image(sheet["congraz"], {.y = -420, .scale = 1.8f});
    co_await move(view->image(sheet[frame], {.scale = cardScale}), {.scale = 2.1f, .time = 300ms, .ease = Ease::outBack});

    // Translation is off because announce returns words that are already translated, and the coin
    // amount needs none.
    const TextOptions bold{.size = 64, .font = fontFor("ExtraBold"), .translate = false, .outline = ink::line};
    if (kind == TreasureKind::coins) fitted(*view, "x" + grouped(asWhole(gift)), bold)->y = 230;
    // These three kinds have a picture of their own and count as new in the profile. Coins show an
    // amount instead, while life and the ad-free week need only the announcement.
    if (kind == TreasureKind::avatar || kind == TreasureKind::drawtool || kind == TreasureKind::titles) {
        view->image(keeper->picture(kind, gift));
        keeper->profileNewCount();
    }
    TextOptions line = bold;
    line.y = 410, line.width = screen().width - 20;
    if (kind == TreasureKind::titles) line.size = 52;
    fitted(*view, announce(*keeper, kind, gift), line);

    co_await wait(400ms);
    // The handler's copy and this one share their state, so setting the copy wakes the wait below.
    const Later<> touched;
    // Almost transparent, and as large as the screen, so that a touch anywhere ends the window.
    const auto anywhere = layer->rect({.width = screen().width, .height = screen().height, .anchor = topLeft, .alpha = 0.01f});
    anywhere->onTouch([touched](const Touch& touch) {
        if (touch.phase == Touch::ended) touched.set();
        return true;
    });
    co_await touched;
}
