/*
 * Shows what a round has unlocked, one popup after another: new levels, a completed collection, a
 * new city. The constructor decides which of them are due and holds their rewards back together;
 * createUnlockUI() then runs them in this order and returns where the player goes next. The first
 * two popups hand out their rewards when they are left and reduce what is still waiting, which
 * eventParameters() relies on. If there is nothing to show, a request for a rating may come
 * instead.
 */
#include "game/results/unlock_and_level_up.h"

#include "base/files.h"
#include "engine/engine.h"
#include "game/kit/animation.h"
#include "game/kit/audio_manager.h"
#include "game/kit/by_language.h"
#include "game/kit/progress_bar.h"
#include "game/kit/shine.h"
#include "game/kit/texture_manager.h"
#include "game/kit/veil.h"
#include "game/offers/ads_manager.h"
#include "game/results/rate_popup.h"
#include "game/shell/firebase.h"
#include "game/shell/plural.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "game/tutorial/tutorial.h"
#include "rules/looks.h"

namespace {
constexpr Color brown = Celebration::brown, red = rgb(0xC8102E);

// All levels of the round together.
std::optional<PopupGoods> levelRewards(const Record& reward) {
    // Two levels with 100 and 200 coins make one reward of 300 cash. If the sum of everything is
    // nothing, there is no reward and so no level popup, even if the record lists levels.
    PopupGoods goods;
    for (const auto& entry : field(reward, "lr")) {
        goods.cash += whole(entry, "coins");
        goods.tokens += whole(entry, "credits");
        for (const auto& count : field(entry, "powerUps")) goods.powerUps += asWhole(count);
    }
    return goods.cash || goods.tokens || goods.powerUps ? std::optional(goods) : std::nullopt;
}

std::optional<PopupGoods> collectionRewards(const Record& reward) {
    const auto& given = field(reward, "cr");
    const PopupGoods goods{.tokens = whole(given, "token"),
                           .frame = rules::cityLook(whole(given, "frames")),
                           .dauber = rules::cityLook(whole(given, "daubers"))};
    // The mere presence of "token" is enough, so a collection that gives 0 tokens still gets its
    // popup. Without it, a frame or a dauber is needed.
    return given.contains("token") || goods.frame > 0 || goods.dauber > 0 ? std::optional(goods) : std::nullopt;
}

// For texts put together here. Events take the name straight from the player instead, so that they
// don't depend on the language.
std::string cityName(int city) { return translated(player().getCityName(city)); }

void light(Group& parent, std::string_view skeleton, std::string clip, Point at, float scale = 1) {
    Animation::create({.skeleton = skeleton, .parent = parent.group(), .x = at.x, .y = at.y, .scale = scale})
        ->play(std::move(clip), {.loop = true});
}

// Words and pictures side by side, around the middle.
class Line {
public:
    // Parts are added from left to right, starting at 0, and fit() moves them around the given
    // point afterwards.
    Line(Group& parent, Point at) : view(parent.group({.x = at.x, .y = at.y})) {}
    void word(std::string_view words, Color color) {
        // A single space stands for a piece of the sentence that a language doesn't need; it would
        // only widen the line. The words come translated already, so the text mustn't translate
        // them again.
        if (words != " ") add(view->text(words, {.size = 45, .color = color, .translate = false}));
    }
    Ref<Image> picture(const Frame& frame) {
        constexpr float gap = 12;
        length += gap;
        const auto image = add(view->image(frame));
        length += gap;
        return image;
    }
    // Call it once, after the last part: another call would shift the parts again. Parts of 300
    // and 400 have their middles at 150 and 500 and a length of 700; they move to -200 and 150,
    // and a room of 630 scales the line to 0.9. Short lines aren't enlarged.
    void fit(float room) {
        for (size_t i = 0; i < view->count(); ++i) view->child(i)->x -= length / 2;
        view->setScale(std::min(1.0f, room / length));
    }

private:
    template <class T> Ref<T> add(Ref<T> part) {
        // The x of a part is its middle, hence half its width.
        part->x = length + part->width / 2;
        length += part->width;
        return part;
    }
    Ref<Group> view;
    float length = 0;
};

// Only after a round that could have brought good news, and only now and then.
bool timeToAsk(const Record& reward) {
    if (field(reward, "lr").empty() && !reward.contains("cr") && !reward.contains("cities")) return false;
    // With the interval of 4 used when none is set, this is after rounds 4, 8, 12. An interval of
    // 0 turns the question off and must be tested before the division. The first round is left out
    // even with an interval of 1.
    const int interval = player().getRateUsInterval().value_or(4), played = player().getGamesPlayed();
    return interval > 0 && played > 1 && played % interval == 0;
}
} // namespace

