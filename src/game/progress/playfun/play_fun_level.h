#pragma once

#include "game/play/level/control/play_fun_base.h"

namespace Proj_Pvlo {

struct MusicConfig;

// A run of one level. By itself it counts nothing beside the result.
class PlayFunLevel : public Level::PlayFunBase {
 public:
  int PlayFunId() const override { return playModeLevelId; }
  void PlayFunId(int playFunId) override { playModeLevelId = playFunId; }
  void InitPlayFun(int playFunId) override;
  bool IsPlayFunWork() override { return true; }
  void StartStatistic() override {}
  void SettleStatistic() override {}
  void RefreshStatistic(const GameFrame::MsgArgs& args) override {}
  void ShowMainUI() override {}
  void ClearModeData() override {}

 protected:
  // A level is won: opens the activity's settle screen, records the run and pays for it. Once for each run; a
  // second call does nothing and returns false.
  bool SettleWonLevel(const char* settleScreen);

  int playModeLevelId = 0;

 private:
  bool isSettled_ = false;
};

// A level chosen in the song list.
class PlayFun_SelectLevel : public PlayFunLevel {
 public:
  void PlayModeSuccess() override;
  void PlayModeOver() override;
  void PlayModeExit() override;
};

// A level of the offline mode: costs nothing, pays nothing and leaves no record.
class PlayFun_Offline : public PlayFunLevel {
 public:
  void PlayModeSuccess() override;
  void PlayModeOver() override;
  void PlayModeExit() override;

  // Another offline song; none when there is no other.
  static const MusicConfig* GetOfflineRecommendMusic();
};

}  // namespace Proj_Pvlo
