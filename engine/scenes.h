// The few full scenes of a game. One shows at a time; everything else is groups above it.
#pragma once
#include "engine/display.h"

#include <any>
#include <functional>
#include <map>
#include <memory>
#include <string>

class Scene {
public:
    virtual ~Scene() = default; // destroyed: its view goes with it
    virtual void create(const std::any& parameters) { (void)parameters; }
    virtual void show() {}
    virtual void hide() {}
    Ref<Group> view; // at the back of the stage, made before create()
};

class Scenes {
public:
    using Maker = std::function<std::unique_ptr<Scene>()>;
    void add(std::string name, Maker maker);
    void go(const std::string& name, std::any parameters = {}); // in the next frame; the one that shows is hidden
    void remove(const std::string& name);                       // hide, destroy; going there again builds a new one
    std::string current() const { return showing; }
    bool changing() const { return showing.empty() && !next.empty(); } // the old one has gone, the next comes in a frame
    Scene* scene(const std::string& name) const;                       // null when it isn't built
    void run();                                                        // once a frame
    void clear();                                                      // at the end of the game

private:
    void hide();
    std::map<std::string, Maker> makers;
    std::map<std::string, std::unique_ptr<Scene>> built;
    std::string showing, next;
    std::any nextParameters;
};
