/*
 * Holds the rows that describe the pages of the hub, the songs for idle hours and the
 * achievements. Each row type lists its columns in GF_RECORD and gives its key through UniqueID.
 * ConfigMgr inherits ActivityTables, so Instance hands out a part of that one object.
 */
#pragma once

#include <string>
#include <vector>

#include "framework/core/data/base_config.h"
#include "game/config/tables/table.h"

namespace Proj_Pvlo {

struct GameFunConfig : GameFrame::BaseConfig {
  int id = 0;
  std::string funReport;
  bool isActivity = false, isReward = false;
  // The place among the pages of the same kind: GameDefine takes the lowest as the top page, and
  // two activities with the same number are logged as a fault.
  int UIIndex = 0;
  std::string UIName, funName, funIcon;
  int userLevel = 0;
  bool isEnter = false;
  int enterUIIndex = 0, enterEffectId = 0;
  std::string enterDetail, enterLight;  // below its name on the card, and the colour that falls from it
  GF_RECORD(id, funReport, isActivity, isReward, UIIndex, UIName, funName, funIcon, userLevel, isEnter,
            enterUIIndex, enterEffectId, enterDetail, enterLight)
  static constexpr Refers kRefers[] = {{"funName", Text}, {"enterEffectId", Effect}, {"enterDetail", Text}};
  int UniqueID() const { return id; }
};

struct OfflineConfig : GameFrame::BaseConfig {
  // The song must exist and have a BGMName, and the table needs at least two rows, or loading
  // fails.
  int id = 0, musicId = 0;
  GF_RECORD(id, musicId)
  int UniqueID() const { return id; }
};

struct AchieveConfig : GameFrame::BaseConfig {
  int id = 0;
  std::string detail;
  int isRepeat = 0, systemId = 0, reachType = 0, paramInt = 0;
  std::string paramString;
  std::vector<int> rewardIds;
  GF_RECORD(id, detail, isRepeat, systemId, reachType, paramInt, paramString, rewardIds)
  static constexpr Refers kRefers[] = {{"detail", Text}};
  int UniqueID() const { return id; }
};

// What all activities share: their pages, the songs of idle hours and achievements.
struct ActivityTables {
  static ActivityTables& Instance();

  Table<GameFunConfig> dicGameFun;
  Table<OfflineConfig> dicOffline;
  Table<AchieveConfig> dicAchieve;
};

}  // namespace Proj_Pvlo
