/*
 * Draws one city's board and carries a roll from the release of the button to the reward on the
 * counters. rollReleased() starts roll() only if the cash suffices; roll() lays a blocker over the
 * lobby for as long as throwDice() runs. That one asks the server, settles the dice, hops the
 * token and ends in presentReward() or landOnKey(). takeRoll() writes the outcome into player() as
 * soon as the reply is there, and the animations only show it afterwards. So whatever must be
 * compared with the state before the roll has to be read before the request.
 */
#include "game/city/dice_board_ui.h"

#include "game/city/city_art.h"
#include "game/city/key_treasure.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/offers/ads_manager.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "game/store/converter.h"
#include "game/top_bar/reward_flight.h"
#include "game/tutorial/tutorial.h"

namespace {
constexpr float rollY = 130, costY = 20; // below the middle of the screen, and of the button

// How a landing's reward appears, and how it flies to the top bar.
struct RewardKind {
    std::string_view name;
    const char *appear, *then, *flight, *arrival = "collectpowerup";
    Balance target = Balance::powerUps;
};
// Matched by name with the reply in presentReward(). Rows of four strings keep the defaults: they
// arrive with "collectpowerup" and count as power-ups.
constexpr RewardKind rewardKinds[]{
    {"token", "tokenin", "tokenidle", "token", "collecttoken", Balance::tokens},
    {"cash", "cashin", "cashidle", "money", "collectmoney", Balance::cash},
    {"singleDaub", "1doubin", "1doubidle", "singledaub"},
    {"treasure", "treasurein", "treasureidle", "treasuresquare"},
    {"money", "moneysqarein", "moneysqareidle", "moneysquare"},
    {"doubleDaub", "2doubin", "2doubidle", "doubledaub"},
    {"doubleXp", "doublexpin", "doublexpidle", "doublexp"},
    {"doublePayOut", "doublewinningsidle", "doublewinningsin", "doublewinnings"},
    {"instantWin", "Instantwinin", "Instantwinidle", "Instantwin"},
    {"superCharger", "superchargerin", "superchargeridle", "supercharger"},
    {"wildDaub", "wildin", "wildidle", "wilddaub"},
    {"tripleDaubs", "3doubin", "3doubidle", "tripledaubs"},
};

// Tiles are numbered from 1, their array from 0.
Point placeOf(int tile) { return screen().middle() + rules::tiles[tile - 1].place; }
// Clamped because the result is used as an index: a stored position of 0 becomes tile 1.
int tileOf(int city) { return std::clamp(player().getPlayerObjPosition(city), 1, rules::tileCount); }

int rollCost() { return rules::rollCost(player().getUnLockedCities(), player().getVIP()); }

// The masks lie in city order, city 1 at index 0, one bit for each key. A city past the end of the
// list has no keys. The special value keysCollected is read as all keys, and any other value
// outside the range as none.
int keysOf(int city) {
    const Record& masks = player().getCitiesKeyValues();
    const int mask = city <= static_cast<int>(masks.size()) ? asWhole(masks[city - 1]) : 0;
    return mask == rules::keysCollected ? rules::allKeys : mask >= 0 && mask <= rules::allKeys ? mask : 0;
}

// Both takeRoll() and throwDice() rely on the 0: the first then stores nothing, the second ends
// the roll without a hop.
int faceOf(const Record& reply) { // 0: the dice didn't fall
    const int face = whole(field(reply, "rewards"), "id");
    return face >= 1 && face <= 6 ? face : 0;
}

bool namesKey(const Record& reply) { return text(field(reply, "rewards"), "name").starts_with("key"); }

// Where the token stands now, and the key that it found there.
void takeRoll(int city, int start, const Record& reply) {
    if (!faceOf(reply)) return;
    const int tile = rules::tileAfter(start, faceOf(reply)), key = rules::tiles[tile - 1].keyNumber;
    // The position is stored for any valid face, before the key is looked at.
    player().setPlayerObjPosition(city, tile);
    // A key counts only if the tile has one, the reply names one and the city doesn't hold it yet.
    // Landing on the same key again changes nothing.
    if (!key || !namesKey(reply) || (keysOf(city) & rules::keyBit(key))) return;
    // The list may be shorter than the city's number. For city 4 and two entries, zeros are added
    // for cities 3 and 4 before index 3 is written.
    Record masks = player().getCitiesKeyValues();
    while (static_cast<int>(masks.size()) < city) masks.push_back(0);
    masks[city - 1] = keysOf(city) | rules::keyBit(key);
    player().setCitiesKeyValues(masks);
    player().setCitiesTreaserKey(city);
}

void drawTile(Group& board, const rules::Tile& tile) {
    const auto [x, y] = screen().middle() + tile.place;
    board.circle({.x = x, .y = y + 3, .radius = 43, .color = ink::panel});
    board.circle({.x = x, .y = y, .radius = 39, .color = tile.keyNumber || tile.value == "home" ? rgb(0xFFC933) : rgb(0xFFFAEC)});
    // Key tiles and home carry no icon here; createDiceGameCircle() lays the keys on top, as it
    // has to change them later.
    if (tile.keyNumber || tile.value == "home") return;
    const bool surprise = tile.value == "gift" || tile.value == "treasure";
    const auto icon = surprise ? art::cityBuild["star3"] : art::avatarNFlag[tile.value == "powerUps" ? "powerup" : tile.value];
    board.image(icon, {.x = x, .y = y, .width = 58, .height = 58});
}

// Has no end of its own and runs until the scope that started it closes. The wait for each pass is
// what keeps the loop from spinning.
Task sweep(Ref<Image> shine) {
    for (;;) {
        shine->x = -300;
        co_await move(shine, {.x = 160, .time = 2500ms});
    }
}
} // namespace

