#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "pack/problems.h"
#include "pack/templates/compiler.h"

namespace pack {

// Compares the parts of templates with those that the screen classes declare. The list is what "keylight parts" prints:
//
//   {"UI/MainMenu/HomeUI": {"btnAudio": "Button", "textTip": "Text"}, …}
//
// Types are those of the engine's components; "Node" stands for any object.
class PartsCheck {
 public:
  // Without a file nothing is checked.
  explicit PartsCheck(const std::filesystem::path& list);
  void Check(const std::string& path, const std::vector<Part>& parts, const std::filesystem::path& file,
             Problems& problems) const;

 private:
  std::map<std::string, std::map<std::string, std::string>> screens_;
};

}  // namespace pack
