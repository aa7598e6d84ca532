#pragma once

#include "framework/core/data/record.h"

namespace GameFrame {

// Base of the rows of a table. Rows state their columns with GF_RECORD; a table that is read as a map needs
// `KeyType UniqueID() const`, the row's first column. What the values of a column name can be stated too,
// then packing tells when it isn't there:
//
//   static constexpr Refers kRefers[] = {{"name", Text}, {"icon", Sprite, "PublicIcon"}, {"eid", Effect}};
struct BaseConfig {
  // Items, effects and sounds are named by the ids of their rows, and 0 or less by none. Scenes are those of
  // levels, a recording lies in a bundle, films in a folder of their own, and the template of an effect in
  // the folder of its type.
  enum Kind { Text, Sprite, Scene, Item, Effect, Sound, Recording, Film, EffectTemplate };
  struct Refers {
    const char* column;
    Kind kind;
    const char* atlas = "";  // of a sprite
  };
};

}  // namespace GameFrame
