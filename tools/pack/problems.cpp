#include "pack/problems.h"

namespace pack {

void Problems::Add(const std::filesystem::path& file, int line, std::string_view text) {
  std::string entry = file.string();
  if (line > 0) entry += ":" + std::to_string(line);
  entry += ": ";
  entry += text;
  lines_.push_back(std::move(entry));
}

std::string Problems::ToText() const {
  std::string text;
  for (const std::string& line : lines_) text += line + "\n";
  return text;
}

void Problems::ThrowIfAny() const {
  if (!lines_.empty()) throw ContentError(ToText());
}

}  // namespace pack
