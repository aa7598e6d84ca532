/*
 * Turns touches on a pad into single strikes: a press plays the pad's tone and its animations
 * once, and the pad takes no further strike while IsTouched is set. Pads reach each other by one
 * message, which a hat sends and the bass drum hears, so neither holds the other.
 */
#include "game/play/level/modes/drum_set_tone_key.h"

#include <algorithm>

#include "game/config/tables/music_tables.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/scene/drum_parts.h"

namespace Proj_Pvlo::Audio {

namespace {

void Click(engine::SceneObject* object) {
  std::vector<Level::DrumSetToneKey_ClickAnima*> animas;
  if (object) object->CollectBelow(animas, true);
  for (auto* anima : animas) anima->Click();
}

}  // namespace

void DrumSetToneKey::Init(int keyIndex, bool isWhitekey, const KeyArrangeConfig* keyArrangeConfig) {
  FreeKey::Init(keyIndex, isWhitekey, keyArrangeConfig);
  DrumSetMusicConfig.id = DrumSetMusicConfig.toneId = keyIndex;
  DrumSetMusicConfig.force = 100;
  DrumSetMusicConfig.lenth = 0;  // it rings to its end
  const std::vector<int> types = KeysOf(*keyArrangeConfig);
  // Pads count from 1, so pad 3 takes types[2]; one beyond the list stays a TomDrum.
  if (keyIndex <= static_cast<int>(types.size()))
    drumSetType_ = static_cast<DrumSetType>(types[keyIndex - 1]);
  if (drumSetType_ == DrumSetType::BassDrum)
    bassDrumClick_ = Msg::DrumSet_BassDrumClick.Listen([this] {
      // A bass drum that is already held down is not struck again by the hat.
      if (!IsTouched) Strike();
    });
}

void DrumSetToneKey::ToneKeyTouch(int touchFingerIndex, engine::Vec3 touchPos, float touchPressure) {
  FreeKey::ToneKeyTouch(touchFingerIndex, touchPos, touchPressure);
  if (IsTouched) return;
  if (drumSetStick && drumSetType_ != DrumSetType::BassDrum) {
    drumSetStick->SetPosition(touchPos);
    Click(drumSetStick.Get());
  }
  Strike();
  const auto fingers = std::count(ToneKeyTouchs.begin(), ToneKeyTouchs.end(), true);
  if (drumSetType_ == DrumSetType::Hat && fingers < 2) Msg::DrumSet_BassDrumClick.Send();
}

void DrumSetToneKey::Strike() {
  TouchDown();
  AudioControl::I().PlayTone(DrumSetMusicConfig, TouchPressure);
}

void DrumSetToneKey::TouchDown() {
  IsTouched = true;
  Click(Object());
}

void DrumSetToneKey::StopTone() {
  FreeKey::StopTone();
  // From here on the hat no longer reaches this pad, until Init listens again.
  bassDrumClick_.End();
}

}  // namespace Proj_Pvlo::Audio
