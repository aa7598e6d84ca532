#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace pack {

struct ViewOptions {
  std::filesystem::path packed;        // what Pack wrote
  std::vector<std::string> templates;  // "UI/MainMenu/HomeUI"; later ones over earlier ones
  std::filesystem::path png;
  int width = 1920, height = 1080;
  int items = 4;       // how many copies of its item a list shows
  double seconds = 2;  // how long it lives before the picture is taken
};

// Draws templates as the game does, without the game, into a picture. Throws when something is missing.
void View(const ViewOptions& options);

}  // namespace pack
