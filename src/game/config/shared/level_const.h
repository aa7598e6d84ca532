#pragma once

#include <string>

#include "engine/base/math.h"

namespace engine {
class SceneObject;
}

namespace Proj_Pvlo::Level {

enum class MusicTag { All = 1, Mine = 2, Collection = 3, FreeTime = 4, ToDayNewUnlcok = 9, Tag11 = 11 };
enum class MusicUnLockType {
  T0_CmpleteMusicId,
  T1_BreakLevelId,
  T2_WorldTourId,
  T3_Gold,
  T4_Stone,
  T5_AD,
};
enum class LevelDifficultType { Easy = 1, Normal = 2, Hard = 3 };

// Small things that everyone around levels shares.
class LevelConst {
 public:
  static constexpr const char* MusicPostDefaultPath = "Textures/musicPost.jpg";

  // The grade "S"; 0 when the table has none.
  static int Settle_s_Id();
  // How many S a grade stands for: SSS three, A none.
  static int GetSettleSCount(int settleId);
  // "x;y;z"; anything but three numbers gives (1, 1, 1).
  static engine::Vec3 GetVector3(const std::string& str);
  // Of everything drawn in and below the object, hidden things too.
  static engine::Vec3 GetBoundSize(engine::SceneObject* parent);
  static int GetLevelIdByMusicInfo(int musicId, LevelDifficultType levelDifficultType);  // 0: none
};

}  // namespace Proj_Pvlo::Level
