// The darkness under windows. It comes and goes gently, and the next veil takes it over from the window that has just closed: so
// the screen behind doesn't flash between two windows.
#pragma once
#include "engine/display.h"

#include <vector>

// How dark the screen behind becomes.
namespace veils {
inline constexpr float usual = 0.74f;
inline constexpr float deep = 0.8f; // around what has the player to itself: a reward, a hint, the shop
} // namespace veils

Ref<Shape> darken(Group& parent, float darkness); // a veil that takes every touch
Ref<Shape> shade(Group& parent, float darkness);  // the same, but touches go through
void lighten(const Ref<Shape>& veil);             // it is gone at once, but for its darkness

int windowsSoFar(); // have come: a change says that the player has got or opened another one
void windowComes(); // without a veil, or not yet

// Of what is about to be removed: its darkness stays for a moment, where it was. Nothing of it can be touched.
void leaveDusk(const Ref<>& leaving, float darkness);
void fadeAway(const Ref<>& picture, const Ref<>& leaving); // the same for a picture; it goes along with the dusk
void duskToFront();                                        // over a screen that begins to fade under it
bool duskFalls();                                          // a window has closed just now
void carryFading(const Ref<>& leaving);                    // a group in which a window has just closed goes, too
bool isFading(const Ref<>& object);                        // it is in nobody's way

// A window fades with its veil. It and the light around it can be seen in front of the next veil, too.
void leaveLight(const std::vector<Ref<>>& light, const Ref<>& leaving);
void vanish(const Ref<>& leaving); // removes it
