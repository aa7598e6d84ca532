#pragma once

#include <any>
#include <concepts>
#include <cstddef>
#include <memory>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

#include "framework/core/data/ordered_map.h"
#include "framework/core/events/callback.h"
#include "framework/core/events/event.h"
#include "framework/core/modules/game_frame_module.h"
#include "framework/core/text/class_name.h"
#include "framework/core/text/game_frame_exception.h"
#include "framework/core/text/text.h"

namespace GameFrame {

template <class T>
class IFsm;

// One state of a machine that belongs to a T. States name themselves for texts:
// static constexpr const char* ClassName = "PatchInit";
template <class T>
class FsmState {
 public:
  using EventHandler = Callback<void(IFsm<T>*, const void* sender, const std::any& userData)>;

  virtual ~FsmState() = default;
  virtual void OnInit(IFsm<T>* fsm) {}
  virtual void OnEnter(IFsm<T>* fsm) {}
  virtual void OnUpdate(IFsm<T>* fsm, float elapseSeconds, float realElapseSeconds) {}
  virtual void OnLeave(IFsm<T>* fsm, bool isShutdown) {}
  // Overrides call the base.
  virtual void OnDestroy(IFsm<T>* fsm) { events_.Clear(); }

 protected:
  void SubscribeEvent(int eventId, EventHandler handler) { events_[eventId].Add(std::move(handler)); }
  void UnsubscribeEvent(int eventId, const EventHandler& handler) {
    if (auto* event = events_.Find(eventId)) event->Remove(handler);
  }
  // Everything has happened when it returns: the old state left, the new one entered.
  template <class TState>
  void ChangeState(IFsm<T>* fsm) {
    if (!fsm) throw GameFrameException("FSM is invalid.");
    fsm->template Change<TState>();
  }

 private:
  friend class IFsm<T>;
  OrderedMap<int, Event<IFsm<T>*, const void*, const std::any&>> events_;
};

// What the manager of all machines needs to know of one.
class FsmBase {
 public:
  virtual ~FsmBase() = default;
  const std::string& FullName() const { return fullName_; }
  bool IsDestroyed() const { return destroyed_; }
  virtual bool IsRunning() const = 0;
  virtual std::string CurrentStateName() const = 0;
  float CurrentStateTime() const { return static_cast<float>(stateTime_); }

 protected:
  friend class FsmManager;
  virtual void Update(float elapseSeconds, float realElapseSeconds) = 0;
  virtual void Shutdown() = 0;

  std::string fullName_;
  double stateTime_ = 0;
  bool destroyed_ = false;
};

// A state on its way into a machine, with the name that texts use for it.
template <class T>
struct NamedState {
  NamedState(std::nullptr_t) {}
  template <std::derived_from<FsmState<T>> TState>
  NamedState(std::unique_ptr<TState> made) : state(std::move(made)), name(ClassNameOf<TState>()) {}

  std::unique_ptr<FsmState<T>> state;
  std::string name;
};

// A state machine that belongs to a T. It stands in one state at a time; states change from inside their own
// calls.
template <class T>
class IFsm : public FsmBase {
 public:
  using States = std::vector<NamedState<T>>;

  T* Owner() const { return owner_; }
  FsmState<T>* CurrentState() const { return current_; }
  bool IsRunning() const override { return current_ != nullptr; }
  std::string CurrentStateName() const override { return NameOf(current_); }
  std::string NameOf(const FsmState<T>* state) const {
    for (const auto& entry : states_) {
      if (entry.state.get() == state) return entry.name;
    }
    return {};
  }
  template <class TState>
  bool HasState() const {
    return Find(typeid(TState)) != nullptr;
  }

  template <class TState>
  void Start() {
    if (IsRunning()) throw GameFrameException("FSM is running, can not start again.");
    Enter(Require<TState>("FSM '{0}' can not start state '{1}' which is not exist."));
  }
  // Handlers that the current state has subscribed under the id are called at once.
  void FireEvent(const void* sender, int eventId, const std::any& userData = {}) {
    if (!current_) return;
    const auto* event = current_->events_.Find(eventId);
    if (event) (*event)(this, sender, userData);
  }

 private:
  friend class FsmState<T>;
  friend class FsmManager;

