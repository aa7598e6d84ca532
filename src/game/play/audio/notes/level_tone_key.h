/*
 * Declares the key on which the keys of the other play modes build. They override ShowPress and
 * ShowHit for their own looks and can use ShowLit and FlashLine.
 */
#pragma once

#include "engine/render/particles.h"
#include "game/play/audio/notes/tone_track_key.h"

namespace Proj_Pvlo::Audio {

// The key of a song level, with the effects of the skin.
class LevelToneKey : public ToneTrackKey {
 public:
  using ToneTrackKey::ToneTrackKey;
  // A copy gets the field and the judge but no effect handles; its own Init has to fetch those.
  std::unique_ptr<engine::Component> Clone() const override {
    return std::make_unique<LevelToneKey>(Field(), Judge());
  }

  void Init(int keyIndex, bool isWhitekey, const KeyArrangeConfig* keyArrangeConfig) override;
  void TouchDown() override;
  void TouchUp() override;

 protected:
  void ShowPress(engine::Vec3 touchPos) override;
  void ShowHit(const ToneBlockBase& block) override;
  void ShowLit(bool isLit);
  void FlashLine();

 private:
  void LoadKeyEffect();

  engine::Handle<engine::SceneObject> effect_key_anima_;
  engine::Handle<engine::ParticleSystem> perfectLinePS_;
};

}  // namespace Proj_Pvlo::Audio
