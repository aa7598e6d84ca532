#pragma once

#include <filesystem>

#include "pack/art/kit.h"
#include "pack/problems.h"
#include "pack/tables.h"

namespace pack {

// What the device's store sells; it lies beside the tables and is shipped as it is.
inline constexpr const char* kStoreProducts = "ProductConfigs.xml";

// Holds the tables against what the rows of the game declare: their columns, and the sprites, texts, effects
// … that these name. Then the game's own rules are tried on them.
void CheckTables(const Tables& tables, const Kit& kit, const std::filesystem::path& content,
                 Problems& problems);

}  // namespace pack
