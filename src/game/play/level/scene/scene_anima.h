#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/base/subscription.h"
#include "engine/scene/scene_object.h"
#include "framework/core/modules/registry.h"

namespace Proj_Pvlo {
struct SkinSceneConfig;
}

namespace Proj_Pvlo::Level {

// The scenery of a level. While the song runs, terrain and borders slide towards the player and begin again
// behind the last of them, and on each beat something new sets out from far away to pass by. Each skin has a
// class of its own, which says how its pieces are made.
class LevelPlay_SceneAnimaBase {
 public:
  virtual ~LevelPlay_SceneAnimaBase() = default;

  // Arranges the pieces of the loaded scene. `skin` must outlive it.
  virtual void Init(const SkinSceneConfig& skin, int levelId);
  // Takes over the present speed of the notes.
  void Refresh();
  // Moves from now on, the first piece of the beat at once.
  void Start();
  void Dispose();

  bool Active = false;
  float sceneFlowPosZ = 80;  // the far end

 protected:
  virtual float TerrainLength(float pieceLength) const { return pieceLength; }
  // A further piece that passes on the beat; below the template's parent.
  virtual engine::SceneObject* MakeMusicFlow(const engine::SceneObject& pattern);

 private:
  // Pieces in a row that slide and wrap round.
  struct Flow {
    std::vector<engine::Handle<engine::SceneObject>> pieces;
    float length = 0, speed = 0;
    float wrapAt = 0;  // in lengths before the line
    void Update(float seconds);
  };
  void InitTerrainFlow();
  void InitBorderFlow();
  void InitMusicFlow();
  void Update();
  void UpdateMusicFlow(float seconds);
  engine::SceneObject* GetMusicFlow();

  const SkinSceneConfig* skin_ = nullptr;
  int levelId_ = 0;
  Flow terrain_, border_;
  engine::Handle<engine::SceneObject> musicFlow_;  // the template
  std::deque<engine::Handle<engine::SceneObject>> musicFlows_, musicFlowPool_;
  float musicFlowSpeed_ = 0, musicFlowDisposePosZ_ = -10;
  double musicFlowTimer_ = 0, musicFlowTime_ = 1;
  engine::Subscription everyFrame_;
};

// By the class names that skins give; RegisterScenery adds them.
using SceneAnimaRegistry = GameFrame::Registry<std::string, LevelPlay_SceneAnimaBase>;

}  // namespace Proj_Pvlo::Level
