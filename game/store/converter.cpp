/*
 * A window where the player picks a number of tokens with two arrows and has the server change
 * them into cash. The number chosen is the one piece of state: choose sets it, redraws both
 * counters and decides which arrows can be pressed. convert locks the buttons, sends the request,
 * and after a grant counts the cash down and lets it fly to the top bar before it unlocks them.
 * After a refusal the choice stands, so the player can press again.
 */
#include "game/store/converter.h"

#include "game/connection/connection.h"
#include "game/kit/busy.h"
#include "game/kit/count_up.h"
#include "game/kit/fitted_text.h"
#include "game/kit/new_button.h"
#include "game/shell/firebase.h"
#include "game/shell/regional.h"
#include "game/state/player.h"
#include "game/top_bar/reward_flight.h"
#include "rules/gifts.h"

namespace {
constexpr float countersY = 20, convertY = 270;

int tokensHeld() { return player().getCredits().value_or(0); }
} // namespace

Task Converter::show(Ref<Group> host) {
    logEvent("converter_screen", player().commonEventParams());
    Converter popup(host);
    co_await popup.left();
}

Converter::Converter(const Ref<Group>& host)
    : Popup({.panel = art::converter["base_converter"], .y = 40, .veil = 0.5f, .parent = host, .sheets = {art::converter}}) {
    const auto counter = [&](float x) {
        return fitted(*view, "0",
                      {.x = x, .y = countersY, .size = 80, .maxWidth = 240, .translate = false, .outline = ink::line});
    };
    tokenText = counter(-275);
    cashText = counter(275);
    const auto arrow = [&](const std::string& frames, int step) {
        const Point at{-70, countersY - 50.f * static_cast<float>(step)};
        // The grey arrow lies beneath the button and comes to light when choose hides the button.
        // The step gives the place too: 1 puts the arrow at y -30, -1 puts it at 70.
        view->image(art::converter["arrow_bottom_deactivated"], {.x = at.x, .y = at.y, .rotation = step > 0 ? 180.f : 0});
        return newButton(*view, {.up = art::converter[frames + "_up"],
                                 .down = art::converter[frames + "_down"],
                                 .x = at.x,
                                 .y = at.y,
                                 .onRelease = [this, step] { choose(tokens + step); }});
    };
    up = arrow("arrow_top", 1);
    down = arrow("arrow_bottom", -1);
    convertBtn = newButton(*view, {.up = art::converter["convert_button_up"],
                                   .down = art::converter["convert_button_down"],
                                   .y = convertY,
                                   .onRelease = [this] { scope.start(convert()); },
                                   .txt = {.text = "Convert", .size = 58, .outlineColor = ink::green}});
    closeBtn = newButton(
        *view, {.up = art::converter["closeup"], .down = art::converter["closedown"], .x = 520, .y = -360, .onRelease = [this] {
                    close();
                }});
    // Needs both texts and both arrows, so it comes after they are made.
    choose(0);
}

void Converter::choose(int count) {
    tokens = count;
    tokenText->set(grouped(tokens));
    cashText->set(grouped(tokens * rules::cashPerToken));
    // The arrows keep the number between 0 and the tokens held, as choose itself doesn't clamp.
    // With 3 tokens held, the upper arrow disappears at 3.
    up->visible = tokens < tokensHeld();
    down->visible = tokens > 0;
}

void Converter::setEnabled(bool on) {
    // Off during a conversion, so that no second request starts, the number stays the one that was
    // sent, and the window isn't closed by its button meanwhile.
    for (const auto& button : {up, down, convertBtn, closeBtn}) button->setEnabled(on);
    move(closeBtn, {.alpha = on ? 1.f : 0, .time = 200ms});
}

Task Converter::convert() {
    // Checked again on release: nothing may be chosen, or the balance may have fallen since the
    // arrows were last set.
    if (tokens <= 0 || tokens > tokensHeld()) co_return;
    setEnabled(false);
    // Keeps its own copy of the number, and so logs what was sent whenever the grant comes.
    const auto granted = [spent = tokens](const Record&) {
        Record event = player().commonEventParams();
        event["tokenSpent"] = spent;
        logEvent("converter_btn", event);
    };
    Goods goods;
    {
        // Its scope ends with the answer, so the busy sign is gone before the counting starts.
        const Busy busy(*view, {0, convertY});
        goods = co_await connection().requestGoods("connector.entryHandler.updateConverterValues", {{"creditsValue", tokens}},
                                                   granted);
    }
    if (!goods) {
        setEnabled(true);
        co_return;
    }

    // Starts from the number chosen, so choose(0) has to wait until it is done.
    co_await countUp(cashText, {.from = tokens * rules::cashPerToken, .to = 0, .time = 500ms});
    choose(0);
    if (topMenu().isBuilt()) {
        flyToTopBar(goods.gain.take(Balance::cash),
                    {.parent = layer, .from = {{Balance::cash, cashText}}, .plus = PlusNote{.at = 1500ms}});
        // As long as the plus note takes to appear, so the rest of the gain is released at that
        // moment.
        co_await wait(1500ms);
        goods.gain.release();
        co_await wait(900ms);
    }
    setEnabled(true);
}
