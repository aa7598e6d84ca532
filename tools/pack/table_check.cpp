/*
 * Checks the game's tables in two passes and reports what is wrong through Problems. The first
 * pass parses the rows again as JSON, compares them with the shapes the game declares, and looks
 * up what they refer to: other rows, sprites, texts and files. The second lets the game read the
 * same rows through its own config reader, and runs only when the first has reported nothing. Both
 * go back from a parsed row to its file and line by the row's index, so the tables must stay
 * unchanged while a check exists.
 */
#include "pack/table_check.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <utility>

#include "framework/core/data/config_read.h"
#include "game/config/tables/config_checks.h"
#include "game/config/tables/table_shape.h"
#include "pack/program.h"
#include "pack/similar.h"

namespace pack {
namespace {

using Json = nlohmann::ordered_json;
using Proj_Pvlo::TableShape;
using Refers = GameFrame::BaseConfig::Refers;
using Kind = GameFrame::BaseConfig::Kind;
using Type = TableShape::Type;

// The parser keeps 3.0 as a floating number, so it isn't whole here, and 2147483648 is one more
// than an int holds. RowOf takes an int, so such values must not get that far.
bool IsWhole(const Json& value) {
  return value.is_number_integer() && value >= INT32_MIN && value <= INT32_MAX;
}

// What the value should have been, "" when it is right.
std::string Expected(Type type, const Json& value) {
  switch (type) {
    case Type::Whole:
      return IsWhole(value) ? "" : "a whole number";
    case Type::Number:
      return value.is_number() ? "" : "a number";
    case Type::Truth:
      return value.is_boolean() ? "" : "true or false";
    case Type::Text:
      return value.is_string() ? "" : "a text";
    case Type::Wholes:
      return value.is_array() && std::all_of(value.begin(), value.end(), IsWhole) ? ""
                                                                                  : "a list of whole numbers";
  }
  return "";
}

std::string NamesOf(const TableShape& shape) {
  std::string names;
  for (const TableShape::Column& column : shape.columns) names += (names.empty() ? "" : ", ") + column.name;
  return names;
}

class TableCheck {
 public:
  TableCheck(const Tables& tables, const Kit& kit, const std::filesystem::path& content, Problems& problems)
      : tables_(tables), kit_(kit), content_(content), problems_(problems) {
    // Keeps the rows in the order of tables.Rows(), so that an index means the same row in both.
    // RowOf, CheckTable and CheckStore rely on it to find file and line.
    for (const auto& [name, rows] : tables.Rows())
      for (const TableRow& row : rows) parsed_[name].push_back(Json::parse(row.text));
  }

  // Whether all of them are as their rows declare them.
  bool CheckAll() {
    std::vector<std::string> known = {kFrameworkTexts};
    for (const TableShape& shape : shapes_) {
      known.push_back(shape.name);
      if (shape.isNeeded && parsed_[shape.name].empty())
        Report({{}, FileOf(shape.name)}, "the game can't start without rows of this table");
      CheckTable(shape);
    }
    for (const auto& [name, rows] : tables_.Rows())
      if (std::find(known.begin(), known.end(), name) == known.end())
        Report({{}, FileOf(name)}, "the game has no table \"" + name + "\"" + DidYouMean(name, known));
    CheckStore();
    return isGood_;
  }

  // The rules that the game itself has; they need whole tables.
  void TryInGame() {
    // The game reads its tables through this global function, so it is exchanged for one that
    // answers from the rows in memory, with nullopt for a table that isn't there. The new function
    // holds this object, so the earlier one must be back before the object is gone.
    const auto before = std::exchange(GameFrame::ConfigRead::configRes, [this](const std::string& table) {
      return tables_.Rows().contains(table) ? std::optional(tables_.TextOf(table)) : std::nullopt;
    });
    const std::vector<Proj_Pvlo::TableFault> faults = Proj_Pvlo::TryTables();
    GameFrame::ConfigRead::configRes = before;
    for (const auto& fault : faults) {
      const TableRow* const row = RowOf(fault.table, fault.id);
      Report(row ? *row : TableRow{{}, FileOf(fault.table)},
             fault.table + " " + std::to_string(fault.id) + ", " + fault.column + ": " + fault.why);
    }
  }

