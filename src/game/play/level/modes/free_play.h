#pragma once

#include <string>
#include <vector>

#include "engine/base/subscription.h"
#include "game/play/level/control/play_mode_base.h"

namespace Proj_Pvlo::Level {

// An instrument that the player plays as they like: no song, nothing is judged. It stands in a scene and has
// a screen, both with names of their own.
class FreePlay : public PlayModeBase {
 public:
  void InitGameMode(int levelId) override;
  void LevelStart() override;

 protected:
  FreePlay(const char* scene, const char* screen) : sceneName_(scene), screen_(screen) {}
  void InitAudioOver() override;
  void ResourceLoadOver() override;
  void InitKeyArrange(int keyArrangeId) override;
  void InitModeInfo() override;
  engine::Routine PlayMode_PlayPause(bool isPlay, bool isFirstStart) override;
  void ExitLevelMode() override;

  // False when the scene lacks what it needs.
  virtual bool BuildKeys(const KeyArrangeConfig& row) = 0;
  // After the start and whenever the window takes another shape.
  virtual void PlaceCamera(const KeyArrangeConfig& row);
  // Writes on the keys which letters of the computer's keyboard strike them.
  void ShowLetters() const;

 private:
  int KeyArrangeId() const;
  void FollowWindow();

  const char* sceneName_;
  const char* screen_;
  engine::Vec2 seenSize_{0};  // of the window
  engine::Subscription everyFrame_;
};

}  // namespace Proj_Pvlo::Level
