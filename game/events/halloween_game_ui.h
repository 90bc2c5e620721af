// The potion event: the witch's kitchen. The player takes two potions from the shelf and has them mixed, for a reward and for
// experience towards five ranks. What COMBINE sets off is told in potion_mixing.cpp.
#pragma once
#include "game/connection/game_networker.h"
#include "game/events/level_bar.h"
#include "game/events/mix_reward.h"
#include "game/events/mixture.h"
#include "game/kit/animation.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"

class HalloweenGameUI : Popup {
public:
    static Task show(Ref<Group> host);

private:
    explicit HalloweenGameUI(const Ref<Group>& host);
    ~HalloweenGameUI() override { close(); }
    void createUI();
    void cookingUI();
    void cookingCharAnimationUI();
    Task explain();
    GameNetworker::Reply getEventInfo();

    int held(size_t kind) const; // on the shelf
    void potionsListener(size_t kind);
    void takeBack();
    void updatePotionsUI();
    void advise();
    void tip(std::string_view first, std::string_view second = "", float size = 1);
    void createHandAnimation(const Ref<>& target = {});

    void combineBtnListener();
    Task mix(Ref<> blockImg);
    void startAnew();
    Task handOut(MixReward reward, Goods goods, Record event);
    Task congratulate();

    struct ShelfPotion {
        Ref<Image> picture;
        Ref<Text> countTxt;
        std::optional<Scope> pulse;
    };
    std::array<ShelfPotion, rules::potions.size()> shelf;
    std::optional<PotionLevelBar> levelBar;
    std::optional<Mixture> mixture;
    std::shared_ptr<Animation> charAnimationObj;
    Ref<NewButton> combineBtn, disabledCombineBtn;
    Ref<Group> tipLines, pointers;
    std::optional<Scope> mixing; // from COMBINE until the reward has come out; a new mix ends the last

    bool tutorialFlag;              // the player has never mixed: a hand shows the way
    bool clickedHandPotion = false; // and has taken a potion out of a full mixture
};
