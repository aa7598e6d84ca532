#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace debugger {

struct LoadedObject {
  std::string name, type;
  int64_t bytes = 0;
};

// Everything of a kind that is in memory now, shown or not.
class Census {
 public:
  static std::vector<LoadedObject> All();
  static std::vector<LoadedObject> Textures();
  static std::vector<LoadedObject> Meshes();
  static std::vector<LoadedObject> Materials();
  static std::vector<LoadedObject> Animations();
  static std::vector<LoadedObject> Sounds();
  static std::vector<LoadedObject> Fonts();
  static std::vector<LoadedObject> Texts();
  static std::vector<LoadedObject> Data();  // what the player owns and has reached
};

}  // namespace debugger
