/*
 * Picks the key class from the traits of the present play mode. The first trait that holds
 * decides, so the order counts: a mode that waits gets PauseToneKey even if it has a recording,
 * and one with chords gets NoLineNoKeyToneKey whether or not it has tracks.
 */
#include "game/play/audio/notes/make_tone_key.h"

#include "game/play/audio/notes/music_tone_key.h"
#include "game/play/audio/notes/no_line_key_tone_key.h"
#include "game/play/audio/notes/no_line_no_key_tone_key.h"
#include "game/play/audio/notes/pause_tone_key.h"

namespace Proj_Pvlo::Audio {

LevelToneKey* MakeToneKey(engine::SceneObject& model, ToneField& field, ToneJudge& judge) {
  const PlayModeTraits mode = GameDefine::Mode();
  if (mode.waits) return model.Add<PauseToneKey>(field, judge);
  if (mode.hasRecording) return model.Add<MusicToneKey>(field, judge);
  if (mode.hasChords) return model.Add<NoLineNoKeyToneKey>(field, judge);
  if (!mode.hasTracks) return model.Add<NoLineKeyToneKey>(field, judge);
  return model.Add<LevelToneKey>(field, judge);
}

}  // namespace Proj_Pvlo::Audio
