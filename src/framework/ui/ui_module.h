#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/routine/routine.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/modules/game_frame_module.h"
#include "framework/core/modules/registry.h"
#include "framework/ui/base_ui.h"

namespace GameFrame {

// What the windows tell the rooms above.
struct UIModuleHost {
  std::function<void(const std::string& name, const std::string& mode, const std::string& lastName,
                     const std::string& lastMode)>
      reportOpen;
  std::function<void(const std::string& name, int32_t durationMs, const std::string& mode)> reportClose;
  // A window whose template is missing or damaged; it is closed already.
  std::function<void(const std::string& className)> lost;
};

// Opens screens by class, keeps the table of open windows and the nodes they hang under.
class UIModule : public GameFrameModule {
 public:
  static constexpr float UIScaleInTime = 0.5f;

  int32_t Priority() const override { return 40; }
  void Initialize() override;
  void Shutdown() override;

  // A window that is open already is returned as it is. None when it can't even be made.
  template <class T, class... Args>
  T* Show(Args&&... args) {
    if (T* open = GetUI<T>()) return open;
    UIArgs given;
    given.reserve(sizeof...(Args));
    (given.emplace_back(std::forward<Args>(args)), ...);
    return static_cast<T*>(OpenNew(T::kName, std::make_shared<T>, std::move(given)));
  }
  template <class T>
  T* GetUI() const {
    return static_cast<T*>(GetUI(std::string(T::kName)));
  }
  template <class T>
  void Close() {
    CloseForName(T::kName);
  }
  template <class T>
  void CloseAllExclude() {
    const std::vector<std::string> names = OpenNames();
    for (auto name = names.rbegin(); name != names.rend(); ++name)
      if (*name != T::kName) CloseForName(*name);
  }
  template <class T>
  void Refresh() {
    if (T* open = GetUI<T>()) open->Refresh();
  }
  template <class T>
  void SetActive(bool visible) {
    if (T* open = GetUI<T>()) open->SetVisible(visible);
  }

  // By class name, for rooms that do not know the screen. None also for a class that no room has registered.
  BaseUI* Open(const std::string& ns, const std::string& className, UIArgs args = {});
  BaseUI* GetUI(const std::string& className) const;
  std::vector<std::string> OpenNames() const;
  void CloseForName(const std::string& className);
  void CloseAll();
  void CloseAllNow();

  using LoadComplete = std::function<void(engine::SceneObject* instance)>;
  // The template "UI/" + path as a stretched child of the node; none when it can't be loaded.
  void LoadUI(const std::string& path, const std::string& uiNode, LoadComplete loadComplete);
  engine::SceneObject* _GetUINode(const std::string& name);
  // The highest place among the open windows of the node UIWindow.
  int32_t GetWindowNum() const;
  void ShowLoading(bool visible);

  engine::SceneObject* CanvasObject() const { return canvas_.Get(); }
  engine::SceneObject* UIRoot() const { return uiRoot_.Get(); }

  // The usual animation with its usual length; ends when the animation has.
  static engine::Routine UIAnim(engine::Handle<engine::SceneObject> target, EUIAnim anim);
  // Every text and picture of the language, in hidden windows too.
  void RefreshLang();

  bool UIWindowCanvasSortingOrderBy300 = false;
  static inline std::vector<BaseUI*> s_reportedUIs;
  static UIModuleHost& Host();

 private:
  BaseUI* OpenNew(const std::string& className, const std::function<std::shared_ptr<BaseUI>()>& make,
                  UIArgs args);
  void OnUIRootLoaded(engine::SceneObject* root);

  engine::Handle<engine::SceneObject> canvas_, uiRoot_;
  OrderedMap<std::string, engine::Handle<engine::SceneObject>> uiNodes_;
  OrderedMap<std::string, std::shared_ptr<BaseUI>> uiList_;
};

// By class name.
using ScreenRegistry = Registry<std::string, BaseUI>;

}  // namespace GameFrame
