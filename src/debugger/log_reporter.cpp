/*
 * Takes log lines from a locked queue into numbered tables. Equal texts and equal call stacks
 * share a number, scene names are numbered among the texts, and a line holds just these numbers.
 * Add keeps the counts and the shown list current line by line, while Choose builds the shown list
 * afresh. When the estimate in bytes_ reaches its limit, the tables are emptied and numbering
 * starts at 0 again.
 */
#include "debugger/log_reporter.h"

#include <algorithm>
#include <cctype>
#include <iterator>
#include <utility>

#include "debugger/gui.h"
#include "debugger/process_memory.h"
#include "engine/base/clock.h"
#include "engine/base/log_stack.h"
#include "engine/files/files.h"
#include "engine/scene/scenes.h"

namespace debugger {

using engine::LogKind;
using engine::LogLine;

namespace {

// The game's lines end with a tag for log windows that choose by it.
std::string Readable(const std::string& text) {
  // Without the tag, find gives npos and substr keeps the whole text.
  return text.substr(0, text.find("\nCPAPI:"));
}

bool IsSameLetter(char a, char b) {
  // The casts matter: tolower is undefined for negative values, which the bytes of letters beyond
  // ASCII can have as char.
  return std::tolower(static_cast<unsigned char>(a)) == std::tolower(static_cast<unsigned char>(b));
}

}  // namespace

int32_t& LogReporter::Counts::Of(LogKind kind) {
  return kind == LogKind::Info ? info : kind == LogKind::Warning ? warning : error;
}

LogReporter::LogReporter() {
  Clear();
  listening_ = engine::Log::Listen([this](const LogLine& line) {
    const std::lock_guard hold(waitingLock_);
    // A full queue loses its oldest line to make room for the new one.
    if (waiting_.size() >= kMostWaiting) waiting_.pop_front();
    waiting_.push_back(line);
  });
}

void LogReporter::Update(float fps) {
  std::vector<LogLine> arrived;
  {
    // The lock is held just for the move. The lines are added after its release, because writing
    // to the log further down can lead back to the listener, which takes the same lock. With 1200
    // lines waiting, three updates take 500, 500 and 200.
    const std::lock_guard hold(waitingLock_);
    const auto end = waiting_.begin() + static_cast<ptrdiff_t>(std::min(waiting_.size(), kMostAtOnce));
    arrived.assign(std::make_move_iterator(waiting_.begin()), std::make_move_iterator(end));
    waiting_.erase(waiting_.begin(), end);
  }
  if (arrived.empty()) return;
  Sample sample{static_cast<float>(engine::Clock::SteadySeconds()),
                static_cast<float>(ProcessMemory::Resident() / 1048576.0), fps,
                NumberOf(engine::Scenes::ActiveName())};
  for (const LogLine& line : arrived) {
    Add(line, sample);
    if (bytes_ < kMostMegabytes * 1048576) continue;
    Clear();
    // Clear made the old scene number void, so the name is numbered again for the lines still to
    // come in this batch.
    sample.scene = NumberOf(engine::Scenes::ActiveName());
    engine::Log::Write(LogKind::Warning, "The debugger held 20 MB of log lines and begins anew.");
  }
}

// Numbers of lines, texts and places from before are invalid afterwards. The choice and the
// waiting lines stay.
void LogReporter::Clear() {
  lines_.clear();
  firstOf_.clear();
  shown_.clear();
  matches_.clear();
  textNumbers_.clear();
  texts_.clear();
  placeNumbers_.clear();
  places_.clear();
  counts_ = collapsedCounts_ = {};
  bytes_ = 0;
}

void LogReporter::Add(const LogLine& line, const Sample& sample) {
  const Line added{line.kind, NumberOf(Readable(line.text)), NumberOf(line.stack), 1, sample};
  const auto number = static_cast<uint32_t>(lines_.size());
  // Text in the upper 32 bits, place in the lower: text 3 at place 5 gives 3 * 2^32 + 5. Lines
  // count as equal when both agree, whatever their kind or sample.
  const uint64_t pair = uint64_t{added.text} << 32 | added.place;
  const auto [first, isNew] = firstOf_.emplace(pair, number);
  ++counts_.Of(line.kind);
  if (isNew)
    ++collapsedCounts_.Of(line.kind);
  else
    ++lines_[first->second].count;
  lines_.push_back(added);
  bytes_ += sizeof(Line) + sizeof(uint32_t);
  // When collapsed, a repeat is not listed; it has only raised the count of its first line.
  if ((isNew || !choice_.collapse) && IsChosen(added)) shown_.push_back(number);
}

uint32_t LogReporter::NumberOf(const std::string& text) {
  const auto known = textNumbers_.find(text);
  if (known != textNumbers_.end()) return known->second;
  const auto number = static_cast<uint32_t>(texts_.size());
  // The key must view the string stored in texts_, not the argument, which may be gone after the
  // call.
  textNumbers_.emplace(texts_.emplace_back(text), number);
  bytes_ += text.size() + 100;
  Gui::NeedLetters(text);
  return number;
}

uint32_t LogReporter::NumberOf(const std::shared_ptr<const engine::LogStack>& stack) {
  const auto* const bytes = reinterpret_cast<const char*>(stack->addresses.data());
  const std::string_view key(bytes, stack->count * sizeof(stack->addresses[0]));
  const auto [place, isNew] = placeNumbers_.emplace(key, static_cast<uint32_t>(places_.size()));
  if (isNew) {
    // The key views the addresses inside the stack, so the pointer kept here also keeps the key
    // valid.
    places_.push_back({stack, {}});
    bytes_ += sizeof(engine::LogStack) + 100;
  }
  return place->second;
}

const std::string& LogReporter::PlaceOf(const Line& line) {
  Place& place = places_[line.place];
  if (place.description.empty()) place.description = engine::DescribeLogStack(*place.stack);
  return place.description;
}

void LogReporter::Choose(const Choice& choice) {
  if (choice == choice_) return;
  // The remembered matches depend on the filter alone and survive a change of kinds or collapsing.
  if (choice.filter != choice_.filter) matches_.clear();
  choice_ = choice;
  shown_.clear();
  for (uint32_t i = 0; i < lines_.size(); ++i) {
    const Line& line = lines_[i];
    const bool isFirst = firstOf_.at(uint64_t{line.text} << 32 | line.place) == i;
    if ((isFirst || !choice_.collapse) && IsChosen(line)) shown_.push_back(i);
  }
}

bool LogReporter::IsChosen(const Line& line) {
  const bool isKind = line.kind == LogKind::Info      ? choice_.info
                      : line.kind == LogKind::Warning ? choice_.warning
                                                      : choice_.error;
  return isKind && (choice_.filter.empty() || Matches(line.text));
}

bool LogReporter::Matches(uint32_t text) {
  // Texts that came since the last resize start at -1, so each text is searched once per filter,
  // however many lines share it.
  if (text >= matches_.size()) matches_.resize(texts_.size(), -1);
  int8_t& match = matches_[text];
  if (match < 0) {
    const std::string &whole = texts_[text], &part = choice_.filter;
    match = std::search(whole.begin(), whole.end(), part.begin(), part.end(), IsSameLetter) != whole.end();
  }
  return match;
}

std::string LogReporter::ExportPath() {
  return engine::files::UserFolder() + "/logs.txt";
}

void LogReporter::SaveLogsToDevice() {
  static constexpr const char* kKinds[] = {"Log", "Warning", "Error", "Exception"};
  std::string text;
  for (const Line& line : lines_)
    text +=
        std::string(kKinds[static_cast<int>(line.kind)]) + '\n' + TextOf(line) + '\n' + PlaceOf(line) + '\n';
  // The message follows the writing, so it is not in the file it speaks of, and is not logged if
  // the writing raises.
  engine::files::Replace(ExportPath(), text);
  engine::Log::Write(LogKind::Info, "Saving logs to " + ExportPath());
}

}  // namespace debugger
