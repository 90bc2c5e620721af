// What is on the screen: a tree of groups, pictures, shapes and texts.
//
//   auto panel = stage().group({.x = 960, .y = 540});
//   panel->image(sheet.frame("Base"));
//   auto title = panel->text("Card selection", {.y = -300, .size = 60, .color = rgb(0xFFFFFF)});
//   title->alpha = 0.5f;
//   panel->remove();                 // with all its children; title is gone, using it does nothing
//
// x grows to the right, y grows down; lengths are content units; rotation is in degrees, clockwise.
// An object made without a group of its own stands on the stage, above everything that was there before.
#pragma once
#include "base/geometry.h"
#include "engine/picture.h"
#include "engine/touch.h"

#include <any>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Object;
class Group;
class Image;
class Shape;
class Text;
class Painter;
class Scope;

// Refers to an object that others may remove at any time. Cheap to copy. Tests false once the object has gone, and is
// safe to use all the same: what is done to a removed object has no effect.
template <class T = Object> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    explicit Ref(std::shared_ptr<T> object) : object(std::move(object)) {}
    template <class U>
        requires std::is_base_of_v<T, U>
    Ref(const Ref<U>& other) : object(other.object) {}

    explicit operator bool() const { return object && !object->removed(); }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    T* get() const; // never null: an empty handle gives an object that has been removed
    template <class U> Ref<U> as() const { return Ref<U>(std::dynamic_pointer_cast<U>(object)); }
    template <class U> bool operator==(const Ref<U>& other) const { return object == other.object; }

private:
    template <class U> friend class Ref;
    friend class Group;
    std::shared_ptr<T> object;
};

// The grey picture that decides what of an object shows: white shows, black and everything outside hides.
// Its place is in the object's own coordinates; move it, or move the content under it.
struct Mask {
    Picture picture;
    float x = 0, y = 0, scaleX = 1, scaleY = 1;
    bool covers(Point own) const; // outside of it nothing can be touched
};

class Object : public std::enable_shared_from_this<Object> {
public:
    virtual ~Object();
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    float x = 0, y = 0;
    float scaleX = 1, scaleY = 1;
    float rotation = 0;
    float alpha = 1;             // multiplied down the tree
    float width = 0, height = 0; // before scaling; a group's follow from its children (see bounds)
    Point anchor = centre;
    bool visible = true;
    // Whatever the owner hangs on it; touch handlers find it through Touch::target. Kept until the end of the frame in which
    // the object is removed.
    std::any data;
    // For what goes on as long as the object stands. It closes at the end of the frame in which the object is removed.
    Scope& scope();

    void setScale(float both) { scaleX = scaleY = both; }

    void remove(); // for good, with all children, transitions and listeners; allowed at any moment
    bool removed() const { return gone; }

    Ref<Group> parent() const;
    void toFront();
    void toBack();
    void placeBefore(const Ref<>& sibling); // just under it, in its group

    Box bounds() const; // of what it draws, on the stage; correct from its creation on
    Point toStage(Point own) const;
    Point fromStage(Point onStage) const;
    bool shown() const; // it and all its groups are visible, alive and not at alpha 0

    // Listeners answer true when the touch is theirs: then nothing behind hears of it. Several may listen.
    void onTouch(TouchListener listener);
    void onTap(TouchListener listener);
    void takeFocus(); // during a touch: all its further phases come here
    void clearListeners();
    bool shield = false; // no tap reaches what lies behind it: buttons and blockers

    void setMask(const Picture& picture, float x = 0, float y = 0); // without a picture everything shows
    void clearMask();
    std::unique_ptr<Mask> mask;

protected:
    friend class Group;
    friend class Stage;
    friend class Painter;
    friend class TouchRouter;
    virtual void draw(Painter& painter) = 0;            // in its own coordinates
    virtual Box ownBox() const;                         // what it draws there
    virtual bool isOpaque() const { return false; }     // it fills that box, and nothing shines through
    virtual Box boxUnder(const Transform& place) const; // the same, as it comes out of a transformation
    virtual Transform place() const;                    // from its own coordinates to its group's
    virtual bool hit(Point own) const;                  // can a finger touch it there?
    // Adds what lies under the point and listens, front first. True when the object itself is hit.
    virtual bool findUnder(Point own, std::vector<std::shared_ptr<Object>>& found);
    virtual bool wantsDrag(Point way) const { return false; } // takes a touch that goes this way over from its children
    virtual void release() {}                                 // gives back what is heavy, at the end of the frame of its removal
    Transform onStage() const;
    void leave();
    void forget();
    void letGo(); // of all that was hung on it

    Group* group = nullptr;
    bool gone = false;
    struct Listeners;
    std::shared_ptr<Listeners> listeners;
    std::shared_ptr<Scope> ownScope;
};

struct GroupOptions {
    float x = 0, y = 0;
    float scale = 1, rotation = 0, alpha = 1;
    bool visible = true;
};

struct ImageOptions {
    float x = 0, y = 0;
    float width = 0, height = 0; // 0: as large as the picture
    Point anchor = centre;
    float scale = 1, rotation = 0, alpha = 1;
    Color tint = white;
    float grey = 0; // 0 in colour, 1 grey
    bool visible = true;
};

