#pragma once
#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

// A picture as the graphics device takes it: colours multiplied with alpha, and its smaller versions, each half as
// large. Any thread.
struct TextureLevels {
  struct Level {
    int width, height;
    std::unique_ptr<uint32_t[]> pixels;
  };
  std::vector<Level> levels;
  bool opaque = true;

  TextureLevels(const uint8_t* rgba, int width, int height, int count);
};

}  // namespace engine
