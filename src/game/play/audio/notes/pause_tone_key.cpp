#include "game/play/audio/notes/pause_tone_key.h"

#include "game/play/audio/notes/pause_click_block.h"

namespace Proj_Pvlo::Audio {

bool PauseToneKey::IsAwaited() const {
  if (LineToneBlocks().empty()) return false;
  const auto* const next = dynamic_cast<const PauseClickBlock*>(LineToneBlocks().front().get());
  return next && next->IsWaiting();
}

void PauseToneKey::OnFrame(float seconds) {
  LevelToneKey::OnFrame(seconds);
  ShowLit(IsTouched || IsAwaited());
}

}  // namespace Proj_Pvlo::Audio
