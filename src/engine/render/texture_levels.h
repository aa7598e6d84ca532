#pragma once
#include <vector>

#include "engine/render/texture.h"

namespace engine {

// A picture as the graphics device takes it: colours multiplied with alpha, and its smaller versions, each
// half as large. Made beside the main thread, it costs that thread the upload alone.
struct TextureLevels {
  std::vector<Pixels> levels;
  bool opaque = true;

  TextureLevels(Pixels pixels, bool mipmaps);
};

}  // namespace engine
