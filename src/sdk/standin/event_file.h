#pragma once

#include <cstdint>
#include <fstream>
#include <span>
#include <string>
#include <string_view>
#include <unordered_set>

#include "engine/files/line_file.h"
#include "sdk/port/sdk_value.h"

namespace sdk {

// Everything that the game reports, one JSON object a line in "events.jsonl" and, before those,
// "events.old.jsonl".
class EventFile {
 public:
  static constexpr int64_t kMostBytes = 2 << 20;

  explicit EventFile(const std::string& folder, int64_t mostBytes = kMostBytes);
  // A report call with its arguments; names ending in "OnlyOnce" count once per event and label, also across
  // runs.
  void Write(std::string_view method, std::span<const SdkValue> arguments);

 private:
  bool IsFirst(std::string_view method, std::span<const SdkValue> arguments);

  engine::files::LineFile file_;
  std::ofstream onceFile_;
  std::unordered_set<std::string> once_;
};

}  // namespace sdk
