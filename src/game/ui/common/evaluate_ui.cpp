/*
 * Asks for a rating on one of three panels. ShowEvaluateUI passes the mode and the closing
 * callback as arguments and counts the showing; Awake reads the mode, shows its panel and wires
 * only the buttons of that panel; Dispose runs the callback. IsShowEvaluate in GlobalData becomes
 * 1 at the third showing or after a final answer, while putting the question off leaves it as it
 * is.
 */
#include "game/ui/common/evaluate_ui.h"

#include <utility>

#include "engine/scene/scene_object.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/storage/user_data_prefs.h"
#include "game/config/shared/process_control.h"
#include "game/config/tables/ui_ids.h"
#include "sdk/report/report_manager.h"
#include "sdk/user/app_user_manager.h"
#include "sdk/user/drive_evaluate_procedure.h"

namespace Proj_Pvlo::UI {

using GameFrame::GlobalData;
using KRMSDK::Evaluate::EvaluateMode;

namespace {

constexpr int kMostShowings = 3;

KRMSDK::AppUserManager& User() {
  return KRMSDK::AppUserManager::Instance();
}

// The question alone is not counted.
void Report(EvaluateMode mode, const std::string& label) {
  const bool hasStars = mode == EvaluateMode::new2Point4 || mode == EvaluateMode::new2Point5;
  if (hasStars || mode == EvaluateMode::old)
    KRMSDK::ReportManager::Instance().ReportEvent(hasStars ? "xingpinjia" : "pingjia", label, 0);
}

}  // namespace

void EvaluateUI::ShowEvaluateUI(const std::string& mode, std::function<void()> closeCallBack) {
  const EvaluateMode asked = KRMSDK::Evaluate::ModeOf(mode);
  ProcessControl::I().Ask(kName, {asked, std::move(closeCallBack)}, [asked] {
    // Comes before Day is read, so that the showing is noted under the current day.
    GlobalData::CheckNewDay();
    GlobalData::LastShowEvaluateUIDay = GlobalData::Day;
    const int count = GlobalData::ShowEvaluateUICount + 1;
    GlobalData::ShowEvaluateUICount = count;
    Report(asked, "open" + std::to_string(count));
    if (count >= kMostShowings) GlobalData::IsShowEvaluate = 1;
    GameFrame::UserDataPrefs::OnSave();
  });
}

void EvaluateUI::Awake() {
  const auto mode = GetArg<EvaluateMode>();
  Old->SetActive(mode == EvaluateMode::old);
  XunWenpingjia->SetActive(mode == EvaluateMode::new2Point51);
  // The panel with stars is the fallback for every mode that has no panel of its own.
  New->SetActive(!Old->ActiveSelf() && !XunWenpingjia->ActiveSelf());
  if (Old->ActiveSelf())
    AskThreeAnswers();
  else if (XunWenpingjia->ActiveSelf())
    AskOneQuestion();
  else
    AskForStars();
}

void EvaluateUI::Dispose() {
  // Copied before the base is disposed and called after it, so the callback runs when this screen
  // has finished its own disposal.
  const auto closed = GetArg<std::function<void()>>();
  BaseUI::Dispose();
  if (closed) closed();
}

void EvaluateUI::AskForStars() {
  OnTap(NewBtnFasle, AudioDefine::close, [this] { CloseSelf(); });
  // Closes without NeverAgain: who gave no stars may be asked another time.
  OnTap(NewBtnNext, AudioDefine::close, [this] {
    Report(GetArg<EvaluateMode>(), "close");
    CloseSelf();
  });
  OnTap(NewBtnTrue, [this] {
    User().ShowFeedback();
    CloseSelf();
  });
  // The number of stars comes from the place among the children: child 0 is one star. Their order
  // in the template matters.
  for (int i = 0; i < NoChoise->ChildCount(); ++i)
    OnTap(NoChoise->Child(i), [this, i] { OnStarClick(i + 1); });
}

void EvaluateUI::OnStarClick(int stars) {
  // The first tap counts; later ones neither change the rating nor report again.
  if (std::exchange(isRated_, true)) return;
  const auto mode = GetArg<EvaluateMode>();
  NeverAgain();
  Report(mode, "click" + std::to_string(stars));
  // How many stars are enough depends on the mode. Fewer keep the screen open and offer the
  // feedback instead.
  if (stars >= KRMSDK::Evaluate::MinGoodStars(mode)) return GoToStore();
  // With 3 stars, children 0 to 2 are lit and the rest hidden.
  for (int i = 0; i < Choise->ChildCount(); ++i) Choise->Child(i)->SetActive(i < stars);
  Choise->SetActive(true);
  NewBtnTrue->Object()->SetActive(true);
  NewBtnFasle->Object()->SetActive(true);
  NewBtnNext->Object()->SetActive(false);
}

void EvaluateUI::AskThreeAnswers() {
  OnTap(btnUnLike, [this] {
    Report(EvaluateMode::old, "feedback");
    NeverAgain();
    User().ShowFeedback();
    CloseSelf();
  });
  OnTap(btnWait, AudioDefine::close, [this] {
    Report(EvaluateMode::old, "close");
    CloseSelf();
  });
  OnTap(btnGoEvaluate, [this] {
    Report(EvaluateMode::old, "like");
    NeverAgain();
    GoToStore();
  });
}

void EvaluateUI::AskOneQuestion() {
  OnTap(btnXwNo, AudioDefine::close, [this] { CloseSelf(); });
  OnTap(btnXwGoEvaluate, [this] {
    NeverAgain();
    GoToStore();
  });
}

void EvaluateUI::GoToStore() {
  User().ShowEvaluate();
  CloseSelf();
}

void EvaluateUI::NeverAgain() {
  GlobalData::IsShowEvaluate = 1;
  GameFrame::UserDataPrefs::OnSave();
}

}  // namespace Proj_Pvlo::UI
