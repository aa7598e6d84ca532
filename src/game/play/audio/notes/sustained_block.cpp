/*
 * Drives a held note from its head to its end. Touch or UpdateMiss settles the head, ToneBlockStop
 * sets up the checks, and NextMs and Happen then step through them until endMs_ takes the note
 * away. Head and checks are judged at the one place in firstTouchPosZ_, so Save must change it
 * before the next Judge. Since Judge can end the level, IsOver is asked again before the note goes
 * on.
 */
#include "game/play/audio/notes/sustained_block.h"

#include <algorithm>
#include <cmath>

#include "game/config/tables/note_rows.h"
#include "game/play/audio/notes/tone_key_base.h"

namespace Proj_Pvlo::Audio {

using Touch::TouchConst;
using Touch::TouchDetectType;

void SustainedBlock::Save(double missPosZ) {
  // Once an item has stepped in, later misses of this note spend no other.
  if (!isUseItem_) isUseItem_ = Judges().CheckLevelItemTrigger(LevelItemType::HoldLineBlock_Polish);
  isDetect_ = isUseItem_;
  firstTouchPosZ_ = isUseItem_ ? TouchConst::GetTouchDetectPos(TouchDetectType::Great) : missPosZ;
  if (!isUseItem_) SetGray();
}

void SustainedBlock::SetGray() {
  if (isGray_) return;
  isGray_ = true;
  ShowGray();
}

bool SustainedBlock::Touch() {
  ToneKeyBase* const key = belongToneKey();
  if (!key) return false;
  SetNow(key->TouchMs());
  if (!CanTouch()) return false;
  firstTouchPosZ_ = PosZ();
  // ToneBlockStop may judge passed checks at once, so a lost head must be settled before it.
  if (Judges().DetectTouchByPos(firstTouchPosZ_) == TouchDetectType::Miss)
    Save(TouchConst::GetTouchDetectPos(TouchDetectType::Miss));
  ToneBlockStop();
  if (IsOver()) return true;  // the level has ended
  OnHeadTouched();
  key->ToneBlockTouch(*this, 1);
  Judge(firstTouchPosZ_, false);
  if (!IsOver() && !isGray_) ShowHeld();
  return true;
}

void SustainedBlock::ToneBlockStop() {
  isInLine = false;
  checks_ = CheckCount(toneBlockInfo);
  const double startMs = std::max<double>(NowMs(), toneBlockInfo.time);
  endMs_ = startMs + HoldLength(toneBlockInfo) + StaysMs();
  // A late head makes up for the checks it has passed.
  const double lateMs = startMs - toneBlockInfo.time;
  // With checks every 100 ms, a head due at 1000 and touched at 1250 has passed 2, and the next
  // check falls at 1300. An early head has passed none.
  const int passed = IntervalMs() > 0 ? static_cast<int>(lateMs / IntervalMs()) : 0;
  detectCount_ = std::min(passed, checks_);
  for (int i = 0; i < detectCount_ && !IsOver(); ++i) Judge(firstTouchPosZ_, false);
}

double SustainedBlock::NextMs() const {
  if (isInLine) return MissMs();
  if (isDetect_ && detectCount_ < checks_)
    return toneBlockInfo.time + static_cast<double>(detectCount_ + 1) * IntervalMs();
  return endMs_;
}

void SustainedBlock::Happen() {
  if (isInLine) return UpdateMiss();
  if (NowMs() >= endMs_) return Destroy();
  Check();
}

void SustainedBlock::Check() {
  if (!IsHeldAt(NowMs(), NowMs() - toneBlockInfo.time))
    Save(TouchConst::GetTouchDetectPos(TouchDetectType::Miss));
  // A check lost without an item is still counted and judged; isDetect_ is then false, and NextMs
  // goes straight to endMs_.
  ++detectCount_;
  Judge(firstTouchPosZ_, false);
  if (!IsOver() && isDetect_ && detectCount_ == checks_) ShowAllChecked();
}

void SustainedBlock::UpdateMiss() {
  Save(std::min(PosZ(), TouchConst::MissDownLine));
  ToneBlockStop();
  if (IsOver()) return;
  Judge(firstTouchPosZ_, false);
  if (auto* key = belongToneKey(); key && !IsOver()) key->ToneBlockTouch(*this, 1);
  if (Judges().LevelHP() < 1) Destroy();
}

}  // namespace Proj_Pvlo::Audio
