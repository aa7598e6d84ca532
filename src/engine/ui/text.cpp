/*
 * Holds a text with its look and alignment, and lays it out only when somebody asks for the
 * result. Changes through Show, SetStyle and SetAlignment drop the cached layout in Renew, and
 * Layout builds it again on the next call. A text comes either directly from SetText or through a
 * key that Translate looks up with the shared function textOfKey.
 */
#include <algorithm>

#include "engine/scene/attributes.h"
#include "engine/scene/layout_marks.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/graphic.h"

namespace engine {
namespace {

// "RRGGBB" or "RRGGBB@0.3".
std::vector<TextStyle::GradientStop> GradientOf(const std::vector<std::string>& words) {
  std::vector<TextStyle::GradientStop> stops;
  for (const std::string& word : words) {
    const size_t at = word.find('@');
    // Colours without a place are spread evenly by their index: three words stand at 0, 0.5 and 1.
    // The lower limit of 1 avoids dividing by zero for a single word.
    float place = static_cast<float>(stops.size()) / std::max<size_t>(words.size() - 1, 1);
    if (at != std::string::npos) place = Attributes({{"gradient", word.substr(at + 1)}}).Number("gradient");
    // Without an @ the position is npos, and substr then returns the whole word.
    stops.push_back({Color::Hex(word.substr(0, at)), place});
  }
  return stops;
}

}  // namespace

std::function<std::optional<std::string>(const std::string& key)> Text::textOfKey;

void Text::Load(const Attributes& attributes) {
  Graphic::Load(attributes);
  text_ = attributes.Text("text", text_);
  key_ = attributes.Text("key", key_);
  LoadLook(attributes, style_);
  for (const auto& word : attributes.Words("align")) {
    if (word == "left") box_.horizontal = HorizontalAlign::Left;
    if (word == "center") box_.horizontal = HorizontalAlign::Center;
    if (word == "right") box_.horizontal = HorizontalAlign::Right;
    if (word == "top") box_.vertical = VerticalAlign::Top;
    if (word == "middle") box_.vertical = VerticalAlign::Middle;
    if (word == "bottom") box_.vertical = VerticalAlign::Bottom;
  }
  box_.wrap = attributes.Flag("wrap", box_.wrap);
  box_.shrink = attributes.Number("shrink", box_.shrink);
  // Comes last so that a text found for the key replaces the one given as an attribute.
  Translate();
}

// Needs no Text object, so WorldText reads its look with it too. Attributes that are absent leave
// the style as it was.
void Text::LoadLook(const Attributes& attributes, TextStyle& style) {
  style.size = attributes.Number("size", style.size);
  style.bold = attributes.Flag("bold", style.bold);
  style.rich = attributes.Flag("rich", style.rich);
  style.digitCells = attributes.Flag("digitCells", style.digitCells);
  style.fat = attributes.Number("fat", style.fat);
  style.lineHeight = attributes.Number("lineHeight", style.lineHeight);
  if (attributes.Has("gradient")) style.gradient = GradientOf(attributes.Words("gradient"));
  // Expects exactly two words, the width and then the colour; with any other number the outline
  // stays unchanged.
  if (const auto outline = attributes.Words("outline"); outline.size() == 2) {
    style.outline = Attributes({{"outline", outline[0]}}).Number("outline");
    style.outlineColor = Color::Hex(outline[1]);
  }
  style.shadow = attributes.Pair("shadow", style.shadow);
}

void Text::Renew() {
  layout_ = nullptr;
  // Another text or style can mean another preferred size, so the layout around this object has to
  // hear of it.
  if (Object()) LayoutMarks::Changed(Object());
}

void Text::Show(std::string_view text) {
  if (text == text_) return;
  text_ = text;
  Renew();
}

void Text::SetText(std::string_view text) {
  // Without this, the next Translate would put the key's text back over the new one.
  key_.clear();
  Show(text);
}

void Text::SetKey(std::string_view key) {
  key_ = key;
  Translate();
}

void Text::Translate() {
  // Without a key, a lookup function or a result, the present text stays.
  if (key_.empty() || !textOfKey) return;
  if (const auto text = textOfKey(key_)) Show(*text);
}

void Text::SetStyle(const TextStyle& style) {
  style_ = style;
  Renew();
}

void Text::SetAlignment(const TextBox& box) {
  box_ = box;
  Renew();
}

bool Text::IsOutdated() const {
  // Size and font version change without a call to this class, so they are compared on each use.
  return !layout_ || layoutSize_ != Size() || fontsVersion_ != Fonts::Version();
}

const TextLayout& Text::Layout() const {
  if (IsOutdated()) {
    layoutSize_ = Size();
    fontsVersion_ = Fonts::Version();
    TextBox box = box_;
    box.width = layoutSize_.x;
    box.height = layoutSize_.y;
    layout_ = std::make_shared<TextLayout>(text_, style_, box);
  }
  return *layout_;
}

Vec2 Text::PreferredSize() const {
  TextBox line;
  // The width comes from a layout in a default box, without this text's own size or wrapping, and
  // is worked out anew on each call. The height comes from the layout at the current width, so it
  // holds only once that width is settled.
  const float width = TextLayout(text_, style_, line).Size().x;
  return {width, Layout().Size().y};
}

void Text::Draw(Painter& painter) {
  if (text_.empty() || !Object()->Rect()) return;
  const Box box = Object()->Rect()->LocalBox();
  painter.Text(Layout(), {box.x, box.Top()}, paint, shown);
}

}  // namespace engine
