#pragma once

#include <filesystem>

#include "engine/render/texture.h"
#include "pack/art/kit.h"

namespace pack {

// The drawing of an atlas entry as pixels. Drawings already seen come from the cache folder. Any thread.
engine::Pixels Rasterise(const Kit& kit, const AtlasEntry& entry, const std::filesystem::path& cache);

// What Rasterise depends on, as a short text.
std::string RasterKey(const Kit& kit, const AtlasEntry& entry);

// Cuts round corners (radius as a share of the side) and draws a fine light rim along them.
void RoundCorners(engine::Pixels& pixels, float round);

// Gives transparent pixels the colour of what lies nearest, so that no dark seam shows when the picture is
// scaled or added to the ground.
void SpreadColours(engine::Pixels& pixels);

}  // namespace pack
