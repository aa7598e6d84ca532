/*
 * Draws a text centred on its object's origin in the world, with a layout kept until the text or
 * the fonts change.
 */
#include "engine/ui/world_text.h"

#include <glm/ext/matrix_transform.hpp>

#include "engine/scene/attributes.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/graphic.h"

namespace engine {

void WorldText::SetText(std::string_view text) {
  if (text == text_) return;
  text_ = text;
  layout_ = nullptr;
}

void WorldText::Load(const Attributes& attributes) {
  Drawable::Load(attributes);
  text_ = attributes.Text("text", text_);
  Text::LoadLook(attributes, style_);
  floor_ = attributes.Flag("floor", floor_);
  billboard_ = attributes.Flag("billboard", billboard_);
}

void WorldText::Draw(Painter& painter) {
  if (text_.empty()) return;
  if (!layout_ || fontsVersion_ != Fonts::Version()) {
    fontsVersion_ = Fonts::Version();
    layout_ = std::make_shared<TextLayout>(text_, style_, TextBox());
  }
  // The factors on the right act on the text first: it is scaled down, then laid on the floor if
  // wanted, then placed in the world.
  Mat4 matrix = billboard_ ? FacingCamera() : Object()->WorldMatrix();
  if (floor_) matrix *= OnFloor();
  painter.SetMatrix(glm::scale(matrix, Vec3(1 / kPictureUnits)));
  const Vec2 size = layout_->Size();
  // Starts half the size to the left and up: a layout of 300 by 40 begins at -150 and 20.
  painter.Text(*layout_, {-size.x / 2, size.y / 2}, paint);
}

}  // namespace engine
