#pragma once

#include <concepts>
#include <cstddef>
#include <cstring>
#include <functional>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace GameFrame {

template <class Signature>
class Callback;

// A callable that can be compared, as lists need it that remove what was added. Made from an object and its
// operation, two callbacks are equal when both are the same; made from a lambda, a callback equals its copies
// only. A lambda may leave the arguments out.
template <class R, class... Args>
class Callback<R(Args...)> {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}

  template <class F>
  requires(!std::same_as<std::remove_cvref_t<F>, Callback> &&
           (std::is_invocable_r_v<R, F&, Args...> || std::is_invocable_r_v<R, F&>)) Callback(F&& call) {
    if constexpr (requires { call == nullptr; }) {
      if (call == nullptr) return;
    }
    auto target = std::make_shared<Target>();
    if constexpr (std::is_invocable_r_v<R, F&, Args...>) {
      target->call = std::forward<F>(call);
    } else {
      target->call = [call = std::forward<F>(call)](Args...) mutable -> R { return call(); };
    }
    target_ = std::move(target);
  }

  template <class Object, class Base, class... MethodArgs>
  requires std::derived_from<Object, Base> Callback(Object* object, R (Base::*method)(MethodArgs...)) {
    auto target = std::make_shared<Target>();
    if constexpr (sizeof...(MethodArgs) == 0 && sizeof...(Args) != 0) {
      target->call = [object, method](Args...) -> R { return (object->*method)(); };
    } else {
      target->call = [object, method](Args... args) -> R {
        return (object->*method)(std::forward<Args>(args)...);
      };
    }
    static_assert(sizeof(method) <= sizeof(target->method));
    target->object = static_cast<Base*>(object);
    target->methodType = &typeid(method);
    std::memcpy(target->method, &method, sizeof(method));
    target_ = std::move(target);
  }

  R operator()(Args... args) const {
    const auto keep = target_;  // the callback may end its owner, and with it this object
    return keep->call(std::forward<Args>(args)...);
  }
  explicit operator bool() const { return target_ != nullptr; }

  friend bool operator==(const Callback& a, const Callback& b) {
    if (a.target_ == b.target_) return true;
    return a.target_ && b.target_ && a.target_->object && a.target_->object == b.target_->object &&
           *a.target_->methodType == *b.target_->methodType &&
           std::memcmp(a.target_->method, b.target_->method, sizeof(a.target_->method)) == 0;
  }

 private:
  struct Target {
    std::function<R(Args...)> call;
    const void* object = nullptr;
    const std::type_info* methodType = nullptr;
    unsigned char method[16] = {};
  };
  std::shared_ptr<Target> target_;
};

}  // namespace GameFrame
