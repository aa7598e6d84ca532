#pragma once

#include "game/play/level/scene/distance_fade.h"
#include "game/play/level/scene/scene_anima.h"

namespace Proj_Pvlo::Level {

// The concert hall: pillars with footlights pass on the beat.
class LevelPlay_SceneAnima_Skin1 : public LevelPlay_SceneAnimaBase {};
// The bay under the northern lights, and the deep sea.
class LevelPlay_SceneAnima_Skin6 : public LevelPlay_SceneAnimaBase {};
class LevelPlay_SceneAnima_Skin8 : public LevelPlay_SceneAnimaBase {};

// Parts of what passes in the concert hall.
class LevelPlay_Skin1_FlowAlpha : public engine::ComponentOf<LevelPlay_Skin1_FlowAlpha, DistanceFade> {};

// The sceneries above, and what the templates of scenes may name.
void RegisterScenery();

}  // namespace Proj_Pvlo::Level
