/*
 * Lists the lights this mode uses: one for touches, and separate plain and hit ones for white and
 * black keys.
 */
#include "game/play/level/modes/mode_no_line_key_level_play.h"

#include "game/play/audio/notes/short_key_lights.h"

namespace Proj_Pvlo::Level {

std::vector<int> Mode_NoLineKeyLevelPlay::OwnLights() const {
  using Lights = Audio::ShortKeyLights;
  return {Lights::kTouch, Lights::kWhiteKey, Lights::kBlackKey, Lights::kWhiteKeyHit, Lights::kBlackKeyHit};
}

}  // namespace Proj_Pvlo::Level
