#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/subscription.h"
#include "game/play/level/control/play_mode_base.h"
#include "game/play/level/scene/judgement_popup.h"
#include "game/play/level/scene/key_places.h"
#include "game/play/level/scene/key_row.h"
#include "game/play/level/scene/scene_anima.h"
#include "game/play/level/scene/scene_effects.h"

namespace Proj_Pvlo::Level {

// The field on which songs are played: the scene of the skin with a row of keys, tracks, notes and lights.
// The modes that play songs say how the song begins and what sounds.
class SongField : public PlayModeBase {
 public:
  ~SongField() override;
  void LevelStart() override;
  void LevelOver() override;
  void ShowFinale() override;

  float KeySpacing() const override { return keySpacing_; }
  engine::SceneObject* GetToneBlock(const Audio::ToneBlockParams& params) override;
  void ReleaseToneBlock(engine::SceneObject* blockObject, const Audio::ToneBlockParams& params) override;
  const SkinSceneConfig* Skin() const override { return skin_; }
  int ShowEffect(int effectId, engine::Vec3 place) override;
  void CloseEffect(int number) override { effects_.Close(number); }
  void KeyPressed(const Audio::ToneKeyBase& key) override;
  void MakeEffect(int effectId, engine::SceneObject* parent,
                  std::function<void(engine::SceneObject*)> made) override;

 protected:
  void InitAudioOver() override;
  void ResourceLoadOver() override;
  void InitKeyArrange(int keyArrangeId) override;
  void InitModeInfo() override;
  void ExitLevelMode() override;

  // Effects of the tables that the mode shows besides those of the scene.
  virtual std::vector<int> OwnLights() const { return {}; }
  // All is built and seen: lets the player begin.
  virtual void AwaitStart();
  void SetRunning(bool isRunning);
  void RunKeys(bool isRunning);  // and the scenery, while fingers stay seen
  void SetClock(double clockMs);
  // Pictures below "objToneBlockPat" of the scene; they are used again and again.
  engine::SceneObject* TakePicture(std::string_view pattern);
  void PutBack(std::string_view pattern, engine::SceneObject* picture);

  std::shared_ptr<LevelPlay_SceneAnimaBase> sceneFlow_;

 private:
  void LoadLights();
  int KeyArrangeId() const;  // in this window
  void PlaceCamera();
  std::vector<KeyPlace> PlacesOf(const KeyArrangeConfig& row) const;
  void BuildKey(const KeyArrangeConfig& row, const KeyPlace& place, engine::SceneObject* model);
  engine::SceneObject* MakeLight(int effectId, engine::SceneObject* parent);
  void ShowFloor(const std::vector<KeyPlace>& places);
  void PutBeside(const char* pattern, const Audio::ToneKeyBase& key, float distance);
  void ReloadToneBlocks();
  engine::SceneObject* Pattern(std::string_view name);
  void ShowTouchDetect(Touch::TouchDetectType type);
  void FillKeyRow();
  static engine::Routine HitEachKey(SongField* self);

  const SkinSceneConfig* skin_ = nullptr;
  float keySpacing_ = 1;
  std::map<std::string_view, std::deque<engine::Handle<engine::SceneObject>>> toneBlockPool_;  // by pattern
  std::map<std::string_view, engine::Handle<engine::SceneObject>> toneBlockPatterns_;
  SceneEffects effects_;
  JudgementPopup popup_;
  KeyRow keyRow_;
  engine::Subscription judged_, everyFrame_;
  engine::Vec2 seenSize_{0};  // of the window
};

}  // namespace Proj_Pvlo::Level
