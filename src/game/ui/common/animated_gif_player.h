#pragma once

#include "engine/base/signal.h"
#include "engine/scene/component.h"

namespace Proj_Pvlo::UI {

// Shows the moving preview of a scene on the RawImage of its object.
class AnimatedGifPlayer : public engine::ComponentOf<AnimatedGifPlayer> {
 public:
  engine::Signal<> OnReady;  // the first picture stands
  // Loads and unpacks it beside the running game. One that arrives after another was asked for is dropped.
  void Init(int skinSceneId);
  void Play();  // over and over, while it is seen

 private:
  void Unpack();
  int skinSceneId_ = 0;
};

}  // namespace Proj_Pvlo::UI
