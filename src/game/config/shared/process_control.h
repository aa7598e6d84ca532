#pragma once

#include "framework/core/modules/control.h"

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

 private:
  int insertADs_ = 0;  // seen in this run
  bool isOffered_ = false;
  const ChannelProcedureConfig* procedure_ = nullptr;
};

}  // namespace Proj_Pvlo
