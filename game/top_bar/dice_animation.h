// Rewards that fly in and out, and the pieces of the dice board: a skeleton with one fixed choreography for each operation.
//
//   DiceAnimationClass reward;
//   co_await reward.createRewardStartAnimation({.skeleton = "Boardgamereward", .animationName = "tokenin",
//                                               .animationName1 = "tokenidle", .speed = 1.5f, .start = cauldron});
//   co_await wait(500ms);   // its last pose stays until clear(), the next operation, or the driver's end
//
// Each operation tells when its choreography is over; one that is cleared before never does. Points are on the stage.
#pragma once
#include "base/task.h"
#include "engine/clips.h"
#include "game/state/gain.h"

#include <optional>
#include <string>
#include <vector>

struct DiceAnimationParams {
    Ref<Group> group = {}; // none: above everything, the top bar too
    std::string skeleton;
    std::string animationName, animationName1 = {}; // the second one is for operations with two phases
    float scaleVal = 1;
    float speed = 1;                           // of the clips; moves take their own time
    std::optional<Point> start = {}, end = {}; // none: the middle of the screen
    bool loopFlag = false;
    Frame rewardImg = {}; // lies on a common animation during its first pass
};

class DiceAnimationClass {
public:
    DiceAnimationClass() = default;
    DiceAnimationClass(const DiceAnimationClass&) = delete;
    ~DiceAnimationClass() { clear(); }

    // ---- rewards
    // Flies from start to end with the first clip; the second one follows there.
    Later<> createRewardStartAnimation(const DiceAnimationParams& params);
    // Flies to a counter of the top bar with the second clip; the first one follows there.
    Later<> createRewardEndAnimation1(const DiceAnimationParams& params, Balance counter);
    // A chest comes down with the second clip, and stands open from then on.
    Later<> createRewardEndAnimation(const DiceAnimationParams& params);
    Later<> createTreaserOpenAnimation(const DiceAnimationParams& params); // comes down from the middle, and goes
    Later<> createCommonAnimation(const DiceAnimationParams& params);      // at start; told after the first pass
    // The reward leaves its group as this picture, where and as large as its clip has left it.
    Ref<Image> flyOn(Group& layer, const Frame& picture);
    static Point chestPlace(); // where chests come down

    // ---- the board
    Later<> createKeyAnimation(const DiceAnimationParams& params); // from start to end, and goes
    void createKEYAnimation1(Ref<Group> group, Point at);          // a key that sparkles
    // Hops on from a place, counted from 1; after the last one comes the first.
    Later<> createGameAnimation(const DiceAnimationParams& params, std::vector<Point> objPositions, int startIndex,
                                int playCount);
    void createDiceAnimation(const DiceAnimationParams& params); // leaps up with the first clip, and rolls
    Later<> lastAnimationDice(std::string landing);              // told when it lies at rest again

    void invisibleGroupSkelton() { animationGroup->visible = false; }
    void startGroupSkelton(); // shows it in front, where it is
    void clear();

    Ref<Group> animationGroup;

private:
    enum class Stacking { asMade, inFront };
    void setUp(const DiceAnimationParams& params, Point at, Stacking stacking);
    Later<> run(Task choreography); // in place of the one before
    Later<> pass(std::string_view clip, Playback how = {});
    Task playRewardAnimationWithTrans(std::string clip, Point to, Millis time);

    Task flyIn(DiceAnimationParams params);
    Task flyOut(DiceAnimationParams params, Balance counter);
    Task openChest(std::string clip);
    Task comeDown(std::string clip);
    Task playCommon(DiceAnimationParams params);
    Task flyKey(DiceAnimationParams params);
    Task hop(std::string clip, std::vector<Point> places, int from, int hops);
    Task rollDice(std::string clip);
    Task landDice(std::string clip);
    void clearAfter(Millis time);

    Ref<Skeleton> skeleton;
    Later<> passed;
    std::optional<Scope> playing;
};