struct RectOptions {
    float x = 0, y = 0, width = 0, height = 0;
    Color color = white;
    float corner = 0;
    float stroke = 0; // width of the line around it
    Color strokeColor = black;
    Point anchor = centre;
    float rotation = 0, alpha = 1;
    bool visible = true;
};

struct CircleOptions {
    float x = 0, y = 0, radius = 0;
    Color color = white;
    float alpha = 1;
    bool visible = true;
};

enum class Align { left, centre, right };

struct TextOptions {
    float x = 0, y = 0;
    float size = 40;
    Color color = white;
    std::string font = {};       // a file below data/fonts/; empty: the language's normal font
    float width = 0, height = 0; // 0: as large as the text; a width wraps lines
    Align align = Align::centre;
    Point anchor = centre;
    float maxWidth = 0; // shrinks one line until it fits; 0: never
    bool translate = true;
    float outline = 0; // a line around the letters, and once more a little lower; a share of the size: 0.15 on buttons
    Color outlineColor = rgb(0x1E1450);
    bool embossed = false; // a light and a dark edge; neither translated nor sized by language
    float rotation = 0, alpha = 1;
    bool visible = true;
};

// Children stand in drawing order, the last one in front.
class Group : public Object {
public:
    Ref<Group> group(GroupOptions options = {});
    Ref<Image> image(const Frame& frame, ImageOptions options = {}); // a missing frame draws nothing
    Ref<Image> image(const Picture& picture, ImageOptions options = {});
    Ref<Shape> rect(RectOptions options);
    Ref<Shape> circle(CircleOptions options);
    Ref<Text> text(std::string_view content, TextOptions options = {});

    // Takes the object out of the group where it stood and puts it on top here; its x and y keep their numbers.
    template <class T> Ref<T> add(const Ref<T>& child) {
        insert(child.object);
        return child;
    }
    template <class T, class... Args> Ref<T> make(Args&&... args) { // for kinds of objects made elsewhere
        return add(Ref<T>(std::make_shared<T>(std::forward<Args>(args)...)));
    }

    size_t count() const { return children.size(); }
    Ref<> child(size_t index) const; // 0 is the backmost
    void removeChildren();
    void centreOrigin(); // its x and y, turns and scales now mean the middle of its children instead of its own (0, 0)
    Point origin{0, 0};

    ~Group() override;

protected:
    friend class Object;
    friend class Stage;
    friend class Painter;
    friend class TouchRouter;
    void draw(Painter& painter) override;
    Box ownBox() const override;
    Box boxUnder(const Transform& place) const override;
    Transform place() const override;
    bool findUnder(Point own, std::vector<std::shared_ptr<Object>>& found) override;
    void release() override;
    void insert(const std::shared_ptr<Object>& child);
    std::vector<std::shared_ptr<Object>> children;
};

class Image : public Object {
public:
    Color tint = white;
    float grey = 0;
    void setFrame(const Frame& frame); // keeps place, scale and, if it was set, the size
    Frame frame;

protected:
    void draw(Painter& painter) override;
    bool isOpaque() const override;
};

class Shape : public Object { // a rectangle, with round corners if wanted, or a circle
public:
    Color color = white, strokeColor = black;
    float corner = 0, stroke = 0;
    bool round = false; // a circle as wide as the box

protected:
    void draw(Painter& painter) override;
    bool isOpaque() const override { return !round && corner <= 0 && stroke <= 0; }
    bool hit(Point own) const override;
};

class Text : public Object {
public:
    void set(std::string_view content); // as it stands: only a new text is translated
    void setSize(float size);
    void setColor(Color color);
    const std::string& content() const { return words; }
    float size() const { return options.size; }
    const TextOptions& style() const { return options; }

protected:
    friend class Group;
    void draw(Painter& painter) override;
    void release() override;
    std::string words;
    TextOptions options;
    struct Drawn; // its letters at the screen's real pixel size
    std::shared_ptr<Drawn> drawn;
    void layOut();
};

// How new texts become those of the player's language. The game sets this once; until then texts stay as written.
struct TextRules {
    std::function<std::string(std::string_view)> translate;
    std::function<float()> sizeFactor;
    std::function<std::string()> normalFont;
};
void setTextRules(TextRules rules);

Group& stage();

// A veil over the whole screen that takes every touch and tap.
struct BlockerOptions {
    Color color = black;
    float alpha = 0.01f;
};
Ref<Shape> blocker(Group& parent, BlockerOptions options = {});

template <class T> T* Ref<T>::get() const {
    if (object) return object.get();
    static const std::shared_ptr<T> none = [] {
        std::shared_ptr<T> husk;
        if constexpr (std::is_abstract_v<T>) husk = std::make_shared<Group>();
        else if constexpr (std::is_default_constructible_v<T>) husk = std::make_shared<T>();
        else husk = std::shared_ptr<T>(new T({})); // kinds that are made from options
        husk->remove();
        return husk;
    }();
    return none.get();
}
