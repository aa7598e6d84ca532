/*
 * Walks through the sources and reports each quoted include whose folder the including file's
 * folder may not use. The rules come from the list at KEYLIGHT_ROOMS, and FolderOf brings sources
 * and includes to the same form of key.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <sstream>
#include <string>

namespace {

namespace fs = std::filesystem;
using Rooms = std::map<std::string, std::set<std::string>>;  // folder → those that it can use

const fs::path kSources = fs::path(KEYLIGHT_TEST_DATA) / "../../src";

// The first word of a line is a folder and the rest are those it can use: "a b c" gives a the set
// {a, b, c}. Nothing is followed further, so what b can use has to be listed for a too.
Rooms ReadRooms() {
  Rooms rooms;
  std::ifstream file(KEYLIGHT_ROOMS);
  for (std::string line; std::getline(file, line);) {
    std::istringstream words(line);
    std::string folder;
    words >> folder;
    std::set<std::string>& usable = rooms[folder];
    usable.insert(folder);
    for (std::string other; words >> other;) usable.insert(other);
  }
  return rooms;
}

std::string FolderOf(const std::string& path) {
  return fs::path(path).parent_path().string();
}

}  // namespace

// src/CMakeLists.txt says which rooms may use which; a linker alone would not mind an arrow that points up.
TEST(House, RoomsUseOnlyWhatLiesBelowThem) {
  const Rooms rooms = ReadRooms();
  // A list that cannot be opened gives an empty map; this stops the test before every source is
  // reported as homeless.
  ASSERT_GT(rooms.size(), 50u);
  const std::regex include("#include \"([^\"]+)\"");
  for (const auto& entry : fs::recursive_directory_iterator(kSources)) {
    if (entry.path().extension() != ".cpp" && entry.path().extension() != ".h") continue;
    const std::string path = fs::relative(entry.path(), kSources).string();
    const auto room = rooms.find(FolderOf(path));
    if (room == rooms.end()) {
      ADD_FAILURE() << path << " lies in no room of src/CMakeLists.txt";
      continue;
    }
    std::ifstream file(entry.path());
    int number = 0;
    for (std::string line; std::getline(file, line);) {
      ++number;
      std::smatch found;
      // The whole line has to match, so an include with a remark behind it is passed over.
      if (std::regex_match(line, found, include) && !room->second.contains(FolderOf(found[1])))
        ADD_FAILURE() << "src/" << path << ":" << number << " uses " << found[1]
                      << ", which does not lie below " << room->first;
    }
  }
}
