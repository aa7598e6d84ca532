/*
 * Sounds one piano tone per press and decides when it ends. ToneKeyTouch lets a finger settle
 * before it strikes, so it has to be called again while the finger rests; OnFrame ends the tone
 * later. ringsUntilMs_ links the two: it is set only while a started tone has yet to be stopped.
 */
#include "game/play/level/modes/free_tone_key.h"

#include <algorithm>
#include <cmath>

#include "engine/time/game_time.h"
#include "game/config/tables/system_tables.h"
#include "game/play/audio/sound/audio_control.h"

namespace Proj_Pvlo::Audio {

namespace {
constexpr double kSettleMs = 35;  // a finger that only passes over a key does not strike it
constexpr double kRingMs = 4000;
}  // namespace

void FreeToneKey::Init(int keyIndex, bool isWhitekey, const KeyArrangeConfig* keyArrangeConfig) {
  FreeKey::Init(keyIndex, isWhitekey, keyArrangeConfig);
  KeyMusicConfig.id = KeyMusicConfig.toneId = ToneKeyIndex;
  KeyMusicConfig.lenth = 0;  // until it is let go
  if (toneKeyDown) toneKeyDown->SetActive(false);
}

void FreeToneKey::ToneKeyTouch(int touchFingerIndex, engine::Vec3 touchPos, float touchPressure) {
  FreeKey::ToneKeyTouch(touchFingerIndex, touchPos, touchPressure);
  if (IsTouched) return;
  const double frameMs = engine::GameTime().Delta() * 1000.0;
  const bool isLetter = touchFingerIndex >= Touch::TouchConst::FirstLetterFinger;
  // With 16 ms frames and a finger down at 1000: at clock 1000, 1035 - 1016 = 19, so it waits; at
  // 1016, 1035 - 1032 = 3, so it strikes with 3 ms to go. Letters don't wait.
  const double inMs = isLetter ? 0 : TouchMs() + kSettleMs - (ClockMs() + frameMs);
  if (inMs >= frameMs) return;  // the next frame is early enough
  TouchPressure = touchPressure;
  TouchDown();
  KeyMusicConfig.force = static_cast<int>(GetTouchForece(touchPos) * 100);
  if (AudioControl::I().PlayTone(KeyMusicConfig, TouchPressure, std::max(inMs, 0.0)))
    ringsUntilMs_ = ClockMs() + kRingMs;
}

// Full force from the key's middle upwards, falling to 0 at its lower end: with a length of 10, z
// = -2.5 gives 1 - 2.5 / 5 = 0.5.
float FreeToneKey::GetTouchForece(engine::Vec3 touchPos) const {
  const float z = Object()->ToLocal(touchPos).z;
  const SettingConfig& setting = SystemTables::Instance().settingConfig;
  const double length = IsWhiteKey ? setting.key_White_Length : setting.key_Black_Length;
  return z >= 0 ? 1 : std::max(1 + z / static_cast<float>(length / 2), 0.f);
}

void FreeToneKey::TouchDown() {
  IsTouched = true;
  if (toneKeyDown) toneKeyDown->SetActive(true);
}

void FreeToneKey::TouchUp() {
  IsTouched = false;
  if (toneKeyDown) toneKeyDown->SetActive(false);
}

void FreeToneKey::OnFrame(float seconds) {
  FreeKey::OnFrame(seconds);
  // Struck at 1000, a tone lasts to 5000 even if let go at 2000; held until 7000, it stops then.
  if (ringsUntilMs_ && !IsTouched && ClockMs() >= *ringsUntilMs_) LetRingOut();
}

void FreeToneKey::LetRingOut() {
  ringsUntilMs_.reset();
  AudioControl::I().StopTone(KeyMusicConfig);
}

void FreeToneKey::StopTone() {
  if (ringsUntilMs_) LetRingOut();
  FreeKey::StopTone();
}

}  // namespace Proj_Pvlo::Audio
