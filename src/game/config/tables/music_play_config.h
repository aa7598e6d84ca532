#pragma once

#include <vector>

#include "framework/core/data/base_config.h"

namespace Proj_Pvlo {

// A row of a note file. Times in milliseconds; toneIndex is the number of the key, from 1.
struct MusicPlayConfig : GameFrame::BaseConfig {
  int id = 0, time = 0, playType = 0, toneIndex = 0, toneId = 0, force = 0, lenth = 0, KeyParam = 0,
      KeyParam2 = 0;
  std::vector<int> slideTones, slideTimes;
  int slideDetectTime = 0;
  GF_RECORD(id, time, playType, toneIndex, toneId, force, lenth, KeyParam, KeyParam2, slideTones, slideTimes,
            slideDetectTime)
  int UniqueID() const { return id; }
};

}  // namespace Proj_Pvlo
