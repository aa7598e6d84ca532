/*
 * Reads the art folder's JSON files into lookup tables for drawings, atlases and sprites. Drawings
 * come first, because the patterns of the atlases and the names in the textures are matched
 * against them. From the finished plans each sprite gets a full name, "atlas/sprite", and a short
 * one, and Find follows either back to its drawing. Faults in the rows are gathered per file and
 * thrown together, so a Kit that was constructed has passed these checks.
 */
#include "pack/art/kit.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "pack/problems.h"
#include "pack/program.h"

namespace pack {
namespace {

using Json = nlohmann::ordered_json;

Json ReadJson(const std::filesystem::path& file) {
  try {
    // The last argument lets the files contain comments. Syntax errors come as exceptions, which
    // gain the file's name below.
    return Json::parse(ReadFile(file), nullptr, true, true);
  } catch (const Json::exception& error) {
    throw ContentError(file.string() + ": " + error.what());
  }
}

// Whether the name fits a pattern with at most one "*", and what stands for it.
bool Fits(const std::string& name, const std::string& pattern, std::string& star) {
  const size_t at = pattern.find('*');
  if (at == std::string::npos) return name == pattern;
  const size_t rest = pattern.size() - at - 1;
  // The name must hold both fixed ends without overlap: "aba" doesn't fit "ab*ba". This also keeps
  // the subtraction below from wrapping round. For "btn_*_on" and "btn_red_on" the star is "red".
  if (name.size() < at + rest || name.compare(0, at, pattern, 0, at) != 0) return false;
  if (name.compare(name.size() - rest, rest, pattern, at + 1, rest) != 0) return false;
  star = name.substr(at, name.size() - at - rest);
  return true;
}

std::string Fill(std::string pattern, const std::string& star) {
  const size_t at = pattern.find('*');
  return at == std::string::npos ? pattern : pattern.replace(at, 1, star);
}

// What a row leaves out keeps the usual value. It is applied twice, for the atlas and then for a
// single pattern, so the pattern wins.
AtlasEntry ReadLooks(const Json& row, AtlasEntry usual) {
  usual.scale = row.value("scale", usual.scale);
  // Normal screens never get more than the full scale: if a pattern lowers only the scale to 1, an
  // inherited normal of 2 drops to 1 as well.
  usual.normal = std::min(row.value("normal", usual.normal), usual.scale);
  usual.round = row.value("round", usual.round);
  usual.sheet = row.value("sheet", usual.sheet);
  return usual;
}

}  // namespace

AtlasPlan AtlasPlan::ForNormalScreens() const {
  AtlasPlan plan = *this;
  for (AtlasEntry& entry : plan.entries) entry.scale = entry.normal;
  return plan;
}

Kit::Kit(const std::filesystem::path& artFolder) : folder_(artFolder) {
  ReadDrawings();
  ReadAtlases();
  const std::filesystem::path file = folder_ / "textures.json";
  if (std::filesystem::exists(file)) ReadJson(file).get_to(textures_);
  for (const auto& [path, drawing] : textures_)
    if (!drawings_.contains(drawing)) throw ContentError(file.string() + ": there is no drawing " + drawing);
}

void Kit::ReadDrawings() {
  const std::filesystem::path file = folder_ / "kit.json";
  const Json rows = ReadJson(file);
  Problems problems;
  for (const auto& [name, row] : rows.items()) {
    const std::string source = row.value("same", name);
    // A row with "same" and no "w" borrows width, height and border from the row it names, but
    // over and scaleHeight are read from its own. Only one step is followed. An unknown source
    // falls back to the row itself, since a const lookup of a missing key is not allowed, and the
    // missing size is then reported.
    const Json& size = row.contains("w") || !rows.contains(source) ? row : rows[source];
    Drawing drawing;
    drawing.file = source;
    drawing.width = size.value("w", 0), drawing.height = size.value("h", 0);
    if (size.contains("border")) drawing.border = size["border"].get<std::array<float, 4>>();
    drawing.over = row.value("over", 0.f);
    drawing.scaleHeight = row.value("scaleHeight", 0.f);
    if (drawing.width <= 0 || drawing.height <= 0) problems.Add(file, 0, name + ": expected a size, w and h");
    if (!std::filesystem::exists(folder_ / (source + ".svg")))
      problems.Add(file, 0, source + ".svg is missing");
    drawings_[name] = drawing;
  }
  problems.ThrowIfAny();
}

void Kit::ReadAtlases() {
  const std::filesystem::path file = folder_ / "atlases.json";
  const Json rows = ReadJson(file);
  Problems problems;
  for (const auto& [name, row] : rows.items()) {
    AtlasPlan atlas{name, {}};
    const AtlasEntry usual = ReadLooks(row, {});
    for (const Json& pattern : row["sprites"]) {
      const size_t before = atlas.entries.size();
      const bool plain = pattern.is_string();
      const std::string take = plain ? pattern.get<std::string>() : pattern.value("take", "");
      AddEntries(atlas, take, plain ? usual : ReadLooks(pattern, usual));
      // Also reached when earlier patterns have already taken all the names that this one would
      // add.
      if (atlas.entries.size() == before) problems.Add(file, 0, name + ": no drawing for \"" + take + "\"");
    }
    if (!row.value("each", false)) {
      atlases_.push_back(std::move(atlas));
      continue;
    }
    // Every sprite becomes an atlas of its own, named like it, so "dot" has the full name
    // "dot/dot".
    for (const AtlasEntry& entry : atlas.entries) atlases_.push_back({entry.name, {entry}});
  }
  problems.ThrowIfAny();
  for (const AtlasPlan& atlas : atlases_) {
    for (const AtlasEntry& entry : atlas.entries) {
      const std::string full = atlas.name + "/" + entry.name;
      sprites_[full] = entry.drawing;
      // emplace keeps the first entry, so a short name found in several atlases means the one
      // listed earliest.
      homes_.emplace(entry.name, full);
    }
  }
}

// "name" or "new=name"; one "*" stands for anything.
void Kit::AddEntries(AtlasPlan& atlas, const std::string& pattern, const AtlasEntry& looks) {
  const size_t equals = pattern.find('=');
  const std::string target = pattern.substr(0, equals);
  // "icon_*=ico_*" turns the drawing "ico_sun" into the sprite "icon_sun". Without "=" the sprite
  // keeps the drawing's name.
  const std::string source = equals == std::string::npos ? target : pattern.substr(equals + 1);
  for (const auto& [name, drawing] : drawings_) {
    std::string star;
    if (!Fits(name, source, star)) continue;
    const std::string sprite = Fill(target, star);
    const auto same = [&](const AtlasEntry& entry) { return entry.name == sprite; };
    // The first pattern to yield a name wins, so one with special looks must stand before a
    // general "*".
    if (std::none_of(atlas.entries.begin(), atlas.entries.end(), same))
      atlas.entries.push_back({sprite, name, looks.scale, looks.normal, looks.round, looks.sheet});
  }
}

std::string Kit::FullName(const std::string& sprite) const {
  if (sprites_.contains(sprite)) return sprite;
  auto home = homes_.find(sprite);
  return home == homes_.end() ? "" : home->second;
}

const Drawing* Kit::Find(const std::string& sprite) const {
  // An unknown name arrives here as an empty text, which matches nothing because full names
  // contain a slash. The pointer leads into the kit and must not outlive it.
  auto found = sprites_.find(FullName(sprite));
  return found == sprites_.end() ? nullptr : &drawings_.at(found->second);
}

}  // namespace pack
