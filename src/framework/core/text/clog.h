/*
 * Offers variadic logging calls that turn their arguments into TextValues and pass them on as one
 * list to the private writers. Apart from Error, the calls ask IsShowLog first, so a hidden line
 * costs no conversion or joining, though the caller still evaluates the arguments.
 */
#pragma once

#include <initializer_list>
#include <string>

#include "framework/core/text/text.h"

namespace GameFrame {

// The defaults give white.
struct LogColor {
  float r = 1, g = 1, b = 1;  // 0 to 1
};

// The game's log lines. Values are joined with ", "; lines carry a tag that names the channel. Any thread.
class CLog {
 public:
  // Governs everything but Error.
  static void SetIsShowLog(bool show);
  static bool IsShowLog();

  template <class... Values>
  static void Log(const Values&... values) {
    if (IsShowLog()) WriteTagged("MyGame", {TextValue(values)...});
  }
  template <class... Values>
  static void LogCode(const Values&... values) {
    if (IsShowLog()) WriteTagged("Code", {TextValue(values)...});
  }
  template <class... Values>
  static void CodeLog(const Values&... values) {
    LogCode(values...);
  }
  template <class... Values>
  static void LogProcedure(const Values&... values) {
    if (IsShowLog()) WriteTagged("Procedure", {TextValue(values)...});
  }
  template <class... Values>
  static void LogByColor(const LogColor& color, const Values&... values) {
    if (IsShowLog()) WriteTagged("MyGame", {TextValue(values)...}, &color);
  }
  template <class... Values>
  static void LogCodeByColor(const LogColor& color, const Values&... values) {
    if (IsShowLog()) WriteTagged("Code", {TextValue(values)...}, &color);
  }
  template <class... Values>
  static void Warning(const Values&... values) {
    if (IsShowLog()) WriteWarning({TextValue(values)...});
  }
  // Not held back by IsShowLog, so errors are written even while the other lines are hidden.
  template <class... Values>
  static void Error(const Values&... values) {
    WriteError({TextValue(values)...});
  }

 private:
  using Values = std::initializer_list<TextValue>;
  // The list and the texts its values point to last only for the call, so a writer must finish
  // with them before it returns.
  static void WriteTagged(const char* tag, Values values, const LogColor* color = nullptr);
  static void WriteWarning(Values values);
  static void WriteError(Values values);
};

}  // namespace GameFrame
