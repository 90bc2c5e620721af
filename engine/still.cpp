/*
 * Lets an object leave its group while a Still in its place goes on drawing it. The Still shares
 * ownership of the object and lets it go when it is released itself.
 */
#include "engine/still.h"

#include "engine/inside.h"

class Stage::Still : public Object {
public:
    explicit Still(std::shared_ptr<Object> seen) : seen(std::move(seen)) {}

protected:
    void draw(Painter& painter) override { painter.draw(*seen); }
    void release() override { seen->letGo(); }

private:
    const std::shared_ptr<Object> seen;
};

Ref<> Stage::leavePicture(const std::shared_ptr<Object>& object) {
    // The Still is placed next to the object, so this has to happen while the object is in its
    // group, before leave().
    const auto still = object->group->make<Still>(object);
    still->placeBefore(Ref<>(object));
    object->forget();
    object->leave();
    stills.push_back(object);
    return still;
}

// All that was hung on it goes, as with any removed object; only its pictures are still needed.
void Stage::end(Object& object) {
    if (object.ownScope) object.ownScope->close();
    object.data.reset();
    if (auto* group = dynamic_cast<Group*>(&object))
        for (auto& child : group->children) end(*child);
}

Ref<> leavePicture(const Ref<>& object) {
    if (object && object->parent()) return Engine::Inside::current()->stage.leavePicture(object->shared_from_this());
    object->remove();
    return {};
}
