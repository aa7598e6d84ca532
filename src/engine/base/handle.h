#pragma once
// References to things that may end at any moment. Main thread only.
#include <cstddef>
#include <type_traits>
#include <utility>

namespace engine {

// Base of everything that others refer to with a Handle.
class Mortal {
 public:
  struct Pulse {
    bool alive = true;
    int holders = 1;
  };

  Mortal() : pulse_(new Pulse) {}
  Mortal(const Mortal&) : pulse_(new Pulse) {}
  Mortal& operator=(const Mortal&) { return *this; }
  virtual ~Mortal() {
    pulse_->alive = false;
    Drop(pulse_);
  }

  static void Drop(Pulse* pulse) {
    if (pulse && --pulse->holders == 0) delete pulse;
  }
  Pulse* GetPulse() const { return pulse_; }

 protected:
  // From here on every handle reads as none, though the memory lives until the frame's end.
  void Die() { pulse_->alive = false; }

 private:
  Pulse* pulse_;
};

// Reads as none once the object is gone.
template <class T>
class Handle {
 public:
  Handle() = default;
  Handle(std::nullptr_t) {}
  Handle(T* object) : object_(object), pulse_(object ? object->GetPulse() : nullptr) { Hold(); }
  template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
  Handle(const Handle<U>& other) : Handle(static_cast<T*>(other.Get())) {}
  Handle(const Handle& other) : object_(other.object_), pulse_(other.pulse_) { Hold(); }
  Handle(Handle&& other) noexcept
      : object_(std::exchange(other.object_, nullptr)), pulse_(std::exchange(other.pulse_, nullptr)) {}
  Handle& operator=(Handle other) noexcept {
    std::swap(object_, other.object_);
    std::swap(pulse_, other.pulse_);
    return *this;
  }
  ~Handle() { Mortal::Drop(pulse_); }

  T* Get() const { return pulse_ && pulse_->alive ? object_ : nullptr; }
  T* operator->() const { return Get(); }
  T& operator*() const { return *Get(); }
  explicit operator bool() const { return Get() != nullptr; }
  bool operator==(const Handle& other) const { return Get() == other.Get(); }
  bool operator==(const T* other) const { return Get() == other; }

 private:
  void Hold() {
    if (pulse_) ++pulse_->holders;
  }
  T* object_ = nullptr;
  Mortal::Pulse* pulse_ = nullptr;
};

}  // namespace engine
