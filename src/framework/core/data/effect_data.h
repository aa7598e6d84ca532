#pragma once

#include <cstdint>
#include <string>

#include "framework/core/data/base_config.h"

namespace GameFrame {

enum class EffectType : int32_t { Normal = 0, Fly = 1, Line = 2, Scene = 3 };

// A row of the table of effects.
struct EffectData : BaseConfig {
  int32_t id = 0, type = 0;  // an EffectType
  std::string res;           // the template, below the folder of its type
  double duration = 0;       // seconds; 0: until it is closed
  GF_RECORD(id, type, res, duration)
  static constexpr Refers kRefers[] = {{"res", EffectTemplate}};
  int32_t UniqueID() const { return id; }
};

}  // namespace GameFrame
