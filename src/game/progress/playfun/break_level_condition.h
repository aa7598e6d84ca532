#pragma once

#include <memory>
#include <string>

#include "engine/base/subscription.h"
#include "game/config/tables/break_level_tables.h"

namespace Proj_Pvlo {

// What a step of the ladder asks for beside reaching the end of its song. It follows a run from InitCondition
// to OverCondition and tells at any moment whether it holds; what was reached stays.
class BreakLevelConditionBase {
 public:
  BreakLevelConditionBase(const BreakLevelConfig& step, const BreakLevelConditionConfig& kind);
  virtual ~BreakLevelConditionBase() = default;

  virtual bool IsBreakLevel() const = 0;
  // What is asked, before and after a run.
  virtual std::string ConditionShow() const;
  // The same with how far the run has come.
  virtual std::string ConditiionRunning() const { return ConditionShow(); }

  void InitCondition();
  void OverCondition() { events_.End(); }
  // To the screen over the field.
  void ShowCondition() const;

 protected:
  std::string Describe(const std::string& value) const;
  // Subscribes to what changes the condition; each time it shows itself.
  virtual engine::Subscription Follow() = 0;

  const int paramInt;

 private:
  const BreakLevelConditionConfig breakLevelConditionConfig;  // its own: the tables may be read anew
  engine::Subscription events_;
};

class PlayFun_BreakLevelConst {
 public:
  // None when the step's row names no condition.
  static std::unique_ptr<BreakLevelConditionBase> GetBreakLevelCondition(const BreakLevelConfig& step);
};

}  // namespace Proj_Pvlo
