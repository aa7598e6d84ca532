#pragma once

#include <limits>
#include <memory>

#include "engine/base/handle.h"
#include "game/config/tables/music_play_config.h"
#include "game/play/audio/notes/tone_field.h"

namespace Proj_Pvlo::Audio {

// A note on its way down a track. Its place follows from the level clock alone, and what happens to it by
// itself happens at its exact time, so that frames of any length give the same judgements. A block may end
// inside each of its own calls; whoever calls it holds it by shared pointer.
class ToneBlockBase : public std::enable_shared_from_this<ToneBlockBase> {
 public:
  static constexpr double kNever = std::numeric_limits<double>::infinity();

  virtual ~ToneBlockBase() = default;
  virtual void Init(ToneKeyBase& view, const MusicPlayConfig& info, const ToneBlockParams& initBlockParams);
  // The key was pressed at its TouchMs. False when the note can't be touched now.
  virtual bool Touch();
  // The note is judged.
  virtual void ToneBlockStop() = 0;
  // Every frame: the picture follows the clock.
  virtual void UpdateTone();
  virtual void StartPauseBlock(bool isStart) { ActiveUpdate = isStart; }
  virtual void Destroy();
  void StartBlock();

  // When something happens to the note by itself: it is missed, checked, sounded or taken away. ms on the
  // level clock.
  virtual double NextMs() const { return kNever; }
  virtual void Happen() {}

  Touch::TouchToneType toneType = Touch::TouchToneType::Click;
  bool ActiveUpdate = false;
  bool isInLine = false;  // waits to be touched, missed or sounded
  MusicPlayConfig toneBlockInfo;
  double DropSpeed = 0;  // scene units a second

  ToneKeyBase* belongToneKey() const { return key_.Get(); }
  // Its distance from the line now: at the touch or event that is being handled, else at the frame's time.
  double PosZ() const { return PosZAt(nowMs_); }
  double PosZAt(double clockMs) const;
  void SetNow(double clockMs) { nowMs_ = clockMs; }
  double NowMs() const { return nowMs_; }
  double MissMs() const;  // untouched until then it is missed
  double ReachMs(double posZ) const;
  bool IsOver() const { return over_; }

 protected:
  // Fetches the picture and puts it on the track.
  void ShowBlock();
  bool CanTouch() const;
  void Judge(double posZ, bool isUseItem);
  ToneField& Field() const { return *field_; }
  ToneJudge& Judges() const { return *judge_; }
  engine::SceneObject* Picture() const { return blockObject.Get(); }

  engine::Handle<engine::SceneObject> blockObject;
  ToneBlockParams InitBlockParams;

 private:
  engine::Handle<ToneKeyBase> key_;
  ToneField* field_ = nullptr;
  ToneJudge* judge_ = nullptr;
  double dropPerMs_ = 0;
  double nowMs_ = 0;
  bool isShowGuide_ = false;
  bool over_ = false;
};

}  // namespace Proj_Pvlo::Audio
