#pragma once
// Letters: their measures, and their pictures in an atlas that fills as they are first drawn. Main thread.
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/render/texture.h"

namespace engine {

struct GlyphRef {
  int face = -1;  // -1: no font has it
  uint32_t index = 0;
  bool operator==(const GlyphRef&) const = default;
};

struct GlyphPicture {
  std::shared_ptr<Texture> page;  // none: nothing to draw, such as a space
  Box uv;
  float left = 0, top = 0, width = 0, height = 0;  // pixels from the pen, y up
};

class Glyphs {
 public:
  static GlyphRef Find(char32_t letter, bool bold);
  static float Advance(GlyphRef glyph);  // in shares of the size
  // How much nearer (below 0) two Latin letters of a face stand together, in shares of the size.
  static float Kerning(int face, char32_t first, char32_t second);
  static float InkMiddle(GlyphRef glyph);  // of the drawn shape, from the pen, in shares of the size

  // Size and outline in pixels; `shift` moves the shape to the right by so many quarters of a pixel.
  static const GlyphPicture& Picture(GlyphRef glyph, float size, float outline, int shift);
  static std::vector<std::shared_ptr<Texture>> Pages();  // of the atlas
  // Frees the atlas when letters of too many sizes have gathered. Between frames only.
  static void Tidy();
};

}  // namespace engine
