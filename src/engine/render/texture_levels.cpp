#include "engine/render/texture_levels.h"

#include <algorithm>
#include <cstring>

namespace engine {
namespace {

constexpr uint32_t kPairs =
    0x00FF00FF;  // every second byte; sums of two pixels' bytes don't run into each other

// Each byte of a pair times alpha, divided by 255 and rounded.
uint32_t Scaled(uint32_t pair, uint32_t alpha) {
  const uint32_t product = pair * alpha + 0x00800080;
  return ((product + ((product >> 8) & kPairs)) >> 8) & kPairs;
}

void Halve(const TextureLevels::Level& from, TextureLevels::Level& to) {
  for (int y = 0; y < to.height; ++y) {
    const uint32_t* upper = &from.pixels[static_cast<size_t>(std::min(2 * y, from.height - 1)) * from.width];
    const uint32_t* lower =
        &from.pixels[static_cast<size_t>(std::min(2 * y + 1, from.height - 1)) * from.width];
    uint32_t* target = &to.pixels[static_cast<size_t>(y) * to.width];
    const int next = from.width > 1 ? 1 : 0;
    for (int x = 0; x < to.width; ++x) {
      const uint32_t a = upper[2 * x * next], b = upper[2 * x * next + next];
      const uint32_t c = lower[2 * x * next], d = lower[2 * x * next + next];
      const uint32_t even = (a & kPairs) + (b & kPairs) + (c & kPairs) + (d & kPairs) + 0x00020002;
      const uint32_t odd =
          (a >> 8 & kPairs) + (b >> 8 & kPairs) + (c >> 8 & kPairs) + (d >> 8 & kPairs) + 0x00020002;
      target[x] = (even >> 2 & kPairs) | (odd >> 2 & kPairs) << 8;
    }
  }
}

}  // namespace

TextureLevels::TextureLevels(const uint8_t* rgba, int width, int height, int count) {
  const size_t size = static_cast<size_t>(width) * height;
  levels.push_back({width, height, std::make_unique_for_overwrite<uint32_t[]>(size)});
  uint32_t* target = levels[0].pixels.get();
  uint32_t all = 0xFF000000;
  for (size_t i = 0; i < size; ++i) {
    uint32_t pixel;  // red in the lowest byte
    std::memcpy(&pixel, rgba + i * 4, 4);
    const uint32_t alpha = pixel >> 24;
    all &= pixel;
    target[i] = Scaled(pixel & kPairs, alpha) | Scaled((pixel >> 8 & 0xFF) | 0x00FF0000, alpha) << 8;
  }
  opaque = all == 0xFF000000;
  while (static_cast<int>(levels.size()) < count) {
    const Level& last = levels.back();
    const int halfWidth = std::max(last.width / 2, 1), halfHeight = std::max(last.height / 2, 1);
    Level next{halfWidth, halfHeight,
               std::make_unique_for_overwrite<uint32_t[]>(static_cast<size_t>(halfWidth) * halfHeight)};
    Halve(last, next);
    levels.push_back(std::move(next));
  }
}

}  // namespace engine
