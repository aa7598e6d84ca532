#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"
#include "game/play/audio/fall/note_types.h"
#include "sdk/ads/ui_video_btn.h"

namespace Proj_Pvlo::UI {

// The player's health has run out: go on for gold, or, when that is short, for stones or a video. The way to
// give up shows last.
class ReliveUI : public GameFrame::BaseUI {
  GF_SCREEN(ReliveUI, "MainMenu")
  void Awake() override;
  void CloseBefore() override;

 private:
  void ReliveUI_RefreshPlayerCurrency();
  static engine::Routine ShowForgive(ReliveUI* self);
  void Relive(Touch::ReliveType type);
  static engine::Routine LightLamp(ReliveUI* self);
  void GameOver();

  Part<GameFrame::Tools::UIVideoBtn> btnADRelive{this, "btnADRelive"};
  Part<engine::Button> btnStoneRelive{this, "btnStoneRelive"};
  Part<engine::Text> textStoneCount{this, "textStoneCount"};
  Part<engine::Button> btnGoldRelive{this, "btnGoldRelive"};
  Part<engine::Text> textGoldCount{this, "textGoldCount"};
  Part<engine::CanvasGroup> btnForgive{this, "btnForgive"};
  Part<engine::Text> textGold{this, "textGold"};  // what the player has
  Part<engine::CanvasGroup> objLit{this, "objLit"};
  ObjectPart objTop{this, "objTop"};
  Part<engine::CanvasGroup> mid{this, "mid"};
  Part<engine::CanvasGroup> imgShowInfo{this, "imgShowInfo"};

  engine::RoutineRef reveal_;
  bool isLit_ = false;
};

}  // namespace Proj_Pvlo::UI
