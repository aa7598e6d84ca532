/*
 * Adds the skin's effects to a track key: a light while it is touched, and effects for presses and
 * hits. Init asks for the light, and the callback stores it when it is made; TouchDown and TouchUp
 * switch it after the base class has done its part. Without a skin these effects are left out and
 * the rest goes on.
 */
#include "game/play/audio/notes/level_tone_key.h"

#include "game/config/tables/item_tables.h"
#include "game/play/audio/notes/tone_block_base.h"
#include "game/play/touch/lines/level_messages.h"

namespace Proj_Pvlo::Audio {

void LevelToneKey::Init(int keyIndex, bool isWhitekey, const KeyArrangeConfig* keyArrangeConfig) {
  ToneTrackKey::Init(keyIndex, isWhitekey, keyArrangeConfig);
  LoadKeyEffect();
}

void LevelToneKey::LoadKeyEffect() {
  if (const SkinSceneConfig* skin = Field().Skin()) {
    Field().MakeEffect(skin->toneKeyEid, Object(),
                       [self = engine::Handle<LevelToneKey>(this)](engine::SceneObject* effect) {
                         // The key may be gone by the time the effect is made; then nobody would
                         // own the effect, so it is destroyed.
                         if (!self) return engine::SceneObject::Destroy(effect);
                         self->effect_key_anima_ = effect;
                         effect->SetLocalPosition(engine::Vec3(0));
                         // A touch may have begun before the light was there, so it starts in the
                         // key's present state.
                         effect->SetActive(self->IsTouched);
                       });
  }
  // Found by name in the scene, not below the key, so keys flash the same line.
  if (auto* line = engine::SceneObject::Find("PerfectLine")) {
    perfectLinePS_ = line->GetBelow<engine::ParticleSystem>(true);
    if (perfectLinePS_) perfectLinePS_->Play();
  }
}

void LevelToneKey::ShowPress(engine::Vec3 touchPos) {
  // Ahead of the skin check, so that the field hears of the press without a skin too.
  Field().KeyPressed(*this);
  const SkinSceneConfig* skin = Field().Skin();
  if (!skin) return;
  Field().ShowEffect(skin->toneClickEid, touchPos);
  Field().ShowEffect(skin->toneLineEid, {TrackX(), 0.05f, 0});
}

void LevelToneKey::ShowHit(const ToneBlockBase& block) {
  if (const SkinSceneConfig* skin = Field().Skin())
    Field().ShowEffect(skin->blockHitEid, {TrackX(), 0, 0.1f});
  Msg::Guide_LearningLevel_Break.Send(Judge().PlayTouchDetectType());
  FlashLine();
}

void LevelToneKey::FlashLine() {
  if (perfectLinePS_) perfectLinePS_->Play();
}

void LevelToneKey::TouchDown() {
  ToneTrackKey::TouchDown();
  ShowLit(true);
}

void LevelToneKey::TouchUp() {
  ToneTrackKey::TouchUp();
  ShowLit(false);
}

void LevelToneKey::ShowLit(bool isLit) {
  // Empty until the effect has been made; its callback then catches up with IsTouched.
  if (effect_key_anima_) effect_key_anima_->SetActive(isLit);
}

}  // namespace Proj_Pvlo::Audio
