#pragma once

#include <functional>

#include "engine/scene/component.h"

namespace GameFrame {

// Darkens the whole screen before the game changes to another one, over everything else; while it is dark
// nothing can be touched. Whoever follows uncovers it.
class TransitionAnima : public engine::ComponentOf<TransitionAnima> {
 public:
  using Callback = std::function<void()>;

  static TransitionAnima& I();
  // Half a second of real time each; at once when the screen is so already.
  void Hide(Callback callback = nullptr);
  void Show(Callback callback = nullptr);

 private:
  enum class TransitionAnimaType { None, Show, Hide };
  void PlayFade(TransitionAnimaType state, Callback callback);
  TransitionAnimaType state_ = TransitionAnimaType::None;
};

}  // namespace GameFrame