 private:
  std::filesystem::path FileOf(const std::string& table) const {
    return content_ / "tables" / (table + ".json");
  }
  const TableRow* RowOf(const std::string& table, int id) const {
    const std::vector<Json>& rows = parsed_.at(table);
    // The id is the first value as the row is written, for ordered_json keeps the order of the
    // columns. The distance to the found row is also its index in tables_.Rows().
    const auto found =
        std::find_if(rows.begin(), rows.end(), [id](const Json& row) { return *row.begin() == id; });
    return found == rows.end() ? nullptr : &tables_.Rows().at(table)[found - rows.begin()];
  }
  void Report(const TableRow& row, const std::string& text) {
    problems_.Add(row.file, row.line, text);
    isGood_ = false;
  }

  void CheckTable(const TableShape& shape) {
    // The [] adds an empty list for a shape without rows, so once CheckAll is through, RowOf finds
    // a list for every declared shape.
    const std::vector<Json>& rows = parsed_[shape.name];
    std::map<std::string, int> lines;  // by id
    for (size_t i = 0; i < rows.size(); ++i) {
      const TableRow& written = tables_.Rows().at(shape.name)[i];
      CheckColumns(shape, rows[i], written);
      for (const Refers& reference : shape.refers) CheckReference(reference, rows[i], written);
      const auto id = rows[i].find(shape.columns[0].name);
      if (id == rows[i].end()) continue;
      const auto [first, isNew] = lines.emplace(id->dump(), written.line);
      if (!isNew)
        Report(written,
               "there is a row " + first->first + " already, in line " + std::to_string(first->second));
    }
  }

  // What is sold for money must be known to the device's store.
  void CheckStore() {
    constexpr const char* table = "ProductChannelConfig";
    const std::vector<Json>& rows = parsed_[table];
    const std::filesystem::path file = content_ / "tables" / kStoreProducts;
    const std::string products = rows.empty() ? "" : ReadFile(file);
    for (size_t i = 0; i < rows.size(); ++i) {
      const std::string key = rows[i].value("productGameKey", "");
      // The closing quote is part of the search, so the key gem1 isn't found in GameKey="gem10".
      if (products.find("GameKey=\"" + key + "\"") == std::string::npos)
        Report(tables_.Rows().at(table)[i],
               "productGameKey: there is no product \"" + key + "\" in " + file.string());
    }
  }

  void CheckColumns(const TableShape& shape, const Json& row, const TableRow& written) {
    std::vector<std::string> missing;
    for (const auto& [name, type] : shape.columns) {
      const auto value = row.find(name);
      if (value == row.end()) {
        missing.push_back(name);
      } else if (const std::string expected = Expected(type, *value); !expected.empty()) {
        Report(written, name + ": expected " + expected + ", not " + value->dump());
      }
    }
    for (const auto& [name, value] : row.items()) {
      const auto isIt = [&name = name](const TableShape::Column& column) { return column.name == name; };
      if (std::any_of(shape.columns.begin(), shape.columns.end(), isIt)) continue;
      // A misspelt column would otherwise be reported twice, as unknown and as missing. When
      // MostLike picks a missing name for it, that name leaves the list, so there is one report
      // and the name can't be proposed for a second unknown column.
      const std::string meant = MostLike(name, missing);
      std::erase(missing, meant);
      Report(written, shape.name + " has no column \"" + name + "\", expected " +
                          (meant.empty() ? "only " + NamesOf(shape) : "\"" + meant + "\""));
    }
    for (const std::string& name : missing) Report(written, "the column \"" + name + "\" is missing");
  }

