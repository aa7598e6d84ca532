#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

#include "framework/ui/ui_module.h"
#include "game/config/main/rooms.h"

namespace {

// Every text in the code of the game that is a screen's name; names also travel through constants.
std::set<std::string> NamesInCode() {
  static const std::regex kName("\"([A-Z]\\w*UI)\"");
  std::set<std::string> names;
  const auto code = std::filesystem::path(KEYLIGHT_TEST_DATA) / "../../../src/game";
  for (const auto& entry : std::filesystem::recursive_directory_iterator(code)) {
    if (entry.is_directory() || entry.path().filename() == "all_screens.cpp") continue;
    std::ifstream file(entry.path());
    for (std::string line; std::getline(file, line);) {
      if (line.find("CLog::") != std::string::npos) continue;
      for (std::sregex_iterator found(line.begin(), line.end(), kName), end; found != end; ++found)
        names.insert((*found)[1]);
    }
  }
  return names;
}

}  // namespace

// Rooms open screens by name: a slip would only be met by the player, who is told "later".
TEST(Screens, WhatCodeOpensIsThere) {
  Proj_Pvlo::RegisterScreens();
  std::set<std::string> names = NamesInCode();
  EXPECT_TRUE(names.contains("HomeUI")) << "no names were found";
  std::erase_if(names, [](const std::string& name) { return GameFrame::ScreenRegistry::Has(name); });
  EXPECT_EQ(names, std::set<std::string>());
}
