/*
 * Holds one effect by its number in the effect module and looks the object up anew at each use; a
 * number of zero or less means that nothing is shown.
 */
#include "game/ui/common/shown_effect.h"

#include <utility>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/effects/effect_module.h"

namespace Proj_Pvlo::UI {

using GameFrame::EffectModule;
using GameFrame::GameFrameEntry;

void ShownEffect::Show(int effectId, engine::SceneObject* parent) {
  Close();
  if (parent) handle_ = GameFrameEntry::GetModule<EffectModule>()->Show(effectId, parent);
}

void ShownEffect::Close() {
  // The number is cleared first, so closing again, as the destructor does, has no effect.
  const int handle = std::exchange(handle_, -1);
  // Windows may end after the module, when the game shuts down.
  if (handle > 0 && GameFrameEntry::HaveModule<EffectModule>())
    GameFrameEntry::GetModule<EffectModule>()->Close(handle);
}

GameFrame::BaseEffect* ShownEffect::Get() const {
  return handle_ > 0 ? GameFrameEntry::GetModule<EffectModule>()->Get(handle_) : nullptr;
}

bool ShownEffect::IsReady() const {
  const GameFrame::BaseEffect* effect = Get();
  // Nothing shown counts as ready, or whoever waits for it would never go on.
  return !effect || effect->gameObject;
}

}  // namespace Proj_Pvlo::UI
