#include "game/ui/common/tap.h"

#include "engine/scene/scene_object.h"
#include "engine/ui/controls.h"
#include "framework/audio/ui_audio_manager.h"

namespace Proj_Pvlo::UI {

void PlaySound(int audioId) {
  GameFrame::UIAudioManager::Instance().Play(GameFrame::AudioCompositeType::Parallel, {audioId});
}

void AddTap(engine::SceneObject* object, engine::Mortal* owner, std::function<void()> action) {
  if (!object) return;
  if (auto* button = object->GetAbove<engine::Button>()) {
    button->clicked.Add(owner, std::move(action));
  } else {
    object->GetOrAdd<engine::PointerRelay>()->click.Add(
        owner, [action = std::move(action)](const engine::PointerEvent&) { action(); });
  }
}

}  // namespace Proj_Pvlo::UI
