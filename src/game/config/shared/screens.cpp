/*
 * Opens, shows, hides and closes screens by name on top of the UI module, so that callers need
 * neither the module nor the screens' classes. Nearly everything that opens goes through Open,
 * which reuses a screen that is already there and tells the player when a name isn't registered.
 * Tell and ShowTip take language keys and translate them before showing the text.
 */
#include "game/config/shared/screens.h"

#include <algorithm>
#include <iterator>
#include <string_view>
#include <utility>

#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "framework/core/text/clog.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/activity_tables.h"
#include "sdk/core/sdk_tool_manager.h"

namespace Proj_Pvlo::Screens {

namespace {

constexpr float kHallSeconds = 0.35f;  // to fade in over what was played on

GameFrame::UIModule& Windows() {
  return *GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>();
}

}  // namespace

bool Open(const std::string& name, GameFrame::UIArgs args) {
  // A screen exists once at most through this path: an open one gets the new arguments instead of
  // a second copy.
  if (GameFrame::BaseUI* open = Windows().GetUI(name)) {
    open->OpenAgain(std::move(args));
    return true;
  }
  if (Exists(name)) return Windows().Open("", name, std::move(args)) != nullptr;
  GameFrame::CLog::Log("There is no screen '" + name + "' yet.");
  Tell("Tip.Later");
  return false;
}

void OpenInFront(const std::string& name, GameFrame::UIArgs args) {
  const GameFrame::BaseUI* const open = Windows().GetUI(name);
  // A window with others above it is closed first, so that Open builds it anew at the top. If it
  // is already the highest, it stays and only receives the arguments.
  if (open && open->WindowIndex() < Windows().GetWindowNum()) Close(name);
  Open(name, std::move(args));
}

// Hiding keeps an open screen alive, unlike Close. A screen that isn't open is opened when it
// should be shown, and left alone when it should be hidden.
void Show(const std::string& name, bool isShown) {
  if (GameFrame::BaseUI* open = Windows().GetUI(name))
    open->SetVisible(isShown);
  else if (isShown)
    Open(name);
}

void Close(const std::string& name) {
  Windows().CloseForName(name);
}

void CloseWindows() {
  using GameFrame::EUINode;
  constexpr std::string_view kStaying[] = {"HomeUI", "Top_UserInfoUI",
                                           "GuideUI"};  // others show and end them
  for (const std::string& name : Windows().OpenNames()) {
    const GameFrame::BaseUI* const open = Windows().GetUI(name);  // one may close another
    // Relies on the order of EUINode: only nodes from UIWindow up to UIAlert are cleared, and
    // layers below or above them stay.
    if (!open || open->Node() < EUINode::UIWindow || open->Node() > EUINode::UIAlert) continue;
    if (std::find(std::begin(kStaying), std::end(kStaying), name) == std::end(kStaying)) Close(name);
  }
}

bool IsOpen(const std::string& name) {
  return Windows().GetUI(name) != nullptr;
}

bool Exists(const std::string& name) {
  return GameFrame::ScreenRegistry::Has(name);
}

bool OpenActivity(GamePlayFun activity) {
  // The row of the table, not the caller, chooses between the two host screens; the activity
  // itself travels along as the argument.
  const GameFunConfig& row = ActivityTables::Instance().dicGameFun.At(static_cast<int>(activity));
  return Open(row.isActivity ? "GameFunUI" : "GameRewardUI", {activity});
}

void OpenGetCurrency(StoreType store) {
  Open("GetCurrencyUI", {store});
}

void ShowUIRootBG(bool isShown) {
  const auto* root = Windows().UIRoot();
  engine::SceneObject* const hall = root ? root->Child("imgRoot") : nullptr;
  // Returns when nothing would change, so repeated calls don't start the fade again while the hall
  // is visible.
  if (!hall || hall->ActiveSelf() == isShown) return;
  hall->SetActive(isShown);
  auto* const group = hall->GetOrAdd<engine::CanvasGroup>();
  // Without this the hall would flash at full strength before the animation's first step.
  group->alpha = 0;  // the first step is due with the next picture only
  engine::AnimateValue<float>(group, 0, 1, kHallSeconds, [group](float alpha) { group->alpha = alpha; });
}

void Tell(const std::string& languageKey) {
  KRMSDK::SDKToolManager::Instance().ShowToast(GameFrame::Lang{languageKey}.Value());
}

void ShowTip(const std::string& languageKey) {
  Open("TipUI", {GameFrame::Lang{languageKey}.Value()});
}

}  // namespace Proj_Pvlo::Screens
