#pragma once

#include <memory>

#include "game/progress/playfun/play_fun_level.h"

namespace Proj_Pvlo {

class BreakLevelConditionBase;
struct BreakLevelConfig;

// A run of the next step of the ladder, by its number. Also takes part in runs from the song list: who meets
// the condition there has passed the step as well.
class PlayFun_BreakLevel : public PlayFunLevel {
 public:
  PlayFun_BreakLevel();
  ~PlayFun_BreakLevel() override;

  void InitPlayFun(int breakLevelId) override;
  bool IsPlayFunWork() override;
  void StartStatistic() override;
  void SettleStatistic() override;
  void ShowMainUI() override;
  void PlayModeSuccess() override;
  void PlayModeOver() override;
  void PlayModeExit() override;
  void ClearModeData() override;

  // Of the run, also after its end; none when the run is of no interest to the ladder.
  const BreakLevelConditionBase* Condition() const { return breakLevelConditionInstance.get(); }

 private:
  const BreakLevelConfig* Step() const;
  void OverCondition();

  std::unique_ptr<BreakLevelConditionBase> breakLevelConditionInstance;
};

}  // namespace Proj_Pvlo
