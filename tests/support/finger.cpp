/*
 * Searches the tree of groups on the stage from the last child to the first, so what is drawn
 * later is found first. Both searches go down into inner groups and return an empty Ref when
 * nothing fits; tapText builds on the search for words.
 */
#include "tests/support/finger.h"

static Ref<Text> findIn(Group& group, std::string_view words) {
    for (size_t i = group.count(); i-- > 0;) {
        const auto child = group.child(i);
        if (const auto text = child.as<Text>(); text && text->content() == words && text->shown()) return text;
        if (const auto inner = child.as<Group>())
            if (const auto found = findIn(*inner, words)) return found;
    }
    return {};
}

static Ref<> inFront(Group& group, Point at) {
    for (size_t i = group.count(); i-- > 0;) {
        const auto child = group.child(i);
        if (!child->shown() || !child->bounds().contains(at)) continue;
        const auto inner = child.as<Group>();
        // A group counts only through a child that is hit; if none is, the search goes on behind
        // it.
        if (const auto found = inner ? inFront(*inner, at) : child) return found;
    }
    return {};
}

Ref<> inFront(Point at) { return inFront(stage(), at); }

Ref<Text> findText(std::string_view words) { return findIn(stage(), words); }

bool tapText(Engine& engine, std::string_view words) {
    const auto text = findText(words);
    if (!text) return false;
    engine.tap(text->bounds().middle()); // it may be gone after that
    return true;
}
