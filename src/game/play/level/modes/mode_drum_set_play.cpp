/*
 * Makes keys of the pads that already stand in the scene, numbered from 1 to the row's keyCount,
 * and gives each its own clone of the stick, so that pads struck together can each show one. A
 * missing stick or pad makes BuildKeys return false, and loading fails.
 */
#include "game/play/level/modes/mode_drum_set_play.h"

#include <array>

#include "game/play/level/modes/drum_set_tone_key.h"
#include "game/play/touch/judging/touch_control.h"

namespace Proj_Pvlo::Level {

using engine::SceneObject;

bool Mode_DrumSetPlay::BuildKeys(const KeyArrangeConfig& row) {
  MusicKeyPat = SceneObject::Find("DrumSet");
  const SceneObject* const stick = MusicKeyPat ? MusicKeyPat->FindBelow("HitStick") : nullptr;
  if (!stick) return false;
  for (int number = 1; number <= row.keyCount; ++number) {
    SceneObject* const pad = SceneObject::Find("DrumSet_" + std::to_string(number));
    if (!pad) return false;
    auto* const key = pad->Add<Audio::DrumSetToneKey>(*this, Touch::TouchControl::I(),
                                                      SceneObject::Clone(stick, MusicKeyPat.Get()));
    key->Init(number, true, &row);
    levelToneKeys_.Add(number, key);
  }
  return true;
}

// The hands rest on the middle row as they would on the pads, and a thumb plays the bass drum.
std::vector<Touch::TouchLevel::Letter> Mode_DrumSetPlay::Letters() const {
  constexpr std::array<std::string_view, 8> kOfPads{"L", "A", "G", "S", "D", "J", "K", "Space"};
  std::vector<Letter> letters;
  int number = 1;
  // The place in the list is the pad's number: L strikes pad 1, Space pad 8.
  for (const std::string_view name : kOfPads) letters.push_back({name, FindKey(number++)});
  return letters;
}

}  // namespace Proj_Pvlo::Level
