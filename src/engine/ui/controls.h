#pragma once
#include <string>
#include <vector>

#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"

namespace engine {

// Base of everything that can be pressed. Pressed: scale 0.95 in 0.06 s and a darker tint; disabled: 42 % alpha.
// Attributes: interactable, pressScale (1: stays), hover="false".
class Selectable : public Component, public PointerHandler {
 public:
  bool Interactable() const;  // itself and all groups above
  void SetInteractable(bool interactable);
  void Load(const Attributes& attributes) override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerEnter(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
  float pressScale = 0.95f;

 private:
  void ShowState(bool pressed);
  bool interactable_ = true;
};

// Attributes of the element <Button> are also those of its Image when it names a sprite.
class Button : public ComponentOf<Button, Selectable> {
 public:
  Signal<> clicked;
  // Heard before every click of any button, for sounds and reports.
  static Signal<Button*> anyClicked;
  void OnClick(const PointerEvent& event) override;
  void Click();  // as if pressed by the player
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

// Attributes: value, min, max, whole, fill and handle (names of the children that follow the value), from="left|right".
class Slider : public ComponentOf<Slider, Selectable> {
 public:
  Signal<float> changed;
  float Value() const { return value_; }
  void SetValue(float value, bool tell = true);
  float min = 0, max = 1;
  bool whole = false, fromRight = false;
  SceneObject* FillObject() const { return fill_.Get(); }
  SceneObject* HandleObject() const { return handle_.Get(); }
  void Load(const Attributes& attributes) override;
  void Awake() override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  bool WantsDrag() const override { return true; }
  void Relink(const CloneMap& map) override;

 private:
  void Follow(const PointerEvent& event);
  void Show();
  float value_ = 0;
  std::string fillName_, handleName_;
  Handle<SceneObject> fill_, handle_;
};

// Attributes: options="a|b|c", chosen. Opens its list below itself.
class Dropdown : public ComponentOf<Dropdown, Selectable> {
 public:
  Signal<int> changed;
  std::vector<std::string> options;
  int Chosen() const { return chosen_; }
  void SetChosen(int index, bool tell = true);
  void Load(const Attributes& attributes) override;
  void OnClick(const PointerEvent& event) override;
  void OnDisable() override;

 private:
  void OpenList();
  int chosen_ = 0;
  Handle<SceneObject> list_;
};

// One line of text. The element holds a Text named "text" and one named "hint". Attributes: most (characters), value.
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
  unsigned Steps() const override { return kFrame; }

 private:
  void Show();
  std::string value_;
  float blink_ = 0;
};

// A window onto a larger child named "content", with inertia. Attributes: horizontal, vertical, elastic.
class ScrollView : public ComponentOf<ScrollView>, public PointerHandler {
 public:
  Signal<Vec2> scrolled;  // normalized position
  bool horizontal = false, vertical = true, elastic = true;
  SceneObject* Content() const { return content_.Get(); }
  Vec2 Velocity() const { return velocity_; }  // units a second
  void SetVelocity(Vec2 velocity) { velocity_ = velocity; }
  Vec2 NormalizedPosition() const;  // 0, 0: lower left end; 1, 1: upper right
  void SetNormalizedPosition(Vec2 position);
  void StopMoving() { velocity_ = {0, 0}; }

  void Load(const Attributes& attributes) override;
  void Awake() override;
  void OnFrame(float seconds) override;
  unsigned Steps() const override { return kFrame; }
  void OnPointerDown(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnScroll(float lines) override;
  bool WantsDrag() const override { return true; }
  bool WantsClick() const override { return false; }
  void Relink(const CloneMap& map) override;

 private:
  Handle<SceneObject> content_;
  Vec2 velocity_{0};
  bool dragging_ = false;
};

}  // namespace engine
