#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"

namespace engine {

// Pixels in memory: RGBA, 8 bits each, colour not multiplied with alpha, first row on top.
struct Pixels {
  int width = 0, height = 0;
  std::vector<uint8_t> rgba;
  // PNG, JPEG, WebP, first frame of a GIF; empty when it can't be read. Any thread.
  static Pixels Decode(std::span<const uint8_t> file);
  bool SavePng(const std::string& path) const;
};

struct TextureLevels;

// A picture on the graphics device. Main thread.
class Texture {
 public:
  static std::shared_ptr<Texture> Make(Pixels pixels, bool mipmaps = true, bool repeat = false);
  static std::shared_ptr<Texture> Make(TextureLevels levels);
  // `again` reads the same picture once more, on any thread: it is given away while nobody draws it.
  static std::shared_ptr<Texture> Make(TextureLevels levels, std::function<TextureLevels()> again);
  virtual ~Texture() = default;
  int Width() const { return width_; }
  int Height() const { return height_; }
  bool IsOpaque() const { return opaque_; }  // no pixel lets anything through: drawn at less cost
  // Grows with every texture that is made or written to: what is drawn with them may look different now.
  static int Writes() { return writes_; }
  // Replaces a part, by its upper left corner.
  virtual void Write(int x, int y, const Pixels& pixels) = 0;
  // The same for textures of one byte a pixel (glyphs).
  virtual void WriteCoverage(int x, int y, int width, int height, const uint8_t* data) {}

 protected:
  static inline int writes_ = 0;
  int width_ = 0, height_ = 0;
  bool opaque_ = false;
};

// Where something of a picture is seen, in shares of it from its upper left: a box without its corners. What
// is clear round lights is not worth drawing.
struct SpriteShape {
  Box box{0, 0, 1, 1};
  float corner = 0;     // how much of the box's sides each corner lacks
  bool hollow = false;  // nothing is seen between the borders
  // Of the sprite that lies there in the atlas; borders in pixels.
  static SpriteShape Of(const Pixels& atlas, int x, int y, int width, int height, Vec4 border);
};

// A picture cut from a texture, with its size in canvas units and, for nine-slices, its borders.
struct Sprite {
  std::string name;  // "PublicBtn/btn_primary"
  std::shared_ptr<Texture> texture;
  Box uv{0, 0, 1, 1};  // from the texture's upper left, 0 to 1
  Vec2 size{0, 0};
  Vec4 border{0, 0, 0, 0};  // left, top, right, bottom in units; all 0: no nine-slice
  float over = 0;           // how far the drawing reaches beyond the box it belongs to
  // Borders and overreach grow with the drawn height over this one (buttons, chips, bars: round ends stay
  // round); 0: they keep their size.
  float scaleHeight = 0;
  SpriteShape shape;
};
using SpriteRef = std::shared_ptr<const Sprite>;

// The sprites of all loaded atlases.
class Sprites {
 public:
  // "atlas/sprite". Unknown: one log line, and the plain white sprite.
  static SpriteRef Get(std::string_view name);
  static SpriteRef Find(std::string_view name);  // none when unknown
  static void Add(SpriteRef sprite);
  static void RemoveAtlas(std::string_view atlas);
  static SpriteRef White();
  // A whole texture as a sprite, for covers and posters.
  static SpriteRef Whole(std::shared_ptr<Texture> texture);
};

}  // namespace engine
