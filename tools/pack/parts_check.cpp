#include "pack/parts_check.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "pack/program.h"

namespace pack {
namespace {

std::string Lower(std::string text) {
  std::transform(text.begin(), text.end(), text.begin(), [](unsigned char c) { return std::tolower(c); });
  return text;
}

// What one element can stand for besides itself.
bool Serves(const std::string& element, const std::string& wanted) {
  return wanted == element || wanted == "Node" || (element == "Button" && wanted == "Image");
}

}  // namespace

PartsCheck::PartsCheck(const std::filesystem::path& list) {
  if (list.empty() || !std::filesystem::exists(list)) return;
  try {
    nlohmann::json::parse(ReadFile(list)).get_to(screens_);
  } catch (const nlohmann::json::exception& error) {
    throw ContentError(list.string() + ": " + error.what());
  }
}

void PartsCheck::Check(const std::string& path, const std::vector<Part>& parts, const std::filesystem::path& file,
                       Problems& problems) const {
  auto screen = screens_.find(path);
  if (screen == screens_.end()) return;
  for (const auto& [name, type] : screen->second) {
    const auto found = std::find_if(parts.begin(), parts.end(), [&](const Part& part) { return part.name == name; });
    if (found != parts.end()) {
      if (!Serves(found->type, type))
        problems.Add(file, found->line, "\"" + name + "\" is a <" + found->type + ">, the screen wants a <" + type + ">");
      continue;
    }
    const auto close = std::find_if(parts.begin(), parts.end(), [&](const Part& part) {
      return Lower(part.name) == Lower(name) && !screen->second.contains(part.name);
    });
    std::string text = "there is no part \"" + name + "\", a <" + type + ">";
    if (close != parts.end()) text += "; is it \"" + close->name + "\" in line " + std::to_string(close->line) + "?";
    problems.Add(file, 0, text);
  }
}

}  // namespace pack
