#pragma once

#include <functional>
#include <list>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/handle.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/events/message.h"
#include "framework/effects/shown_effect.h"
#include "framework/ui/part.h"

namespace GameFrame {

enum class AudioDefine : int32_t;  // rows of the table of sounds
inline constexpr AudioDefine kTapSound{1003};

// Binds an instance of a template: a screen or an item of a list. It is no scene component; the instance may
// end before it. Routines, tweens and listeners that belong to it end with it.
class UIObject : public engine::Mortal {
 public:
  // Screens and rows write these without their namespace.
  template <class T>
  using Part = GameFrame::Part<T>;
  using ObjectPart = GameFrame::ObjectPart;
  using ShownEffect = GameFrame::ShownEffect;
  using UiEffect = GameFrame::UiEffect;
  using AudioDefine = GameFrame::AudioDefine;

  // Binds the instance and runs the hooks, Awake included.
  void initGameObject(engine::SceneObject* object);
  engine::SceneObject* gameObject() const { return gameObject_.Get(); }
  engine::RectTransform* rectTransform() const { return gameObject_ ? gameObject_->Rect() : nullptr; }

  // A part by name, for names that are only known at run time. Missing: an error line, and none.
  engine::SceneObject* Get(const std::string& name) const;
  template <class T>
  T* Get(const std::string& name) const {
    engine::SceneObject* object = Get(name);
    return object ? object->Get<T>() : nullptr;
  }
  // Of the child at the path below the parent, or below the instance.
  template <class T>
  T* GetComponen(const std::string& path, engine::SceneObject* parent = nullptr) const {
    engine::SceneObject* child = ChildAt(path, parent, typeid(T));
    return child ? child->Get<T>() : nullptr;
  }

  // What a window or a row does in one line each. All of it ends with Dispose.
  //
  //   OnTap(btnBuy, [this] { Buy(); });
  //   OnTap(btnBack, AudioDefine::close, [this] { CloseSelf(); });
  //   Listen(Msg::UI_RefreshPlayerCurrency, [this] { ShowGold(); });

  template <class... Args>
  void Listen(const Message<Args...>& message, std::type_identity_t<Callback<void(Args...)>> handler) {
    Keep(message.Listen(std::move(handler)));
  }
  // Sounds and calls when the object, or the button that it is a part of, is tapped, not while the window
  // closes. No object is allowed. Screens that must not react before they have faded in add taps in
  // OpenLater.
  void OnTap(engine::SceneObject* object, AudioDefine sound, std::function<void()> action);
  void OnTap(engine::SceneObject* object, std::function<void()> action) {
    OnTap(object, kTapSound, std::move(action));
  }
  void OnTap(const PartBase& part, AudioDefine sound, std::function<void()> action) {
    OnTap(part.Object(), sound, std::move(action));
  }
  void OnTap(const PartBase& part, std::function<void()> action) {
    OnTap(part.Object(), kTapSound, std::move(action));
  }
  // An effect of the interface in the middle of the object. For one that comes and goes: a ShownEffect.
  BaseEffect* ShowEffect(UiEffect id, engine::SceneObject* parent);
  BaseEffect* ShowEffect(UiEffect id, const PartBase& parent) { return ShowEffect(id, parent.Object()); }
  // A row, a card, a page: a BaseItem on a copy of the pattern, below the parent. It may be disposed earlier.
  template <class Item, class... Args>
  std::shared_ptr<Item> MakeItem(const engine::SceneObject* pattern, engine::SceneObject* parent,
                                 Args&&... args) {
    auto item = std::make_shared<Item>(std::forward<Args>(args)...);
    Keep(item);
    item->Instantiate(pattern, parent);
    return item;
  }
  void Keep(std::shared_ptr<UIObject> item);
  void Keep(engine::Subscription subscription) { kept_.push_back(std::move(subscription)); }

  // Shown and hidden by scale; the instance stays active.
  void SetVisible(bool visible);
  bool IsVisible() const { return isVisible_; }
  static void ShowObject(const std::vector<engine::SceneObject*>& objects);
  void HideAllObject();
  bool IsDisposed() const { return isDispose_; }

  // Hooks, in the order in which binding calls them.
  virtual void InitializeComponent() {}
  virtual void Initialize() {}
  virtual void VisibleBefore(bool visible) {}
  virtual void VisibleImp(bool visible);
  virtual void InitializeSkin() {}
  virtual void Awake() {}

  virtual void Normalize();
  virtual void Dispose();

  const std::vector<PartBase*>& DeclaredParts() const { return parts_; }

 protected:
  UIObject() = default;
  bool isDispose_ = false;

 private:
  friend class PartBase;
  engine::SceneObject* ChildAt(const std::string& path, engine::SceneObject* parent,
                               const std::type_info& wanted) const;
  void BindParts();

  std::vector<PartBase*> parts_;
  OrderedMap<std::string, engine::Handle<engine::SceneObject>> objectList_;
  engine::Handle<engine::SceneObject> gameObject_;
  bool isVisible_ = true;
  std::vector<engine::Subscription> kept_;
  std::list<ShownEffect> effects_;
  std::vector<std::shared_ptr<UIObject>> items_;
};

// Ends all items of a list, which is empty from then on.
template <class Item>
void Dispose(std::vector<std::shared_ptr<Item>>& items) {
  for (const auto& item : std::exchange(items, {})) item->Dispose();
}

}  // namespace GameFrame
