#pragma once

namespace engine {
class SceneObject;
}

namespace Proj_Pvlo::Audio {

class LevelToneKey;
class ToneField;
class ToneJudge;

// Makes the model a key of the present play mode, for levels with notes.
LevelToneKey* MakeToneKey(engine::SceneObject& model, ToneField& field, ToneJudge& judge);

}  // namespace Proj_Pvlo::Audio
