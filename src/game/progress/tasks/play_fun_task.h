#pragma once

#include <vector>

#include "engine/base/subscription.h"
#include "game/progress/playfun/play_fun_level.h"

namespace Proj_Pvlo {

// A run for one of the player's tasks, which its id names by its place. In a plain run it only counts, when
// the level is that of a task.
class PlayFun_Task : public PlayFunLevel {
 public:
  void InitPlayFun(int taskIndex) override;
  bool IsPlayFunWork() override;
  void StartStatistic() override;
  void SettleStatistic() override;
  void PlayModeSuccess() override { SettleWonLevel(screens_.settle); }
  void PlayModeOver() override;
  void PlayModeExit() override;

 protected:
  struct ScreenNames {
    const char *settle, *gameOver;
  };
  PlayFun_Task(GamePlayFun activity, ScreenNames screens) : activity_(activity), screens_(screens) {}

  virtual std::vector<int> Levels() const = 0;  // of all tasks
  virtual int StepOf(int taskIndex) const = 0;  // how far the player is with it, for reports
  virtual void Settle(int taskIndex, int grade) = 0;

 private:
  const GamePlayFun activity_;
  const ScreenNames screens_;
};

class PlayFun_DailyTask : public PlayFun_Task {
 public:
  PlayFun_DailyTask();
  void StartStatistic() override;
  // Tells the grade that is asked for, and whether the run has come to it.
  void RefreshStatistic(const GameFrame::MsgArgs& args) override;
  void ShowMainUI() override { RefreshStatistic({}); }
  void ClearModeData() override { judgements_.clear(); }

  // The condition of a task in words: a grade or a better one.
  static std::string ConditionOf(int grade);

 protected:
  std::vector<int> Levels() const override;
  int StepOf(int taskIndex) const override;
  void Settle(int taskIndex, int grade) override;

 private:
  std::vector<engine::Subscription> judgements_;
};

class PlayFun_WeekSTask : public PlayFun_Task {
 public:
  PlayFun_WeekSTask();

 protected:
  std::vector<int> Levels() const override;
  int StepOf(int taskIndex) const override;
  void Settle(int taskIndex, int grade) override;
};

}  // namespace Proj_Pvlo
