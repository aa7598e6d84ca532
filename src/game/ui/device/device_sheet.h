#pragma once

#include <functional>
#include <string>

#include "engine/base/math.h"
#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo {

// Something that the device shows over the game, with a template of its own. It takes its instance with it.
class DeviceView : public GameFrame::UIObject {
 public:
  ~DeviceView() override { engine::SceneObject::Destroy(gameObject()); }
  virtual std::string ClassName() const = 0;
  virtual std::string UIPath() const = 0;
  // There is nothing to show; it answers as if the player had sent it away.
  virtual void Dismiss() {}
  virtual bool HasLeft() const { return false; }

 protected:
  // The device's own text in the player's language.
  static std::string Text(const std::string& key);
  static void SetLabel(const engine::Button* button, const std::string& label);
  // A dark button with a white label, or a pale one that sleeps: there the label takes the colour of the ink.
  static void Wake(engine::Button* button, bool awake, engine::Color ink);
};

// A sheet of paper that waits for an answer and takes all touches until then. The game below has no focus.
class DeviceSheet : public DeviceView {
 public:
  bool HasLeft() const override { return left_; }
  std::function<void()> onLeave;

 protected:
  enum class Way { Rise, Grow };
  explicit DeviceSheet(Way way) : way_(way) {}
  void Awake() override;
  // False when it was left before: an answer is given once.
  bool Leave();
  // Makes the paper as high as what it holds.
  void Fit(float height);

  ObjectPart sheet{this, "sheet"};
  Part<engine::Text> textTag{this, "textTag"};

 private:
  void Move(float to, float seconds, std::function<void()> then);
  void Show(float share);

  Part<engine::Image> imgMask{this, "imgMask"};
  const Way way_;
  bool left_ = false;
  float share_ = 0;  // how much of the way in it has gone
  float maskAlpha_ = 1;
  engine::Vec2 place_{0};
  engine::Tween move_;
};

}  // namespace Proj_Pvlo
