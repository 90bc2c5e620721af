// Brings the finger's touches to the objects under it, front to back, until one of them takes the event.
#pragma once
#include "engine/display.h"

struct Listener;

class TouchRouter {
public:
    explicit TouchRouter(Group& stage) : stage(stage) {}

    // One finger at a time; whoever comes second is ignored.
    void press(Point at);
    void move(Point to);
    void lift();
    void cancel(); // the app went to the background, or something else took the screen

    void focus(Object& object);

private:
    static constexpr float TREMBLING = 10; // a finger that rests still moves this much
    static constexpr float TAP = 20;       // and a tap may slide by this

    struct Ear { // a listener that may hear the event
        std::shared_ptr<Object> object;
        std::shared_ptr<Listener> listener;
    };
    std::vector<std::shared_ptr<Object>> under(Point at) const;
    std::shared_ptr<Object> deliver(const std::vector<Ear>& ears, Touch::Phase phase); // whoever took it
    void send(Touch::Phase phase);
    void takeOver();
    void end();

    Group& stage;
    bool down = false, moving = false, dragged = false, lifting = false;
    Point start, finger;
    std::shared_ptr<Object> focused; // hears all alone; once removed, nobody does
    std::weak_ptr<Object> taker;     // of the touch's begin
    std::vector<Ear> tapped;         // who may get the tap
};
