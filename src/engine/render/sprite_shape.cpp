/*
 * Examines the alpha of one sprite in its atlas to learn which parts of its box need no drawing. A
 * sprite with borders is only tested for an empty middle; a large one without borders gets the box
 * around its seen pixels and the size of the corners that can be cut from that box. Both paths ask
 * Part::IsSeen, which takes columns and rows counted from the sprite's own corner.
 */
#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/render/texture.h"

namespace engine {
namespace {

constexpr int kSmall = 64;  // smaller pictures are not worth the corners

// A sprite within its atlas.
struct Part {
  // Only borrowed: the pixels must outlive the Part.
  const Pixels& atlas;
  int x, y, width, height;

  bool IsSeen(int column, int row) const {
    constexpr int kClear = 3;  // of 255
    return atlas.rgba[(static_cast<size_t>(y + row) * atlas.width + x + column) * 4 + 3] >= kClear;
  }
};

bool IsHollow(const Part& part, const Vec4& border) {
  const auto left = std::lround(border.x), right = part.width - std::lround(border.z);
  for (auto row = std::lround(border.y); row < part.height - std::lround(border.w); ++row)
    for (auto column = left; column < right; ++column)
      if (part.IsSeen(static_cast<int>(column), static_cast<int>(row))) return false;
  return true;
}

// The first and the last pixel of the row that is seen; the last lies before the first when none is.
std::pair<int, int> Ends(const Part& part, int row) {
  int first = 0, last = part.width - 1;
  while (first <= last && !part.IsSeen(first, row)) ++first;
  while (last >= first && !part.IsSeen(last, row)) --last;
  return {first, last};
}

}  // namespace

SpriteShape SpriteShape::Of(const Pixels& atlas, int x, int y, int width, int height, Vec4 border) {
  const Part part{atlas, x, y, width, height};
  if (border != Vec4(0)) return {.hollow = IsHollow(part, border)};
  // A default shape is the answer for small sprites, and below for those without any seen pixel.
  if (width < kSmall || height < kSmall) return {};
  std::vector<std::pair<int, int>> rows;
  int left = width, right = -1, top = height, bottom = -1;
  for (int row = 0; row < height; ++row) {
    const auto [first, last] = rows.emplace_back(Ends(part, row));
    if (last < first) continue;
    left = std::min(left, first), right = std::max(right, last);
    top = std::min(top, row), bottom = row;
  }
  if (right < left) return {};
  const float w = right + 1 - left, h = bottom + 1 - top;
  float corner = 0.5f;
  for (int row = top; row <= bottom; ++row) {
    const auto [first, last] = rows[row];
    if (last < first) continue;
    const int fromSide = std::min(first - left, right - last), fromEnd = std::min(row - top, bottom - row);
    // A cut of share c removes the pixels whose two shares add up to less than c. In a box of 100
    // by 100, a pixel 10 from the side and 20 from the top limits it to 0.3; a seen pixel right in
    // a corner makes it 0.
    corner = std::min(corner, fromSide / w + fromEnd / h);
  }
  return {{left / float(width), top / float(height), w / width, h / height}, corner};
}

}  // namespace engine
