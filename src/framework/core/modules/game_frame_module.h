#pragma once

#include <cstdint>
#include <functional>
#include <utility>

#include "engine/base/handle.h"

namespace GameFrame {

// A lasting service of the framework: resources, windows, language, time, the game's logic.
class GameFrameModule : public engine::Mortal {
 public:
  virtual int32_t Priority() const { return 0; }
  // Ends, now or on a later frame, by setting isInitialized and calling initCompleteCallback once.
  virtual void Initialize() { FinishInitialize(); }
  virtual void OnStart() {}
  virtual void OnUpdate(float elapseSeconds, float realElapseSeconds) {}
  virtual void OnLateUpdate() {}
  virtual void Shutdown() { isInitialized = false; }
  // The module that loads what the others need to initialise gets its frames while the game is still
  // starting.
  virtual bool UpdatesBeforeStart() const { return false; }

  bool isInitialized = false;
  std::function<void()> initCompleteCallback;

 protected:
  void FinishInitialize() {
    isInitialized = true;
    if (const auto callback = std::exchange(initCompleteCallback, nullptr)) callback();
  }
};

}  // namespace GameFrame
