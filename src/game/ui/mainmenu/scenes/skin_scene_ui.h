/*
 * Declares the screen for choosing a scene skin and the rows of its list. The screen holds the
 * rows by skin id and drives them through their public methods, while a row reports back only
 * through its chosen callback and knows nothing of the screen. Neither type stores what is
 * unlocked or in use; they keep just the ids they stand for.
 */
#pragma once

#include <functional>
#include <memory>

#include "engine/tween/tween.h"
#include "engine/ui/controls.h"
#include "framework/core/data/ordered_map.h"
#include "framework/ui/base_item.h"
#include "framework/ui/base_ui.h"
#include "game/ui/mainmenu/scenes/animated_gif_player.h"
#include "sdk/ads/ui_video_btn.h"

namespace Proj_Pvlo::UI {

// A scene in the list of all.
class SkinScene_SceneItem : public GameFrame::BaseItem {
 public:
  void SetData(int skinSceneId);
  // Rereads the lock and the use mark only; name, pictures and texts stay as SetData left them.
  void RefreshSkinSceneState();
  void IsSelect(bool isSelect);
  void Awake() override;
  // Must be set before the row can be tapped: it is called without a test, and an empty
  // std::function throws.
  std::function<void(int skinSceneId)> chosen;

 private:
  ObjectPart imgShowBG{this, "imgShowBG"};
  ObjectPart imgSelectBG{this, "imgSelectBG"};
  ObjectPart objNew{this, "objNew"};
  Part<engine::Image> imgSceneIcon{this, "imgSceneIcon"};
  Part<engine::Text> textSceneName{this, "textSceneName"};
  Part<engine::Image> imgSceneQuality{this, "imgSceneQuality"};
  Part<engine::Text> textQuality{this, "textQuality"};
  Part<engine::Text> textSceneDetail{this, "textSceneDetail"};
  ObjectPart imgSelect{this, "imgSelect"};
  ObjectPart imgLock{this, "imgLock"};

  // Stays 0 until SetData, and RefreshSkinSceneState passes it on unchecked, so fill the row
  // first.
  int SkinSceneId = 0;
};

// The scenes in which levels can be played: how each one looks in motion, and how to get and use it.
class Skin_SceneUI : public GameFrame::BaseUI {
  GF_SCREEN(Skin_SceneUI, "MainMenu")
  void Awake() override;
  void Dispose() override;

 private:
  void InitSkinScene();
  void SelectSkinScene(int skinSceneId);
  void ShowPreview();
  void SkinSceneGIF_Play();
  void RefreshSkinSceneLockInfo();
  void RefreshSkinSceneUseInfo();
  void RefreshLimitInfo();
  void UseSkinScene();
  void btnGetByBreakLevel_Click();
  void btnGetByAD_CallBack(bool isOver);

  Part<engine::Image> imgBG{this, "imgBG"};
  Part<engine::Button> btnBack{this, "btnBack"};
  Part<engine::ScrollView> scvSkinSceneList{this, "scvSkinSceneList"};
  ObjectPart scenePattern_{this, "SkinScene_SceneItem"};
  Part<engine::Text> textSceneName{this, "textSceneName"};
  Part<engine::Image> imgQuality{this, "imgQuality"};
  Part<engine::Text> textQuality{this, "textQuality"};
  Part<AnimatedGifPlayer> rimgSceneGIF{this, "rimgSceneGIF"};
  Part<engine::RawImage> rimgLastScene{this, "rimgLastScene"};
  ObjectPart objLock{this, "objLock"};
  Part<engine::Text> textLockInfo{this, "textLockInfo"};
  Part<engine::Button> btnGetByBreakLevel{this, "btnGetByBreakLevel"};
  Part<engine::Button> btnGetByCurrency{this, "btnGetByCurrency"};
  Part<GameFrame::Tools::UIVideoBtn> btnGetByAD{this, "btnGetByAD"};
  ObjectPart objUse{this, "objUse"};
  Part<engine::Button> btnUse{this, "btnUse"};
  ObjectPart objUsed{this, "objUsed"};
  // Goes with a skin that is usable but not unlocked, while objUse needs it unlocked, so the two
  // are not shown together.
  ObjectPart objUseLimit{this, "objUseLimit"};
  Part<engine::Button> btnUseLimit{this, "btnUseLimit"};
  ObjectPart objUsedLimit{this, "objUsedLimit"};
  Part<engine::Text> textUsedLimitTime{this, "textUsedLimitTime"};

  // With -1, which must not be a skin's id, the first SelectSkinScene gets past its test for an
  // unchanged choice.
  int SelectSkinSceneId = -1;
  // Kept as a member so that the next choice can stop a fade under way.
  engine::Tween passing_;  // from one preview to the next
  GameFrame::OrderedMap<int, std::shared_ptr<SkinScene_SceneItem>> skinSceneItems;
};

}  // namespace Proj_Pvlo::UI
