// The root of the display tree, and the last frame of what has been removed from it.
#pragma once
#include "engine/display.h"

class Stage {
public:
    Stage();
    ~Stage();
    Group& root() { return *top; }

    // Removed objects give back what they hold once the frame is over: a handler may still be running in one of them.
    void sweep();
    void bury(std::shared_ptr<Object> object) { buried.push_back(std::move(object)); }

    Ref<> leavePicture(const std::shared_ptr<Object>& object); // see still.h

private:
    class Still;
    static void end(Object& object);
    std::shared_ptr<Group> top;
    std::vector<std::shared_ptr<Object>> buried, stills;
};
