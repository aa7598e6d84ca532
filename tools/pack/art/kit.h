#pragma once

#include <array>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace pack {

// A drawing of content/art, as kit.json describes it. Lengths in canvas units.
struct Drawing {
  std::string file;  // SVG without extension; several entries may show the same one
  int width = 0, height = 0;
  std::array<float, 4> border{0, 0, 0, 0};  // left, top, right, bottom
  float over = 0;
  float scaleHeight = 0;
};

// One sprite of an atlas.
struct AtlasEntry {
  std::string name;
  std::string drawing;
  float scale = 2;   // pixels a unit on large screens
  float normal = 1;  // the same where a unit is about one pixel: more than 1 for what is drawn enlarged
  float round = 0;   // corners cut off, share of the side
  int sheet = 0;     // which picture of the atlas: memory is kept only for those that are drawn
};

struct AtlasPlan {
  std::string name;
  std::vector<AtlasEntry> entries;

  AtlasPlan ForNormalScreens() const;
};

// kit.json, atlases.json and textures.json.
class Kit {
 public:
  // Throws ContentError.
  explicit Kit(const std::filesystem::path& artFolder);

  const std::filesystem::path& Folder() const { return folder_; }
  const std::map<std::string, Drawing>& Drawings() const { return drawings_; }
  const std::vector<AtlasPlan>& Atlases() const { return atlases_; }
  // Pictures that code asks for by path, as covers are drawn.
  const std::map<std::string, std::string>& Textures() const { return textures_; }
  // "PublicBtn/btn_primary" for "btn_primary", the full name as it is; empty when there is no such sprite.
  std::string FullName(const std::string& sprite) const;
  const Drawing* Find(const std::string& sprite) const;  // by short or full name

 private:
  void ReadDrawings();
  void ReadAtlases();
  void AddEntries(AtlasPlan& atlas, const std::string& pattern, const AtlasEntry& looks);

  std::filesystem::path folder_;
  std::map<std::string, Drawing> drawings_;
  std::vector<AtlasPlan> atlases_;
  std::map<std::string, std::string> textures_;
  std::map<std::string, std::string> homes_;    // drawing → full name
  std::map<std::string, std::string> sprites_;  // full name → drawing
};

}  // namespace pack
