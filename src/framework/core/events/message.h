#pragma once

#include <any>
#include <optional>
#include <type_traits>
#include <utility>

#include "framework/core/events/msg_dispatcher.h"

namespace GameFrame {

// A message of the dispatcher, declared once beside whoever sends it, with its name and what it carries:
//
//   namespace Msg {
//   inline constexpr Message<TouchDetectType> Touch_ShowTouchDetect{"Touch_ShowTouchDetect"};
//   }
//   Msg::Touch_ShowTouchDetect.Send(type);
//   listening_ = Msg::Touch_ShowTouchDetect.Listen([this](TouchDetectType type) { … });
//
// Windows and rows listen by UIObject::Listen. A last argument of std::optional may be left out by the
// sender.
template <class... Args>
class Message {
 public:
  constexpr explicit Message(const char* name) : name_(name) {}
  constexpr const char* Name() const { return name_; }

  void Send(std::type_identity_t<Args>... args) const {
    MsgArgs packed;
    (Pack(packed, std::move(args)), ...);
    MsgDispatcher::SendMessage(name_, std::as_const(packed));
  }
  // Until the token ends. The handler may leave the arguments out.
  [[nodiscard]] engine::Subscription Listen(Callback<void(Args...)> handler) const {
    return MsgDispatcher::Subscribe(name_, [handler = std::move(handler)](const MsgArgs& args) {
      Call(handler, args, std::index_sequence_for<Args...>());
    });
  }

 private:
  template <class T>
  struct Carried {
    static T Of(const MsgArgs& args, size_t index) { return MsgArg<T>(args, index); }
  };
  template <class T>
  struct Carried<std::optional<T>> {
    static std::optional<T> Of(const MsgArgs& args, size_t index) {
      return index < args.size() ? std::optional(MsgArg<T>(args, index)) : std::nullopt;
    }
  };
  template <class T>
  static void Pack(MsgArgs& packed, T value) {
    packed.push_back(std::any(std::move(value)));
  }
  template <class T>
  static void Pack(MsgArgs& packed, std::optional<T> value) {
    if (value) packed.push_back(std::any(std::move(*value)));
  }
  template <size_t... I>
  static void Call(const Callback<void(Args...)>& handler, const MsgArgs& args, std::index_sequence<I...>) {
    handler(Carried<Args>::Of(args, I)...);
  }

  const char* name_;
};

}  // namespace GameFrame
