#pragma once
// Pictures as bundles hold them: quick to unpack, on any thread.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/texture.h"

namespace bundles {

// RGBA packed without loss: 8 bytes "KLPX" and format, width, height, then LZ4 data.
std::string PackPicture(const engine::Pixels& pixels);
// Reads packed pictures, and PNG, JPEG or WebP files. Empty, with the reason, when the data is damaged.
engine::Pixels UnpackPicture(std::string_view data, std::string& error);

// Where a sprite lies in its atlas. Sizes in units are those of the 1920 x 1080 canvas.
struct AtlasSprite {
  std::string name;  // without the atlas: "btn_primary"
  int picture = 0;
  int x = 0, y = 0, width = 0, height = 0;  // pixels, from the picture's upper left
  engine::Vec2 size{0, 0};                  // units
  engine::Vec4 border{0, 0, 0, 0};          // left, top, right, bottom in units; all 0: no nine-slice
  float over = 0;                           // how far the drawing reaches beyond its box, units
  float scaleHeight = 0;                    // see engine::Sprite
};

struct AtlasContent {
  std::vector<engine::Pixels> pictures;
  std::vector<AtlasSprite> sprites;
};

// Throws std::invalid_argument when a sprite lies outside of its picture.
std::string WriteAtlas(const AtlasContent& atlas);
std::optional<AtlasContent> ReadAtlas(std::string_view data, std::string& error);

}  // namespace bundles
