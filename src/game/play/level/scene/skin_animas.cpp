#include "game/play/level/scene/skin_animas.h"

#include "engine/assets/template.h"
#include "game/play/level/scene/track_strip.h"

namespace Proj_Pvlo::Level {

void RegisterScenery() {
  SceneAnimaRegistry::Add<LevelPlay_SceneAnima_Skin1>("LevelPlay_SceneAnima_Skin1");
  SceneAnimaRegistry::Add<LevelPlay_SceneAnima_Skin6>("LevelPlay_SceneAnima_Skin6");
  SceneAnimaRegistry::Add<LevelPlay_SceneAnima_Skin8>("LevelPlay_SceneAnima_Skin8");

  using engine::ComponentRegistry;
  ComponentRegistry::Add<DistanceFade>("DistanceFade");
  ComponentRegistry::Add<LevelPlay_Skin1_FlowAlpha>("LevelPlay_Skin1_FlowAlpha");
  ComponentRegistry::Add<TrackStrip>("TrackStrip");
}

}  // namespace Proj_Pvlo::Level
