#include "engine/render/texture_levels.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/base/large_bytes.h"

namespace engine {
namespace {

// Still smaller ones would mix neighbours of an atlas, and blur what lies flat in the distance.
constexpr int kMostLevels = 4;
constexpr uint32_t kPairs =
    0x00FF00FF;  // every second byte; sums of two pixels' bytes don't run into each other

uint32_t PixelAt(const uint8_t* bytes) {
  uint32_t pixel;  // red in the lowest byte
  std::memcpy(&pixel, bytes, 4);
  return pixel;
}

// Each byte of a pair times alpha, divided by 255 and rounded.
uint32_t Scaled(uint32_t pair, uint32_t alpha) {
  const uint32_t product = pair * alpha + 0x00800080;
  return ((product + ((product >> 8) & kPairs)) >> 8) & kPairs;
}

// True when no pixel lets anything through.
bool MultiplyWithAlpha(std::vector<uint8_t>& rgba) {
  uint32_t all = 0xFF000000;
  for (size_t i = 0; i < rgba.size(); i += 4) all &= PixelAt(&rgba[i]);
  if (all == 0xFF000000) return true;
  for (size_t i = 0; i < rgba.size(); i += 4) {
    const uint32_t pixel = PixelAt(&rgba[i]), alpha = pixel >> 24;
    const uint32_t scaled = Scaled(pixel & kPairs, alpha) | Scaled((pixel >> 8 & 0xFF) | 0x00FF0000, alpha)
                                                                << 8;
    std::memcpy(&rgba[i], &scaled, 4);
  }
  return false;
}

Pixels Halve(const Pixels& from) {
  Pixels to{std::max(from.width / 2, 1), std::max(from.height / 2, 1), {}};
  to.rgba = LargeBytes(size_t{4} * to.width * to.height);
  const size_t next = from.width > 1 ? 4 : 0;
  for (int y = 0; y < to.height; ++y) {
    const uint8_t* upper = &from.rgba[size_t{4} * std::min(2 * y, from.height - 1) * from.width];
    const uint8_t* lower = &from.rgba[size_t{4} * std::min(2 * y + 1, from.height - 1) * from.width];
    uint8_t* target = &to.rgba[size_t{4} * y * to.width];
    for (int x = 0; x < to.width; ++x, upper += 2 * next, lower += 2 * next, target += 4) {
      const uint32_t a = PixelAt(upper), b = PixelAt(upper + next);
      const uint32_t c = PixelAt(lower), d = PixelAt(lower + next);
      const uint32_t even = (a & kPairs) + (b & kPairs) + (c & kPairs) + (d & kPairs) + 0x00020002;
      const uint32_t odd =
          (a >> 8 & kPairs) + (b >> 8 & kPairs) + (c >> 8 & kPairs) + (d >> 8 & kPairs) + 0x00020002;
      const uint32_t mixed = (even >> 2 & kPairs) | (odd >> 2 & kPairs) << 8;
      std::memcpy(target, &mixed, 4);
    }
  }
  return to;
}

}  // namespace

TextureLevels::TextureLevels(Pixels pixels, bool mipmaps) {
  const int largest = std::max({pixels.width, pixels.height, 1});
  const size_t count = mipmaps ? std::min(kMostLevels, 1 + static_cast<int>(std::log2(largest))) : 1;
  opaque = MultiplyWithAlpha(pixels.rgba);
  levels.reserve(count);
  levels.push_back(std::move(pixels));
  while (levels.size() < count) levels.push_back(Halve(levels.back()));
}

}  // namespace engine
