#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>

#include "pack/art/kit.h"
#include "pack/problems.h"

namespace pack {

// Sprites, texts, effects, scenes and recordings that rows of tables name must be there: `tables` by name as
// JSON, `keys` those of the language table.
void CheckReferences(const std::map<std::string, std::string>& tables, const std::set<std::string>& keys,
                     const Kit& kit, const std::filesystem::path& content, Problems& problems);

}  // namespace pack
