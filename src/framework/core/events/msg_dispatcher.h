#pragma once

#include <any>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/subscription.h"
#include "framework/core/events/callback.h"
#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {

using MsgArgs = std::vector<std::any>;

// Reads one argument of a message; raises when it is missing or of another type.
template <class T>
const T& MsgArg(const MsgArgs& args, size_t index) {
  const T* value = index < args.size() ? std::any_cast<T>(&args[index]) : nullptr;
  if (!value)
    throw GameFrameException("Message argument " + std::to_string(index) + " is missing or of another type.");
  return *value;
}

// Named events through which parts of the game reach each other without knowing each other. Handlers are
// called at once, in order of registration. Main thread.
class MsgDispatcher {
 public:
  using EventHandler = Callback<void(const MsgArgs&)>;

  static void AddEventListener(const std::string& name, EventHandler handler);
  static void RemoveEventListener(const std::string& name, const EventHandler& handler);
  // Listens until the token ends; keep it as a field of the object that the handler calls.
  [[nodiscard]] static engine::Subscription Subscribe(const std::string& name, EventHandler handler);

  static void SendMessage(const std::string& name, const MsgArgs& args);
  // SendMessage("GameEnterNewDay", 2, 1); texts travel as std::string.
  template <class... Values>
  requires(!(sizeof...(Values) == 1 && (std::is_same_v<std::remove_cvref_t<Values>, MsgArgs> &&
                                        ...))) static void SendMessage(const std::string& name,
                                                                       Values&&... values) {
    MsgArgs args;
    args.reserve(sizeof...(Values));
    (args.push_back(ToArgument(std::forward<Values>(values))), ...);
    SendMessage(name, std::as_const(args));
  }

 private:
  template <class T>
  static std::any ToArgument(T&& value) {
    if constexpr (std::is_convertible_v<T, const char*>) {
      return std::string(value);
    } else {
      return std::any(std::forward<T>(value));
    }
  }
};

}  // namespace GameFrame
