/*
 * Connects the parts that a screen class declares with the objects of its template, by name, and
 * ends what the screen has gathered. The parts enter themselves in parts_ while the screen is
 * constructed; initGameObject later binds them and then runs the hooks, so hooks can rely on bound
 * parts. Taps, effects, subscriptions and items are collected along the way, and Dispose ends them
 * together.
 */
#include "framework/ui/ui_object.h"

#include <cxxabi.h>

#include <cstdlib>

#include "engine/assets/parts.h"
#include "engine/assets/template.h"
#include "engine/ui/controls.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/core/text/clog.h"
#include "framework/ui/object_extensions.h"

namespace GameFrame {

namespace {

// Templates may be of another version than the program. The screen goes on without what it lacks.
engine::SceneObject* MakeStandIn(const PartBase& part, engine::SceneObject* window) {
  engine::SceneObject* const hidden = engine::SceneObject::Create("missing", window);
  hidden->SetActive(false);
  engine::SceneObject* const standIn = engine::SceneObject::Create(part.Name(), hidden);
  // With a component of the wanted type in place, the second Bind in BindParts can succeed. A type
  // that the registry does not know is left out.
  if (auto component = engine::ComponentRegistry::Make(part.TypeName()))
    standIn->AddComponent(std::move(component));
  engine::SceneObject::Create("text", standIn)->Add<engine::Text>();  // buttons are told what to say
  return standIn;
}

}  // namespace

// Stores the address of the part, so a part has to stay where it was constructed, as a member of
// its owner does.
PartBase::PartBase(UIObject* owner, const char* name, bool optional) : name_(name), optional_(optional) {
  owner->parts_.push_back(this);
}

// Cuts off the namespaces: "engine::Image" becomes "Image". Without a colon, rfind gives npos, and
// npos + 1 is 0, so the whole name stays. If the name can't be demangled, the raw one is used;
// freeing null is allowed.
std::string PartBase::Readable(const std::type_info& type) {
  char* text = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
  const std::string name = text ? text : type.name();
  std::free(text);
  return name.substr(name.rfind(':') + 1);
}

void UIObject::initGameObject(engine::SceneObject* object) {
  gameObject_ = object;
  Normalize();
  BindParts();
  object->SetActive(true);
  InitializeComponent();
  Initialize();
  // Read after Initialize, so that a SetVisible(false) made there is kept. Otherwise the flag
  // still has its starting value, true, and the window is shown.
  const bool visible = isVisible_;
  VisibleBefore(visible);
  VisibleImp(visible);
  isVisible_ = visible;
  InitializeSkin();
  Awake();
}

void UIObject::BindParts() {
  objectList_.Clear();
  if (const auto* list = gameObject_->Get<engine::Parts>())
    for (const auto& part : list->All()) objectList_.Add(part.name, part.object);
  for (PartBase* part : parts_) {
    const auto* object = objectList_.Find(part->Name());
    // Bind is also called with null for a name that the template lacks. It can fail for an object
    // that is there too, when the component is missing; an optional part is then simply left
    // unbound.
    if (part->Bind(object ? object->Get() : nullptr) || part->IsOptional()) continue;
    CLog::Error("The template '" + gameObject_->Name() + "' has no part '" + part->Name() + "' with a " +
                part->TypeName() + ".");
    part->Bind(MakeStandIn(*part, gameObject()));
  }
}

engine::SceneObject* UIObject::Get(const std::string& name) const {
  if (const auto* object = objectList_.Find(name)) return object->Get();
  CLog::Error("未找到GameObject对象,请在UIOutlet中设置:" + name);
  return nullptr;
}

// The wanted type serves the error text alone; whether the child has such a component is found out
// by GetComponen.
engine::SceneObject* UIObject::ChildAt(const std::string& path, engine::SceneObject* parent,
                                       const std::type_info& wanted) const {
  if (!parent) parent = gameObject();
  engine::SceneObject* child = parent ? parent->Child(path) : nullptr;
  if (!child)
    CLog::Error("父对象[" + (parent ? parent->Name() : "") + "],子路径[" + path + "]下未找到[" +
                PartBase::Readable(wanted) + "]类型的对象");
  return child;
}

// The flag changes last, so both hooks can still read the previous state with IsVisible.
void UIObject::SetVisible(bool visible) {
  VisibleBefore(visible);
  VisibleImp(visible);
  isVisible_ = visible;
}

void UIObject::ShowObject(const std::vector<engine::SceneObject*>& objects) {
  for (engine::SceneObject* object : objects) ExtensionMethods::SetVisible(object, true);
}

void UIObject::HideAllObject() {
  for (const auto& [name, object] : objectList_) ExtensionMethods::SetVisible(object.Get(), false);
}

void UIObject::Normalize() {
  if (gameObject_) gameObject_->SetLocalScale(1);
}

void UIObject::VisibleImp(bool visible) {
  ExtensionMethods::SetVisible(gameObject(), visible);
}

void UIObject::OnTap(engine::SceneObject* object, AudioDefine sound, std::function<void()> action) {
  if (!object) return;
  // The sound comes first, as the action may close or dispose of the window.
  auto tapped = [action = std::move(action), sound] {
    PlaySound(sound);
    action();
  };
  if (auto* button = object->GetAbove<engine::Button>())
    button->clicked.Add(this, std::move(tapped));
  else
    object->GetOrAdd<engine::PointerRelay>()->click.Add(
        this, [tapped = std::move(tapped)](const engine::PointerEvent&) { tapped(); });
}

BaseEffect* UIObject::ShowEffect(UiEffect id, engine::SceneObject* parent) {
  // Clearing out finished effects here keeps the list from growing while a window stays open. In a
  // std::list the others keep their addresses.
  effects_.remove_if([](const ShownEffect& effect) { return !effect.Get(); });  // over by themselves
  effects_.emplace_back().Show(id, parent);
  return effects_.back().Get();
}

void UIObject::Keep(std::shared_ptr<UIObject> item) {
  // Items that were disposed of early are let go here, so a window that makes rows again and again
  // does not collect dead ones.
  std::erase_if(items_, [](const auto& one) { return one->IsDisposed(); });
  items_.push_back(std::move(item));
}

void UIObject::Dispose() {
  // Qualified, because the member Dispose hides the function for lists. Items go first, while the
  // objects of this window are still known.
  GameFrame::Dispose(items_);
  kept_.clear();
  effects_.clear();
  isDispose_ = true;
  objectList_.Clear();
  gameObject_ = nullptr;
  Die();  // its routines, tweens and listeners must not run on without the parts
}

}  // namespace GameFrame
