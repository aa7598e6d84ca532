#pragma once
// A list of listeners. Listeners may be added and removed while it is raised.
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/handle.h"
#include "engine/base/log.h"

namespace engine {

template <class... Args>
class Signal {
 public:
  using Listener = std::function<void(Args...)>;

  Signal() = default;
  // Copies of a control start without listeners.
  Signal(const Signal&) {}
  Signal& operator=(const Signal&) { return *this; }

  int Add(Listener listener) { return Insert(std::move(listener), {}, false); }
  // Silent as soon as the owner is gone.
  int Add(Mortal* owner, Listener listener) { return Insert(std::move(listener), owner, true); }
  void Remove(int id) {
    if (!entries_) return;
    for (auto& entry : *entries_)
      if (entry.id == id) entry.id = 0;
    SweepList(*entries_);
  }
  void Clear() {
    if (!entries_) return;
    for (auto& entry : *entries_) entry.id = 0;
    SweepList(*entries_);
  }
  bool Empty() const {
    if (!entries_) return true;
    for (const auto& entry : *entries_)
      if (entry.id && (!entry.owned || entry.owner)) return false;
    return true;
  }

  // Who joins during the call first hears the next one. The signal itself may end in a listener. One that
  // fails stops nobody else.
  void Raise(Args... args) const {
    if (!entries_) return;
    const Raising entries(entries_);
    const size_t count = entries->size();
    for (size_t i = 0; i < count; ++i) {
      auto& entry = (*entries)[i];
      if (!entry.id || (entry.owned && !entry.owner)) continue;
      const Listener call = entry.listener;
      try {
        call(args...);
      } catch (const std::exception& error) {
        Log::Write(LogKind::Exception, std::string("A listener failed: ") + error.what());
      }
    }
  }

 private:
  struct Entry {
    int id;
    Listener listener;
    Handle<Mortal> owner;
    bool owned;
  };
  struct Entries : std::vector<Entry> {
    int raising = 0;
  };

  class Raising {
   public:
    explicit Raising(std::shared_ptr<Entries> entries) : entries_(std::move(entries)) { ++entries_->raising; }
    ~Raising() {
      --entries_->raising;
      SweepList(*entries_);
    }
    Raising(const Raising&) = delete;
    Entries* operator->() const { return entries_.get(); }
    Entries& operator*() const { return *entries_; }

   private:
    std::shared_ptr<Entries> entries_;
  };

  int Insert(Listener listener, Handle<Mortal> owner, bool owned) {
    if (!entries_) entries_ = std::make_shared<Entries>();
    entries_->push_back({++lastId_, std::move(listener), std::move(owner), owned});
    return lastId_;
  }
  static void SweepList(Entries& entries) {
    if (!entries.raising)
      std::erase_if(entries, [](const Entry& e) { return !e.id || (e.owned && !e.owner); });
  }

  std::shared_ptr<Entries> entries_;  // none until somebody listens
  int lastId_ = 0;
};

}  // namespace engine
