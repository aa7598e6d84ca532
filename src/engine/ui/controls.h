#pragma once
#include <string>
#include <vector>

#include "engine/base/signal.h"
#include "engine/tween/tween.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"

namespace engine {

// Base of everything that can be pressed. Pressed: scale 0.95 in 0.06 s and a darker tint; under the mouse: a
// little lighter; disabled: 42 % alpha and a cool tint. Its colours and those of its parts stay as code set
// them: the looks are added while drawing. Attributes: interactable, pressScale (1: stays), hover="false",
// target (name of the child that is scaled in its place), repeating (see OnHold).
class Selectable : public Component, public PointerHandler {
 public:
  Selectable() { role_ = Role::Control; }
  bool Interactable() const;  // itself and all groups above
  void SetInteractable(bool interactable) { interactable_ = interactable; }
  void Load(const Attributes& attributes) override;
  void OnDisable() override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerEnter(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
  float pressScale = 0.95f;
  bool showsHover = true;
  // For a control that acts again and again while it is held: a press leaves its size alone, and whoever
  // repeats the act lets it pulse each time. A call during a pulse does nothing.
  bool repeating = false;
  void OnHold();

  // For drawing: what the state does to the looks of its parts.
  bool IsShaded() const { return pressed_ || hovered_ || !interactable_; }
  float Alpha() const { return interactable_ ? 1 : 0.42f; }
  Paint Shade(Paint paint, const SceneObject* part) const;

 protected:
  Selectable(const Selectable& other);

 private:
  void SetPressed(float share);
  Tween& ScaleTo(float scale, float seconds);
  SceneObject* Scaled() const;
  bool interactable_ = true, pressed_ = false, hovered_ = false;
  float pressedScale_ = 1;  // how much of its size the press leaves
  std::string targetName_;
  Tween press_;
};

// Attributes of the element <Button> are also those of its Image when it names a sprite.
class Button : public ComponentOf<Button, Selectable> {
 public:
  Signal<> clicked;
  // Heard before every click of any button, for sounds and reports.
  static Signal<Button*> anyClicked;
  void OnClick(const PointerEvent& event) override;
  void Click();  // as if pressed by the player; nothing while it is disabled
};

// Attributes: on, mark (name of the child that shows only when on).
class Toggle : public ComponentOf<Toggle, Selectable> {
 public:
  Signal<bool> changed;
  bool IsOn() const { return on_; }
  void SetOn(bool on, bool tell = true);
  void Load(const Attributes& attributes) override;
  void Awake() override;
  void OnClick(const PointerEvent& event) override;
  void Relink(const CloneMap& map) override;

 private:
  bool on_ = false;
  std::string markName_;
  Handle<SceneObject> mark_;
};

// Attributes: value, min, max, whole, fill and handle (names of the children that follow the value),
// from="left|right", follow="false" (shows a value, touches don't change it).
class Slider : public ComponentOf<Slider, Selectable> {
 public:
  Signal<float> changed;
  float Value() const { return value_; }
  void SetValue(float value, bool tell = true);
  float min = 0, max = 1;
  bool whole = false, fromRight = false, follows = true;
  SceneObject* FillObject() const { return fill_.Get(); }
  SceneObject* HandleObject() const { return handle_.Get(); }
  void Load(const Attributes& attributes) override;
  void Awake() override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  bool WantsDrag() const override { return follows; }
  void Relink(const CloneMap& map) override;

 private:
  void Follow(const PointerEvent& event);
  void Show();
  float value_ = 0;
  std::string fillName_, handleName_;
  Handle<SceneObject> fill_, handle_;
  Vec2 fillInsets_{0};  // left and right, as the template has them
};

// Shows the chosen option in its Text named "text" and opens a list of all below itself. The rows are copies
// of its child "row", which stays hidden; what is named "mark" there shows at the chosen one. They lie on a
// copy of its child "list", whose height is the gap around them. Without these children both are plain.
// Attributes: options="a|b|c", chosen.
class Dropdown : public ComponentOf<Dropdown, Selectable> {
 public:
  Signal<int> changed;
  std::vector<std::string> options;
  int Chosen() const { return chosen_; }
  void SetChosen(int index, bool tell = true);
  void Load(const Attributes& attributes) override;
  void Awake() override;
  void OnClick(const PointerEvent& event) override;
  void OnDisable() override;
  void OnFrame(float seconds) override;  // a press elsewhere closes the list
  unsigned Steps() const override { return kFrame; }
  bool IsOpen() const { return static_cast<bool>(list_); }

 private:
  void Show();
  void OpenList();
  void AddRow(int index, Vec2 size, float above);
  void Unfold();
  int chosen_ = 0;
  Handle<SceneObject> list_;
};

// One line of text that the player writes while it is selected, by keys or an input method; what the latter
// is still putting together is underlined. The element holds a Text named "text" and one named "hint".
// Attributes: most (characters), value.
class InputField : public ComponentOf<InputField, Selectable> {
 public:
  Signal<const std::string&> changed;  // also when code writes the text
  Signal<const std::string&> submitted;
  const std::string& Value() const { return value_; }
  void SetValue(std::string_view value);
  int most = 0;
  void Load(const Attributes& attributes) override;
  void Awake() override;
  void OnClick(const PointerEvent& event) override;
  void OnFrame(float seconds) override;
  void OnDisable() override;
  unsigned Steps() const override { return kFrame; }
  bool IsWriting() const { return writing_; }

 private:
  void Write(bool on);
  void TakeKeys();
  void Show();
  void ShowCaret(float seconds);
  std::string value_, composed_;
  bool writing_ = false;
  float blink_ = 0;
  Handle<SceneObject> caret_, underline_;
};

// A window onto a larger child named "content", with inertia; it cuts off what lies outside. The content
// begins at the upper left, and smaller ones rest there unless their layout group aligns otherwise.
// Attributes: horizontal, vertical, elastic.
class ScrollView : public ComponentOf<ScrollView>, public PointerHandler {
 public:
  ScrollView() { role_ = Role::Touch; }
  Signal<Vec2> scrolled;  // normalized position
  bool horizontal = false, vertical = true, elastic = true;
  SceneObject* Content() const { return content_.Get(); }
  Vec2 Velocity() const { return velocity_; }  // units a second
  void SetVelocity(Vec2 velocity) { velocity_ = velocity; }
  Vec2 NormalizedPosition() const;  // 0, 0: lower left end; 1, 1: upper right
  void SetNormalizedPosition(Vec2 position);
  bool IsDragged() const { return dragging_; }

  void Load(const Attributes& attributes) override;
  void Awake() override;
  void OnDisable() override;
  void OnFrame(float seconds) override;
  unsigned Steps() const override { return kFrame; }
  void OnPointerDown(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnScroll(float lines) override;
  bool WantsDrag() const override { return horizontal || vertical; }
  bool WantsClick() const override { return false; }
  bool WantsScroll() const override { return horizontal || vertical; }
  void Relink(const CloneMap& map) override;

 private:
  Box ContentBox() const;  // in the view's coordinates
  Vec2 Missing() const;    // the way back to where the content belongs
  void Move(Vec2 way);
  void Glide(float seconds);

  Handle<SceneObject> content_;
  Vec2 velocity_{0}, dragged_{0}, told_{-1};
  bool dragging_ = false;
};

}  // namespace engine
