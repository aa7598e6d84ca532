#pragma once

#include <memory>
#include <optional>

#include "engine/base/signal.h"
#include "engine/render/animated_picture.h"
#include "engine/scene/component.h"

namespace Proj_Pvlo::UI {

// Shows the moving preview of a scene on the RawImage of its object.
class AnimatedGifPlayer : public engine::ComponentOf<AnimatedGifPlayer> {
 public:
  engine::Signal<> OnReady;  // the first picture stands
  // Loads it beside the running game. One that arrives after another was asked for is dropped.
  void Init(int skinSceneId);
  void Play() { isPlaying_ = true; }  // over and over, while it is seen

  void OnFrame(float seconds) override;
  unsigned Steps() const override { return kFrame; }

 private:
  using Frame = engine::AnimatedPicture::Frame;
  void UnpackNext();
  void Unpacked(Frame frame);
  void ShowNext();

  int skinSceneId_ = 0;
  std::shared_ptr<engine::AnimatedPicture> film_;
  Frame shown_;  // lends its memory to the one after the next
  std::optional<Frame> next_;
  float left_ = 0;  // seconds until the next one
  bool isReady_ = false, isPlaying_ = false;
};

}  // namespace Proj_Pvlo::UI
