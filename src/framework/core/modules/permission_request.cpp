/*
 * Turns a text of two numbers into the thresholds for asking, so "3_90" means 3 entries and 90
 * seconds.
 */
#include "framework/core/modules/permission_request.h"

#include <string_view>

#include "engine/base/numbers.h"
#include "framework/core/text/clog.h"

namespace GameFrame {

bool PermissionRequestBase::ParsingParams(const std::string& text) {
  const size_t bar = text.find('_');
  // Demands exactly one underscore.
  if (bar == text.npos || text.find('_', bar + 1) != text.npos) {
    CLog::Error("解析[" + text + "]参数失败，参数格式错误=");
    return false;
  }
  const std::string_view whole = text;
  const auto entries = engine::ToNumber<int32_t>(whole.substr(0, bar));
  const auto seconds = engine::ToNumber<float>(whole.substr(bar + 1));
  if (!entries || !seconds) {
    CLog::Error("解析参数失败，解析[" + text + "]时发生了异常");
    return false;
  }
  // Stored only after both parts were read, so a bad text leaves the former thresholds whole.
  needOpenUICount = *entries;
  needGameTimes = *seconds;
  return true;
}

}  // namespace GameFrame
