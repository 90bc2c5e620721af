/*
 * Keeps recent log lines in memory and draws them on a panel over the game. create builds the
 * panel hidden, and its button switches it; log stores lines in either state but redraws only an
 * open panel. alert uses a group of its own and therefore works without create.
 */
#include "game/shell/debugger.h"

#include "engine/engine.h"

void Debugger::create() {
    if (group) return;
    const auto area = screen();
    group = stage().group();
    // Screens and popups made later would otherwise cover the panel, so it is brought forward
    // again and again.
    group->scope().every(1ms, [group = group] { group->toFront(); }); // over every screen and popup
    auto paper = group->rect({.x = area.width / 2,
                              .y = area.height * 0.75f,
                              .width = area.width,
                              .height = area.height / 2,
                              .alpha = 0.85f,
                              .visible = false});
    box = group->text("", {.x = 20,
                           .y = area.height / 2 + 20,
                           .size = 30,
                           .color = black,
                           .width = area.width - 40,
                           .align = Align::left,
                           .anchor = topLeft,
                           .translate = false,
                           .visible = false});
    auto button = group->rect({.x = 140, .y = area.height - 40, .width = 200, .height = 40, .corner = 2});
    auto label = group->text("button", {.x = 140, .y = area.height - 40, .size = 26, .color = black, .translate = false});
    button->onTap([this, paper, button, label](const Touch&) {
        open = !open;
        paper->visible = box->visible = open;
        // The button moves with the panel: on a screen 1080 high it stands at 1040 when closed and
        // at 520, by the panel's upper edge, when open.
        button->y = label->y = open ? screen().height / 2 - 20 : screen().height - 40;
        // Catches up with the lines that came while the panel was closed.
        show();
        return true;
    });
}

void Debugger::log(const std::string& text) {
    if (!group) return;
    // The whole store is dropped at the limit, not just the oldest line, so the panel then starts
    // again with the new line alone.
    if (lines.size() == longest) lines.clear();
    lines.push_front(text);
    if (open) show();
}

void Debugger::alert(const std::string& error) {
    errorBox->remove();
    errorBox = stage().group();
    blocker(*errorBox, {.alpha = 0.85f});
    const auto view = errorBox->group({.x = screen().middle().x, .y = screen().middle().y});
    view->text("Error", {.y = -120, .size = 70, .translate = false}); // below the gauge
    view->text(error, {.y = -60, .size = 36, .width = 1600, .anchor = top, .translate = false});
    view->rect({.y = 380, .width = 300, .height = 90, .corner = 12})->onTap([this](const Touch&) {
        errorBox->remove();
        return true;
    });
    view->text("ok", {.y = 380, .size = 50, .color = black, .translate = false});
}

void Debugger::show() {
    std::string text;
    // Lines are stored newest first, so these are the latest 16.
    for (size_t i = 0; i < std::min<size_t>(lines.size(), 16); ++i) text += lines[i] + '\n';
    box->set(text);
}
