/*
 * Keeps one line of text that is edited with the keyboard or an input method. A click starts the
 * writing; a selection elsewhere, lost interactability, disabling or Return ends it, and both ways
 * go through Write. In each frame of writing, typed text, the pending composition and then the
 * keys are taken in, and the caret is placed last. The value and the composition are stored apart:
 * the label shows both together, but listeners receive the value alone.
 */
#include <algorithm>
#include <cmath>

#include "engine/input/input.h"
#include "engine/scene/attributes.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/time/game_time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"

namespace engine {
namespace {

// A UTF-8 continuation byte has the bits 10xxxxxx: of the two bytes of é, 0xC3 0xA9, the second
// gives 0x80 here and is not counted.
bool StartsCharacter(char byte) {
  return (static_cast<unsigned char>(byte) & 0xC0) != 0x80;
}

int Characters(std::string_view text) {
  return static_cast<int>(std::count_if(text.begin(), text.end(), StartsCharacter));
}

// One line, and no more characters than allowed.
std::string Allowed(std::string_view text, int most) {
  std::string allowed;
  int count = 0;
  for (char byte : text) {
    // Without the cast a signed char from 0x80 up would be negative, and the bytes of é would be
    // dropped as control characters.
    if (static_cast<unsigned char>(byte) < ' ' || byte == 127) continue;
    // Counts at first bytes, so that the cut falls between characters; 0 or less means no limit.
    if (most > 0 && StartsCharacter(byte) && ++count > most) break;
    allowed += byte;
  }
  return allowed;
}

// A line that lies on the text; code places it.
SceneObject* AddLine(const Text* text, const std::string& name, float above) {
  SceneObject* const object = SceneObject::Create(name, text->Object());
  auto* const line = object->Add<Image>();
  line->takesTouches = false;
  line->SetColor(text->GetColor());
  object->Rect()->SetAnchors({0, above}, {0, above});
  object->Rect()->SetPivot({0, 0.5f});
  return object;
}

Text* TextOf(const SceneObject* object, std::string_view name) {
  const SceneObject* child = object->FindBelow(name);
  return child ? child->Get<Text>() : nullptr;
}

}  // namespace

void InputField::Load(const Attributes& attributes) {
  Selectable::Load(attributes);
  most = attributes.Whole("most", most);
  value_ = Allowed(attributes.Text("value", value_), most);
  if (!attributes.Has("pressScale")) pressScale = 1;
}

void InputField::Awake() {
  Show();
}

void InputField::SetValue(std::string_view value) {
  std::string allowed = Allowed(value, most);
  if (allowed == value_) return;
  value_ = std::move(allowed);
  Show();
  // Raised last, because a listener may set another value or destroy the field.
  changed.Raise(value_);
}

void InputField::Show() {
  if (Text* text = TextOf(Object(), "text")) text->SetText(value_ + composed_);
  if (Text* hint = TextOf(Object(), "hint")) hint->SetEnabled(value_.empty() && composed_.empty());
}

void InputField::OnClick(const PointerEvent&) {
  if (Interactable()) Write(true);
}

void InputField::OnDisable() {
  Selectable::OnDisable();
  Write(false);
}

void InputField::Write(bool on) {
  // A call that changes nothing stops here, as from OnDisable when nobody was writing.
  if (std::exchange(writing_, on) == on) return;
  if (Input::onTextWanted) Input::onTextWanted(on);
  Input::PushComposed("");
  composed_.clear();
  blink_ = 0;
  Show();
  if (on) return;
  SceneObject::Destroy(caret_.Get());
  SceneObject::Destroy(underline_.Get());
}

void InputField::OnFrame(float) {
  if (!writing_) return;
  // A press elsewhere ends the writing.
  if (PointerInput::Selected() != Object() || !Interactable()) return Write(false);
  // Listeners called from TakeKeys can destroy the field or end the writing, so both are checked
  // before the caret is drawn.
  const Handle<InputField> self = this;
  TakeKeys();
  if (self && writing_) ShowCaret(GameTime().UnscaledDelta());
}

void InputField::TakeKeys() {
  const Handle<InputField> self = this;
  if (!Input::Typed().empty()) SetValue(value_ + Input::Typed());
  if (!self) return;
  if (composed_ != Input::Composed()) {
    composed_ = Input::Composed();
    Show();
  }
  if (!composed_.empty()) return;  // the keys are the input method's
  for (const KeyEvent& key : Input::Keys()) {
    if (!self || !key.down) continue;
    if (key.key == "Backspace" && !value_.empty()) {
      // Steps back over continuation bytes: in "aé", three bytes, end goes from 2 to 1 and "a" is
      // left.
      size_t end = value_.size() - 1;
      while (end > 0 && !StartsCharacter(value_[end])) --end;
      SetValue(value_.substr(0, end));
    } else if (key.key == "Return") {
      Write(false);
      submitted.Raise(value_);
    }
  }
}

void InputField::ShowCaret(float seconds) {
  const Text* const text = TextOf(Object(), "text");
  if (!text) return;
  const float size = text->Style().size;
  const float start = text->Layout().CaretX(Characters(value_)),
              end = text->Layout().CaretX(Characters(value_ + composed_));
  if (!caret_) {
    caret_ = AddLine(text, "caret", 0.5f);
    caret_->Rect()->SetSizeDelta({3, size * 1.1f});
    underline_ = AddLine(text, "underline", 0.5f);
  }
  caret_->Rect()->SetAnchoredPosition({end + 1, 0});
  underline_->Rect()->SetAnchoredPosition({start, size * -0.55f});
  underline_->Rect()->SetSizeDelta({end - start, 3});
  underline_->SetActive(!composed_.empty());
  constexpr float kBlinkSeconds = 1;
  // Visible in the first half of each second: 0.9 + 0.2 wraps to 0.1, so the caret shows again.
  blink_ = std::fmod(blink_ + seconds, kBlinkSeconds);
  caret_->Get<Image>()->SetEnabled(blink_ < kBlinkSeconds / 2);
  if (!Input::onTextPlace) return;
  const Box place = caret_->Rect()->CanvasBox();
  const Vec2 low = Canvas::CanvasToScreen({place.x, place.y}),
             high = Canvas::CanvasToScreen({place.Right(), place.Top()});
  Input::onTextPlace({low.x, low.y, high.x - low.x, high.y - low.y});
}

}  // namespace engine
