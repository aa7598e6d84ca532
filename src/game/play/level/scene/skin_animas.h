/*
 * Gives nine sceneries a type each, told apart by nothing but the options handed to the
 * constructor of the shared base. The classes with an empty body run wholly on the base's
 * defaults, so a changed default reaches them at once, and reaches the others wherever they leave
 * that option out. The class for the flow likewise adds no behaviour to DistanceFade.
 */
#pragma once

#include "game/play/level/scene/distance_fade.h"
#include "game/play/level/scene/scene_anima.h"

namespace Proj_Pvlo::Level {

class LevelPlay_SceneAnima_Skin1 : public LevelPlay_SceneAnimaBase {};
class LevelPlay_SceneAnima_Skin2 : public LevelPlay_SceneAnimaBase {
 public:
  LevelPlay_SceneAnima_Skin2() : LevelPlay_SceneAnimaBase({.flowEffect = 10207}) {}
};
class LevelPlay_SceneAnima_Skin3 : public LevelPlay_SceneAnimaBase {
 public:
  // Named options have to stand in the order in which the base's option struct declares them, and
  // those left out keep the struct's defaults.
  LevelPlay_SceneAnima_Skin3() : LevelPlay_SceneAnimaBase({.flowEffect = 10307, .fadesWithFlow = true}) {}
};
class LevelPlay_SceneAnima_Skin4 : public LevelPlay_SceneAnimaBase {
 public:
  LevelPlay_SceneAnima_Skin4() : LevelPlay_SceneAnimaBase({.flowEffect = 10407, .terrainOverlap = 1}) {}
};
class LevelPlay_SceneAnima_Skin5 : public LevelPlay_SceneAnimaBase {
 public:
  LevelPlay_SceneAnima_Skin5() : LevelPlay_SceneAnimaBase({.terrainEffect = 10507}) {}
};
class LevelPlay_SceneAnima_Skin6 : public LevelPlay_SceneAnimaBase {};
class LevelPlay_SceneAnima_Skin7 : public LevelPlay_SceneAnimaBase {
 public:
  LevelPlay_SceneAnima_Skin7() : LevelPlay_SceneAnimaBase({.terrainOverlap = 3.5f}) {}
};
class LevelPlay_SceneAnima_Skin8 : public LevelPlay_SceneAnimaBase {};
class LevelPlay_SceneAnima_Skin9 : public LevelPlay_SceneAnimaBase {
 public:
  LevelPlay_SceneAnima_Skin9() : LevelPlay_SceneAnimaBase({.terrainEffect = 10907}) {}
};

// Parts of what passes in a scenery of the first kind.
class LevelPlay_Skin1_FlowAlpha : public engine::ComponentOf<LevelPlay_Skin1_FlowAlpha, DistanceFade> {};

// The sceneries above, and what the templates of scenes may name.
void RegisterScenery();

}  // namespace Proj_Pvlo::Level
