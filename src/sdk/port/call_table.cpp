#include "sdk/port/call_table.h"

#include <cctype>

namespace sdk {

std::string CallInfo::Method() const {
  std::string method(operation);
  method[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(method[0])));
  return method;
}

std::string_view CallInfo::ArgumentName(size_t index) const {
  std::string_view names = argumentNames.substr(1, argumentNames.size() - 2);
  for (; index > 0; --index) names.remove_prefix(names.find(',') + 2);
  return names.substr(0, names.find(','));
}

std::span<const CallInfo> AllCalls() {
#define SDK_ROW(...) SDK_CALL_INFO(__VA_ARGS__),
  static constexpr CallInfo calls[] = {SDK_ALL_CALLS(SDK_ROW)};
#undef SDK_ROW
  return calls;
}

}  // namespace sdk
