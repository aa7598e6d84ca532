#pragma once

#include <optional>

#include "game/config/tables/music_play_config.h"
#include "game/play/level/modes/free_key.h"

namespace Proj_Pvlo::Audio {

// A key of the free piano: it sounds its own tone, harder the farther up it is struck. The tone rings for a
// while, and as long as the key is held.
class FreeToneKey : public FreeKey {
 public:
  FreeToneKey(ToneField& field, ToneJudge& judge, engine::SceneObject* down)
      : FreeKey(field, judge), toneKeyDown(down) {}
  std::unique_ptr<engine::Component> Clone() const override {
    return std::make_unique<FreeToneKey>(Field(), Judge(), toneKeyDown.Get());
  }

  void Init(int keyIndex, bool isWhitekey, const KeyArrangeConfig* keyArrangeConfig) override;
  void ToneKeyTouch(int touchFingerIndex, engine::Vec3 touchPos, float touchPressure) override;
  void TouchDown() override;
  void TouchUp() override;
  void StopTone() override;
  void OnFrame(float seconds) override;

  // 0 to 1, at a point of the world.
  float GetTouchForece(engine::Vec3 touchPos) const;

  engine::Handle<engine::SceneObject> toneKeyDown;  // the pressed key's model

 private:
  void LetRingOut();

  MusicPlayConfig KeyMusicConfig;
  std::optional<double> ringsUntilMs_;
};

}  // namespace Proj_Pvlo::Audio
