#pragma once

#include "game/play/audio/notes/tone_block_base.h"

namespace Proj_Pvlo::Audio {

// A tap.
class ClickBlock : public ToneBlockBase {
 public:
  void Init(ToneKeyBase& view, const MusicPlayConfig& info, const ToneBlockParams& initBlockParams) override;
  void ToneBlockStop() override;
  double NextMs() const override { return isInLine ? MissMs() : kNever; }
  void Happen() override;
};

// A note of the accompaniment: unseen, it sounds by itself and is not judged.
class BackgroundBlock : public ToneBlockBase {
 public:
  void Init(ToneKeyBase& view, const MusicPlayConfig& info, const ToneBlockParams& initBlockParams) override;
  bool Touch() override { return false; }
  void ToneBlockStop() override { Destroy(); }
  void UpdateTone() override;
  double NextMs() const override { return isInLine ? toneBlockInfo.time : kNever; }
  void Happen() override;
};

}  // namespace Proj_Pvlo::Audio
