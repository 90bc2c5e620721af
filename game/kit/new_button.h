// The button that nearly every screen uses: a pressable picture with up to two captions that follow the press.
//
//   newButton(popup, {.up = art::reconnect["continueup"], .down = art::reconnect["continuedown"], .y = 220,
//                     .onRelease = [this] { close(); }, .txt = {.text = "Continue", .size = 60}});
#pragma once
#include "engine/widgets.h"
#include "game/kit/ink.h"

#include <string>

struct Caption {
    std::string text = {}; // in English; shown in the player's language
    float size = 40;
    float x = 0, y = 0; // from the button's middle; a second caption stands relative to the first
    float width = 0, height = 0;
    float maxWidth = 0;          // shrinks until it fits; 0: 84 % of the button
    Align align = Align::centre; // in its width; without one, x is that end of the text
    Color color = white;
    std::optional<float> outline = {}; // see TextOptions; white words have one unless this says 0
    Color outlineColor = ink::panel;
};

struct NewButtonOptions {
    Frame up, down; // rest and pressed picture; without both there is no button
    float x = 0, y = 0;
    Point anchor = centre;
    float scale = 1;
    std::string id = {};
    std::function<void()> onPress = {}, onRelease = {};
    TouchListener onEvent = {}; // hears every phase instead of the two
    Caption txt = {}, txt2 = {};
    bool moveBtnOff = false;               // captions rest in place and stay there
    std::string_view sound = "button_sub"; // when pressed; empty: silent
};

class NewButton : public Button {
public:
    explicit NewButton(const NewButtonOptions& options);
    Ref<Text> txt, txt2;
    void setLabel(const std::string& text) { txt->set(text); }
    std::string getLabel() const { return txt->content(); }
};

Ref<NewButton> newButton(Group& parent, const NewButtonOptions& options);

// A picture that works as a button without having a pressed one: it darkens under the finger. With the usual sound.
Ref<Button> pressable(Group& parent, const Frame& picture, Point at, std::function<void()> onRelease);
