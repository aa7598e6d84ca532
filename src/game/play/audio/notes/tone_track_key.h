#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "game/config/tables/music_play_config.h"
#include "game/config/tables/music_tables.h"
#include "game/play/audio/notes/tone_field.h"
#include "game/play/audio/notes/tone_key_base.h"

namespace Proj_Pvlo::Audio {

// A key with a track on which notes fall: it releases them in time, offers touches to the foremost one, and
// pauses and ends them. The modes' keys say what differs.
class ToneTrackKey : public ToneKeyBase {
 public:
  using ToneKeyBase::ToneKeyBase;
  using Blocks = std::vector<std::shared_ptr<ToneBlockBase>>;

  void Init(int keyIndex, bool isWhitekey, const KeyArrangeConfig* keyArrangeConfig) override;
  void UpdateToneConfig(const MusicPlayConfig& musicInfo) override;
  void ToneKeyTouch(int touchFingerIndex, engine::Vec3 touchPos, float touchPressure) override;
  void ToneBlockTouch(ToneBlockBase& block, float audioForce) override;
  void ToneBlockComes(const ToneBlockBase& block, double inMs) override;
  void StartPauseKey(bool isStart) override;
  void StopTone() override;
  void OnFrame(float seconds) override;

  virtual ToneBlockParams ParamsOf(const MusicPlayConfig& row) const;
  // The tap at the end of a slide can be touched from now on; it joins the others by its distance.
  void AddSlideClickBlock(std::shared_ptr<ToneBlockBase> block);
  void RemoveSlideClickBlock(const ToneBlockBase& block);

  const Blocks& LineToneBlocks() const {
    return lineToneBlocks_;
  }  // to be touched, the one due first in front
  const Blocks& MusicToneBlocks() const { return musicToneBlocks_; }  // sound by themselves

 protected:
  // Offers the press to the foremost note; false when that is not near enough.
  bool Strike();
  // A hold or slide of this key has begun and goes on.
  bool IsSustaining() const;
  virtual void Sound(const MusicPlayConfig& row, float force);
  // The same, told ahead of time, for a tone that nobody strikes.
  virtual void PlanSound(const MusicPlayConfig& row, double inMs) { Judge().PlanToneAudio(row, inMs); }
  // A new press, before a note is offered it; and a note that took it.
  virtual void ShowPress(engine::Vec3 touchPos) {}
  virtual void ShowHit(const ToneBlockBase& block) {}

 private:
  void ReleaseDue(double clockMs);
  void Release(const MusicPlayConfig& row);
  template <class Do>
  void ForEachBlock(Do&& what);

  std::deque<MusicPlayConfig> toneMusicInfo_;
  Blocks lineToneBlocks_, musicToneBlocks_;
  Blocks runningBlocks_;  // holds and slides that have begun
};

}  // namespace Proj_Pvlo::Audio
