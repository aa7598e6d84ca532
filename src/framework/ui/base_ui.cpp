/*
 * Carries a screen from request to end: StartOpen asks for the template, OnTemplateLoaded binds it
 * and starts OpenRoutine, and CloseRoutine or CloseUINow takes it down. They share isDispose_: a
 * template or an opening animation that finishes after the close finds it set and goes no further.
 * The opening and closing routines hold a shared_ptr to the screen, which keeps it alive while
 * they wait. Becoming visible or hidden also drives the open and close reports, which use one list
 * common to all screens.
 */
#include "framework/ui/base_ui.h"

#include <cmath>

#include "engine/time/game_time.h"
#include "engine/ui/canvas.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/text/clog.h"
#include "framework/ui/ui_module.h"
#include "framework/ui/ui_utils.h"
#include "resources/loading/resources_module.h"

namespace GameFrame {

namespace {

UIModule& Windows() {
  return *GameFrameEntry::GetModule<UIModule>();
}

constexpr float kAppearSeconds = 0.2f;  // of a window that is shown or hidden without being closed

std::string ModeForReport(const std::string& mode) {
  return mode == "None" ? "" : mode;
}

}  // namespace

// The enumerator's value is the index, so the names must keep the order of EUINode: UITip is 3 and
// takes the fourth name.
std::string NameOf(EUINode node) {
  static const char* const names[] = {"UIMain",  "UIWindow", "UIPopup",  "UITip",
                                      "UIAlert", "UIStory",  "UIMessage"};
  return names[static_cast<int>(node)];
}

engine::Wait BaseUI::Await() {
  // The handle does not keep the screen alive; a screen that is gone ends the wait as well.
  const auto arrived = [self = engine::Handle<BaseUI>(this)] { return !self || self->IsLoadedOrDisposed(); };
  return engine::Until(arrived);
}

engine::Routine BaseUI::OpenAnimCustomize() {
  co_return;
}
engine::Routine BaseUI::CloseAnimCustomize() {
  co_return;
}

void BaseUI::CloseSelf() {
  if (CloseAction) CloseAction();
  Windows().CloseForName(ClassName());
}

void BaseUI::StartOpen(UIArgs args) {
  args_ = std::move(args);
  // Whichever template arrives first, a window stands over those that were opened before it.
  if (UINode == EUINode::UIWindow) windowIndex_ = Windows().GetWindowNum() + 1;
  if (EnableLoading) Windows().ShowLoading(true);
  // The callback owns a share of the screen, so one that is closed while its template loads still
  // exists when the template arrives.
  Windows().LoadUI(UIPath(), NameOf(UINode), [self = self_.lock()](engine::SceneObject* instance) {
    self->OnTemplateLoaded(instance);
  });
}

void BaseUI::OpenAgain(UIArgs args) {
  SetVisible(true);
  // Without new arguments the old ones stay and Reopened is not called.
  if (args.empty()) return;
  args_ = std::move(args);
  Reopened();
}

void BaseUI::OnTemplateLoaded(engine::SceneObject* instance) {
  if (EnableLoading) Windows().ShowLoading(false);
  // Closed while loading: the instance is not bound to the screen yet, so it has to be destroyed
  // here.
  if (isDispose_) return engine::SceneObject::DestroyNow(instance);
  if (!instance) {
    Windows().CloseForName(ClassName());  // nobody waits for it in vain
    if (const auto lost = UIModule::Host().lost) lost(ClassName());
    return;
  }
  initGameObject(instance);
  ApplyWindowCanvas();
  Refresh();
  engine::StartRoutine(this, OpenRoutine(self_.lock()));
}

engine::Routine BaseUI::Animation(bool opens) {
  const EUIAnim anim = opens ? OpenAnim : CloseAnim;
  // A screen without an object gets the common animation even for Customize, so the custom ones
  // can count on a bound template.
  if (anim != EUIAnim::Customize || !gameObject()) return UIModule::UIAnim(gameObject(), anim);
  return opens ? OpenAnimCustomize() : CloseAnimCustomize();
}

engine::Routine BaseUI::OpenRoutine(std::shared_ptr<BaseUI> self) {
  const engine::RoutineRef opening = engine::StartRoutine(self.get(), self->Animation(true));
  // Whoever has waited for the window prepares it first, also when there is no animation.
  if (!opening.Running()) co_await engine::NextFrame();
  co_await engine::WaitFor(opening);
  // Closed during its animation, a screen gets no OpenLater and sends no OpenUI.
  if (self->isDispose_) co_return;
  self->OpenLater();
  Msg::OpenUI.Send(self.get());
}

void BaseUI::ApplyWindowCanvas() {
  if (UINode != EUINode::UIWindow) return;
  auto* canvas = gameObject()->GetOrAdd<engine::Canvas>();
  canvas->overrideSorting = true;
  canvas->sortingLayer = "UIWindow";
  // Window 1 gets 100 or 10, window 2 gets 300 or 13: neighbours lie 200 or 3 apart, which is the
  // room for sorted parts inside a window.
  canvas->sortingOrder =
      Windows().UIWindowCanvasSortingOrderBy300 ? 200 * windowIndex_ - 100 : 3 * windowIndex_ + 7;
}

void BaseUI::VisibleImp(bool visible) {
  engine::SceneObject* const window = gameObject();
  // Nothing to fade without an object or a change. A closing window also takes this way, so it
  // vanishes at once after its closing animation.
  if (!window || isDispose_ || visible == IsVisible()) return UIObject::VisibleImp(visible);
  auto* group = window->GetOrAdd<engine::CanvasGroup>();
  group->blocksTouches = group->interactable = visible;  // what comes into sight is ready at once
  // Shown before the fade begins, but hidden only when the fade is done; otherwise there would be
  // nothing to see of either.
  if (visible) UIObject::VisibleImp(true);
  appearing_.Kill();
  appearing_ = UIUtils::FadeOn(window, visible, kAppearSeconds).OnDone([this, visible] {
    if (!visible) UIObject::VisibleImp(false);
  });
}

// While it fades it still covers what lies behind it: a second tap reaches neither.
void BaseUI::EndTouches() {
  appearing_.Kill();
  if (gameObject()) gameObject()->GetOrAdd<engine::CanvasGroup>()->interactable = false;
}

engine::Routine BaseUI::Leave(std::shared_ptr<BaseUI> self) {
  // Called in here and not in CloseRoutine, so that an error in CloseBefore ends this routine
  // alone and the window is still removed.
  self->CloseBefore();
  co_await engine::Run(self.get(), self->Animation(false));
}

engine::Routine BaseUI::CloseRoutine(std::shared_ptr<BaseUI> self) {
  self->EndTouches();
  // An error on its way out must not leave it on the screen for ever.
  const engine::RoutineRef leaving = engine::StartRoutine(self.get(), Leave(self));
  // The reference is good for the whole wait, because leaving lives in the frame of this suspended
  // coroutine.
  const auto hasLeft = [&leaving] { return !leaving.Running(); };
  if (leaving.Running()) co_await engine::Until(hasLeft);
  self->isDispose_ = true;
  co_await engine::FrameEnd();
  self->SetVisible(false);
  engine::SceneObject::Destroy(self->gameObject());
  self->Dispose();
  co_await engine::FrameEnd();
  // One that was opened meanwhile lives on the same bundle.
  if (!Windows().GetUI(self->ClassName()))
    GameFrameEntry::GetModule<ResourcesModule>()->UnloadUnusedBundle("UI/" + self->UIPath() + ".prefab");
  // Receivers get a screen that is already disposed; self keeps the pointer valid while they run.
  Msg::CloseUI.Send(self.get());
}

// The close without waiting: no closing animation, no unloading of the bundle and no CloseUI
// message.
void BaseUI::CloseUINow() {
  CloseBefore();
  isDispose_ = true;
  engine::SceneObject::Destroy(gameObject());
  Dispose();
}

void BaseUI::Dispose() {
  UIObject::Dispose();
  args_.clear();
}

void BaseUI::VisibleBefore(bool visible) {
  if (visible)
    ReportOpen();
  else
    ReportClose();
}

void BaseUI::ReportOpen() {
  // The two flags make reports alternate: a second open without a close between them is only
  // logged, and ReportClose does the same for closes.
  if (!canReportOpen_) return CLog::CodeLog("Report:[" + UIPath() + "]UI打开上报出现异常，已经上报过了");
  canReportOpen_ = false;
  openReported_ = true;
  auto& reported = UIModule::s_reportedUIs;
  // Read before this screen joins the list, or it would name itself as the one it was opened from.
  const BaseUI* last = reported.empty() ? nullptr : reported.back();
  // Kept for the close report, which so names the mode of the opening even if the game has changed
  // it since.
  uiMode_ = AppSetting::mineGameModelName;
  openTime_ = engine::GameTime().UnscaledTime();
  if (const auto& report = UIModule::Host().reportOpen)
    report(UIPath(), ModeForReport(uiMode_), last ? last->UIPath() : "",
           last ? ModeForReport(last->uiMode_) : "");
  reported.push_back(this);
}

void BaseUI::ReportClose() {
  if (!openReported_) return CLog::CodeLog("Report:[" + UIPath() + "]UI关闭上报出现异常，已经上报过了");
  canReportOpen_ = true;
  openReported_ = false;
  // Seconds to milliseconds: opened at 12.5 and closed at 14.0 gives 1500. Unscaled time also
  // counts while the game's time stands still.
  const double milliseconds = (engine::GameTime().UnscaledTime() - openTime_) * 1000;
  if (const auto& report = UIModule::Host().reportClose)
    report(UIPath(), static_cast<int32_t>(std::nearbyint(milliseconds)), ModeForReport(uiMode_));
  // Searched for by pointer, since screens need not close in the reverse order of their opening.
  std::erase(UIModule::s_reportedUIs, this);
}

}  // namespace GameFrame