// The city to announce is the one right after those open before the round: with 2 before and 3 in
// the record, it is city 3. If the record is further ahead, from 1 to 3, only city 2 is announced.
UnlockAndLevelUp::UnlockAndLevelUp(Ref<Group> opener, const RoundResult& result)
    : host(std::move(opener)), reward(result.record), levelBefore(result.before.level), newCity(result.before.cities + 1),
      levelUp(levelRewards(reward)), collection(collectionRewards(reward)),
      cityOpens(newCity <= whole(reward, "cities") && rules::isCity(newCity)) {
    // Sums both rewards before the first popup, since the events of the level popup must leave out
    // the collection's reward too.
    for (const auto& goods : {levelUp, collection})
        if (goods) waiting.tokens += goods->tokens, waiting.cash += goods->cash, waiting.powerUps += goods->powerUps;
    uncollected = player().holdBack({waiting.tokens, waiting.cash, waiting.powerUps});
}

// The player already holds the rewards, so what hasn't been handed out yet is taken off again.
// With 120 tokens, of which 20 are for the level and 30 for the collection, the level event
// reports 70, the collection event 90 and the city event 120.
Record UnlockAndLevelUp::eventParameters() const {
    auto parameters = player().commonEventParams();
    parameters["tokens"] = player().getCredits().value_or(0) - waiting.tokens;
    parameters["cash"] = player().getCash().value_or(0) - waiting.cash;
    parameters["powerUps"] = player().getPowerUpsCount() - waiting.powerUps;
    return parameters;
}

Async<AfterRound> UnlockAndLevelUp::createUnlockUI() {
    player().setGameResults();
    const bool visible = topMenu().isVisible();
    // Stays as it is, with neither a new city nor a stay, unless the city popup comes.
    AfterRound next;
    if (levelUp || collection || cityOpens) {
        Scope popups; // they share one sheet
        // Released when the block ends, not by each popup, because the next one still draws from
        // the sheet.
        popups.onClose([] { art::cityUnlock.release(); });
        topMenu().setVisible(true);
        if (levelUp) co_await levelsCompletedUI();
        if (collection) co_await collectionCompletedUI();
        if (cityOpens) {
            // The offer comes between the level and the city. If a collection popup stands between
            // them, it is left out.
            if (levelUp && !collection) co_await offers().show("after_level_up");
            next = co_await cityUnlockUI();
        }
        // The popups needed the top bar; whoever opened them gets it back as it was.
        topMenu().setVisible(visible);
    } else if (timeToAsk(reward) && player().mayCome(Uninvited::rating)) {
        co_await RatePopUpClass().createRateUsPopup(host);
    }
    co_return next;
}

// ---- a new level

