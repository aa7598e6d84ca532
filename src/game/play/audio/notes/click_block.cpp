/*
 * Ends taps and accompaniment notes at their own moments. BlockSchedule calls Happen at the time
 * NextMs gives; clearing isInLine there makes NextMs answer kNever, so it happens once. A tap left
 * untouched still sounds, at 0.65 of the force, and is then judged.
 */
#include "game/play/audio/notes/click_block.h"

#include <algorithm>

#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/notes/tone_key_base.h"

namespace Proj_Pvlo::Audio {

void ClickBlock::Init(ToneKeyBase& view, const MusicPlayConfig& info,
                      const ToneBlockParams& initBlockParams) {
  ToneBlockBase::Init(view, info, initBlockParams);
  ShowBlock();
  StartBlock();
}

void ClickBlock::Happen() {
  isInLine = false;
  if (auto* key = belongToneKey()) key->ToneBlockTouch(*this, AudioConst::MissAudioForcePercent);
  ToneBlockStop();
}

void ClickBlock::ToneBlockStop() {
  const bool isMissed = NowMs() >= MissMs();
  // Rounding may leave the position at the miss time slightly above MissDownLine; the cap keeps it
  // from being judged as above that line.
  Judge(isMissed ? std::min(PosZ(), Touch::TouchConst::MissDownLine) : PosZ(), true);
  Destroy();
}

void BackgroundBlock::Init(ToneKeyBase& view, const MusicPlayConfig& info,
                           const ToneBlockParams& initBlockParams) {
  ToneBlockBase::Init(view, info, initBlockParams);
  StartBlock();
}

void BackgroundBlock::UpdateTone() {
  constexpr double kAheadMs = 200;  // longer than any frame should take
  const double inMs = toneBlockInfo.time - NowMs();
  ToneKeyBase* const key = belongToneKey();
  // Called again in each frame of the last 200 ms: at 4850 a note for 5000 is announced with 150
  // ms to go.
  if (key && inMs <= kAheadMs) key->ToneBlockComes(*this, inMs);
}

void BackgroundBlock::Happen() {
  isInLine = false;
  if (auto* key = belongToneKey()) key->ToneBlockTouch(*this, 1);
  ToneBlockStop();
}

}  // namespace Proj_Pvlo::Audio