// The pieces are held by reference and must outlive the board. The token is placed from the stored
// position, so a board opened again shows it where the last roll left it.
DiceBoardUI::DiceBoardUI(Group& page, int city, Ref<Group> lobby, CityAnimation& pieces, std::function<void()> touched)
    : cityNumber(city), lobby(std::move(lobby)), cityAnimationObj(pieces), scrollDownCallback(std::move(touched)),
      cityGroup(page.group()) {
    createDiceGameCircle();
    createRollControls();
    cityAnimationObj.createPlayerObjAnimationIdle(placeOf(tileOf(city)));
    cityAnimationObj.createDiceImg();
}

// The scope closes first, so no task goes on to touch pictures that are being removed. The blocker
// lies in the lobby and not in cityGroup; without its own removal, a board closed during a roll
// would leave the lobby covered.
DiceBoardUI::~DiceBoardUI() {
    scope.close();
    backDisableImg->remove();
    cityGroup->remove();
}

// ---- the board

void DiceBoardUI::createDiceGameCircle() {
    // Collected in tile order, because hop() hands this list to the token's animation together
    // with a tile number.
    std::vector<Point> places;
    for (const auto& tile : rules::tiles) {
        const auto [x, y] = places.emplace_back(screen().middle() + tile.place);
        drawTile(*cityGroup, tile);
        if (!tile.keyNumber) continue;
        const bool held = keysOf(cityNumber) & rules::keyBit(tile.keyNumber);
        keyObjects[tile.keyNumber - 1] = cityGroup->image(art::city[held ? "money1" : "keypng"], {.x = x, .y = y, .scale = 0.8f});
    }
    player().setDiceCirclePositions(std::move(places));
}

void DiceBoardUI::createRollControls() {
    rollControls = cityGroup->group({.x = screen().middle().x, .y = screen().middle().y + rollY, .scale = 0.9f});
    rollBtn = button(*rollControls, {.up = art::city["rollbutton_off"],
                                     .down = art::city["rollbutton_on"],
                                     .onPress = [] { playSound(sounds::DICE_ROLLBTN); },
                                     .onRelease = [this] { rollReleased(); }});
    // The button can't be pressed during the board's first second.
    rollBtn->setEnabled(false);
    scope.after(1s, [this] { rollBtn->setEnabled(true); });
    rollBtnDisabled = rollControls->image(art::city["rollbutton_off2"], {.visible = false});
    rollBtnDisabled->onTouch([](const Touch&) { return true; });
    cashImg = rollControls->image(art::city["cashforcity1"], {.y = costY});
    replaceCashObj();

    maskingGroup = rollControls->group();
    maskingGroup->setMask(packedPicture("images/mask/rollButtonmask.jpg"));
    scope.start(sweep(maskingGroup->image(packedPicture("images/mask/rollButtonmaskshine.png"), {.anchor = left})));
    // The price sinks with the button's face, from 20 to 35, and the shine hides while it is down.
    // The two are captured under names of their own, without the board.
    rollBtn->onFace = [cost = cashImg, shine = maskingGroup](bool down) {
        cost->y = costY + (down ? 15 : 0);
        shine->alpha = down ? 0 : 1;
    };
}

void DiceBoardUI::replaceCashObj() {
    // The price follows the number of cities unlocked, not the city on show, and its picture stops
    // changing at boardCities. A VIP priced at city 2 gets "cashforcity2_1".
    const int priced = std::min(player().getUnLockedCities(), rules::boardCities);
    cashImg->setFrame(art::city[fmt::format("cashforcity{}{}", priced, player().getVIP() ? "_1" : "")]);
}

// True shows the live button with its shine and the price in colour; false puts the grey picture
// in its place and greys the price.
void DiceBoardUI::disableRollBtn(bool enabled) {
    rollBtn->visible = maskingGroup->visible = enabled;
    rollBtnDisabled->visible = !enabled;
    cashImg->grey = enabled ? 0 : 1;
}