Task UnlockAndLevelUp::levelsCompletedUI() {
    Celebration popup(host, "Level up!");
    auto& view = *popup.view;
    PopupRewards rewards(view, {0, 105}, *levelUp);
    constexpr Point starAt{-435, -150}, barAt{30, -150};
    ProgressBarClass bar;
    bar.addMaskToProgress({.group = popup.view,
                           .X1 = barAt.x,
                           .Y1 = barAt.y,
                           .X2 = barAt.x,
                           .Y2 = barAt.y,
                           .playerProgress = 50,
                           .texture = art::cityUnlock,
                           .backFrameName = "Unlockprogressbase",
                           .frameName = "Unlockprogress",
                           .maskPath = "images/mask/Unlockprogressmask.png"});
    const auto star = view.group({.x = starAt.x, .y = starAt.y});
    star->image(art::cityUnlock["unlockstar"]);
    star->text("Level", {.y = -18, .size = 36, .color = brown, .maxWidth = 100});
    // The star starts with the old level and gets the new number at the end of its way.
    const auto number = star->text(std::to_string(levelBefore), {.y = 38, .size = 76, .color = brown, .maxWidth = 130});

    // Must be put together before the rewards are collected, while waiting still contains them.
    auto event = eventParameters();
    event["level"] = levelBefore;
    if (levelUp->tokens) event["leveltokens"] = levelUp->tokens;
    if (levelUp->cash) event["levelcash"] = levelUp->cash;
    for (const auto& level : field(reward, "lr")) // of the first kind only
        if (const auto& kinds = field(level, "powerUps"); !kinds.empty()) event["levelpowerups"] = asWhole(kinds.front());
    if (player().getABTesting() && !player().getUserType().empty()) event["userType"] = player().getUserType();
    logEvent("cityLevelComplete", event);

    co_await popup.zoomIn();
    // The bar fills by sliding its progress picture to barAt.x; playerProgress isn't changed.
    co_await move(bar.progress, {.x = barAt.x, .time = 500ms, .ease = Ease::inOut});
    burst(view, {barAt.x + 457, barAt.y}, 1.3f);
    co_await wait(500ms);
    vanish(bar.grp);
    // Not awaited, so that it runs along with the next move: the star rolls while it travels.
    move(star, {.rotation = 360, .time = 1000ms, .ease = Ease::inOut});
    co_await move(star, {.x = 400, .time = 1000ms, .ease = Ease::inOut});

    // The level after the round, which may be more than one higher: from 4 the star can go
    // straight to 6.
    const int level = player().getCurrentLevel();
    number->set(std::to_string(level));
    light(view, "star1", "staranimation1", {star->x, star->y + 20});
    // The light was added after the star and would otherwise cover it.
    star->toFront();
    bump(star, 1.35f);
    burst(view, {star->x, star->y}, 3);
    playSound(sounds::STAR_FILL);
    const float size = 100 * byLanguage({{"th", 0.8f}, {"ja", 0.8f}});
    bump(view.text("Congratulation!", {.x = -170, .y = -160, .size = size, .color = brown, .maxWidth = 760}));
    // Offered only now, when the star has arrived with its new number. The message keeps its own
    // copy of the level.
    popup.offerToGoOn({.kind = "level", .message = [level] {
                           return translated("BINGOOO!! Moving to level") + std::to_string(level) +
                                  translated("is just more fun! Let me know how far have you been in the {game} game!");
                       }});
    co_await popup.left;
    // From here on only the collection's reward is outstanding, or nothing if there is none. The
    // events of the next popups count on it.
    waiting = collection.value_or(PopupGoods{});
    // The popup has been left, but its object exists until the function ends, so the rewards can
    // still fly from it.
    co_await rewards.collect(uncollected);
    co_await wait(1500ms);
}

// ---- a complete collection

Task UnlockAndLevelUp::collectionCompletedUI() {
    Celebration popup(host, "Collection Completed");
    auto& view = *popup.view;
    view.text("Congratulations!", {.y = -200, .size = 110, .color = brown, .maxWidth = 1300});
    view.text("You obtained all collection items in this city.", {.y = -95, .size = 60, .color = brown, .maxWidth = 1350});
    PopupRewards rewards(view, {0, 110}, *collection);
    auto event = eventParameters();
    if (collection->tokens) event["collectiontokens"] = collection->tokens;
    logEvent("cityCollectionComplete", event);
    popup.offerToGoOn({.kind = "collection", .message = [] {
                           // The text is known only at run time, hence fmt::runtime. The city is
                           // filled in by name, so a translation can put it anywhere in the
                           // sentence.
                           const auto text = translated("It’s my day! I have found all collection items of {city}! Let me know "
                                                        "how fast you can find them in the {game} game!");
                           return fmt::format(fmt::runtime(text), fmt::arg("city", cityName(player().getActiveCity())));
                       }});
    co_await popup.zoomIn();
    playSound(sounds::CITY_COMPLETE);
    burst(view, {0, -220}, 4);
    co_await popup.left;
    // Nothing is outstanding any more: the events of the city popup report the full balance.
    waiting = {};
    co_await rewards.collect(uncollected);
    co_await wait(1500ms);
}

// ---- a new city

Async<AfterRound> UnlockAndLevelUp::cityUnlockUI() {
    // A copy for the message below, which then doesn't need this object.
    const int city = newCity;
    Celebration popup(host, "New City!");
    // Holds all the news in one group, so that chooseCity() can shrink it and move it aside as a
    // whole.
    const auto content = popup.view->group();
    // Created before the text and the postcard to lie behind them, although the light itself is
    // added much later.
    const auto lights = content->group();
    content->text("You have unlocked a new city!", {.y = -228, .size = 60, .color = brown, .maxWidth = 800});
    const auto postcard = content->group({.y = 40});
    postcard->image(loadPicture(engine().files->packs / fmt::format("images/allcities/city{0}/postcard.png", city)),
                    {.scale = 0.95f});
    postcard->text(player().getCityName(city), {.y = -175, .size = 70, .maxWidth = 520, .outline = 0.12f});

    auto event = eventParameters();
    event["unlockcityname"] = player().getCityName(city);
    logEvent("unLockNewCity", event);
    const bool mayStay = !flag(reward, "tour") && !tutorial().canReturn(); // the tournament goes on in any case
    // 0 also means that there is no choice to make: in a tournament, or while the tutorial can
    // return, the player isn't asked.
    const int left = mayStay ? player().getLockedBuildingCount() : 0;
    // With buildings left, chooseCity() has to end the popup, so the usual way on isn't offered.
    if (left == 0)
        popup.offerToGoOn({.kind = "unlock", .message = [city] {
                               return translated("Hurray! I just unlocked") + cityName(city) +
                                      translated("and it’s amazing! Come and join me in {game} game!");
                           }});
    co_await popup.zoomIn();
    playSound(sounds::CITY_COMPLETE);
    light(*lights, "star2", "staranimation2", {0, 20}, 1.5f);
    burst(*postcard, {}, 4);
    if (left > 0) co_return co_await chooseCity(popup.view, content, left);
    co_await popup.left;
    co_return AfterRound{.newCity = true};
}

