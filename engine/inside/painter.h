// Draws a frame: walks through the display tree and hands the renderer as few and as large pieces as possible.
//
// An object draws in its own coordinates. Where that is on the screen and how much of it shines through follows from its
// groups.
#pragma once
#include "engine/display.h"
#include "engine/inside/texture.h"

#include <SDL_render.h>
#include <span>

struct Corner { // of a triangle
    Point at;
    Color color = white;
    float alpha = 1;
};

struct Look {
    Color tint = white;
    float alpha = 1;
    float grey = 0;
};

class Painter {
public:
    Painter(Window& window, const Screen& screen) : window(window), screen(screen) {}
    void frame(Group& stage);

    // What the screen looks like now can be laid over later frames.
    void keep(Group& stage);
    void drawKept(float alpha);

    void draw(Object& object); // with its place, alpha and mask
    void picture(const std::shared_ptr<Texture>& texture, const Box& area, const Box& target, const Look& look = {});
    void triangles(std::span<const Corner> corners, std::span<const int> order); // three of the corners make one

    // What is drawn meanwhile stands in a place of its own, or shows only inside a box.
    template <class F> void inside(const Transform& place, float alpha, F drawing) {
        const State before = state;
        state.at = state.at * place;
        state.alpha *= alpha;
        drawing();
        state = before;
    }
    template <class F> void clipped(const Box& own, F drawing) {
        const State before = state;
        setClip(state.at.around(own));
        if (!state.clip.empty()) drawing();
        state = before;
    }

    const Transform& place() const { return state.at; } // from the object's own coordinates to pixels
    float pixelsPerUnit() const;
    float pixelsPerStageUnit() const { return window.scaling(screen).xx; }

private:
    struct State {
        Transform at;
        float alpha = 1;
        Box clip; // in whole pixels
    };
    void whole(Group& stage);
    Point keptSize() const;
    void setClip(const Box& pixels);
    const Object* coverIn(const Group& group, const Transform& outside) const;
    bool fillsScreen(const Object& object, const Transform& at) const;
    void masked(Object& object);
    void quad(SDL_Texture* texture, Point size, const Box& area, const Box& target, const SDL_Color& color);
    void use(SDL_Texture* texture);
    void submit();

    Window& window;
    const Screen& screen;
    State state;
    const Object* cover = nullptr;  // hides what is drawn before it, so that isn't
    SDL_Texture* texture = nullptr; // of what waits to be submitted
    Box clip;
    std::vector<SDL_Vertex> corners;
    std::vector<int> order;
    std::vector<std::shared_ptr<SDL_Texture>> layers; // that masked objects are drawn on, one within another
    size_t depth = 0;
    std::shared_ptr<SDL_Texture> kept;
    float keptAlpha = 0; // when it was last drawn
};
