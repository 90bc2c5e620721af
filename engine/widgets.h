// Things a finger works with: buttons, scrolling lists and a line of text to type.
#pragma once
#include "base/task.h"
#include "engine/display.h"
#include "engine/move.h"

#include <functional>
#include <string>

// A pressable picture. It takes every touch on it; disabled it does nothing with them, and so shields what lies beneath.
// Once the finger has left it by more than 20 units the press is dead: rest picture, and "cancelled" at the lift.
// One that is smaller than a fingertip is also hit a little beside its picture, where no neighbour is.
struct ButtonOptions {
    Frame up, down; // without both there is no button; where they are the same, the picture darkens under the finger
    float x = 0, y = 0;
    Point anchor = centre;
    float scale = 1;
    std::string id = {};
    std::function<void()> onPress = {};   // the finger came down
    std::function<void()> onRelease = {}; // and went up again on the button: the tap
    TouchListener onEvent = {};           // hears every phase instead of these two
};

class Button : public Group {
public:
    explicit Button(ButtonOptions options);
    std::string id;
    void setEnabled(bool on) { enabled = on; }
    bool isEnabled() const { return enabled; }
    void setFrames(const Frame& up, const Frame& down);
    bool pressed() const { return down; }
    std::function<void(bool down)> onFace; // captions follow the press

protected:
    bool findUnder(Point own, std::vector<std::shared_ptr<Object>>& found) override;

private:
    bool touched(const Touch& touch);
    void face(bool down);
    void release() override;
    ButtonOptions options;
    Ref<Image> picture;
    bool enabled = true, down = false;
    bool holding = false, dead = false; // a finger that came down here; and went astray
};
Ref<Button> button(Group& parent, ButtonOptions options); // empty without both frames

// A window onto a larger group. Content counts from its top left corner.
struct ScrollOptions {
    float x = 0, y = 0, width = 0, height = 0; // the window; x and y are its top left corner
    float contentWidth = 0, contentHeight = 0; // 0: as far as the content reaches
    bool horizontal = true, vertical = true;
    bool locked = false;        // moves by code alone
    float friction = 0.9f;      // what is left of the speed after a frame
    float rightMargin = 0;      // negative trims the content
    TouchListener onTouch = {}; // what the content has not taken, also when locked
};

class ScrollView : public Group {
public:
    explicit ScrollView(ScrollOptions options);
    Ref<Group> content;
    ScrollOptions options;
    Point offset() const;                                // how far the content has gone left and up, from 0
    Later<> scrollTo(Point offset, Millis time = 500ms); // told also when there was no way to go
    void setContentSize(float width, float height);

protected:
    void draw(Painter& painter) override;
    Box ownBox() const override;
    Box boxUnder(const Transform& place) const override { return place.around(ownBox()); }
    bool findUnder(Point own, std::vector<std::shared_ptr<Object>>& found) override;
    bool wantsDrag(Point way) const override;
    void release() override;

private:
    bool touched(const Touch& touch);
    void scroll(Point offset);
    Point furthest() const;
    Point contentEnd() const;
    void stop();
    void glide();

    bool held = false;
    Point finger;         // where it was last
    Point speed;          // units a millisecond
    Millis moved{0};      // when the finger moved last
    uint64_t gliding = 0; // the frame function that lets the content run out
    Motion way;           // of a scroll by code
    Later<> arrival;
};
Ref<ScrollView> scrollView(Group& parent, ScrollOptions options);

// One line to type, centred, without a background.
struct TextFieldOptions {
    float x = 0, y = 0, width = 400, height = 60;
    float size = 40;
    Color color = black;
    std::string font = {};
    size_t longest = 0; // letters; 0: no limit
};

class TextField : public Group {
public:
    enum Event { began, editing, ended, submitted };
    explicit TextField(TextFieldOptions options);
    std::function<void(Event)> onEvent;
    std::string text() const;
    void setText(const std::string& text);
    void takeKeyboard();
    void leaveKeyboard(); // "ended" follows

    void typed(const std::string& letters);     // what the keyboard sends
    void composing(const std::string& letters); // not yet decided: Korean and Japanese
    void erase();
    void submit();

protected:
    void draw(Painter& painter) override;
    Box ownBox() const override;
    bool findUnder(Point own, std::vector<std::shared_ptr<Object>>& found) override;
    void release() override;

private:
    bool typing() const;
    void tell(Event event);
    void show();
    TextFieldOptions options;
    std::string content, undecided;
    Ref<Text> label;
    Ref<Shape> caret;
};
Ref<TextField> textField(Group& parent, TextFieldOptions options);
