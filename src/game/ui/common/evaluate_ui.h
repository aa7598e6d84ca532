#pragma once

#include <functional>
#include <string>

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace KRMSDK::Evaluate {
enum class EvaluateMode : int32_t;
}

namespace Proj_Pvlo::UI {

// Asks how the player likes the game: by stars, by three answers, or by one question. Who likes it is led to
// the store, others may write to us.
class EvaluateUI : public GameFrame::BaseUI {
  GF_SCREEN(EvaluateUI, "MainMenu")
  EvaluateUI() { UINode = EUINode::UIMessage; }
  void Awake() override;
  void Dispose() override;

  // Counts the showing; after the third one the player is left in peace.
  static void ShowEvaluateUI(const std::string& mode, std::function<void()> closeCallBack);

 private:
  using EvaluateMode = KRMSDK::Evaluate::EvaluateMode;
  void AskForStars();
  void AskThreeAnswers();
  void AskOneQuestion();
  void OnStarClick(int stars);
  void GoToStore();
  static void NeverAgain();

  Part<engine::SceneObject> New{this, "New"};
  Part<engine::SceneObject> Old{this, "Old"};
  Part<engine::SceneObject> XunWenpingjia{this, "XunWenpingjia"};
  Part<engine::SceneObject> NoChoise{this, "NoChoise"};
  Part<engine::SceneObject> Choise{this, "Choise"};
  Part<engine::Button> NewBtnNext{this, "NewBtnNext"};
  Part<engine::Button> NewBtnFasle{this, "NewBtnFasle"};
  Part<engine::Button> NewBtnTrue{this, "NewBtnTrue"};
  Part<engine::Button> btnUnLike{this, "btnUnLike"};
  Part<engine::Button> btnWait{this, "btnWait"};
  Part<engine::Button> btnGoEvaluate{this, "btnGoEvaluate"};
  Part<engine::Button> btnXwNo{this, "btnXwNo"};
  Part<engine::Button> btnXwGoEvaluate{this, "btnXwGoEvaluate"};

  bool isRated_ = false;
};

}  // namespace Proj_Pvlo::UI
