#pragma once

#include <string_view>
#include <vector>

#include "engine/base/handle.h"
#include "framework/core/data/ordered_map.h"
#include "game/config/tables/music_play_config.h"
#include "game/config/tables/music_tables.h"

namespace engine {
class Camera;
}
namespace Proj_Pvlo::Audio {
class ToneKeyBase;
}

namespace Proj_Pvlo::Touch {

// The running level as the touch control sees it. The level controller offers the one that is played.
class TouchLevel {
 public:
  virtual ~TouchLevel() = default;

  // In order of the file; the last one ends the song, so rows that no key can play must not be among them.
  virtual const GameFrame::OrderedMap<int, MusicPlayConfig>& NowLevelMusicInfo() const = 0;
  // By their numbers, from left to right. The first one's clock is the level's.
  using Keys = GameFrame::OrderedMap<int, engine::Handle<Audio::ToneKeyBase>>;
  virtual const Keys& LevelToneKeys() const = 0;
  virtual engine::Camera* SceneCamera() const { return nullptr; }
  // A key of the computer's keyboard and the key of the field that it stands for.
  struct Letter {
    std::string_view name;
    Audio::ToneKeyBase* key;
  };
  // None: those of the tracks. Each keeps its place in the list.
  virtual std::vector<Letter> Letters() const { return {}; }
  // The level's row; its times are the closing fade and the wait for the settlement.
  virtual const LevelConfig& Config() const = 0;
  virtual bool IsLockLevelHP() const { return false; }

  virtual void PlayTone(const MusicPlayConfig& musicConfig, float forcePercent) {}
  // The same so long after the frame's time; false when that can't be promised.
  virtual bool PlanTone(const MusicPlayConfig& musicConfig, float forcePercent, double inMs) { return false; }
  // Fades a recording out that plays under the notes.
  virtual void FadeBGM(float seconds) {}

  virtual void LevelPlayPause(bool isPlay, bool isFirstStart) = 0;
  virtual void ShowReliveUI() = 0;
  // The last note has died away; the success follows.
  virtual void ShowFinale() {}
  // The song is over. Both end the level; `isReport`: it counts in the statistics.
  virtual void Succeed() = 0;
  virtual void Fail(bool isReport) = 0;
};

}  // namespace Proj_Pvlo::Touch
