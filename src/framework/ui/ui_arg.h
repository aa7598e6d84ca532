#pragma once

#include <any>
#include <concepts>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/handle.h"

namespace GameFrame {

// What a window is given when it opens: a value of any type. Texts arrive as std::string, however they were
// written; things that may end are found by any of their classes, and no more once they are gone.
class UIArg {
 public:
  template <class T>
  requires(!std::same_as<std::remove_cvref_t<T>, UIArg>) UIArg(T&& value) {
    if constexpr (std::is_convertible_v<T, const char*>)
      value_ = std::string(value);
    else if constexpr (std::is_convertible_v<T, engine::Mortal*>)
      value_ = engine::Handle<engine::Mortal>(value);
    else
      value_ = std::forward<T>(value);
  }

  template <class T>
  std::optional<T> As() const {
    if constexpr (std::is_class_v<std::remove_pointer_t<T>> && std::is_pointer_v<T>) {
      const auto* thing = std::any_cast<engine::Handle<engine::Mortal>>(&value_);
      if (T found = thing ? dynamic_cast<T>(thing->Get()) : nullptr) return found;
    }
    const T* exact = std::any_cast<T>(&value_);
    return exact ? std::optional<T>(*exact) : std::nullopt;
  }

 private:
  std::any value_;
};

using UIArgs = std::vector<UIArg>;

}  // namespace GameFrame
