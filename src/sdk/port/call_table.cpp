/*
 * Builds the call list into one compile-time table and searches it from the front, matching a
 * device method to an operation that differs only in the case of its first letter.
 */
#include "sdk/port/call_table.h"

#include <cctype>

namespace sdk {

std::string CallInfo::Method() const {
  std::string method(operation);
  method[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(method[0])));
  return method;
}

bool CallInfo::IsMethod(std::string_view method) const {
  return method.size() == operation.size() && method.substr(1) == operation.substr(1) &&
         method[0] == std::tolower(static_cast<unsigned char>(operation[0]));
}

std::string_view CallInfo::ArgumentName(size_t index) const {
  std::string_view names = argumentNames.substr(1, argumentNames.size() - 2);
  // With "(path, isLoop)" and index 1, the comma is at 4, so 6 characters go and "isLoop" remains.
  // The index must be below argumentCount.
  for (; index > 0; --index) names.remove_prefix(names.find(',') + 2);
  return names.substr(0, names.find(','));
}

std::span<const CallInfo> AllCalls() {
#define SDK_ROW(...) SDK_CALL_INFO(__VA_ARGS__),
  static constexpr CallInfo calls[] = {SDK_ALL_CALLS(SDK_ROW)};
#undef SDK_ROW
  return calls;
}

const CallInfo* FindCall(std::string_view method, size_t argumentCount) {
  for (const CallInfo& call : AllCalls()) {
    if (call.argumentCount == argumentCount && call.IsMethod(method)) return &call;
  }
  return nullptr;
}

}  // namespace sdk
