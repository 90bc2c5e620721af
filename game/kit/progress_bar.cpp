/*
 * Draws a bar as a fill seen through a mask and shows a value by shifting one of the two to the
 * left. build() makes the pictures and the text and remembers which part slides; the update
 * methods move that part by the same formula and rewrite the text. Building has to come first,
 * since the updates do nothing without a fill.
 */
#include "game/kit/progress_bar.h"

#include "base/files.h"
#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/shell/config.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"

namespace {
// How far a fill of this width lies left of its full place. Without a maximum the bar is empty.
float shift(float width, double value, double maximum) {
    // At width 200, 3 of 5 gives 200 / 5 * 2 = 80, which leaves 120 of the fill in view; a full
    // bar gives 0.
    return maximum > 0 ? static_cast<float>(width / maximum * (maximum - value)) : width;
}
} // namespace

void ProgressBarClass::build(const ProgressBarParams& params, bool slidingMask, std::string_view full) {
    maskSlides = slidingMask;
    xpProgressBar = params.xpProgressBar;
    fontSize = params.fontSize;
    X2 = params.X2;
    grp = params.group->group();
    if (!params.backFrameName.empty())
        progressBack = grp->image(params.texture[params.backFrameName], {.x = params.X1, .y = params.Y1});
    maskingGroup = grp->group();
    progress = maskingGroup->image(params.texture[params.frameName], {.x = X2, .y = params.Y2});
    maskingGroup->setMask(loadPicture(engine().files->packs / params.maskPath), X2, params.Y2);
    const float left = X2 - shift(progress->width, params.playerProgress, params.maximumProgress);
    if (params.frameName == "loading_yellowbar") progress->width += 10; // reaches under the star on its end
    // Either the fill moves under a fixed mask, or the mask moves over a fixed fill; both have
    // their full place at X2.
    if (!maskSlides) progress->x = left;
    else if (maskingGroup->mask) maskingGroup->mask->x = left;
    // A bar without words ends here with progressText empty, which update() checks.
    if (params.text == BarText::none) return;
    const Point at = params.textAt.value_or(Point{params.X1, params.Y1});
    progressText = grp->text("", {.x = at.x, .y = at.y, .size = fontSize, .font = params.font});
    write(params.playerProgress, params.maximumProgress, full);
}

void ProgressBarClass::addMaskToProgress(const ProgressBarParams& params) {
    build(params, false, params.text == BarText::collec ? "Completed" : "");
    finish(params);
}

void ProgressBarClass::oppAddMaskToProgress(const ProgressBarParams& params) {
    build(params, true, params.text == BarText::collec ? "Completed" : "");
    finish(params);
}

Ref<Group> ProgressBarClass::normalProgressBarWithMask(const ProgressBarParams& params) {
    // The translated word is handed on even when params.text is BarText::value. finish() is left
    // out, so scrollView, Listener and myListener have no effect here.
    build(params, false, config.classes.translations->find("Completed"));
    return grp;
}

void ProgressBarClass::finish(const ProgressBarParams& params) {
    if (params.scrollView) params.scrollView->content->add(grp);
    if (params.Listener) params.Listener(grp);
    if (!params.myListener) return;
    grp->onTouch([released = params.myListener](const Touch& touch) {
        if (touch.phase == Touch::began) playSound(sounds::BUTTON_SUB);
        if (touch.phase == Touch::ended) released();
        return false;
    });
}

void ProgressBarClass::write(double value, double maximum, std::string_view full) {
    const auto words = !full.empty() && value == maximum ? std::string(full) : grouped(value) + "/" + grouped(maximum);
    progressText->set(words);
    // The size falls by one for each character of the ungrouped numbers: at fontSize 25, six
    // characters leave 25 and nine give 22.
    if (xpProgressBar) progressText->setSize(fontSize + 6 - static_cast<float>(fmt::formatted_size("{}/{}", value, maximum)));
}

void ProgressBarClass::update(const ProgressUpdate& change, float& slides) {
    const bool both = change.playerProgress && change.maximumProgress;
    const double value = both ? *change.playerProgress : 0, maximum = both ? *change.maximumProgress : 100;
    // slides refers to the x of the fill or of the mask, so this assignment is what moves the bar.
    slides = X2 - shift(progress->width, value, maximum);
    if (progressText) write(value, maximum, change.text == BarText::collec ? "Completed" : "");
    if (change.cb) change.cb(progress);
}

void ProgressBarClass::updateProgress(const ProgressUpdate& change) {
    if (progress) update(change, progress->x);
}

void ProgressBarClass::updateProgressTarvoltOpp(const ProgressUpdate& change) {
    if (progress && maskSlides && maskingGroup->mask) update(change, maskingGroup->mask->x);
}

void ProgressBarClass::clear() {
    progress->remove();
    if (maskSlides) maskingGroup->remove();
}
