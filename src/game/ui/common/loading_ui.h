#pragma once

#include <vector>

#include "engine/tween/tween.h"
#include "engine/ui/graphic.h"
#include "framework/core/text/random_helper.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// Covers the game while something loads: during the start with the step that is running, before a level with
// a tip. It stays open for the whole run and is only shown and hidden.
class LoadingUI : public GameFrame::BaseUI {
  GF_SCREEN(LoadingUI, "MainMenu")
  LoadingUI() {
    UINode = EUINode::UIStory;
    OpenAnim = EUIAnim::None;
  }

  // Shows the screen's effects and makes the hall behind all screens; until then it can't be hidden.
  void LoadEffect();
  // How much of an update has come: so many keys are lit.
  void ShowDownload(int64_t bytes, int64_t totalBytes);
  bool EffectLoadOver = false;
  bool isOverAnima = false;  // hidden after its closing sequence
  engine::Handle<engine::SceneObject> imgRootGO;

  void Awake() override;
  void VisibleImp(bool isShow) override;

 private:
  struct LoadingTipData : GameFrame::RandomObject {
    int tipId = 0;
  };
  static engine::Routine LoadEffectLater(LoadingUI* self);
  static engine::Routine Close(LoadingUI* self, double wait);
  void MakeRootBackground();
  void LoadingLanguage();
  void ShowTip();
  void TakeTouches(bool takes);
  void Play(const char* clip);

  Part<engine::Image> imgBG{this, "imgBG"};
  Part<engine::Image> imgDownload{this, "imgDownload"};
  Part<engine::Text> textLoading{this, "textLoading"};
  Part<engine::Text> textAnima{this, "textAnima"};
  Part<engine::Text> textTip{this, "textTip"};

  ShownEffect effect_particle, effect_anima;
  std::vector<LoadingTipData> loadingTipDatas;
  double shownAt_ = 0;
  engine::RoutineRef closing_;
  engine::Tween fade_;
};

}  // namespace Proj_Pvlo::UI
