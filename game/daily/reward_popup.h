// What the windows of waiting rewards share: a title on a ribbon, light and confetti, and one button that is awaited.
//
//   RewardPopup popup(host, art::dailyPayout["refundpopup"], "Your Lost Tokens");
//   popup.addButton({.up = ..., .down = ..., .txt = {.text = "ACCEPT"}});
//   co_await popup.pressed;
//   co_await popup.payOut(gain);
#pragma once
#include "game/connection/game_networker.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"
#include "game/top_bar/reward_flight.h"

class RewardPopup : public Popup {
public:
    RewardPopup(const Ref<Group>& host, const Frame& panel, std::string_view title);

    Ref<Text> line(std::string_view words, float y, float size = 42); // on the cream sheet
    void addCard(Balance balance, int64_t amount, Point at);          // from which its icon flies
    void addButton(NewButtonOptions options, float captionScale = 1); // on the lower edge; it can be pressed once

    Async<Goods> collect(std::string route, Record body, GameNetworker::Callback granted);
    Task payOut(Gain gain); // it flies to the top bar and is counted; then the window closes

    Later<> pressed;
    Ref<NewButton> button;

private:
    std::map<Balance, Ref<>> cards;
};
