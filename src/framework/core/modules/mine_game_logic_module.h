#pragma once

#include <memory>
#include <vector>

#include "framework/core/modules/control.h"
#include "framework/core/modules/game_frame_module.h"

namespace GameFrame {

// Runs the data managers and the controls of the game.
class MineGameLogicModule : public GameFrameModule {
 public:
  static constexpr const char* ClassName = "GameFrame.MineGameLogicModule";

  // RegisterLogicCtr(LevelControl::Shared()). A control that is listed already is kept once.
  void RegisterLogicCtr(std::shared_ptr<IControl> control);
  // After the tables have been read: data managers first, then every control in order.
  void InitCtrl();

  void OnUpdate(float elapseSeconds, float realElapseSeconds) override;
  void Shutdown() override;

 private:
  struct Entry {
    std::shared_ptr<IControl> control;
    bool ready = false;  // its OnInit has ended
  };
  std::vector<Entry> entries_;
};

}  // namespace GameFrame
