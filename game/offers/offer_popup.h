// What the popups around advertisements and offers share.
#pragma once
#include "base/record.h"
#include "game/kit/animation.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"
#include "game/state/gain.h"

// A ring that turns for as long as this object lasts. Unlike Busy it takes no touches: the other buttons stay usable.
class Spinner {
public:
    explicit Spinner(const Ref<Group>& on, Point at = {0, 0});
    ~Spinner() { ring->destroy(); }
    Spinner(const Spinner&) = delete;

private:
    std::shared_ptr<Animation> ring;
};

// Without a parent it stands above everything, and goes with the scene that it has opened over.
class OfferPopup : public Popup {
public:
    explicit OfferPopup(const PopupOptions& options);

    void fillScreen(const Frame& picture);
    static Point corner(); // of the screen, upper right, from its middle
    void closeButton(const Art& sheet, Point at, std::function<void()> action);

    // Green unless said otherwise, of the frames NAMEup and NAMEdown.
    struct Choice {
        std::string frames, label;
        float x = 0, y = 0, size = 45;
        Color ink = ink::green;
        bool video = false; // a camera stands before the label
        Art sheet = art::cityUnlock;
    };
    static Ref<NewButton> choice(Group& parent, const Choice& look, std::function<void()> action);
    static Ref<Text> price(const Ref<NewButton>& button, const std::string& price, float size); // as its label

    // From where the other one stands to a point of the stage, shrinking and fading.
    Task flyAway(Frame picture, Ref<> from, Point to);
};

inline constexpr Color offerGold = rgb(0xFFE45C);

Point besideCounter(Balance balance); // of the top bar: where pictures fly to
void goesWithScene(const Ref<>& object);

// The number in a text runs down to nothing, one step at a time.
struct CountDown {
    int from = 0, step = 1;
    Millis every = 0ms;
    std::function<std::string(int left)> words;
};
Task countDown(Ref<Text> text, CountDown how);

void logWithDay(const std::string& event, Record parameters = Record::object());
