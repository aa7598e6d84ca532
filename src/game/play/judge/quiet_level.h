#pragma once

#include <functional>
#include <vector>

#include "engine/app/loop.h"
#include "engine/base/handle.h"
#include "game/config/tables/music_play_config.h"
#include "game/config/tables/music_tables.h"
#include "game/play/audio/notes/tone_field.h"
#include "game/play/audio/notes/tone_track_key.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/play/touch/judging/touch_level.h"

namespace Proj_Pvlo::Judge {

// A finger on a key; ms on the level clock, which goes on for fingers while a note waits for them.
struct KeyTouch {
  int key = 0;
  double down = 0, up = 0;
};

// A song level without pictures, sound or window: the real keys, notes and touch control on a clock of its
// own. One at a time; it takes the program's frame time and scene over.
class QuietLevel : public Audio::ToneField, public Touch::TouchLevel {
 public:
  // The play mode, the tables, the fall of the notes and the judgement lines must be set. Tones fade out in
  // the last fadeMs.
  QuietLevel(const std::vector<MusicPlayConfig>& rows, std::vector<KeyTouch> touches, int fadeMs = 0);
  ~QuietLevel() override;

  void Frame(double seconds);
  double ClockMs() const;
  bool IsRunning() const { return isRunning_; }
  void Relive();
  // A note waits for a finger, and none will come.
  bool IsLeftWaiting() const;

  enum class Result { None, Success, OutOfHealth };
  Result GetResult() const { return result_; }

  Audio::ToneKeyBase* FindKey(int toneKeyIndex) const override;
  const GameFrame::OrderedMap<int, MusicPlayConfig>& NowLevelMusicInfo() const override { return rows_; }
  const Keys& LevelToneKeys() const override { return keys_; }
  const LevelConfig& Config() const override { return config_; }
  void PlayTone(const MusicPlayConfig& musicConfig, float forcePercent) override;
  void Freeze(bool frozen) override;
  void LevelPlayPause(bool isPlay, bool isFirstStart) override;
  void ShowReliveUI() override { result_ = Result::OutOfHealth; }
  void Succeed() override { result_ = Result::Success; }
  void Fail(bool) override { result_ = Result::OutOfHealth; }

  std::function<void(const MusicPlayConfig&, float force)> onTone;

 protected:
  // Hands the fingers of a frame to the touch control.
  virtual void GiveTouches(double untilMs);

 private:
  Audio::ToneKeyBase* MakeKey(int toneKeyIndex);
  void RunKeys(bool isRunning);
  GameFrame::OrderedMap<int, MusicPlayConfig> rows_;
  Keys keys_;
  LevelConfig config_;
  engine::FrameHooks frame_;
  std::vector<KeyTouch> touches_;  // by the time they begin
  std::vector<int> fingers_;       // those on keys
  size_t nextTouch_ = 0;
  double time_ = 0;
  double waitedMs_ = 0;  // fingers move on while a note waits
  bool isRunning_ = false;
  Result result_ = Result::None;
};

}  // namespace Proj_Pvlo::Judge
