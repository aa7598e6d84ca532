/*
 * Keeps the table of open windows by class name and the canvas and root object under which they
 * hang. Initialize finds or builds the canvas and requests the root template; OnUIRootLoaded then
 * sets the ready flag and tells whoever waits. Opening enters a window in the table before its
 * StartOpen runs, and closing by name takes it out before its closing routine starts, so the table
 * holds what counts as open, not what can still be seen. Nodes below the root are looked up by
 * name and remembered until Shutdown.
 */
#include "framework/ui/ui_module.h"

#include <algorithm>
#include <exception>

#include "engine/assets/template.h"
#include "engine/base/reset.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/text/clog.h"
#include "framework/effects/effect_module.h"
#include "framework/ui/image_slider_handler.h"
#include "framework/ui/lang_image.h"
#include "framework/ui/limit_scroll.h"
#include "framework/ui/long_press.h"
#include "framework/ui/mask_images.h"
#include "framework/ui/model_components.h"
#include "framework/ui/object_extensions.h"
#include "framework/ui/screen_adaptation.h"
#include "framework/ui/transition_anima.h"
#include "framework/ui/ui_utils.h"
#include "resources/loading/resources_module.h"

namespace GameFrame {

namespace {

ResourcesModule& Resources() {
  return *GameFrameEntry::GetModule<ResourcesModule>();
}

// The strings are the keys by which the component registry makes these types, so a renamed class
// has to keep its old key as long as templates use it.
void RegisterComponents() {
  using Registry = engine::ComponentRegistry;
  Registry::Add<AutoFringe>("AutoFringe");
  Registry::Add<AutoIgnoreFringe>("AutoIgnoreFringe");
  Registry::Add<ImageSliderHandler>("ImageSliderHandler");
  Registry::Add<LimitScroll>("LimitScroll");
  Registry::Add<LongPressEventTrigger>("LongPressEventTrigger");
  Registry::Add<LongPressOrClickEventTrigger>("LongPressOrClickEventTrigger");
  Registry::Add<MLangImage>("MLangImage");
  Registry::Add<ModelClick>("ModelClick");
  Registry::Add<ReverseMark>("ReverseMark");
  Registry::Add<Rotate>("Rotate");
  Registry::Add<UIPolygonImage>("UIPolygonImage");
}

// An object that already carries the canvas tag is taken as it is. A new one gets the tag too, so
// that later searches by tag find it.
engine::SceneObject* FindOrMakeCanvas() {
  if (engine::SceneObject* canvas = engine::SceneObject::FindWithTag(EffectModule::kCanvasTag)) return canvas;
  engine::SceneObject* canvas = engine::SceneObject::Create("Canvas");
  canvas->SetTag(EffectModule::kCanvasTag);
  canvas->AddRect()->Stretch();
  canvas->Add<engine::Canvas>();
  return canvas;
}

// Replaces the host with an empty one, which drops its callbacks together with whatever they had
// captured.
const engine::OnReset reset(engine::ResetStep::Memory, [] { UIModule::Host() = {}; });

}  // namespace

// Made on the first call, so that its use does not depend on the order in which the globals of the
// source files are set up.
UIModuleHost& UIModule::Host() {
  static UIModuleHost host;
  return host;
}

void UIModule::Initialize() {
  // A repeated call builds nothing; it just reports completion again, so that a second caller is
  // not left waiting.
  if (isInitialized) {
    if (initCompleteCallback) initCompleteCallback();
    return;
  }
  CLog::Log("开始加载UIModule");
  RegisterComponents();
  GameFrameEntry::Host().coverScreen = [](std::function<void()> whenCovered) {
    TransitionAnima::I().Hide(std::move(whenCovered));
  };
  canvas_ = FindOrMakeCanvas();
  canvas_->KeepAcrossScenes();
  // A null record is passed on as a null root, for which OnUIRootLoaded builds a plain object. A
  // missing template therefore does not stop the start.
  Resources().LoadPrefab("UI/UIRoot", [this](const ResourcesInfoRef& record) {
    OnUIRootLoaded(record ? record->Instantiate(true, canvas_.Get()) : nullptr);
  });
  Resources().OnUpdate(0, 0);
}

void UIModule::OnUIRootLoaded(engine::SceneObject* root) {
  if (!root) {  // windows then hang under the canvas itself
    root = engine::SceneObject::Create("UIRoot", canvas_.Get());
    root->AddRect();
  }
  // The root has to be in place before the flag and the callback: the callback may open windows at
  // once, and their nodes are searched below uiRoot_.
  uiRoot_ = root;
  root->SetTag(EffectModule::kRootTag);
  root->Rect()->Stretch();
  isInitialized = true;
  if (initCompleteCallback) initCompleteCallback();
}

void UIModule::Shutdown() {
  // Windows are disposed of while their objects still exist; the canvas goes last. The list of
  // reported windows holds raw pointers and must not outlive the table that owns them.
  for (const auto& [name, window] : uiList_) window->Dispose();
  uiList_.Clear();
  uiNodes_.Clear();
  s_reportedUIs.clear();
  isInitialized = false;
  engine::SceneObject::Destroy(canvas_.Get());
}

// The namespace goes into the log line and nowhere else; the class name alone decides. If the
// window is open already, the new arguments are dropped.
BaseUI* UIModule::Open(const std::string& ns, const std::string& className, UIArgs args) {
  CLog::CodeLog("OpenUI:" + ns + "." + className);
  if (BaseUI* open = GetUI(className)) return open;
  if (!ScreenRegistry::Has(className)) {
    CLog::Error("There is no screen '" + className + "'.");
    return nullptr;
  }
  // Capturing the name by reference is enough, because OpenNew calls the function before it
  // returns.
  const auto make = [&className] { return ScreenRegistry::Make(className); };
  return OpenNew(className, make, std::move(args));
}

BaseUI* UIModule::OpenNew(const std::string& className, const std::function<std::shared_ptr<BaseUI>()>& make,
                          UIArgs args) {
  std::shared_ptr<BaseUI> window;
  // An exception from make leaves no entry and gives null. One from StartOpen comes after the
  // entry, so the window stays in the table and is returned.
  try {
    window = make();
    window->self_ = window;
    uiList_[className] = window;
    window->StartOpen(std::move(args));
  } catch (const std::exception& error) {
    CLog::Error("Opening " + className + " failed: " + error.what());
  }
  return window.get();
}

BaseUI* UIModule::GetUI(const std::string& className) const {
  const auto* window = uiList_.Find(className);
  return window ? window->get() : nullptr;
}

std::vector<std::string> UIModule::OpenNames() const {
  std::vector<std::string> names;
  for (const auto& [name, window] : uiList_) names.push_back(name);
  return names;
}

// The local copy of the pointer keeps the window alive when its entry goes; `found` points into
// the table and must not be used after Remove. As the entry is gone before the routine starts, the
// same class can be opened anew while the old window is still closing.
void UIModule::CloseForName(const std::string& className) {
  const auto* found = uiList_.Find(className);
  if (!found) return;
  const std::shared_ptr<BaseUI> window = *found;
  uiList_.Remove(className);
  engine::StartRoutine(nullptr, BaseUI::CloseRoutine(window));
}

// Goes backwards through a copy of the names, since CloseForName changes the table during the
// loop.
void UIModule::CloseAll() {
  const std::vector<std::string> names = OpenNames();
  for (auto name = names.rbegin(); name != names.rend(); ++name) CloseForName(*name);
  s_reportedUIs.clear();
}

// The table is emptied before the first window closes, so code that runs during CloseUINow no
// longer finds these windows. The vector keeps them alive until the end.
void UIModule::CloseAllNow() {
  std::vector<std::shared_ptr<BaseUI>> windows;
  for (const auto& [name, window] : uiList_) windows.push_back(window);
  uiList_.Clear();
  for (auto window = windows.rbegin(); window != windows.rend(); ++window) (*window)->CloseUINow();
  s_reportedUIs.clear();
}

// The node is looked up when the template arrives, not when it is asked for. The callback also
// runs after a failed load, with null.
void UIModule::LoadUI(const std::string& path, const std::string& uiNode, LoadComplete loadComplete) {
  Resources().LoadPrefab("UI/" + path, [this, uiNode, loadComplete](const ResourcesInfoRef& record) {
    engine::SceneObject* instance = record ? record->Instantiate(true, _GetUINode(uiNode)) : nullptr;
    if (instance && instance->Rect()) instance->Rect()->Stretch();
    if (loadComplete) loadComplete(instance);
  });
}

engine::SceneObject* UIModule::_GetUINode(const std::string& name) {
  // A remembered handle counts only while its object lives; otherwise the node is searched again.
  // The canvas that stands in for an unknown node is remembered too, so the error line is not
  // repeated at each request.
  if (const auto* known = uiNodes_.Find(name); known && *known) return known->Get();
  engine::SceneObject* node = uiRoot_ ? uiRoot_->Child(name) : nullptr;
  if (!node) {
    CLog::Error("未找到UI节点:" + name);
    node = canvas_.Get();
  }
  uiNodes_[name] = node;
  return node;
}

// A maximum, not a count: open windows at places 1 and 4 give 4. Without a window on that node it
// is 0.
int32_t UIModule::GetWindowNum() const {
  int32_t highest = 0;
  for (const auto& [name, window] : uiList_)
    if (window->Node() == EUINode::UIWindow) highest = std::max(highest, window->WindowIndex());
  return highest;
}

void UIModule::ShowLoading(bool visible) {
  ExtensionMethods::SetVisible(uiRoot_ ? uiRoot_->Child("Loading") : nullptr, visible);
}

engine::Routine UIModule::UIAnim(engine::Handle<engine::SceneObject> target, EUIAnim anim) {
  // FadeOut takes 0.35 s and ScaleOut 0.2 s; whatever else is asked for, FadeIn included, takes
  // the 0.5 s of UIScaleInTime.
  const float seconds = anim == EUIAnim::FadeOut ? 0.35f : anim == EUIAnim::ScaleOut ? 0.2f : UIScaleInTime;
  return UIUtils::ObjectAnim(target, anim, seconds);
}

void UIModule::RefreshLang() {
  IUILang::RefreshAll();
}

}  // namespace GameFrame
