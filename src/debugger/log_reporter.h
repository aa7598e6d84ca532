#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/subscription.h"

namespace debugger {

// Every line of the log, from whatever thread, with how the game was doing when it came. Equal texts are kept
// once.
class LogReporter {
 public:
  // What is measured when a line is taken over.
  struct Sample {
    float time = 0;    // seconds since the program started
    float memory = 0;  // megabytes
    float fps = 0;
    uint32_t scene = 0;
  };
  struct Line {
    engine::LogKind kind = engine::LogKind::Info;
    uint32_t text = 0, place = 0;
    int32_t count = 1;  // of equal lines from equal places; on the first of them only
    Sample sample;
  };
  struct Counts {
    int32_t info = 0, warning = 0, error = 0;
    int32_t& Of(engine::LogKind kind);
  };

  // What the list shows.
  struct Choice {
    bool collapse = false;  // equal lines as one
    bool info = true, warning = true, error = true;
    std::string filter;  // what a line must contain, in letters of any case
    bool operator==(const Choice&) const = default;
  };

  static constexpr double kMostMegabytes = 20;
  static constexpr size_t kMostWaiting = 100000;
  static constexpr size_t kMostAtOnce = 500;  // the rest waits for the next frames

  LogReporter();
  // Takes over what has been written. Main thread, as all below.
  void Update(float fps);
  void Clear();

  const Choice& Chosen() const { return choice_; }
  void Choose(const Choice& choice);
  // Numbers of the lines to show, oldest first.
  const std::vector<uint32_t>& Shown() const { return shown_; }
  const Line& At(uint32_t number) const { return lines_[number]; }
  size_t LineCount() const { return lines_.size(); }
  const Counts& AllCounts() const { return counts_; }
  const Counts& CollapsedCounts() const { return collapsedCounts_; }

  const std::string& TextOf(const Line& line) const { return texts_[line.text]; }
  const std::string& SceneOf(const Line& line) const { return texts_[line.sample.scene]; }
  // The calls that led to it.
  const std::string& PlaceOf(const Line& line);

  static std::string ExportPath();
  // All lines with their places; raises when the file can't be written.
  void SaveLogsToDevice();

 private:
  struct Place {
    std::shared_ptr<const engine::LogStack> stack;
    std::string description;  // looked up when it is first read
  };
  void Add(const engine::LogLine& line, const Sample& sample);
  uint32_t NumberOf(const std::string& text);
  uint32_t NumberOf(const std::shared_ptr<const engine::LogStack>& stack);
  bool IsChosen(const Line& line);
  bool Matches(uint32_t text);

  std::mutex waitingLock_;
  std::deque<engine::LogLine> waiting_;

  std::deque<std::string> texts_;  // they never move: the table below points into them
  std::unordered_map<std::string_view, uint32_t> textNumbers_;
  std::deque<Place> places_;
  std::unordered_map<std::string_view, uint32_t> placeNumbers_;
  std::vector<Line> lines_;
  std::unordered_map<uint64_t, uint32_t> firstOf_;  // by text and place
  std::vector<uint32_t> shown_;
  std::vector<int8_t> matches_;  // by text, -1: not looked at yet
  Choice choice_;
  Counts counts_, collapsedCounts_;
  size_t bytes_ = 0;

  engine::Subscription listening_;
};

}  // namespace debugger
