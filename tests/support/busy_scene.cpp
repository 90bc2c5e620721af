/*
 * Fills the stage with a fixed number of objects, all drawn from one generated picture or as plain
 * text and rectangles. left counts down with each object made, and the last loop uses up what
 * remains.
 */
#include "tests/support/busy_scene.h"

#include "base/files.h"
#include "tests/support/picture.h"

BusyScene::BusyScene(Engine& engine) {
    const auto file = engine.files->temporary / "busy.png";
    paintPicture(file, 256, 256, [](int x, int y) { return Color{x / 255.0f, y / 255.0f, 0.5f}; });
    sheet = loadPicture(file);
    const Frame cell{sheet.texture, {0, 0, 64, 64}}, ball{sheet.texture, {64, 64, 128, 128}};

    auto& stage = engine.stage();
    // Each card takes 1 + 300 + 10 = 311, the masked groups 4 and the moving pictures 60, so 191
    // rectangles are left of 1499.
    int left = 1500 - 1;
    for (int card = 0; card < 4; ++card) {
        auto group = stage.group({.x = 250.0f + 470 * card, .y = 500});
        --left;
        for (int i = 0; i < 300; ++i, --left)
            group->image(cell, {.x = i % 15 * 25.0f - 180, .y = i / 15 * 25.0f - 250, .scale = 0.35f});
        for (int i = 0; i < 10; ++i, --left) group->text(std::to_string(card * 10 + i), {.x = i * 40.0f - 180, .y = 300});
    }
    for (int i = 0; i < 2; ++i, left -= 2) {
        auto masked = stage.group({.x = 500.0f + i * 900, .y = 950});
        masked->image(sheet, {.width = 400, .height = 60});
        masked->setMask(sheet);
    }
    for (int i = 0; i < 60; ++i, --left)
        swing(stage.image(ball, {.x = 30.0f * i, .y = 100, .rotation = 6.0f * i}), i % 2 ? 40 : -40);
    while (left-- > 0) stage.rect({.x = left % 60 * 32.0f, .y = 1050, .width = 20, .height = 20});
}

// Relative to where the object stands; the long time keeps it moving while a test runs.
void BusyScene::swing(const Ref<>& object, float by) { move(object, {.y = by, .rotation = 90, .by = true, .time = 1h}); }
