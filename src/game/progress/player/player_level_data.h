#pragma once

#include "framework/core/data/record.h"

namespace Proj_Pvlo::Player {

// What a run of a level reached: of the best run when stored, of the present one while playing.
struct PlayerLevelData {
  int LevelId = 0;
  int BestScore = 0;  // 0: never finished
  int MaxHitCount = 0;
  int SettleScoreId = 0;
  GF_RECORD(LevelId, BestScore, MaxHitCount, SettleScoreId)

  // Not stored.
  int PerfectCount = 0, GreatCount = 0, GoodCount = 0, MissCount = 0;
  int ReliveCount = 0;

  void Reset() {
    const int level = LevelId;
    *this = PlayerLevelData();
    LevelId = level;
  }
  PlayerLevelData Clone() const { return *this; }
};

}  // namespace Proj_Pvlo::Player
