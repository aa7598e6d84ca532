#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/math.h"
#include "engine/render/painter.h"
#include "engine/render/text_layout.h"
#include "engine/scene/component.h"

namespace engine {

// Something that a canvas shows. Attributes: color, alpha, additive, touch="false" (touches pass through, as
// they do for texts and for light).
class Graphic : public Component {
 public:
  Graphic() { role_ = Role::Graphic; }
  Paint paint;
  bool takesTouches = true;

  Color GetColor() const { return paint.tint; }
  void SetColor(Color color) { paint.tint = color; }
  void SetAlpha(float alpha) { paint.tint.a = alpha; }
  Vec2 Size() const;  // of its rectangle
  virtual Vec2 PreferredSize() const { return Size(); }

  virtual void Draw(Painter& painter) = 0;
  // Local point; the rectangle unless told otherwise.
  virtual bool IsHit(Vec2 point) const;
  void Load(const Attributes& attributes) override;
};

// Attributes: sprite, fill="0…1", fillFrom="left|right|top|bottom|round", keepRatio, tiled, corner="0.14"
// (rounded, share of the side; the outermost rim of the sprite is left out). A bar, which is a sprite with
// borders filled from the left, stays round at its end.
class Image : public ComponentOf<Image, Graphic> {
 public:
  enum class FillFrom { Left, Right, Top, Bottom, Round };
  SpriteRef sprite;
  float fill = 1;
  FillFrom fillFrom = FillFrom::Left;
  bool keepRatio = false, tiled = false;
  float corner = 0;

  void SetNativeSize();
  void Load(const Attributes& attributes) override;
  void Draw(Painter& painter) override;

 private:
  Box DrawnBox() const;
  void DrawTiles(Painter& painter, const Box& box);
  void DrawRound(Painter& painter, const Box& box);
};

// A picture of its own, not from an atlas: covers, previews.
// Attributes: cut="x y w h", corner="0.14" (rounded, share of the side).
class RawImage : public ComponentOf<RawImage, Graphic> {
 public:
  std::shared_ptr<Texture> texture;
  Box part{0, 0, 1, 1};
  float corner = 0;

  void Load(const Attributes& attributes) override;
  void Draw(Painter& painter) override;

 private:
  SpriteRef sprite_;  // of the texture that was drawn last
};

// Attributes: text, key (of the language table), size, bold, color, gradient="RRGGBB RRGGBB@0.3 …" (evenly
// spaced where no place is named), outline="6 0B1040", shadow="0 4", fat, align="left|center|right
// top|middle|bottom", wrap, shrink, rich, digitCells, lineHeight. The colour of the graphic dyes the letters,
// not their outline; the style's own colour stays white beside it.
class Text : public ComponentOf<Text, Graphic> {
 public:
  Text() { takesTouches = false; }
  const std::string& GetText() const { return text_; }
  void SetText(std::string_view text);  // in place of its key, if it has one
  const TextStyle& Style() const { return style_; }
  void SetStyle(const TextStyle& style);
  const TextBox& Alignment() const { return box_; }
  void SetAlignment(const TextBox& box);           // width and height follow the rectangle
  Vec2 PreferredSize() const override;             // width: on one line; height: in the width that it has
  const std::string& Key() const { return key_; }  // empty: no text of the language table
  void SetKey(std::string_view key);
  void Translate();  // shows the text of its key anew, after a switch of the language
  // Gives the text of a key, or none while there is no table: the template's own text stays. Set by the room
  // above.
  static std::function<std::optional<std::string>(const std::string& key)> textOfKey;
  // Characters shown so far, for texts that appear letter by letter; -1: all.
  int shown = -1;

  void Load(const Attributes& attributes) override;
  // What a template says about the letters, from size to shadow.
  static void LoadLook(const Attributes& attributes, TextStyle& style);
  void Draw(Painter& painter) override;
  const TextLayout& Layout() const;

 private:
  std::string text_, key_;
  TextStyle style_;
  TextBox box_;
  void Show(std::string_view text);
  void Renew();  // text, style or box changed
  bool IsOutdated() const;

  mutable std::shared_ptr<TextLayout> layout_;
  mutable Vec2 layoutSize_{-1};
  mutable int fontsVersion_ = -1;
};

}  // namespace engine
