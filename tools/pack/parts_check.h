#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "pack/problems.h"

namespace pack {

// What the classes of screens and list items declare of their templates, read from the code itself:
//
//   GF_SCREEN(HomeUI, "MainMenu")                                 → UI/MainMenu/HomeUI
//   GameFrame::Part<engine::Button> btnAudio{this, "btnAudio"};   → a part with a Button
//
// So the packer knows them before the game is built, those of items included that only code makes.
class DeclaredParts {
 public:
  struct Part {
    std::string name, component;
    bool optional = false;
  };

  explicit DeclaredParts(const std::filesystem::path& code);

  // Those of its base classes included; empty for unknown classes.
  std::vector<Part> Of(const std::string& className) const;
  // The screen whose template has this path, else "".
  std::string ScreenAt(const std::string& path) const;

 private:
  struct Class {
    std::string base;
    std::vector<Part> parts;
  };
  void Read(const std::string& text);

  std::map<std::string, Class> classes_;
  std::map<std::string, std::string> screens_;  // path → class
};

// Names every part that a packed template lacks or that is of another kind than its screen or item wants.
void CheckParts(const DeclaredParts& declared, const std::string& path, const std::string& xml,
                const std::filesystem::path& file, Problems& problems);

}  // namespace pack
