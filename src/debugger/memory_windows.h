#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "debugger/census.h"
#include "debugger/scrollable_debugger_window.h"
#include "engine/base/date_time.h"

namespace debugger {

// What was in memory at one moment, largest first.
struct MemorySnapshot {
  struct Sample : LoadedObject {
    bool highlight = false;  // the like of it stands before it: perhaps loaded twice
  };
  struct Record {
    std::string name;  // of the type
    int32_t count = 0;
    int64_t size = 0;
  };

  static MemorySnapshot Of(std::vector<LoadedObject> objects);
  std::vector<Record> ByType() const;

  engine::DateTime time;
  std::vector<Sample> samples;
  int64_t size = 0, duplicateSize = 0;
  int32_t duplicateCount = 0;
};

// How many objects of each type there are, and how much they take.
class RuntimeMemorySummaryWindow final : public ScrollableDebuggerWindowBase {
 private:
  void OnDrawScrollableWindow() override;

  std::optional<MemorySnapshot> snapshot_;
  std::vector<MemorySnapshot::Record> records_;
};

// The objects of one kind, one by one.
class RuntimeMemoryInformationWindow final : public ScrollableDebuggerWindowBase {
 public:
  static constexpr size_t ShowSampleCount = 300;
  using TakeCensus = std::vector<LoadedObject> (*)();
  RuntimeMemoryInformationWindow(std::string kind, TakeCensus census)
      : kind_(std::move(kind)), census_(census) {}

 private:
  void OnDrawScrollableWindow() override;
  std::string Summary() const;

  std::string kind_;
  TakeCensus census_;
  std::optional<MemorySnapshot> snapshot_;
};

}  // namespace debugger
