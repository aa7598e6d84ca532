#include "game/play/level/scene/skin_animas.h"

#include "engine/assets/template.h"
#include "game/play/level/scene/drum_parts.h"
#include "game/play/level/scene/track_strip.h"

namespace Proj_Pvlo::Level {

void RegisterScenery() {
  SceneAnimaRegistry::Add<LevelPlay_SceneAnima_Skin1>("LevelPlay_SceneAnima_Skin1");
  SceneAnimaRegistry::Add<LevelPlay_SceneAnima_Skin2>("LevelPlay_SceneAnima_Skin2");
  SceneAnimaRegistry::Add<LevelPlay_SceneAnima_Skin3>("LevelPlay_SceneAnima_Skin3");
  SceneAnimaRegistry::Add<LevelPlay_SceneAnima_Skin4>("LevelPlay_SceneAnima_Skin4");
  SceneAnimaRegistry::Add<LevelPlay_SceneAnima_Skin5>("LevelPlay_SceneAnima_Skin5");
  SceneAnimaRegistry::Add<LevelPlay_SceneAnima_Skin6>("LevelPlay_SceneAnima_Skin6");
  SceneAnimaRegistry::Add<LevelPlay_SceneAnima_Skin7>("LevelPlay_SceneAnima_Skin7");
  SceneAnimaRegistry::Add<LevelPlay_SceneAnima_Skin8>("LevelPlay_SceneAnima_Skin8");
  SceneAnimaRegistry::Add<LevelPlay_SceneAnima_Skin9>("LevelPlay_SceneAnima_Skin9");

  using engine::ComponentRegistry;
  ComponentRegistry::Add<BeatPulse>("BeatPulse");
  ComponentRegistry::Add<DistanceFade>("DistanceFade");
  ComponentRegistry::Add<DrumSetToneKey_ClickAnima>("DrumSetToneKey_ClickAnima");
  ComponentRegistry::Add<DrumShell>("DrumShell");
  ComponentRegistry::Add<LevelPlay_Skin1_FlowAlpha>("LevelPlay_Skin1_FlowAlpha");
  ComponentRegistry::Add<TrackStrip>("TrackStrip");
}

}  // namespace Proj_Pvlo::Level
