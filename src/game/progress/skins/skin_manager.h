#pragma once

#include <vector>

#include "game/progress/account/record_manager.h"

namespace Proj_Pvlo::Skin {

struct Skin_SceneData {
  int skinId = 0;
  bool isUnlock = false;
  int unlockUserParam = 0;
  int holdTime = 0;  // seconds of trial left
  bool isGetNewScene = false;
  GF_RECORD(skinId, isUnlock, unlockUserParam, holdTime, isGetNewScene)
  bool CanUse() const { return isUnlock || holdTime > 0; }
};

struct SkinUserData : TimedRecord {
  int skinId_scene = 0;
  std::vector<Skin_SceneData> Skin_SceneDatas;
  bool isChangeSkinScene = false;  // the player has chosen one at least once
  GF_RECORD_OF(TimedRecord, skinId_scene, Skin_SceneDatas, isChangeSkinScene)
};

// The scenes in which levels can be played: which the player owns or may try, and the one in use.
class SkinManager : public RecordManager<SkinUserData> {
 public:
  static constexpr const char* ClassName = "SkinManager";

  GameFrame::OrderedMap<int, Skin_SceneData> Skin_SceneDatas;

  int SkinId_Scene() const;  // offline always the first
  void SkinId_Scene(int skinSceneId);
  bool IsSkinSceneCanUse(int skinSceneId) const;
  int GetSkinSceneUnlockCount() const;
  bool IsGetNewSkinScene() const;
  void CheckNewSkinScene();

  void UseSkinScene(int skinSceneId);
  void UnlockSkinScene(int skinSceneId);
  void UnlockSkinSceneLimit(int skinSceneId, int holdSecond);
  // Goes back to a skin that the player owns when the trial of the present one has ended.
  void UpdateRunningSkin();

 protected:
  SkinUserData NewRecord() override;
  void Install() override;
  void Collect() override { userData.Skin_SceneDatas = ListRows(Skin_SceneDatas); }

 private:
  void PassSeconds(int seconds);
  void Announce(int skinSceneId);
};

}  // namespace Proj_Pvlo::Skin
