#pragma once
// What a set text consists of; shared by the layout and the painter.
#include <cstdint>
#include <vector>

#include "engine/render/glyphs.h"
#include "engine/render/text_layout.h"

namespace engine {

struct TextLayout::Data {
  struct Letter {
    GlyphRef glyph;
    Vec2 pen{0};           // on the baseline, from the box's upper left corner, y up
    float size = 0;        // units
    int number = 0;        // among the characters of the text
    bool colored = false;  // by rich text: takes neither colour nor gradient of the style
    Color color;
  };
  TextStyle style;
  std::vector<Letter> letters;
  std::vector<float> carets;  // one more than characters

  // How it was last drawn: letters keep the pixel size that they were made in while the text grows or
  // shrinks.
  mutable int64_t lastFrame = -2;
  mutable float lastScale = 0, madeScale = 0;
  mutable Vec2 lastPlace{0};
};

}  // namespace engine
