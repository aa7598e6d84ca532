#pragma once
#include "engine/render/texture.h"

struct SDL_Surface;

namespace engine {

// Empty when there is no surface or its pixels can't be converted.
Pixels FromSurface(SDL_Surface* surface);

}  // namespace engine
