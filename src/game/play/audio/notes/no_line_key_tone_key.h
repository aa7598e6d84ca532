#pragma once

#include "game/play/audio/notes/level_tone_key.h"

namespace Proj_Pvlo::Audio {

// A short key without a track. It stays where it is when it is pressed, and helps fingers that come down
// beside the note: it passes its press on to a neighbour whose note is there.
class NoLineKeyToneKey : public LevelToneKey {
 public:
  using LevelToneKey::LevelToneKey;
  std::unique_ptr<engine::Component> Clone() const override {
    return std::make_unique<NoLineKeyToneKey>(Field(), Judge());
  }

  void ToneKeyTouch(int touchFingerIndex, engine::Vec3 touchPos, float touchPressure) override;
  void TouchDown() override;
  void TouchUp() override;
  bool IsTouchedAt(double clockMs) const override;

 protected:
  void ShowPress(engine::Vec3 touchPos) override;
  void ShowHit(const ToneBlockBase& block) override;

 private:
  bool TouchNearbyToneKey();
  bool ToneKeyTouch_NearBy(NoLineKeyToneKey& from);
  double FrontPosZ(double clockMs) const;
  bool IsHeldBy(const NoLineKeyToneKey& key) const { return passedBy_.Get() == &key && IsSustaining(); }

  engine::Handle<NoLineKeyToneKey> passedBy_;  // its finger holds the last note that was struck
};

}  // namespace Proj_Pvlo::Audio
