#include "game/play/level/modes/mode_pause_play.h"

#include <algorithm>

#include "game/play/audio/notes/pause_tone_key.h"
#include "game/play/audio/notes/tone_block_base.h"
#include "game/play/level/control/level_control.h"
#include "game/play/touch/judging/touch_control.h"

namespace Proj_Pvlo::Level {

using Audio::PauseToneKey;
using Audio::ToneKeyBaseConst;
using Touch::TouchControl;
using Touch::TouchToneType;

bool Mode_PausePlay::IsPlayable(const MusicPlayConfig& row) const {
  const auto type = static_cast<TouchToneType>(row.playType);
  return type == TouchToneType::Background || type == TouchToneType::PauseClick;
}

Audio::LevelToneKey* Mode_PausePlay::MakeKey(engine::SceneObject& model) {
  return model.Add<PauseToneKey>(*this, TouchControl::I());
}

void Mode_PausePlay::AwaitStart() {
  LevelStart_SDK();
  LevelControl::I().LevelStart();
}

engine::Routine Mode_PausePlay::PlayMode_PlayPause(bool isPlay, bool) {
  RunKeys(isPlay && !IsWaiting());
  TouchControl::I().ActiveUpdate(isPlay);
  co_return;
}

// The clock stands exactly at the note that waits, however late the frame was that saw it come.
void Mode_PausePlay::Freeze(bool frozen) {
  if (frozen)
    SetClock(NextNoteMs());
  else if (IsWaiting())
    return;
  RunKeys(!frozen);
}

// What sounds with a note of the player or after it can't be promised before that has been struck.
bool Mode_PausePlay::PlanTone(const MusicPlayConfig& musicConfig, float forcePercent, double inMs) {
  return musicConfig.time < NextNoteMs() && SongField::PlanTone(musicConfig, forcePercent, inMs);
}

double Mode_PausePlay::NextNoteMs() const {
  double nextMs = Audio::ToneBlockBase::kNever;
  for (const auto& [number, key] : levelToneKeys_) {
    const auto* const track = ToneKeyBaseConst::To<PauseToneKey>(key);
    if (track && !track->LineToneBlocks().empty())
      nextMs = std::min<double>(nextMs, track->LineToneBlocks().front()->toneBlockInfo.time);
  }
  return nextMs;
}

bool Mode_PausePlay::IsWaiting() const {
  return std::any_of(levelToneKeys_.begin(), levelToneKeys_.end(), [](const auto& entry) {
    const auto* const key = ToneKeyBaseConst::To<PauseToneKey>(entry.second);
    return key && key->IsAwaited();
  });
}

}  // namespace Proj_Pvlo::Level