// Only the controls change at once. The keys take notice of the lock at the next
// playTreasureRewardAnimation().
void DiceBoardUI::setLocked(bool lock) {
    locked = lock;
    rollControls->visible = !lock;
}

// Rebuilds everything from the stored mask, so it can be called again after any change. A key is
// either a still picture or a sparkling figure, never both: it sparkles while it can still be won,
// and stays still once held or when the board is locked.
void DiceBoardUI::playTreasureRewardAnimation() {
    const int keys = keysOf(cityNumber);
    for (int key = 1; key <= rules::keyCount; ++key) {
        const auto& image = keyObjects[key - 1];
        const bool held = keys & rules::keyBit(key), sparkles = !held && !locked;
        image->setFrame(art::city[held ? "money1" : "keypng"]);
        image->visible = !sparkles;
        if (sparkles) cityAnimationObj.createNewKeyAnimation(key, {image->x, image->y});
        else cityAnimationObj.inVisibleNEWkeyAnimation(key);
    }
    // The chest needs at least one key and a reward not yet collected. Opened from here, the panel
    // gets no wonAt, so no key flies.
    if (keys == 0 || player().getCollectKeyReward(cityNumber)) return cityAnimationObj.invisibleTreasureAnimation();
    cityAnimationObj.createRewardTreasureAnimation(scope.guard([this] { scope.start(openKeyTreasure()); }));
}

// ---- a roll

void DiceBoardUI::rollReleased() {
    player().setTutorial("roll");
    logRoll("before_rollBtn");
    if (scrollDownCallback) scrollDownCallback();
    // Cash that isn't known yet counts as 0. Exactly the price is enough for a roll; with less,
    // credits lead to the converter, and without credits the shop opens.
    if (player().getCash().value_or(0) >= rollCost()) scope.start(roll());
    else if (player().getCredits() > 0) scope.start(Converter::show(lobby));
    else topMenu().openParticularShop("cash");
}

Task DiceBoardUI::roll() {
    // Every way out of throwDice() comes back here, so the blocker goes after a failed roll too.
    // catchUp reads its absence as a sign that the roll is over.
    backDisableImg = blocker(*lobby, {.alpha = 0.02f});
    co_await throwDice();
    backDisableImg->remove();
}

Task DiceBoardUI::throwDice() {
    // takeRoll() overwrites both while the request is under way. The hop needs the old tile, and
    // only the old mask tells whether a key is new.
    const int start = tileOf(cityNumber), keysBefore = keysOf(cityNumber);
    cityAnimationObj.createDiceAniamtion(player().getPreviousAnimationValue());
    scope.after(430ms, [this] {
        playSound(sounds::DICE_ROLLSPIN);
        cityAnimationObj.createRotateObjAnimation();
    });
    auto catchUp = scope.guard([this] { // with an answer that came after the board had given up
        // While the blocker stands, the roll itself will show the answer. If the player has gone
        // to another city, this board's pieces are left alone.
        if (backDisableImg || player().getActiveCity() != cityNumber) return;
        cityAnimationObj.startCommonAnimations();
        playTreasureRewardAnimation();
    });
    // The handler carries the city and the starting tile by value, so that takeRoll() can store
    // the outcome without the board.
    Goods goods = co_await connection().requestGoods("connector.entryHandler.diceReward",
                                                     {{"isVIP", player().getVIP()}, {"posID", start}, {"cityID", cityNumber}},
                                                     [city = cityNumber, start, catchUp](const Record& reply) mutable {
                                                         takeRoll(city, start, reply);
                                                         catchUp();
                                                     });
    const int face = goods ? faceOf(goods.reply) : 0;
    co_await wait(face ? 800ms : 1000ms);
    // Without a face the dice come to rest on 1 just for show, and the token stays. This runs in
    // the scope, so the blocker doesn't wait for it.
    if (!face) co_return scope.start(settleDice(1));

    co_await settleDice(face);
    co_await hop(start, face);
    const int tile = rules::tileAfter(start, face);
    if (!namesKey(goods.reply)) co_return co_await presentReward(tile, std::move(goods));
    scope.after(1500ms,
                [this, name = text(goods.reply["rewards"], "name")] { logRoll("after_rollBtn", {{"rewardsName", name}}); });
    // Landing on a key already held leaves the mask as it was, and the treasure stays shut.
    if (keysOf(cityNumber) != keysBefore) co_await landOnKey(tile);
}

Task DiceBoardUI::settleDice(int face) {
    cityAnimationObj.stopRotateAnimation();
    // The next throw starts its animation from this face.
    player().setPreviousAnimationValue(face);
    co_await cityAnimationObj.lastAnimationDice(face);
}

