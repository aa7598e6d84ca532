/*
 * Walks a fixed list of table columns and reports filled cells whose sprite, text or scene can't
 * be found, then does the same for the files of EffectConfig. The list says where to look and for
 * what kind of thing, Exists looks it up, and Wanted words the complaint. Findings are handed to
 * Problems. Tables are parsed once per call, when first needed, since several columns share one.
 */
#include "pack/references.h"

#include <nlohmann/json.hpp>

namespace pack {
namespace {

using Json = nlohmann::ordered_json;

// A new kind needs a case in Exists and words in Wanted, which calls everything that is neither
// sprite nor text a scene.
enum class Kind { Sprite, Text, Scene };

// Names must match the JSON letter for letter: a table or column that isn't found reads as empty
// and is passed over without a complaint. The atlas matters to sprites only.
struct Column {
  const char* table;
  const char* column;
  Kind kind;
  const char* atlas = "";
};

// What code does with the texts in these columns.
constexpr Column kColumns[] = {
    {"AchieveConfig", "detail", Kind::Text},
    {"BreakLevelConditionConfig", "des", Kind::Text},
    {"GameFunConfig", "funName", Kind::Text},
    {"GameItemConfig", "name", Kind::Text},
    {"GameItemConfig", "detail", Kind::Text},
    {"GameItemConfig", "icon", Kind::Sprite, "PublicIcon"},
    {"GameModeConfig", "name", Kind::Text},
    {"GameModeConfig", "icon", Kind::Sprite, "PublicIcon"},
    {"GameModeConfig", "iconLit", Kind::Sprite, "PublicIcon"},
    {"GameProductConfig", "name", Kind::Text},
    {"GameProductConfig", "detail", Kind::Text},
    {"GameProductConfig", "icon", Kind::Sprite, "PublicIcon"},
    {"GuideConfig", "detail", Kind::Text},
    {"GuideConfig", "textShow", Kind::Text},
    {"LoadingTipConfig", "des", Kind::Text},
    {"MusicConfig", "title", Kind::Text},
    {"MusicConfig", "author", Kind::Text},
    {"MusicTagConfig", "name", Kind::Text},
    {"PlayDifficultConfig", "name", Kind::Text},
    {"PlayDifficultConfig", "titleSprite", Kind::Sprite, "PublicBG"},
    {"ProductChannelConfig", "price", Kind::Text},
    {"SettleScoreConfig", "gradeIcon", Kind::Sprite, "Victory"},
    {"SkinQualityConfig", "name", Kind::Text},
    {"SkinQualityConfig", "imgIcon", Kind::Sprite, "PublicIcon"},
    {"SkinQualityConfig", "imgTitle", Kind::Sprite, "PublicIcon"},
    {"SkinSceneConfig", "name", Kind::Text},
    {"SkinSceneConfig", "detial", Kind::Text},
    {"SkinSceneConfig", "icon", Kind::Sprite, "PublicIcon"},
    {"SkinSceneConfig", "scene", Kind::Scene},
    {"UserIconConfig", "UserIcon", Kind::Sprite, "PublicIcon"},
    {"UserIconFrameConfig", "UserIconFrame", Kind::Sprite, "PublicIcon"},
    {"UserRecordConfig", "userTypeName", Kind::Text},
    {"VIPConfig", "title", Kind::Text},
    {"VIPConfig", "des", Kind::Text},
    {"VIPConfig", "icon", Kind::Sprite, "VIP"},
};

bool Exists(const Column& column, const std::string& value, const std::set<std::string>& keys, const Kit& kit,
            const std::filesystem::path& content) {
  switch (column.kind) {
    case Kind::Sprite:
      // Sprites are looked up as atlas/name, so "coin" in a PublicIcon column becomes
      // "PublicIcon/coin". The inner brackets make a std::string first, as two plain literals
      // can't be added.
      return kit.Find(column.atlas + ("/" + value)) != nullptr;
    case Kind::Text:
      return keys.contains(value);
    case Kind::Scene:
      return std::filesystem::exists(content / "scenes" / "LevelPlay" / (value + ".xml"));
  }
  return false;
}

// Ends the sentence that CheckReferences begins with "is not".
std::string Wanted(const Column& column) {
  if (column.kind == Kind::Sprite) return std::string("a sprite of ") + column.atlas;
  return column.kind == Kind::Text ? "a text of content/lang" : "a scene below content/scenes/LevelPlay";
}

// Apart from the column list, because the folder depends on a second field of the row. An empty
// "res" is not skipped here: it is looked for as ".xml".
void CheckEffects(const Json& rows, const std::filesystem::path& content, Problems& problems) {
  const char* const folders[] = {"UI", "Fly", "Line", "Scene"};
  for (const Json& row : rows) {
    const int type = row.value("type", 0);
    const std::string resource = row.value("res", "");
    // The two lowest bits choose the folder, which keeps the index within the four names: type 6
    // gives 2, "Line". A row without a type counts as 0, "UI".
    const std::filesystem::path file = content / "effects" / folders[type & 3] / (resource + ".xml");
    if (!std::filesystem::exists(file))
      problems.Add(content / "tables" / "EffectConfig.json", 0,
                   "row " + row["id"].dump() + ": there is no effect " + file.string());
  }
}

}  // namespace

void CheckReferences(const std::map<std::string, std::string>& tables, const std::set<std::string>& keys,
                     const Kit& kit, const std::filesystem::path& content, Problems& problems) {
  std::map<std::string, Json> parsed;
  // Parses a table on first use. References stay valid while others are added, since a std::map
  // doesn't move its entries. A table that isn't there stays null, and a loop over null runs zero
  // times.
  auto rowsOf = [&](const std::string& table) -> const Json& {
    auto [place, fresh] = parsed.try_emplace(table);
    if (fresh && tables.contains(table)) place->second = Json::parse(tables.at(table));
    return place->second;
  };
  for (const Column& column : kColumns) {
    for (const Json& row : rowsOf(column.table)) {
      // A missing column gives "", but a value that is not a string makes the JSON library throw.
      const std::string value = row.value(column.column, "");
      if (value.empty() || Exists(column, value, keys, kit, content)) continue;
      // The row is identified by its first field, which is the first one in the file only because
      // ordered_json keeps the order of the keys.
      problems.Add(content / "tables" / (std::string(column.table) + ".json"), 0,
                   "row " + row.begin()->dump() + ", " + column.column + ": \"" + value + "\" is not " +
                       Wanted(column));
    }
  }
  CheckEffects(rowsOf("EffectConfig"), content, problems);
}

}  // namespace pack
