#pragma once

#include <vector>

#include "engine/render/texture.h"

namespace engine {

// Those of all loaded atlases, for those who look into the running program.
std::vector<SpriteRef> LoadedSprites();

}  // namespace engine
