/*
 * Keeps track of the fingers on one key and moves the key down and up. IsInTouch and ToneKeyTouchs
 * cover the current fixed step, while presses_ holds the times that FingerOn and FingerOff report,
 * for questions about a past moment. OnFixedStep clears the first two, ToneKeyTouch fills them
 * again, and ToneKeyRecover lifts a key that got no touch in between, so it has to come after the
 * touches.
 */
#include "game/play/audio/notes/tone_key_base.h"

#include <algorithm>
#include <limits>

#include "engine/time/frame_time.h"
#include "game/play/audio/fall/audio_const.h"

namespace Proj_Pvlo::Audio {

namespace {
constexpr double kLasts = std::numeric_limits<double>::infinity();
constexpr double kLiftGraceMs = engine::FrameTime::kFixedDelta * 1000;
// Lifted presses are kept this long, so that a check handled late can still ask about its own
// time.
constexpr double kRememberedMs = 500;
}  // namespace

void ToneKeyBase::Init(int keyIndex, bool isWhitekey, const KeyArrangeConfig* keyArrangeConfig) {
  keyCollider_ = Object()->Get<engine::BoxCollider>();
  ToneKeyIndex = keyIndex;
  IsWhiteKey = isWhitekey;
  keyArrangeConfig_ = keyArrangeConfig;
  IsInTouch = IsTouched = false;
  TouchPressure = 1;
  ToneKeyTouchs.fill(false);
  const float height = keyCollider_ ? keyCollider_->size.y * Object()->WorldScale().y : 0;
  // The height at this moment becomes the resting height, so the key must not be sunk now. Without
  // a collider the travel is 0.
  keyAnimaNormalY_ = Object()->LocalPosition().y;
  keyAnimaMoveY_ = keyAnimaNormalY_ - height * AudioConst::ToneKey_TouchDown_MoveLengthPercent;
  Object()->SetActive(true);
}

void ToneKeyBase::InitKeyStartTimer() {
  // A drop time of 3000 ms gives -3 s, one whole fall before zero.
  StartTimer = AudioConst::ToneBlockDropTime / -1000;
}

void ToneKeyBase::UpdateToneConfig(const MusicPlayConfig& musicInfo) {}

// A pause ends open presses, though none before its own start. A finger that stays down counts
// again only after a new FingerOn.
void ToneKeyBase::StartPauseKey(bool isStart) {
  IsStartTone = isStart;
  // Nobody sees the fingers while the clock stands.
  if (!isStart)
    for (Press& press : presses_) press.untilMs = std::min(press.untilMs, std::max(press.fromMs, ClockMs()));
}

void ToneKeyBase::ToneKeyTouch(int touchFingerIndex, engine::Vec3 touchPos, float touchPressure) {
  IsInTouch = true;
  if (touchFingerIndex >= 0 && touchFingerIndex < static_cast<int>(ToneKeyTouchs.size()))
    ToneKeyTouchs[touchFingerIndex] = true;
}

void ToneKeyBase::FingerOn(int finger, double clockMs) {
  std::erase_if(presses_, [&](const Press& press) { return press.untilMs < clockMs - kRememberedMs; });
  const bool isHeld = std::any_of(presses_.begin(), presses_.end(),
                                  [&](const Press& press) { return press.untilMs > clockMs; });
  // The key is still drawn down though no finger holds it, so it is lifted first and the new
  // strike can sink it afresh.
  if (!isHeld && IsTouched) TouchUp();
  presses_.push_back({finger, clockMs, kLasts});
  touchMs_ = clockMs;
}

void ToneKeyBase::FingerOff(int finger, double clockMs) {
  for (Press& press : presses_)
    if (press.finger == finger && press.untilMs == kLasts) press.untilMs = std::max(press.fromMs, clockMs);
}

bool ToneKeyBase::IsTouchedAt(double clockMs) const {
  // Were kFixedDelta 0.02, a press from 1000 to 1200 would count up to 1220.
  return std::any_of(presses_.begin(), presses_.end(), [&](const Press& press) {
    return press.fromMs <= clockMs && clockMs <= press.untilMs + kLiftGraceMs;
  });
}

void ToneKeyBase::SetHeight(float y) {
  engine::Vec3 place = Object()->LocalPosition();
  place.y = y;
  Object()->SetLocalPosition(place);
}

void ToneKeyBase::TouchDown() {
  IsTouched = true;
  constexpr float kSeconds = AudioConst::ToneKey_TouchDown_MoveTime;
  tweenerKeyAnimaMove_.Restart();
  // With no tween to restart, as on the first strike, one is made and kept for later strikes.
  if (!tweenerKeyAnimaMove_.Running()) {
    tweenerKeyAnimaMove_ = engine::AnimateValue<float>(this, Object()->LocalPosition().y, keyAnimaMoveY_,
                                                       kSeconds, [this](float y) { SetHeight(y); });
    tweenerKeyAnimaMove_.SetKept();
  }
  if (!keyCollider_) return;
  // What the fingers hit stays where it is while the key sinks.
  tweenerKeyColloderMove_.Restart();
  if (!tweenerKeyColloderMove_.Running()) {
    // The collider's center is measured in the key's own scale: sinking by 0.2 at a scale of 0.5
    // needs 0.4. The lower limit avoids a division by zero.
    const float up = (keyAnimaNormalY_ - keyAnimaMoveY_) / std::max(Object()->LocalScale().y, 1e-3f);
    tweenerKeyColloderMove_ =
        engine::AnimateValue<float>(keyCollider_.Get(), keyCollider_->center.y, up, kSeconds,
                                    [collider = keyCollider_](float y) { collider->center.y = y; });
    tweenerKeyColloderMove_.SetKept();
  }
}

void ToneKeyBase::TouchUp() {
  IsTouched = false;
  // Paused rather than killed, so that the next TouchDown can restart them; the height is set back
  // at once.
  tweenerKeyAnimaMove_.Pause();
  tweenerKeyColloderMove_.Pause();
  SetHeight(keyAnimaNormalY_);
  if (keyCollider_) keyCollider_->center.y = 0;
}

void ToneKeyBase::OnFixedStep() {
  IsInTouch = false;
  ToneKeyTouchs.fill(false);
}

void ToneKeyBase::ToneKeyRecover() {
  if (IsInTouch) return;
  ToneKeyTouchs.fill(false);
  if (IsTouched) TouchUp();
}

void ToneKeyBase::StopTone() {
  IsTouched = IsStartTone = IsInTouch = false;
  // With no presses left, IsTouchedAt answers false until the next FingerOn.
  presses_.clear();
  tweenerKeyAnimaMove_.Kill();
  tweenerKeyColloderMove_.Kill();
  InitKeyStartTimer();
}

float ToneKeyBase::TrackX() const {
  return Object()->Position().x;
}

}  // namespace Proj_Pvlo::Audio
