#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/base/subscription.h"

namespace engine {

enum class LogKind : uint8_t { Info, Warning, Error, Exception };

// Where a line was written. Only the addresses are kept; names and line numbers are looked up in Text.
class LogStack;
std::string DescribeLogStack(const LogStack& stack);

struct LogLine {
  LogKind kind = LogKind::Info;
  std::string text;
  std::shared_ptr<const LogStack> stack;  // none when nobody listens
};

// The program's log: standard error and everybody who listens.
class Log {
 public:
  // Any thread.
  static void Write(LogKind kind, const std::string& text);
  // The listener is called on the thread that writes the line, in order of subscription. Lines that it writes
  // itself are not sent to listeners again.
  [[nodiscard]] static Subscription Listen(std::function<void(const LogLine&)> listener);
  // Lines of this kind or worse go to standard error; Info at start.
  static void SetPrinted(LogKind least);
};

}  // namespace engine