Task DiceBoardUI::hop(int from, int steps) {
    const Point goal = placeOf(rules::tileAfter(from, steps));
    cityAnimationObj.createArrowAnimation(goal);
    co_await wait(500ms);
    DiceAnimationClass token;
    scope.after(50ms, [this] { cityAnimationObj.stopGameIndicatorIdleAnimation(); }); // now the one that hops shows
    co_await token.createGameAnimation(
        {.group = cityAnimationObj.mainAnimationClassGroup, .skeleton = "Gameindicator", .animationName = "jump", .speed = 2.8f},
        player().getDiceCirclePositions(), from, steps);
    cityAnimationObj.stopArrowAnimation();
    // The resting token was hidden at the start of the hop, so it is put up again at the goal. The
    // hopping one lasts 100 ms longer, which leaves no gap between them.
    cityAnimationObj.createPlayerObjAnimationIdle(goal);
    co_await wait(100ms);
}

Task DiceBoardUI::presentReward(int tile, Goods goods) {
    const std::string name = text(field(goods.reply, "rewards"), "name");
    const auto kind = std::find_if(std::begin(rewardKinds), std::end(rewardKinds), [&](auto& row) { return row.name == name; });
    // The amount comes from the counted gain, not from the reply. A name that isn't in the table
    // gives 0, and the task ends before kind is used again.
    const int64_t value = kind == std::end(rewardKinds) ? 0 : goods.gain[kind->target];
    if (value <= 0) co_return;
    co_await wait(200ms);

    DiceAnimationClass appearing, flying;
    appearing.createRewardStartAnimation({.skeleton = "Boardgamereward",
                                          .animationName = kind->appear,
                                          .animationName1 = kind->then,
                                          .speed = 1.5f,
                                          .start = placeOf(tile),
                                          .end = screen().middle() - Point{0, 110}});
    playSound(sounds::INGAME_REWARDSCR_OPEN_APPEAR);
    const auto amount =
        rewardAmount(*cityAnimationObj.mainAnimationClassGroup, value, screen().middle() + Point{0, 25}, 70); // clear of ROLL
    co_await wait(1s);
    // Starts from the very point where the first figure came to rest, so the change from one to
    // the other isn't seen. It is awaited only further down, as the number drains meanwhile.
    const auto arrived = flying.createRewardEndAnimation1({.skeleton = "CollectingrewardsDice",
                                                           .animationName = kind->arrival,
                                                           .animationName1 = kind->flight,
                                                           .speed = 1.5f,
                                                           .start = screen().middle() - Point{0, 110}},
                                                          kind->target);
    move(appearing.animationGroup, {.alpha = 0, .time = 0ms, .delay = 90ms}); // now the one that flies shows
    scope.start(drain(amount, value, 17));
    co_await wait(300ms);
    appearing.clear();
    co_await arrived;
    flying.clear();

    // The task ends before the 1.5 s are over, so name and value are copied.
    scope.after(1500ms, [this, name, value] { logRoll("after_rollBtn", {{"rewardsName", name}, {"rewardsValue", value}}); });
    scope.start(countUp(goods.gain, kind->target));
    showPlus(lobby, kind->target, value, {.at = 0ms, .lasts = 800ms});
    co_await wait(kind->target == Balance::powerUps ? 300ms : 800ms);
    tutorial().menuBtn(lobby);
    offers().show("ads_dice_game");
    player().setDicePlayed();
}

// ---- keys

Task DiceBoardUI::landOnKey(int tile) {
    // Redraws the keys with the new one among them. This may also bring up the chest, which is
    // hidden again at once because the panel is about to open.
    playTreasureRewardAnimation();
    cityAnimationObj.invisibleTreasureAnimation();
    co_await wait(100ms);
    co_await openKeyTreasure(placeOf(tile));
}

Task DiceBoardUI::openKeyTreasure(std::optional<Point> wonAt) {
    // Returns when the panel has been left. The keys and chest are drawn again after it, since the
    // reward may have been collected inside.
    co_await KeyTreasure::show(lobby, cityNumber, wonAt);
    tutorial().menuBtn(lobby);
    playTreasureRewardAnimation();
}

void DiceBoardUI::logRoll(const std::string& event, Record more) const {
    const int newest = player().getUnLockedCities();
    Record parameters = player().commonEventParams();
    // The common "level" gives way to rollLevel. Entries in more are merged last and win over
    // those of the same name.
    parameters.erase("level");
    parameters.update({{"rolledIn", player().getInGame() ? "inGame" : "MainMenu"},
                       {"rollLevel", player().getCurrentLevel()},
                       {"cashSpent", newest <= rules::boardCities ? rules::rollCost(newest, false) : 300}});
    parameters.update(more);
    logEvent(event, parameters);
}
