/*
 * Keeps scenes by name, builds each on its first visit and switches between them. go() only notes
 * a wish; run() carries it out: hide the old scene, create the new one if needed, then show it.
 */
#include "engine/scenes.h"

#include "base/log.h"

void Scenes::add(std::string name, Maker maker) { makers[std::move(name)] = std::move(maker); }

void Scenes::go(const std::string& name, std::any parameters) {
    next = name;
    nextParameters = std::move(parameters);
}

Scene* Scenes::scene(const std::string& name) const {
    const auto found = built.find(name);
    return found == built.end() ? nullptr : found->second.get();
}

void Scenes::hide() {
    auto* old = scene(showing);
    showing.clear();
    if (!old) return;
    guarded([&] { old->hide(); });
    old->view->visible = false;
}

void Scenes::remove(const std::string& name) {
    if (name == showing) hide();
    const auto found = built.find(name);
    if (found == built.end()) return;
    // Taken out of the map first, so lookups no longer find it, while the scene itself lives until
    // its view has been removed.
    const auto old = std::move(found->second);
    built.erase(found);
    old->view->remove();
}

void Scenes::run() {
    if (next.empty()) return;
    // Emptied before any scene code runs, so a go() from hide(), create() or show() is kept for
    // the next run().
    const auto name = std::exchange(next, "");
    const auto parameters = std::exchange(nextParameters, {});
    const auto maker = makers.find(name);
    // An unknown name leaves the present scene showing.
    if (maker == makers.end()) return log("There is no scene \"{}\"", name);
    hide();
    if (!scene(name)) {
        auto made = maker->second();
        made->view = stage().group();
        made->view->toBack();
        auto& scene = *(built[name] = std::move(made));
        guarded([&] { scene.create(parameters); });
    }
    auto* shown = scene(name); // unless it has removed itself
    if (!shown) return;
    showing = name;
    shown->view->visible = true;
    guarded([&] { shown->show(); });
}

void Scenes::clear() {
    next.clear();
    while (!built.empty()) remove(std::string(built.begin()->first));
}
