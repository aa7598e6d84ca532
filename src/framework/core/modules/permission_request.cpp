#include "framework/core/modules/permission_request.h"

#include <charconv>
#include <string_view>

#include "framework/core/text/clog.h"

namespace GameFrame {
namespace {

template <class T>
bool ReadNumber(std::string_view text, T& number) {
  const auto end = std::from_chars(text.data(), text.data() + text.size(), number);
  return end.ec == std::errc() && end.ptr == text.data() + text.size();
}

}  // namespace

bool PermissionRequestBase::ParsingParams(const std::string& text) {
  const size_t bar = text.find('_');
  if (bar == text.npos || text.find('_', bar + 1) != text.npos) {
    CLog::Error("解析[" + text + "]参数失败，参数格式错误=");
    return false;
  }
  int32_t entries = 0;
  float seconds = 0;
  const std::string_view whole = text;
  if (!ReadNumber(whole.substr(0, bar), entries) || !ReadNumber(whole.substr(bar + 1), seconds)) {
    CLog::Error("解析参数失败，解析[" + text + "]时发生了异常");
    return false;
  }
  needOpenUICount = entries;
  needGameTimes = seconds;
  return true;
}

}  // namespace GameFrame
