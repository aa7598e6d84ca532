#pragma once

#include "framework/core/events/message.h"
#include "game/config/tables/music_play_config.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/level/modes/free_key.h"

namespace Proj_Pvlo::Msg {
inline constexpr GameFrame::Message<> DrumSet_BassDrumClick{"DrumSet_BassDrumClick"};
}

namespace Proj_Pvlo::Audio {

// A drum or a cymbal: each press strikes it once, and it rings to its end. A hat that one finger strikes
// takes the bass drum along.
class DrumSetToneKey : public FreeKey {
 public:
  DrumSetToneKey(ToneField& field, ToneJudge& judge, engine::SceneObject* stick)
      : FreeKey(field, judge), drumSetStick(stick) {}
  std::unique_ptr<engine::Component> Clone() const override {
    return std::make_unique<DrumSetToneKey>(Field(), Judge(), drumSetStick.Get());
  }

  void Init(int keyIndex, bool isWhitekey, const KeyArrangeConfig* keyArrangeConfig) override;
  void ToneKeyTouch(int touchFingerIndex, engine::Vec3 touchPos, float touchPressure) override;
  void TouchDown() override;
  void TouchUp() override { IsTouched = false; }
  void StopTone() override;

  engine::Handle<engine::SceneObject> drumSetStick;  // comes down where the pad is struck

 private:
  void Strike();

  MusicPlayConfig DrumSetMusicConfig;
  DrumSetType drumSetType_ = DrumSetType::TomDrum;
  engine::Subscription bassDrumClick_;
};

}  // namespace Proj_Pvlo::Audio
