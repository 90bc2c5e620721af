// Progress bars: two frames of a sheet, the fill seen through a mask. The bar shows a value by sliding the fill to the left
// under its mask, or the mask over the fill.
//
//   auto bar = std::make_shared<ProgressBarClass>();
//   bar->addMaskToProgress({.group = view, .X1 = 300, .Y1 = 80, .X2 = 300, .Y2 = 80, .playerProgress = 3, .maximumProgress = 5,
//                           .texture = art::profile, .backFrameName = "achievementprogressbase",
//                           .frameName = "achievementprogressbar", .maskPath = "images/mask/achievementprogressmask.jpg",
//                           .text = BarText::value});
//   bar->updateProgress({.playerProgress = 4, .maximumProgress = 5});
#pragma once
#include "engine/display.h"
#include "engine/widgets.h"
#include "game/kit/texture_manager.h"

#include <functional>
#include <optional>
#include <string>

enum class BarText {
    none,
    value,  // 3/5
    collec, // 3/5, and "Completed" when it is full
};

struct ProgressBarParams {
    Ref<Group> group;
    float X1 = 0, Y1 = 0; // of the base, and of the text
    float X2 = 0, Y2 = 0; // of the fill when it is full
    double playerProgress = 0, maximumProgress = 100;
    const Art& texture;
    std::string_view backFrameName = {}, frameName;
    std::string_view maskPath;
    BarText text = BarText::none;
    std::optional<Point> textAt = {};
    float fontSize = 25;
    std::string font = {};
    bool xpProgressBar = false;                           // longer numbers are written smaller
    Ref<ScrollView> scrollView = {};                      // that the bar moves into
    std::function<void(const Ref<Group>&)> Listener = {}; // is given the bar
    std::function<void()> myListener = {};                // a touch on it has ended
};

struct ProgressUpdate {
    std::optional<double> playerProgress = {}, maximumProgress = {}; // both, or the bar shows 0 of 100
    BarText text = BarText::value;
    std::function<void(const Ref<Image>& fill)> cb = {};
};

class ProgressBarClass {
public:
    void addMaskToProgress(const ProgressBarParams& params);    // the fill slides
    void oppAddMaskToProgress(const ProgressBarParams& params); // the mask slides
    Ref<Group> normalProgressBarWithMask(const ProgressBarParams& params);

    void updateProgress(const ProgressUpdate& change);
    void updateProgressTarvolt(const ProgressUpdate& change) { updateProgress(change); }
    void updateProgressTarvoltOpp(const ProgressUpdate& change); // for a bar whose mask slides
    void clear(); // the fill goes; the base and the text stay until their screen removes them

    Ref<Group> grp;
    Ref<Image> progress, progressBack;
    Ref<Text> progressText;

private:
    void build(const ProgressBarParams& params, bool maskSlides, std::string_view full);
    void finish(const ProgressBarParams& params);
    void update(const ProgressUpdate& change, float& slides);
    void write(double value, double maximum, std::string_view full);

    Ref<Group> maskingGroup;
    bool maskSlides = false, xpProgressBar = false;
    float X2 = 0, fontSize = 25;
};
