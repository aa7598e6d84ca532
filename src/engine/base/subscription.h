#pragma once

#include <functional>
#include <utility>

namespace engine {

// Somebody's interest in an event, a timer or a list. It ends with its owner: keep it as a field and the
// callback can never outlive the object that it calls.
class Subscription {
 public:
  Subscription() = default;
  explicit Subscription(std::function<void()> end) : end_(std::move(end)) {}
  Subscription(Subscription&& other) noexcept : end_(std::exchange(other.end_, nullptr)) {}
  Subscription& operator=(Subscription&& other) noexcept {
    if (this != &other) {
      End();
      end_ = std::exchange(other.end_, nullptr);
    }
    return *this;
  }
  ~Subscription() { End(); }

  void End() {
    if (auto end = std::exchange(end_, nullptr)) end();
  }
  explicit operator bool() const { return end_ != nullptr; }

 private:
  std::function<void()> end_;
};

}  // namespace engine