  IFsm(T* owner, States states) : owner_(owner), states_(std::move(states)) {}
  FsmState<T>* Find(const std::type_info& type) const {
    for (const auto& entry : states_) {
      if (typeid(*entry.state) == type) return entry.state.get();
    }
    return nullptr;
  }
  template <class TState>
  FsmState<T>* Require(const char* message) const {
    if (FsmState<T>* state = Find(typeid(TState))) return state;
    throw GameFrameException(Utility::Text::Format(message, fullName_, ClassNameOf<TState>()));
  }
  template <class TState>
  void Change() {
    if (!current_) throw GameFrameException("Current state is invalid.");
    FsmState<T>* next = Require<TState>("FSM '{0}' can not change state to '{1}' which is not exist.");
    current_->OnLeave(this, false);
    if (!destroyed_) Enter(next);
  }
  void Enter(FsmState<T>* state) {
    stateTime_ = 0;
    current_ = state;
    state->OnEnter(this);
  }
  void Update(float elapseSeconds, float realElapseSeconds) override {
    if (!current_) return;
    stateTime_ += elapseSeconds;
    current_->OnUpdate(this, elapseSeconds, realElapseSeconds);
  }
  void Shutdown() override {
    destroyed_ = true;
    if (FsmState<T>* last = std::exchange(current_, nullptr)) last->OnLeave(this, true);
    for (const auto& entry : states_) entry.state->OnDestroy(this);
  }

  T* owner_;
  States states_;
  FsmState<T>* current_ = nullptr;
};

class IFsmManager {
 public:
  virtual ~IFsmManager() = default;
  virtual bool DestroyFsm(FsmBase* fsm) = 0;
};

// All state machines of the program.
class FsmManager : public GameFrameModule, public IFsmManager {
 public:
  static constexpr const char* ClassName = "GameFrame.FsmManager";

  // Not running yet. The manager owns it until DestroyFsm.
  template <class T>
  IFsm<T>* CreateFsm(T* owner, typename IFsm<T>::States states) {
    return CreateFsm(std::string(), owner, std::move(states));
  }
  template <class T>
  IFsm<T>* CreateFsm(const std::string& name, T* owner, typename IFsm<T>::States states);

  // May be called from inside a state; the machine's memory lasts until the next frame.
  bool DestroyFsm(FsmBase* fsm) override;
  std::vector<FsmBase*> GetAllFsms() const;

  void OnUpdate(float elapseSeconds, float realElapseSeconds) override;
  void Shutdown() override;

 private:
  bool Has(const std::string& fullName) const;

  std::vector<std::shared_ptr<FsmBase>> machines_;
  std::vector<std::shared_ptr<FsmBase>> ended_;
};

// MakeStates<PatchManager, PatchInit, PatchDone>(): one new state of each type.
template <class T, class... TStates>
typename IFsm<T>::States MakeStates() {
  typename IFsm<T>::States states;
  (states.push_back(std::make_unique<TStates>()), ...);
  return states;
}

template <class T>
IFsm<T>* FsmManager::CreateFsm(const std::string& name, T* owner, typename IFsm<T>::States states) {
  if (!owner) throw GameFrameException("FSM owner is invalid.");
  if (states.empty()) throw GameFrameException("FSM states is invalid.");
  for (const auto& entry : states) {
    if (!entry.state) throw GameFrameException("FSM states is invalid.");
  }
  const std::string fullName = name.empty() ? ClassNameOf<T>() : ClassNameOf<T>() + "." + name;
  if (Has(fullName)) throw GameFrameException(Utility::Text::Format("Already exist FSM '{0}'.", fullName));

  std::shared_ptr<IFsm<T>> machine(new IFsm<T>(owner, std::move(states)));
  machine->fullName_ = fullName;
  for (const auto& entry : machine->states_) {
    if (machine->Find(typeid(*entry.state)) != entry.state.get()) {
      throw GameFrameException(
          Utility::Text::Format("FSM '{0}' state '{1}' is already exist.", fullName, entry.name));
    }
  }
  machines_.push_back(machine);
  for (const auto& entry : machine->states_) entry.state->OnInit(machine.get());
  return machine.get();
}

}  // namespace GameFrame
