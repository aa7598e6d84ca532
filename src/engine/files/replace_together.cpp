#include <charconv>

#include "engine/base/log.h"
#include "engine/files/files.h"

// All contents are first written to one file, then each to its own, and then the first is deleted. While it
// is there the others may be of different age.
namespace engine::files {

namespace {

std::string PlanIn(const std::string& folder) {
  return folder + "/unfinished";
}

// Of each file a line with its length and name, then its content.
std::string Pack(const Contents& contents) {
  std::string plan;
  for (const auto& [name, content] : contents)
    plan += std::to_string(content.size()) + " " + name + "\n" + content;
  return plan;
}

std::optional<Contents> Unpack(std::string_view plan) {
  Contents contents;
  while (!plan.empty()) {
    const size_t lineEnd = plan.find('\n');
    if (lineEnd == std::string_view::npos) return std::nullopt;
    const std::string_view line = plan.substr(0, lineEnd);
    plan.remove_prefix(lineEnd + 1);
    size_t size = 0;
    const auto [end, error] = std::from_chars(line.data(), line.data() + line.size(), size);
    const size_t digits = end - line.data();
    if (error != std::errc() || digits == line.size() || size > plan.size()) return std::nullopt;
    contents.emplace(line.substr(digits + 1), plan.substr(0, size));
    plan.remove_prefix(size);
  }
  return contents;
}

void Carry(const std::string& folder, const Contents& contents) {
  for (const auto& [name, content] : contents)
    if (const auto path = Inside(folder, name)) Replace(*path, content, Backup::KeepLast);
  Delete(PlanIn(folder));
}

}  // namespace

void ReplaceTogether(const std::string& folder, const Contents& contents) {
  Replace(PlanIn(folder), Pack(contents));
  Carry(folder, contents);
}

void FinishTogether(const std::string& folder) {
  const auto plan = Read(PlanIn(folder));
  if (!plan) return;
  if (const auto contents = Unpack(*plan)) return Carry(folder, *contents);
  Log::Write(LogKind::Warning, "Damaged file: " + PlanIn(folder));
  Delete(PlanIn(folder));
}

}  // namespace engine::files
