/*
 * Joins TextValues into lines and writes them to the engine's log as info, warning or error. The
 * flag behind IsShowLog is atomic, as several threads may log at once. The writers here do not
 * test it; the templates in the header do so before they call.
 */
#include "framework/core/text/clog.h"

#include <algorithm>
#include <atomic>
#include <cmath>

#include "engine/base/log.h"
#include "engine/base/reset.h"

namespace GameFrame {
namespace {

std::atomic<bool> isShown{true};

const engine::OnReset reset(engine::ResetStep::Memory, [] { isShown = true; });

std::string Joined(std::initializer_list<TextValue> values) {
  std::string text;
  for (const TextValue& value : values) {
    if (&value != values.begin()) text += ", ";
    text += value.IsNone() ? "null" : value.ToString();
  }
  return text;
}

// Parts are clamped, scaled and rounded to two digits each: 0.5 gives 127.5, then 128, then "80".
std::string HexOf(const LogColor& color) {
  std::string hex;
  for (const float part : {color.r, color.g, color.b}) {
    hex += TextValue(static_cast<int>(std::lround(std::clamp(part, 0.f, 1.f) * 255))).ToString("X2");
  }
  return hex;
}

}  // namespace

void CLog::SetIsShowLog(bool show) {
  isShown = show;
}
bool CLog::IsShowLog() {
  return isShown;
}

// A null color leaves the text without color markup.
void CLog::WriteTagged(const char* tag, Values values, const LogColor* color) {
  std::string text = Joined(values);
  if (color) text = "<color=#" + HexOf(*color) + ">" + text + "</color>";
  engine::Log::Write(engine::LogKind::Info, text + "\nCPAPI:{\"cmd\":\"Filter\" \"name\":\"" + tag + "\"}");
}
void CLog::WriteWarning(Values values) {
  engine::Log::Write(engine::LogKind::Warning, Joined(values));
}
void CLog::WriteError(Values values) {
  engine::Log::Write(engine::LogKind::Error, Joined(values));
}

}  // namespace GameFrame
