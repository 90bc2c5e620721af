// The gains of a round, shown one kind after another on the screen's side panel. From there they fly to the counters and to
// the experience bar, which show what the round has brought so far.
#pragma once
#include "engine/widgets.h"
#include "game/kit/animation.h"
#include "game/results/gain_counter.h"
#include "game/results/round_result.h"
#include "game/results/xp_bar.h"

#include <map>

class RewardReveal {
public:
    RewardReveal(Ref<Group> screen, const RoundResult& result, int cards, XpBar::Standing before);

    Task play();            // all steps, until the last chest is empty
    void hideFastForward(); // it shows from the first chest on

    static constexpr float panelWidth = 780;
    static float panelX(); // the middle of the side panel

    const int city; // whose items the round brings
    GainCounter cash, tokens, powerUps, items, potions;
    float speed = 1; // the player may speed up once the chests have come

private:
    Task cardsPlayed();
    Task bingoPlaces();
    Task bingoTokens(Point at);
    Task shadowCards();
    Task shadowCard(Frame prize, float scale, Chest::Kind kind, int gained);
    Task doublePayout();
    Task openChests();
    Task openChest(Chest chest, int left);
    void collectTheRest();
    Task collect(Chest::Kind kind, int amount);

    std::shared_ptr<Animation> clip(std::string_view skeleton, Point at) const;
    Ref<Text> words(std::string_view english, Point at, float size, Color color = white) const;
    Ref<Text> amount(std::string_view digits, Point at, float size) const;
    Task travel(Ref<> object, Point to, Millis time);
    Task fly(std::string gain, Point from, Point to);
    Task flyToBar(Point from, int experience);
    GainCounter& counterOf(Chest::Kind kind);
    Millis paced(Millis time) const;

    const RoundResult& result;
    const int cards;
    Ref<Group> view;
    XpBar bar;
    Ref<Button> fastForward;
    Ref<Group> steps; // in front: all that comes and goes
    struct {
        std::shared_ptr<Animation> box, contents;
        Ref<Text> left, amount;
    } treasure;
    std::map<Chest::Kind, int> unseen; // from chests that the player didn't want to watch
    Scope scope;
};
