/*
 * Lights a key while its front note holds the field, and answers two questions about a whole set
 * of keys: whether a note is waiting, and when the next one comes. The light is set from IsAwaited
 * in each frame, so nothing has to report that a wait begins or ends.
 */
#include "game/play/audio/notes/pause_tone_key.h"

#include <algorithm>

#include "game/play/audio/notes/pause_click_block.h"

namespace Proj_Pvlo::Audio {

bool PauseToneKey::IsAwaited() const {
  if (LineToneBlocks().empty()) return false;
  // Notes of other kinds do not hold the field; the cast gives null for them. Those behind the
  // front note are not looked at.
  const auto* const next = dynamic_cast<const PauseClickBlock*>(LineToneBlocks().front().get());
  return next && next->IsWaiting();
}

void PauseToneKey::Init(int keyIndex, bool isWhitekey, const KeyArrangeConfig* keyArrangeConfig) {
  LevelToneKey::Init(keyIndex, isWhitekey, keyArrangeConfig);
  Field().MakeEffect(kWaitingLight, Object(), [this](engine::SceneObject* light) {
    waitingLight_ = light;
    light->SetLocalPosition(engine::Vec3(0));
    // Dark until the next OnFrame sets it by the state of the notes.
    light->SetActive(false);
  });
}

void PauseToneKey::OnFrame(float seconds) {
  LevelToneKey::OnFrame(seconds);
  // The light may not have been made yet.
  if (waitingLight_) waitingLight_->SetActive(IsAwaited());
}

bool PauseToneKey::IsAnyAwaited(const Keys& keys) {
  return std::any_of(keys.begin(), keys.end(), [](const auto& entry) {
    const auto* const key = ToneKeyBaseConst::To<PauseToneKey>(entry.second);
    return key && key->IsAwaited();
  });
}

double PauseToneKey::NextNoteMs(const Keys& keys) {
  double nextMs = ToneBlockBase::kNever;
  for (const auto& [number, key] : keys) {
    const auto* const track = ToneKeyBaseConst::To<PauseToneKey>(key);
    // The front note stands for its whole track. Fronts at 1200 and 900 give 900, and with no
    // notes at all the result stays kNever.
    if (track && !track->LineToneBlocks().empty())
      nextMs = std::min<double>(nextMs, track->LineToneBlocks().front()->toneBlockInfo.time);
  }
  return nextMs;
}

}  // namespace Proj_Pvlo::Audio