  void CheckReference(const Refers& reference, const Json& row, const TableRow& written) {
    const auto column = row.find(reference.column);
    if (column == row.end()) return;
    // A single value is put in a list, so that 12 and [12, 15] take the same path.
    for (const Json& value : column->is_array() ? *column : Json::array({*column})) {
      const std::string told = value.is_string() ? value.get<std::string>() : value.dump();
      // An empty text and a number of 0 or less refer to nothing: of [0, 12] only 12 is looked up.
      // Numbers that aren't whole are passed over too, because CheckColumns judges the types.
      const bool isNone = value.is_string() ? told.empty() : !IsWhole(value) || value <= 0;
      if (isNone) continue;
      const std::string wrong = Missing(reference, value, told, row);
      if (!wrong.empty()) Report(written, std::string(reference.column) + ": there is no " + wrong);
    }
  }

  // What isn't there, "" when it is.
  std::string Missing(const Refers& reference, const Json& value, const std::string& told,
                      const Json& row) const {
    const auto needRow = [&](const char* table, const char* what) {
      // The number check comes first because RowOf needs an int, and a text can't be converted to
      // one.
      return value.is_number() && RowOf(table, value) ? "" : std::string(what) + " " + told + " in " + table;
    };
    const auto needFile = [&](const std::filesystem::path& file) {
      return std::filesystem::exists(file) ? "" : file.string();
    };
    switch (reference.kind) {
      case Kind::Text:
        if (tables_.Keys().contains(told)) return "";
        return "text \"" + told + "\" in content/lang" +
               DidYouMean(told, {tables_.Keys().begin(), tables_.Keys().end()});
      case Kind::Sprite:
        if (kit_.Find(reference.atlas + ("/" + told))) return "";
        return "sprite \"" + told + "\" in the atlas " + reference.atlas +
               DidYouMean(told, SpritesOf(reference.atlas));
      case Kind::Scene:
        return needFile(content_ / "scenes" / "LevelPlay" / (told + ".xml"));
      case Kind::Item:
        return needRow("GameItemConfig", "item");
      case Kind::Effect:
        return needRow("EffectConfig", "effect");
      case Kind::Sound:
        return needRow("AudioConfig", "sound");
      case Kind::Recording: {
        // "Audio/Once/click.ogg" is content/sounds/Once/click.ogg or the tune click.abc.
        std::filesystem::path file =
            content_ / "sounds" / std::filesystem::path(told).lexically_relative("Audio");
        // replace_extension changes file itself, so a missing recording is reported with its .abc
        // path: Audio/Once/click.ogg ends as sounds/Once/click.abc.
        return std::filesystem::exists(file) ? "" : needFile(file.replace_extension(".abc"));
      }
      case Kind::Film:
        return needFile(content_ / "films" / told);
      case Kind::EffectTemplate: {
        const char* const folders[] = {"UI", "Fly", "Line", "Scene"};
        // The & 3 keeps the index within the four folders: type 2 is Line, type 6 is Line again,
        // and a row without a type is UI.
        return needFile(content_ / "effects" / folders[row.value("type", 0) & 3] / (told + ".xml"));
      }
    }
    return "";
  }
  std::vector<std::string> SpritesOf(const std::string& atlas) const {
    std::vector<std::string> sprites;
    for (const AtlasPlan& plan : kit_.Atlases())
      if (plan.name == atlas)
        for (const AtlasEntry& entry : plan.entries) sprites.push_back(entry.name);
    return sprites;
  }

  const Tables& tables_;
  const Kit& kit_;
  const std::filesystem::path content_;
  Problems& problems_;
  const std::vector<TableShape> shapes_ = Proj_Pvlo::TableShapes();
  std::map<std::string, std::vector<Json>> parsed_;
  bool isGood_ = true;
};

}  // namespace

void CheckTables(const Tables& tables, const Kit& kit, const std::filesystem::path& content,
                 Problems& problems) {
  TableCheck check(tables, kit, content, problems);
  if (check.CheckAll()) check.TryInGame();
}

}  // namespace pack
