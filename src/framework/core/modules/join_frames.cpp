/*
 * Fills the hooks of the engine's loop with calls to the module registry and the update manager.
 * The choice between normal and early updates is made anew each frame, so Start and Shutdown take
 * effect without joining again.
 */
#include "framework/core/modules/join_frames.h"

#include "engine/app/loop.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/modules/update_manager.h"

namespace GameFrame {

void JoinFrames() {
  engine::FrameHooks& hooks = engine::Loop::Hooks();
  hooks.fixedStep = [] { UpdateManager::Instance().FixedUpdate(); };
  hooks.modules = [](float scaled, float real) {
    if (GameFrameEntry::IsStarted())
      GameFrameEntry::Update(scaled, real);
    else
      GameFrameEntry::ResourcesModuleUpdate(scaled, real);
  };
  hooks.handles = [](float, float) { UpdateManager::Instance().Update(); };
  hooks.late = [] { GameFrameEntry::LateUpdate(); };
}

}  // namespace GameFrame
