#pragma once

#include <filesystem>
#include <string>

#include "pack/art/kit.h"

namespace pack {

// What an atlas depends on, as a short text.
std::string AtlasKey(const Kit& kit, const AtlasPlan& plan);

// Rasterises and lays out the entries; the answer is the content of the atlas asset.
std::string BuildAtlas(const Kit& kit, const AtlasPlan& plan, const std::filesystem::path& cache);

}  // namespace pack
