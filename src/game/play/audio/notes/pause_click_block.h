#pragma once

#include "game/play/audio/notes/tone_block_base.h"

namespace Proj_Pvlo::Audio {

// A tap that never passes the line: there it holds the whole field until it is struck.
class PauseClickBlock : public ToneBlockBase {
 public:
  void Init(ToneKeyBase& view, const MusicPlayConfig& info, const ToneBlockParams& initBlockParams) override;
  bool Touch() override;
  void ToneBlockStop() override;
  double NextMs() const override;
  void Happen() override;

  bool IsWaiting() const { return !isInLine && !IsOver(); }
};

}  // namespace Proj_Pvlo::Audio
