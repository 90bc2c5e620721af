// How drawn pixels join those that are there. All colours are multiplied by their alpha already.
#pragma once
#include <SDL_blendmode.h>

namespace blending {
inline SDL_BlendMode compose(SDL_BlendFactor source, SDL_BlendFactor target) {
    return SDL_ComposeCustomBlendMode(source, target, SDL_BLENDOPERATION_ADD, source, target, SDL_BLENDOPERATION_ADD);
}
// Over what is there. With an alpha of 0 colours are added, like light.
inline SDL_BlendMode over() { return compose(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA); }
// Leaves of what is there as much as the mask's alpha.
inline SDL_BlendMode masking() { return compose(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA); }
} // namespace blending
