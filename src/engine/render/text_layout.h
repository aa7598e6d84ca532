#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"

namespace engine {

// Everything that decides how a text looks. Sizes in canvas units.
struct TextStyle {
  float size = 32;
  bool bold = true;
  bool digitCells = true;  // digits and signs alone are set in cells, with gaps before thousands
  float lineHeight = 1.4f;
  Color color;
  // Downwards over the line, from 0 at its top to 1; fewer than two: `color`.
  struct GradientStop {
    Color color;
    float place;
  };
  std::vector<GradientStop> gradient;
  float fat = 0;  // thicker letters, by so many units all round
  float outline = 0;
  Color outlineColor;
  Vec2 shadow{0, 0};  // x right, y down; 0 0: none
  Color shadowColor{5 / 255.f, 8 / 255.f, 30 / 255.f, 0.55f};
  bool rich = false;  // <b>, <color=#RRGGBB>, <size=N>
};

enum class HorizontalAlign { Left, Center, Right };
enum class VerticalAlign { Top, Middle, Bottom };

struct TextBox {
  float width = 0, height = 0;  // width 0: one endless line
  HorizontalAlign horizontal = HorizontalAlign::Left;
  VerticalAlign vertical = VerticalAlign::Middle;
  bool wrap = false;    // breaks at once; otherwise it first shrinks
  float shrink = 0.8f;  // too wide: smaller down to this share, then breaks into lines
};

// A text set in its box, ready to be drawn; origin at the box's upper left corner, y up (so lines lie below
// 0).
class TextLayout {
 public:
  TextLayout(std::string_view text, const TextStyle& style, const TextBox& box);
  ~TextLayout();
  Vec2 Size() const { return size_; }  // of the set text
  int LineCount() const { return lines_; }
  float Scale() const { return scale_; }  // by how much it was shrunk
  // x of the gap before the n-th character, for carets.
  float CaretX(int character) const;

  struct Data;
  const Data& Get() const { return *data_; }

 private:
  std::unique_ptr<Data> data_;
  Vec2 size_{0, 0};
  int lines_ = 0;
  float scale_ = 1;
};

class Fonts {
 public:
  // Language of the CJK face that letters without a Quicksand glyph fall back to: "zh_cn", "zh_tw", "ja",
  // "ko", "en".
  static void SetLanguage(std::string_view language);
  static int Version();  // grows when layouts must be made anew
};

}  // namespace engine
