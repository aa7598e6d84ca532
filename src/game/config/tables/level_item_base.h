#pragma once

#include "game/config/tables/game_define.h"

namespace Proj_Pvlo {

// A helping item in force during a level.
class LevelItemBase {
 public:
  virtual ~LevelItemBase() = default;
  virtual Proj_Pvlo::LevelItemType LevelItemType() const = 0;
  virtual int ItemUseCount() const = 0;  // uses left
  // Spends one use and helps; false without uses.
  virtual bool TriggerLevelItem() = 0;
  // Pays an untouched item back; it has no uses then.
  virtual void RebackLevelItem() = 0;
};

}  // namespace Proj_Pvlo
