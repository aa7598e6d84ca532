#pragma once

#include <functional>
#include <string>

#include "engine/routine/routine.h"
#include "framework/core/modules/control.h"
#include "framework/ui/ui_arg.h"

namespace Proj_Pvlo {

struct ChannelProcedureConfig;

// How far the player has come in this run of the game, which decides when the game shows an advertisement
// between levels or asks for a rating. How soon it does depends on the test group of this installation.
class ProcessControl : public GameFrame::ControlBase<ProcessControl> {
 public:
  void OnInit() override;

  int SDK_StartLevelCount = 0;
  int SDK_CompleteLevelCount = 0;
  static inline int NET_CompleteLevelCount = 2;

  void ShowInsertAD();
  // Once in a run, when adverts have come between levels for a while, the player hears how to be without.
  void OfferSubscription();
  void ShowEvaluate();
  // Opens a screen that wants something of the player, and calls `asked`: when they are back where songs are
  // chosen and nothing else has come up there. There is one question between two songs at most; what can't be
  // asked is given up, and may be tried again after the next song.
  void Ask(const std::string& screen, GameFrame::UIArgs args, std::function<void()> asked);

 private:
  engine::Routine AskAtLeisure(std::string screen, GameFrame::UIArgs args, std::function<void()> asked);

  int insertADs_ = 0;  // seen in this run
  double nextInsertAD_ = 0;
  bool isOffered_ = false;
  engine::RoutineRef asking_;  // until the next song
  const ChannelProcedureConfig* procedure_ = nullptr;
};

}  // namespace Proj_Pvlo
