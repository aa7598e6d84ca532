/*
 * Dresses taps and their hits by the number of notes in the chord. ParamsOf passes that number on
 * as the picture, and ShowHit looks up the effect by the same number, so the two agree. Presses
 * use the short keys' touch light instead of the skin's effects, while the key light of
 * LevelToneKey remains.
 */
#include "game/play/audio/notes/no_line_no_key_tone_key.h"

#include "game/config/tables/music_tables.h"
#include "game/play/audio/notes/short_key_lights.h"
#include "game/play/audio/notes/tone_block_base.h"
#include "game/play/touch/lines/level_messages.h"

namespace Proj_Pvlo::Audio {

void NoLineNoKeyToneKey::TouchDown() {
  LevelToneKey::TouchDown();
  FlashLine();
}

ToneBlockParams NoLineNoKeyToneKey::ParamsOf(const MusicPlayConfig& row) const {
  ToneBlockParams params = LevelToneKey::ParamsOf(row);
  // Other kinds keep the width and picture of the base class.
  if (params.type != Touch::TouchToneType::Click) return params;
  constexpr float kDrawnSpacing = 2;
  // A factor, not a length: keys 3 apart give 1.5.
  params.width = Field().KeySpacing() / kDrawnSpacing;  // all alike, also on black keys
  params.artId = Field().ChordSize(row);
  return params;
}

void NoLineNoKeyToneKey::ShowPress(engine::Vec3 touchPos) {
  Field().KeyPressed(*this);
  Field().ShowEffect(ShortKeyLights::kTouch, touchPos);
}

void NoLineNoKeyToneKey::ShowHit(const ToneBlockBase& block) {
  const int notes = Field().ChordSize(block.toneBlockInfo);
  Field().ShowEffect(MusicTables::Instance().ChordArt(notes).hitEffectId, {TrackX(), 0.5f, 0});
  // Sent here as well, since LevelToneKey::ShowHit is not called.
  Msg::Guide_LearningLevel_Break.Send(Judge().PlayTouchDetectType());
}

}  // namespace Proj_Pvlo::Audio
