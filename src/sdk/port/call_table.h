#pragma once

#include <array>
#include <cstddef>
#include <span>
#include <string>
#include <string_view>

#include "sdk/port/call_list.h"
#include "sdk/port/sdk_value.h"

namespace sdk {

// The classes of the device that take calls.
struct DeviceClass {
  static constexpr std::string_view Game = "com.tavren.game.GameActHelper";
  static constexpr std::string_view Activity = "com.tavren.common.BaseActivityHelper";
  static constexpr std::string_view Ads = "com.tavren.ad.AdsManagerTemplate";
  static constexpr std::string_view Feed = "com.tavren.game.feed.Cocos2dxAdsViewHelper";
  static constexpr std::string_view Share = "com.tavren.game.helper.ShareHelper";
  static constexpr std::string_view Pay = "com.tavren.ad.PayManagerTemplate";
};

enum CallFlags : unsigned {
  Secret = 1,       // arguments and answer are masked in every log
  Quiet = 2,        // polled so often that it writes no line
  ManagerLine = 4,  // a second line by the manager, also while the device is switched off
};

struct CallInfo {
  static constexpr size_t kMostArguments = 8;

  std::string_view deviceClass;
  std::string_view operation;
  std::string_view argumentNames;  // "(path, isLoop)"
  unsigned flags = 0;
  ValueKind result = ValueKind::None;
  size_t argumentCount = 0;
  std::array<ValueKind, kMostArguments> arguments{};

  std::string Method() const;  // the device's name for the operation
  bool IsMethod(std::string_view method) const;
  std::string_view ArgumentName(size_t index) const;
};

// All rows of the call list, in its order.
std::span<const CallInfo> AllCalls();
// None for a method that the game never calls like this.
const CallInfo* FindCall(std::string_view method, size_t argumentCount);

namespace detail {

template <class T>
constexpr ValueKind kindOf = ValueKind::None;
template <>
inline constexpr ValueKind kindOf<bool> = ValueKind::Bool;
template <>
inline constexpr ValueKind kindOf<int32_t> = ValueKind::Int;
template <>
inline constexpr ValueKind kindOf<int64_t> = ValueKind::Long;
template <>
inline constexpr ValueKind kindOf<float> = ValueKind::Float;
template <>
inline constexpr ValueKind kindOf<std::string> = ValueKind::Text;
template <>
inline constexpr ValueKind kindOf<std::string_view> = ValueKind::Text;
template <>
inline constexpr ValueKind kindOf<std::vector<int32_t>> = ValueKind::Ints;
template <>
inline constexpr ValueKind kindOf<std::vector<std::string>> = ValueKind::Texts;

template <class Signature>
struct KindsOf;
template <class Result, class... Arguments>
struct KindsOf<Result(Arguments...)> {
  static constexpr CallInfo Make(std::string_view deviceClass, std::string_view operation,
                                 std::string_view names, unsigned flags) {
    return {deviceClass,
            operation,
            names,
            flags,
            kindOf<Result>,
            sizeof...(Arguments),
            {kindOf<std::remove_cvref_t<Arguments>>...}};
  }
};

}  // namespace detail
}  // namespace sdk

// The CallInfo of a row of the call list.
#define SDK_CALL_INFO(cls, flags, Result, Operation, parameters, names)                             \
  ::sdk::detail::KindsOf<Result parameters>::Make(::sdk::DeviceClass::cls, #Operation, #names, [] { \
    using enum ::sdk::CallFlags;                                                                    \
    return unsigned(flags);                                                                         \
  }())
