#pragma once

#include "game/play/audio/notes/tone_key_base.h"

namespace Proj_Pvlo::Audio {

// A key without notes. It keeps a clock of its own, which tells when fingers came and one press from the
// next.
class FreeKey : public ToneKeyBase {
 public:
  using ToneKeyBase::ToneKeyBase;
  void Init(int keyIndex, bool isWhitekey, const KeyArrangeConfig* keyArrangeConfig) override {
    ToneKeyBase::Init(keyIndex, isWhitekey, keyArrangeConfig);
    StartTimer = 0;
    IsStartTone = true;
  }
  void OnFrame(float seconds) override {
    StartTimer += seconds;
    ToneKeyBase::OnFrame(seconds);
  }
};

}  // namespace Proj_Pvlo::Audio
