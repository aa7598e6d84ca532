/*
 * Lets a press reach a note on this key or on the one beside it. The key first strikes its own
 * note, and if that fails offers the touch to the neighbour whose front note is lower. The key
 * that strikes lights up, or this one if neither does. The neighbour keeps the giver in passedBy_,
 * so that a held note can go on under a finger resting on the other key.
 */
#include "game/play/audio/notes/no_line_key_tone_key.h"

#include "game/play/audio/notes/short_key_lights.h"
#include "game/play/audio/notes/tone_block_base.h"

namespace Proj_Pvlo::Audio {

void NoLineKeyToneKey::ToneKeyTouch(int touchFingerIndex, engine::Vec3 touchPos, float touchPressure) {
  ToneKeyBase::ToneKeyTouch(touchFingerIndex, touchPos, touchPressure);
  // A further touch on a pressed key goes no further than the base call and strikes nothing.
  if (IsTouched) return;
  IsTouched = true;
  ShowPress(touchPos);
  const bool isPassedOn = !Strike() && TouchNearbyToneKey();
  // Striking may end in the object's destruction, so this is checked before the key is lit.
  if (!isPassedOn && !Object()->IsDestroyed()) TouchDown();
}

// Of two neighbours the one whose note is lower. A finger that comes back to a held note wants no other.
bool NoLineKeyToneKey::TouchNearbyToneKey() {
  auto* const left = dynamic_cast<NoLineKeyToneKey*>(Field().FindKey(ToneKeyIndex - 1));
  auto* const right = dynamic_cast<NoLineKeyToneKey*>(Field().FindKey(ToneKeyIndex + 1));
  if (IsSustaining() || (left && left->IsHeldBy(*this)) || (right && right->IsHeldBy(*this))) return false;
  const double leftZ = left ? left->FrontPosZ(TouchMs()) : ToneBlockBase::kNever;
  const double rightZ = right ? right->FrontPosZ(TouchMs()) : ToneBlockBase::kNever;
  // A missing neighbour or one without notes counts as kNever and loses to a real position: left
  // 1.2 and right 0.8 choose the right. On a tie the right is taken, and its Strike decides.
  NoLineKeyToneKey* const nearer = leftZ < rightZ ? left : right;
  return nearer && nearer->ToneKeyTouch_NearBy(*this);
}

bool NoLineKeyToneKey::ToneKeyTouch_NearBy(NoLineKeyToneKey& from) {
  TakeTouch(from);
  if (!Strike()) return false;
  // Set after a successful strike, so a failed attempt leaves the earlier giver in place.
  passedBy_ = &from;
  if (!Object()->IsDestroyed()) TouchDown();
  return true;
}

double NoLineKeyToneKey::FrontPosZ(double clockMs) const {
  return LineToneBlocks().empty() ? ToneBlockBase::kNever : LineToneBlocks().front()->PosZAt(clockMs);
}

bool NoLineKeyToneKey::IsTouchedAt(double clockMs) const {
  // The giver is asked by the base version, which does not look at its own passedBy_. Two keys
  // that had passed presses to each other would otherwise ask in a circle.
  return LevelToneKey::IsTouchedAt(clockMs) || (passedBy_ && passedBy_->LevelToneKey::IsTouchedAt(clockMs));
}

void NoLineKeyToneKey::TouchDown() {
  // Needed here because ToneTrackKey::TouchDown is not called, and a press passed on by a
  // neighbour does not go through this key's ToneKeyTouch.
  IsTouched = true;
  ShowLit(true);
  FlashLine();
  Field().ShowEffect(IsWhiteKey ? ShortKeyLights::kWhiteKey : ShortKeyLights::kBlackKey, {TrackX(), 0.1f, 0});
}

void NoLineKeyToneKey::TouchUp() {
  IsTouched = false;
  ShowLit(false);
}

void NoLineKeyToneKey::ShowPress(engine::Vec3 touchPos) {
  Field().KeyPressed(*this);
  Field().ShowEffect(ShortKeyLights::kTouch, touchPos);
}

void NoLineKeyToneKey::ShowHit(const ToneBlockBase&) {
  Field().ShowEffect(IsWhiteKey ? ShortKeyLights::kWhiteKeyHit : ShortKeyLights::kBlackKeyHit,
                     {TrackX(), 0.5f, 0});
}

}  // namespace Proj_Pvlo::Audio
