/*
 * Gives controls their press, hover and disabled looks, and builds buttons and toggles on top.
 * Pointer events set pressed_ and hovered_, which Shade reads when a part is painted, while the
 * press tween changes the scale through SetPressed. pressedScale_ remembers the share of the scale
 * that the press has taken, so it must change together with the object's scale. Button and Toggle
 * act on a click only if Interactable agrees at that moment.
 */
#include "engine/scene/attributes.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"

namespace engine {
namespace {

constexpr float kPressSeconds = 0.06f, kReleaseSeconds = 0.12f, kPulseSeconds = 0.05f, kHoverLight = 0.08f;
const Color kPressed = Color::Hex("D2DAF0"), kDisabled = Color::Hex("9AA6D6");

}  // namespace

// Copies the settings only. Press, hover and the running tween stay with the original, whose tween
// callback holds its own address.
Selectable::Selectable(const Selectable& other)
    : Component(other),
      PointerHandler(other),
      pressScale(other.pressScale),
      showsHover(other.showsHover),
      repeating(other.repeating),
      interactable_(other.interactable_),
      targetName_(other.targetName_) {}

void Selectable::Load(const Attributes& attributes) {
  interactable_ = attributes.Flag("interactable", interactable_);
  pressScale = attributes.Number("pressScale", pressScale);
  showsHover = attributes.Flag("hover", showsHover);
  repeating = attributes.Flag("repeating", repeating);
  targetName_ = attributes.Text("target", targetName_);
}

bool Selectable::Interactable() const {
  return interactable_ && IsLive() && CanvasGroup::LetsInteract(Object());
}

// Disabled wins over pressed, and pressed over hovered. Only the control's own flag darkens it,
// not a blocking CanvasGroup, and hover lights the control's own object but no other part.
Paint Selectable::Shade(Paint paint, const SceneObject* part) const {
  if (!interactable_)
    paint.tint = paint.tint * kDisabled;
  else if (pressed_)
    paint.tint = paint.tint * kPressed;
  else if (hovered_ && part == Object())
    paint.bright += kHoverLight;
  return paint;
}

SceneObject* Selectable::Scaled() const {
  SceneObject* const target = targetName_.empty() ? nullptr : Object()->FindBelow(targetName_);
  return target ? target : Object();
}

// Others may scale the object meanwhile: only the share that the press takes is changed.
void Selectable::SetPressed(float share) {
  if (pressedScale_ <= 0 || share == pressedScale_) return;
  SceneObject* const scaled = Scaled();
  // Dividing by the old share takes the earlier press out first: an object at scale 2 goes to 1.8
  // for a share of 0.9, and 1 / 0.9 brings it back to 2.
  scaled->SetLocalScale(scaled->LocalScale() * Vec3(share / pressedScale_, share / pressedScale_, 1));
  pressedScale_ = share;
}

Tween& Selectable::ScaleTo(float scale, float seconds) {
  // Two tweens must not write the same scale. The new one starts from the share reached so far, so
  // a release in the middle of a press does not jump.
  press_.Kill();
  const auto set = [this](float share) { SetPressed(share); };
  press_ = AnimateValue<float>(this, pressedScale_, scale, seconds, set);
  return press_.SetRealTime();
}

void Selectable::OnHold() {
  // Calls during a running pulse are dropped, so pulses do not pile up while the control is held.
  if (!repeating || press_.Running()) return;
  ScaleTo(pressScale, kPulseSeconds).OnDone([this] { ScaleTo(1, kPulseSeconds); });
}

void Selectable::OnPointerDown(const PointerEvent&) {
  if (!Interactable()) return;
  pressed_ = true;
  if (pressScale != 1 && !repeating) ScaleTo(pressScale, kPressSeconds);
}

void Selectable::OnPointerUp(const PointerEvent&) {
  // Only a press that was accepted is released. Interactable is not asked again, so a control
  // disabled in the meantime still gets its scale back.
  if (!std::exchange(pressed_, false)) return;
  if (pressScale != 1 && !repeating) ScaleTo(1, kReleaseSeconds);
}

void Selectable::OnPointerEnter(const PointerEvent&) {
  hovered_ = showsHover && Interactable();
}
void Selectable::OnPointerExit(const PointerEvent&) {
  hovered_ = false;
}

void Selectable::OnDisable() {
  pressed_ = hovered_ = false;
  // The tween has to end before the scale is reset, or it would go on writing its own share.
  press_.Kill();
  SetPressed(1);
}

Signal<Button*> Button::anyClicked;

void Button::OnClick(const PointerEvent&) {
  Click();
}

void Button::Click() {
  if (!Interactable()) return;
  // A listener of anyClicked may destroy this button; the handle then turns empty and clicked is
  // not touched.
  const Handle<Button> self = this;
  anyClicked.Raise(this);
  if (self) clicked.Raise();
}

void Toggle::Load(const Attributes& attributes) {
  Selectable::Load(attributes);
  on_ = attributes.Flag("on", on_);
  markName_ = attributes.Text("mark", markName_);
}

void Toggle::Awake() {
  if (!mark_) mark_ = Object()->FindBelow(markName_);
  if (mark_) mark_->SetActive(on_);
}

void Toggle::SetOn(bool on, bool tell) {
  if (on == on_) return;
  // The state and the mark are set before listeners hear of it, so they see the new state, and
  // setting it again from there ends at the check above.
  on_ = on;
  if (mark_) mark_->SetActive(on);
  if (tell) changed.Raise(on);
}

void Toggle::OnClick(const PointerEvent&) {
  if (Interactable()) SetOn(!on_);
}

void Toggle::Relink(const CloneMap& map) {
  mark_ = map.Of(mark_);
}

}  // namespace engine
