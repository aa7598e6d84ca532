#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/base/subscription.h"
#include "engine/scene/scene_object.h"
#include "framework/core/modules/registry.h"
#include "game/play/level/scene/beat_pulse.h"
#include "game/play/level/scene/scene_effects.h"
#include "game/play/level/scene/song_beats.h"

namespace Proj_Pvlo {
struct SkinSceneConfig;
}

namespace Proj_Pvlo::Level {

// What a scenery adds to the pieces of its scene. Effects by their number; 0: none.
struct SceneryStyle {
  int flowEffect = 0;          // on each piece that passes on the beat,
  bool fadesWithFlow = false;  // below its first child, whose fading it shares
  int terrainEffect = 0;       // on each piece of the ground
  float terrainOverlap = 0;    // of neighbouring pieces of the ground
};

// The scenery of a level. While the song runs, terrain and borders slide towards the player and begin again
// behind the last of them, and on each beat something new sets out from far away to pass by. Each skin names
// a class, which says how its pieces are made.
class LevelPlay_SceneAnimaBase {
 public:
  virtual ~LevelPlay_SceneAnimaBase() = default;

  // What must be loaded before Init.
  std::vector<int> EffectIds(const SkinSceneConfig& skin) const;
  // Arranges the pieces of the loaded scene. `skin` and `effects` must outlive it.
  void Init(const SkinSceneConfig& skin, int levelId, SceneEffects& effects);
  // Takes over the present speed of the notes.
  void Refresh();
  // Moves from now on, while the song is still to begin.
  void Start();
  // The song begins, and its first notes set out. What the scenery is short of its beat is made up for little
  // by little, so that nothing jumps.
  void JoinSong();
  void Dispose();

  bool Active = false;
  // The clock of the song has been set on (or back) by so much.
  void ClockMoved(double seconds) { behindSeconds_ += seconds; }
  float sceneFlowPosZ = 80;  // the far end

 protected:
  explicit LevelPlay_SceneAnimaBase(SceneryStyle style = {}) : style_(style) {}

 private:
  // Pieces in a row that slide and wrap round.
  struct Flow {
    std::vector<engine::Handle<engine::SceneObject>> pieces;
    float length = 0, speed = 0;
    float wrapAt = 0;  // in lengths before the line
    void Update(float seconds);
  };
  void Add(Flow& flow, engine::SceneObject& piece);
  void InitTerrainFlow();
  void InitBorderFlow();
  void InitMusicFlow();
  void Move(double seconds);
  double CatchUp(double seconds);
  void UpdateMusicFlow();
  bool SendMusicFlow();
  void Pulse();
  engine::SceneObject* GetMusicFlow();
  engine::SceneObject* MakeMusicFlow();

  const SceneryStyle style_;
  const SkinSceneConfig* skin_ = nullptr;
  SceneEffects* effects_ = nullptr;
  std::vector<int> shownEffects_;
  int levelId_ = 0;
  Flow terrain_, border_;
  engine::Handle<engine::SceneObject> musicFlow_;  // the template
  struct MusicFlow {
    engine::Handle<engine::SceneObject> object;
    double dueAt;  // the line, by the song's clock
  };
  std::deque<MusicFlow> musicFlows_;
  std::deque<engine::Handle<engine::SceneObject>> musicFlowPool_;
  std::vector<engine::Handle<BeatPulse>> pulses_;
  float musicFlowSpeed_ = 1, musicFlowDisposePosZ_ = -10;
  SongBeats beats_;
  double beatsApart_ = 1;  // one piece and the next
  double nextBeat_ = 0;    // of the piece that sets out next
  double songSeconds_ = 0, behindSeconds_ = 0;
  engine::Subscription everyFrame_;
};

// By the class names that skins give; RegisterScenery adds them.
using SceneAnimaRegistry = GameFrame::Registry<std::string, LevelPlay_SceneAnimaBase>;

}  // namespace Proj_Pvlo::Level
