/*
 * Finds parts by name, the first of equal names winning, and moves their handles over to a clone's
 * objects.
 */
#include "engine/assets/parts.h"

#include "engine/scene/scene_object.h"

namespace engine {

const Parts::Part* Parts::Find(std::string_view name) const {
  for (const Part& part : parts_)
    if (part.name == name) return &part;
  return nullptr;
}

void Parts::Relink(const CloneMap& map) {
  for (Part& part : parts_) part.object = map.Of(part.object);
}

}  // namespace engine
