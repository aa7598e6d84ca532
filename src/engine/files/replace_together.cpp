#include <filesystem>
#include <set>
#include <sstream>

#include "engine/files/files.h"
#include "engine/files/write_steps.h"

// Each content is first written whole beside its file. Then a list of their names tells that all are there,
// and each takes the place of its file. While there is a list, the files may be of different age.
namespace engine::files {

namespace {

constexpr const char* kNext = ".next";

std::string ListIn(const std::string& folder) {
  return folder + "/unfinished";
}

std::set<std::string> Lines(const std::string& text) {
  std::istringstream lines(text);
  std::set<std::string> names;
  for (std::string name; std::getline(lines, name);) names.insert(name);
  return names;
}

void WriteBeside(const std::string& folder, const Contents& contents) {
  MakeFolder(folder);
  std::string names;
  for (const auto& [name, content] : contents) {
    if (!Inside(folder, name)) continue;
    WriteAll(folder + "/" + name + kNext, content);
    names += name + "\n";
  }
  Replace(ListIn(folder), names);
}

}  // namespace

void ReplaceTogether(const std::string& folder, const Contents& contents) {
  FinishTogether(folder);
  try {
    WriteBeside(folder, contents);
  } catch (...) {
    for (const auto& [name, content] : contents) Delete(folder + "/" + name + kNext);
    throw;
  }
  FinishTogether(folder);
}

void FinishTogether(const std::string& folder) {
  const auto list = Read(ListIn(folder));
  if (!list) return;
  for (const std::string& name : Lines(*list)) {
    const auto path = Inside(folder, name);
    if (path && Exists(*path + kNext)) TakePlace(*path + kNext, *path, Backup::KeepLast);
  }
  FlushFolder(folder);
  Delete(ListIn(folder));
}

}  // namespace engine::files