// The one before isn't complete: there the player may stay.
Async<AfterRound> UnlockAndLevelUp::chooseCity(Ref<Group> popup, Ref<Group> news, int left) {
    const int city = player().getActiveCity();
    // No button has been offered at this point, so the popup goes on by itself after a moment.
    if (newCity == 2) { // a new player goes on to see more
        co_await wait(1500ms);
        co_return AfterRound{.newCity = true};
    }
    co_await wait(500ms);
    co_await move(news, {.scale = 0.8f, .time = 300ms});
    co_await wait(500ms);
    // Not awaited: the choice is built after 200 of its 300 ms and fades in while the news comes
    // to rest.
    move(news, {.x = 345, .time = 300ms, .ease = Ease::inOut});
    co_await wait(200ms);

    constexpr float x = -370, room = 630;
    const auto choice = popup->group({.alpha = 0});
    choice->image(art::cityUnlock["cityicon"], {.x = x, .y = -115, .scale = 1.2f});
    const auto& language = config.classes.translations->newLang();
    // In these languages the city's name closes the first line; in the others it opens the second.
    // The order of the calls below is the order of the words on the screen.
    const bool cityFirst = language == "ja" || language == "ru";
    Line first(*choice, {x, 65}), second(*choice, {x, 135});
    first.word(translated("more buildings left in_1"), brown);
    first.word(std::to_string(left), red);
    first.word(counted("more buildings left in_2", left), brown);
    (cityFirst ? first : second).word(cityName(city), red);
    second.word(translated("more buildings left in_3"), brown);
    const auto treasure = second.picture(art::cityUnlock["treasureicon"]);
    // If the number of treasures isn't known, 10 is shown.
    second.word(fmt::format("x{}", player().getCityTreasureCount(city).value_or(10)), brown);
    second.word(translated("more buildings left in_4"), brown);
    // Both lines need all their parts before they are centred and fitted.
    first.fit(room);
    second.fit(room);

    // The handlers hold copies of it, and what one of them sets arrives at the co_await at the
    // end.
    Later<AfterRound> chosen;
    const auto button = [&](const std::string& frame, const char* words, float size, float at, AfterRound next,
                            const char* name) {
        newButton(*choice, {.up = art::cityUnlock[frame + "_up"],
                            .down = art::cityUnlock[frame + "_down"],
                            .x = at,
                            .y = 355,
                            .scale = 1.2f,
                            .onRelease =
                                [this, chosen, next, name] {
                                    // The first press decides. A further press, on either button,
                                    // neither changes the choice nor logs a second event.
                                    if (chosen.ready()) return;
                                    auto parameters = eventParameters();
                                    parameters["unlockcityname"] = player().getCityName(newCity);
                                    logEvent(name, parameters);
                                    chosen.set(next);
                                },
                            .txt = {.text = words, .size = size, .outlineColor = ink::gold}});
    };
    button("Stay_Complete_button", "Stay & Complete", 60 * byLanguage({{"th", 0.8f}, {"ja", 0.8f}, {"ru", 0.8f}}), -280,
           {.stay = true}, "stay_in_city");
    button("continuenewcity_button", "Continue to New city", 50 * byLanguage({{"ja", 0.8f}, {"ru", 0.8f}, {"fr", 0.85f}}), 340,
           {.newCity = true}, "goto_new_city");
    move(choice, {.alpha = 1, .time = 200ms});
    // Ends with the function, so the treasure pulses just until the player has chosen.
    Scope pulse;
    pulse.every(300ms, [treasure] { bump(treasure, 1.1f); });
    co_return co_await chosen;
}
