#pragma once

#include <array>
#include <vector>

#include "engine/scene/collider.h"
#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "game/play/touch/lines/touch_const.h"

namespace Proj_Pvlo {
struct KeyArrangeConfig;
struct MusicPlayConfig;
}  // namespace Proj_Pvlo

namespace Proj_Pvlo::Audio {

class ToneBlockBase;
class ToneField;
class ToneJudge;

// A key at the foot of its track, pressed by fingers. It stands on the key's model, whose box collider the
// fingers hit; without one it can still be pressed by code.
class ToneKeyBase : public engine::Component {
 public:
  ToneKeyBase(ToneField& field, ToneJudge& judge) : field_(&field), judge_(&judge) {}

  virtual void InitKeyStartTimer();
  virtual void TouchUp();
  // A finger lies on the key; told every frame. The first one presses it.
  virtual void ToneKeyTouch(int touchFingerIndex, engine::Vec3 touchPos, float touchPressure);
  virtual void Init(int keyIndex, bool isWhitekey, const KeyArrangeConfig* keyArrangeConfig);
  virtual void StartPauseKey(bool isStart);
  // The note has been touched, missed or has reached its time: it sounds and leaves the track.
  virtual void ToneBlockTouch(ToneBlockBase& block, float audioForce) {}
  // A note that sounds by itself will do so after that time.
  virtual void ToneBlockComes(const ToneBlockBase& block, double inMs) {}
  virtual void StopTone();
  virtual void UpdateToneConfig(const MusicPlayConfig& musicInfo);
  virtual void TouchDown();
  void ToneKeyRecover();

  int ToneKeyIndex = 0;
  bool IsWhiteKey = true;
  double StartTimer = 0;  // the level clock in seconds
  bool IsStartTone = false;
  bool IsInTouch = false;  // a finger was seen on it since the last fixed step
  bool IsTouched = false;  // shown pressed
  float TouchPressure = 1;
  std::array<bool, Touch::TouchConst::MaxFingerCount> ToneKeyTouchs{};
  engine::Handle<engine::SceneObject> LineTonePat;  // holds the notes of the track

  double ClockMs() const { return StartTimer * 1000; }
  ToneField& Field() const { return *field_; }
  ToneJudge& Judge() const { return *judge_; }
  float TrackX() const;

  // Exact times of the fingers in ms on the level clock, told by the touch control. A finger that comes after
  // all others have gone presses the key anew, however short the pause.
  void FingerOn(int finger, double clockMs);
  void FingerOff(int finger, double clockMs);
  // The moment of the press that is being told by ToneKeyTouch.
  double TouchMs() const { return touchMs_; }
  // Lifted fingers count for one fixed step longer.
  virtual bool IsTouchedAt(double clockMs) const;

  void OnFixedStep() override;
  void OnFrame(float seconds) override { ToneKeyRecover(); }
  void OnDestroy() override { StopTone(); }
  unsigned Steps() const override { return kFrame | kFixed; }

 protected:
  const KeyArrangeConfig* keyArrangeConfig_ = nullptr;
  // Another key passes its press on.
  void TakeTouch(const ToneKeyBase& from) { touchMs_ = from.touchMs_; }

  float keyAnimaMoveY_ = 0, keyAnimaNormalY_ = 0;  // local heights, pressed and at rest

 private:
  struct Press {
    int finger;
    double fromMs, untilMs;
  };
  void SetHeight(float y);

  ToneField* field_;
  ToneJudge* judge_;
  std::vector<Press> presses_;  // of the last half second, and those that last
  double touchMs_ = 0;
  engine::Handle<engine::BoxCollider> keyCollider_;
  engine::Tween tweenerKeyAnimaMove_, tweenerKeyColloderMove_;
};

struct ToneKeyBaseConst {
  template <class T>
  static T* To(const engine::Handle<ToneKeyBase>& toneKeyBase) {
    return dynamic_cast<T*>(toneKeyBase.Get());
  }
};

}  // namespace Proj_Pvlo::Audio
