/*
 * Holds the handle of at most one effect and closes it before showing the next. An unknown id
 * leaves 0 in handle_, and -1 means nothing shown, so only values above 0 count.
 */
#include "framework/effects/shown_effect.h"

#include <utility>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/effects/effect_module.h"

namespace GameFrame {

void ShownEffect::Show(UiEffect id, engine::SceneObject* parent) {
  Close();
  if (parent) handle_ = GameFrameEntry::GetModule<EffectModule>()->Show(static_cast<int32_t>(id), parent);
}

void ShownEffect::Close() {
  // Cleared first, so a second Close, such as the destructor's, does nothing.
  const int32_t handle = std::exchange(handle_, -1);
  // Windows may end after the module, when the game shuts down.
  if (handle > 0 && GameFrameEntry::HaveModule<EffectModule>())
    GameFrameEntry::GetModule<EffectModule>()->Close(handle);
}

BaseEffect* ShownEffect::Get() const {
  return handle_ > 0 ? GameFrameEntry::GetModule<EffectModule>()->Get(handle_) : nullptr;
}

bool ShownEffect::IsReady() const {
  const BaseEffect* effect = Get();
  return !effect || effect->gameObject;
}

}  // namespace GameFrame
