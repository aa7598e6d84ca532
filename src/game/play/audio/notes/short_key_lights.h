#pragma once

namespace Proj_Pvlo::Audio {

// Rows of EffectConfig for keys without tracks, whatever the scene.
struct ShortKeyLights {
  static constexpr int kTouch = 201;
  static constexpr int kWhiteKey = 211, kBlackKey = 212;
  static constexpr int kWhiteKeyHit = 213, kBlackKeyHit = 214;
};

}  // namespace Proj_Pvlo::Audio
