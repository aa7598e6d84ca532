#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/routine/routine.h"
#include "engine/tween/tween.h"
#include "framework/ui/ui_arg.h"
#include "framework/ui/ui_object.h"

// Names a screen: its class, and the folder of its template below "UI/". Stands first in the class.
#define GF_SCREEN(Class, Folder)               \
 public:                                       \
  static constexpr const char* kName = #Class; \
  std::string ClassName() const override {     \
    return kName;                              \
  }                                            \
  std::string UIPath() const override {        \
    return Folder "/" #Class;                  \
  }

namespace GameFrame {

// Where a window hangs, back to front.
enum class EUINode { UIMain, UIWindow, UIPopup, UITip, UIAlert, UIStory, UIMessage };
std::string NameOf(EUINode node);
enum class EUIAnim { None, FadeIn, FadeOut, ScaleIn, ScaleOut, Customize };

// Base of every screen. The UI module makes it, it loads its own template, opens with an animation and
// reports that it did. A screen that wants another node or other animations sets them in its constructor,
// which must do nothing else.
class BaseUI : public UIObject {
 public:
  using EUINode = GameFrame::EUINode;
  using EUIAnim = GameFrame::EUIAnim;

  virtual std::string ClassName() const = 0;
  virtual std::string UIPath() const = 0;

  // Completes when the template is bound, or the window was closed before.
  engine::Wait Await();
  bool IsLoadedOrDisposed() const { return gameObject() || isDispose_; }

  // The first argument of the type, or the one at the index; the type's default when there is none. Scripts
  // give enumerators as numbers.
  template <class T>
  T GetArg() const {
    for (const UIArg& arg : args_)
      if (const std::optional<T> value = arg.As<T>()) return *value;
    if constexpr (std::is_enum_v<T>) return static_cast<T>(GetArg<int>());
    return T();
  }
  template <class T>
  T GetArg(size_t index) const {
    return index < args_.size() ? args_[index].As<T>().value_or(T()) : T();
  }

  virtual void Refresh() {}
  // It is open and somebody asks for it again: shows it, with the new arguments if there are any.
  void OpenAgain(UIArgs args);
  virtual void Reopened() {}     // with other arguments; the template may still be on its way
  virtual void OpenLater() {}    // after the opening animation
  virtual void CloseBefore() {}  // first on every close
  virtual engine::Routine OpenAnimCustomize();
  virtual engine::Routine CloseAnimCustomize();
  virtual void CloseSelf();
  std::function<void()> CloseAction;  // called by CloseSelf before the window closes

  void VisibleBefore(bool visible) override;
  void VisibleImp(bool visible) override;  // softly, once it is open
  void Dispose() override;

  EUINode Node() const { return UINode; }
  int32_t WindowIndex() const { return windowIndex_; }

 protected:
  EUINode UINode = EUINode::UIWindow;
  EUIAnim OpenAnim = EUIAnim::FadeIn;
  EUIAnim CloseAnim = EUIAnim::FadeOut;
  bool EnableLoading = false;  // the shared loading mark while the template loads

 private:
  friend class UIModule;
  void StartOpen(UIArgs args);
  void OnTemplateLoaded(engine::SceneObject* instance);
  void ApplyWindowCanvas();
  void CloseUINow();
  void EndTouches();
  void ReportOpen();
  void ReportClose();
  engine::Routine Animation(bool opens);
  static engine::Routine OpenRoutine(std::shared_ptr<BaseUI> self);
  static engine::Routine Leave(std::shared_ptr<BaseUI> self);
  static engine::Routine CloseRoutine(std::shared_ptr<BaseUI> self);

  UIArgs args_;
  engine::Tween appearing_;
  std::weak_ptr<BaseUI> self_;
  std::string uiMode_ = "None";
  double openTime_ = 0;
  int32_t windowIndex_ = 0;
  bool canReportOpen_ = true;
  bool openReported_ = false;
};

namespace Msg {
inline constexpr Message<BaseUI*> OpenUI{"OpenUI"}, CloseUI{"CloseUI"};  // after the animation; after its end
}  // namespace Msg

}  // namespace GameFrame
