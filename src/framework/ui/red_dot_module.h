#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "framework/core/modules/game_frame_module.h"

namespace GameFrame {

// A mark on a control while something behind it waits for the player. What it looks like is up to its class.
class RedDotItemBase : public engine::Component {
 public:
  // What it tells of, by the name of a trigger.
  void SetType(const std::string& redDotType);
  void Check();

  void Awake() override;

 protected:
  virtual void RefreshRedDot(bool isShown) = 0;

 private:
  std::string redDotType_;
  bool isAwake_ = false, isShown_ = false;
};

// Keeps all red dots right. Nothing is stored between two looks: the triggers ask those who know.
//
//   RedDotModule::AddTrigger("Reward_Offline_Check", [] { return Data<OfflineRewardManager>().CanGetReward();
//   });
class RedDotModule : public GameFrameModule {
 public:
  static constexpr const char* ClassName = "GameFrame.RedDotModule";

  int32_t Priority() const override { return 25; }
  // The last one of a type counts.
  static void AddTrigger(const std::string& redDotType, std::function<bool()> trigger);
  // False for a type without a trigger.
  static bool IsCalled(const std::string& redDotType);
  // Every dot looks anew.
  void NotifyAll();

 private:
  friend class RedDotItemBase;
  std::vector<engine::Handle<RedDotItemBase>> items_;
};

}  // namespace GameFrame
