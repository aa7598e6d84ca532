#pragma once
#include <memory>
#include <string>

#include "engine/render/drawable.h"
#include "engine/render/text_layout.h"

namespace engine {

// A text among the things of the world, which can pass before it. 100 of its units are one of the world.
// Attributes: text, those of a Text's look, floor="true" (lies in x and z) or billboard="true".
class WorldText : public ComponentOf<WorldText, Drawable> {
 public:
  void SetText(std::string_view text);
  void Load(const Attributes& attributes) override;
  void Draw(Painter& painter) override;

 private:
  std::string text_;
  TextStyle style_;
  bool floor_ = false, billboard_ = false;
  std::shared_ptr<const TextLayout> layout_;
  int fontsVersion_ = -1;
};

}  // namespace engine
