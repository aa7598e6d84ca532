/*
 * Drives components through waking, enabling, starting, stepping and destruction, with one shared
 * State behind all calls. Added wakes a component at once or lets it sleep while a Building
 * exists, and Update compares the wanted state with the last one told. Ending only silences
 * objects and clears their handles; the memory stays in the buried lists until RemoveMarked. The
 * component lists hold raw pointers, so they must be purged before that memory goes.
 */
#include "engine/scene/lifetime.h"

#include <algorithm>
#include <exception>
#include <utility>

#include "engine/base/log.h"

namespace engine {
namespace {

struct State {
  std::vector<SceneObject*> roots;
  int runningScene = 1;
  // Depth of nested Building objects; components sleep while it is above 0.
  int building = 0;
  std::vector<Component*> sleeping;
  std::vector<Component*> starting;
  std::vector<Component*> stepping[3];  // frame, fixed, late
  // Objects given to Destroy, still attached to their parents until RemoveMarked.
  std::vector<SceneObject*> marked;
  // Detached and owned here, so pointers to them stay usable until the lists are freed.
  std::vector<std::unique_ptr<SceneObject>> buriedObjects;
  std::vector<std::unique_ptr<Component>> buriedComponents;
};

// Never destroyed: handles and statics of other files may still look at it when the program ends.
State& Get() {
  static State& state = *new State;
  return state;
}

std::vector<Component*>& Stepping(Component::Step step) {
  return Get().stepping[step == Component::kFrame ? 0 : step == Component::kFixed ? 1 : 2];
}

// One component's error must not end the frame for all others.
template <class Call>
void Guarded(const Component* component, const char* what, Call call) {
  try {
    call();
  } catch (const std::exception& error) {
    Log::Write(LogKind::Exception,
               std::string(what) + " of \"" + component->Object()->Name() + "\" failed: " + error.what());
  }
}

}  // namespace

Lifetime::Building::Building() {
  ++Get().building;
}

Lifetime::Building::~Building() {
  if (--Get().building > 0) return;
  // Taken out first, since an Awake may open another Building that fills and empties the list. All
  // of the batch wake before the first OnEnable.
  const auto sleeping = std::exchange(Get().sleeping, {});
  for (Component* component : sleeping) Wake(component);
  Update(sleeping);
}

std::vector<SceneObject*>& Lifetime::Roots() {
  return Get().roots;
}
int& Lifetime::RunningScene() {
  return Get().runningScene;
}

void Lifetime::Added(Component* component) {
  if (Get().building > 0) {
    Get().sleeping.push_back(component);
    return;
  }
  Wake(component);
  Update(component);
}

void Lifetime::Wake(Component* component) {
  // It may have been removed while it slept.
  if (component->ended_) return;
  component->awake_ = true;
  Guarded(component, "Awake", [&] { component->Awake(); });
  // Asked after Awake, so Awake can still influence the answer.
  const unsigned steps = component->Steps();
  for (auto step : {Component::kFrame, Component::kFixed, Component::kLate})
    if (steps & step) Stepping(step).push_back(component);
}

void Lifetime::Update(Component* component) {
  const bool live = component->awake_ && component->IsLive();
  if (live == component->live_) return;
  // Set before the callback, so that a callback leading back here compares with the new state.
  component->live_ = live;
  // Switching off and on before the first frame can enter it twice; StartNew skips the second
  // entry by started_.
  if (live && !component->started_) Get().starting.push_back(component);
  if (live)
    Guarded(component, "OnEnable", [&] { component->OnEnable(); });
  else
    Guarded(component, "OnDisable", [&] { component->OnDisable(); });
}

void Lifetime::Update(const std::vector<Component*>& components) {
  for (Component* component : components) Update(component);
}

void Lifetime::End(Component* component) {
  // Makes IsLive false, so Update calls OnDisable while handles still lead to the component.
  component->ended_ = true;
  Update(component);
  component->Die();
}

void Lifetime::EndTree(SceneObject* object) {
  // The list grows while it is walked, so parents come before their children and no recursion is
  // needed.
  std::vector<SceneObject*> objects{object};
  std::vector<Component*> components;
  for (size_t i = 0; i < objects.size(); ++i) {
    SceneObject* one = objects[i];
    one->ended_ = true;
    one->activeInTree_ = false;
    for (auto& component : one->components_) components.push_back(component.get());
    for (auto& child : one->children_) objects.push_back(child.get());
  }
  for (Component* component : components) component->ended_ = true;
  // All hear of it before the first handle reads as none.
  Update(components);
  for (Component* component : components) component->Die();
  for (SceneObject* one : objects) one->Die();
}

void Lifetime::MarkForRemoval(SceneObject* object) {
  Get().marked.push_back(object);
}

void Lifetime::SayDestroyed(Component* component) {
  // Clearing the flag keeps OnDestroy to one call, and a component that never woke gets none.
  if (!component->awake_) return;
  component->awake_ = false;
  Guarded(component, "OnDestroy", [&] { component->OnDestroy(); });
}

void Lifetime::SayDestroyed(SceneObject* object) {
  if (object->gone_) return;
  object->gone_ = true;
  // Indexes and a fresh size each round, because OnDestroy may add to these lists.
  for (size_t i = 0; i < object->components_.size(); ++i) SayDestroyed(object->components_[i].get());
  for (size_t i = 0; i < object->children_.size(); ++i) SayDestroyed(object->children_[i].get());
}

void Lifetime::RemoveNow(SceneObject* object) {
  SayDestroyed(object);
  // Detach gives nothing when the object was already taken out, for example by DestroyNow after
  // Destroy.
  if (auto owned = object->Detach()) Bury(std::move(owned));
}

void Lifetime::Bury(std::unique_ptr<Component> component) {
  SayDestroyed(component.get());
  Get().buriedComponents.push_back(std::move(component));
}

void Lifetime::Bury(std::unique_ptr<SceneObject> object) {
  Get().buriedObjects.push_back(std::move(object));
}

void Lifetime::StartNew() {
  auto& starting = Get().starting;
  // The size is read anew each round: what a Start call enables is started in the same pass.
  for (size_t i = 0; i < starting.size(); ++i) {
    Component* component = starting[i];
    if (component->started_ || !component->live_) continue;
    component->started_ = true;
    Guarded(component, "Start", [&] { component->Start(); });
  }
  starting.clear();
}

void Lifetime::Step(Component::Step step, float seconds) {
  auto& stepping = Stepping(step);
  // Components that join during the step wait for the next one. Indexes stay valid when the list
  // grows and moves.
  const size_t count = stepping.size();
  for (size_t i = 0; i < count; ++i) {
    Component* component = stepping[i];
    if (!component->live_ || !component->started_) continue;
    Guarded(component, "A step", [&] {
      if (step == Component::kFrame)
        component->OnFrame(seconds);
      else if (step == Component::kFixed)
        component->OnFixedStep();
      else
        component->OnLateFrame();
    });
  }
}

void Lifetime::RemoveMarked() {
  auto& state = Get();
  for (size_t i = 0; i < state.marked.size(); ++i) RemoveNow(state.marked[i]);
  state.marked.clear();
  if (state.buriedObjects.empty() && state.buriedComponents.empty()) return;
  // Also what was added below an object after its end.
  for (auto& object : state.buriedObjects) EndTree(object.get());
  const auto ended = [](const Component* component) { return component->ended_; };
  // The lists must forget ended components before the memory is freed at the end of this function.
  std::erase_if(state.starting, ended);
  std::erase_if(state.sleeping, ended);
  for (auto& list : state.stepping) std::erase_if(list, ended);
  // What destructors destroy in turn waits for the next frame's end.
  const auto objects = std::exchange(state.buriedObjects, {});
  const auto components = std::exchange(state.buriedComponents, {});
}

}  // namespace engine
