#pragma once

#include <cstddef>
#include <memory>
#include <vector>

#include "engine/base/subscription.h"
#include "framework/core/events/callback.h"

namespace GameFrame {

// Logs the exception in flight: one bad listener stops nobody else.
void LogCallbackException();

// An ordered list of handlers that all get the same call. Handlers may add and remove handlers, themselves
// too, send the same event again, and even end the event: one added during a call first takes part in the
// next call, a removed one is not called any more. Main thread.
template <class... Args>
class Event {
 public:
  using Handler = Callback<void(Args...)>;

  // The same handler added twice is called twice.
  void Add(Handler handler) { list_->entries.push_back(std::make_shared<Entry>(Entry{std::move(handler)})); }

  // Takes away the equal handler that was added last; nothing when there is none.
  bool Remove(const Handler& handler) {
    for (size_t i = list_->entries.size(); i-- > 0;) {
      if (list_->entries[i]->live && list_->entries[i]->handler == handler) {
        list_->Drop(i);
        return true;
      }
    }
    return false;
  }

  // The handler takes part until the token ends.
  [[nodiscard]] engine::Subscription Subscribe(Handler handler) {
    Add(std::move(handler));
    return engine::Subscription([list = std::weak_ptr(list_), entry = std::weak_ptr(list_->entries.back())] {
      const auto heldList = list.lock();
      const auto heldEntry = entry.lock();
      if (heldList && heldEntry) heldList->Drop(heldEntry);
    });
  }

  void operator()(Args... args) const {
    const auto list = list_;
    const Walk walk(*list);
    const size_t count = list->entries.size();
    for (size_t i = 0; i < count; ++i) {
      const auto entry = list->entries[i];
      if (!entry->live) continue;
      try {
        entry->handler(args...);
      } catch (...) {
        LogCallbackException();
      }
    }
  }

  void Clear() {
    for (size_t i = list_->entries.size(); i-- > 0;) list_->Drop(i);
  }
  size_t Count() const { return list_->Live(); }
  bool IsEmpty() const { return Count() == 0; }

 private:
  struct Entry {
    Handler handler;
    bool live = true;
  };
  struct List {
    std::vector<std::shared_ptr<Entry>> entries;
    int walks = 0;
    bool hasDead = false;

    void Drop(size_t i) {
      entries[i]->live = false;
      if (walks > 0) {
        hasDead = true;
      } else {
        entries.erase(entries.begin() + static_cast<std::ptrdiff_t>(i));
      }
    }
    void Drop(const std::shared_ptr<Entry>& entry) {
      for (size_t i = 0; i < entries.size(); ++i) {
        if (entries[i] == entry) return Drop(i);
      }
    }
    size_t Live() const {
      size_t live = 0;
      for (const auto& entry : entries) live += entry->live;
      return live;
    }
  };
  struct Walk {
    explicit Walk(List& walked) : list(walked) { ++list.walks; }
    ~Walk() {
      if (--list.walks == 0 && list.hasDead) {
        std::erase_if(list.entries, [](const auto& entry) { return !entry->live; });
        list.hasDead = false;
      }
    }
    List& list;
  };

  std::shared_ptr<List> list_ = std::make_shared<List>();
};

}  // namespace GameFrame
