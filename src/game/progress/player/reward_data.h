#pragma once

#include "framework/core/data/record.h"

namespace Proj_Pvlo {

struct GameRewardData {
  int itemId = 0;
  int itemCount = 0;
  GF_RECORD(itemId, itemCount)
  bool operator==(const GameRewardData&) const = default;
};

// What the reward pop-up offers beside the reward that an activity gives.
struct ActivityRewardReport {
  int ADRewardMul = 1;  // 0 an extra reward, 1 a plain one, n: a video pays n - 1 times more
  int ADReportId = 0;   // row of VideoBtnConfig
  bool operator==(const ActivityRewardReport&) const = default;
};

}  // namespace Proj_Pvlo
