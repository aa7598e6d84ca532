/*
 * Holds the field at a tap's time until it is struck. Happen clears isInLine without ending the
 * block, which is the state IsWaiting reports; Touch then lets the field go on and ends the note.
 * A touch in time before that ends it without any wait.
 */
#include "game/play/audio/notes/pause_click_block.h"

#include <algorithm>

#include "game/play/audio/notes/tone_key_base.h"

namespace Proj_Pvlo::Audio {

void PauseClickBlock::Init(ToneKeyBase& view, const MusicPlayConfig& info,
                           const ToneBlockParams& initBlockParams) {
  ToneBlockBase::Init(view, info, initBlockParams);
  ShowBlock();
  StartBlock();
}

// Just before what sounds with it by itself, so that this waits too.
double PauseClickBlock::NextMs() const {
  constexpr double kBeforeMs = 0.01;
  // A note for 2000 is due at 1999.99.
  return isInLine ? toneBlockInfo.time - kBeforeMs : kNever;
}

void PauseClickBlock::Happen() {
  isInLine = false;
  // Makes up the 0.01 ms, so that the picture stops at the note's exact time.
  SetNow(toneBlockInfo.time);
  UpdateTone();
  Field().Freeze(true);
}

bool PauseClickBlock::Touch() {
  ToneKeyBase* const key = belongToneKey();
  if (!key || IsOver()) return false;
  SetNow(key->TouchMs());
  // Still too far away: the touch is refused and the note falls on.
  if (PosZ() > Touch::TouchConst::DetectLine) return false;
  isInLine = false;
  key->ToneBlockTouch(*this, 1);
  Field().Freeze(false);
  ToneBlockStop();
  return true;
}

void PauseClickBlock::ToneBlockStop() {
  // Not below 0, so a wait at the line does not count as late.
  Judge(std::max(PosZ(), 0.0), true);
  Destroy();
}

}  // namespace Proj_Pvlo::Audio
