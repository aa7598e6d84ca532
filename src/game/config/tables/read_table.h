/*
 * Fills tables from their files or, when built with shapes, only describes them. The constructor
 * picks the mode: with shapes_ set, a call appends one TableShape and reads nothing; otherwise it
 * reads the file, drops the rows named in leftOut and may note the texts that the rest refer to. A
 * needed table that can't be read raises, so loading doesn't go on with default values.
 */
#pragma once

#include <concepts>
#include <set>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "framework/core/data/config_read.h"
#include "framework/core/text/game_frame_exception.h"
#include "game/config/tables/table.h"
#include "game/config/tables/table_shape.h"

namespace Proj_Pvlo {

class ConfigMgr;
struct ItemTables;
struct MusicTables;
struct SystemTables;

// Goes over tables, each named like its row class. Reads them, or only notes what they look like.
class TableReader {
 public:
  // Tables and ids of rows.
  using Rows = std::set<std::pair<std::string, int>>;

  // What a row shows, by its key among the game's texts.
  struct TextUse {
    // Points at the name given to the reader and isn't a copy, so that name must outlive the note;
    // a literal does.
    const char* table;
    int id;
    const char* column;
    std::string key;
  };

  // Only the address of leftOut is kept, so the set must live as long as the reader; don't pass a
  // temporary.
  explicit TableReader(const Rows& leftOut, std::vector<TextUse>* texts = nullptr)
      : leftOut_(&leftOut), texts_(texts) {}
  explicit TableReader(std::vector<TableShape>& shapes) : shapes_(&shapes) {}

  // Table<Row> fits this overload more closely than the plain Row& below, so the argument's type
  // alone decides which one reads it.
  template <class Row>
  void operator()(const char* name, Table<Row>& table) const {
    if (shapes_) return Note<Row>(name);
    auto rows = GameFrame::ConfigRead::readConfig<Row>(name);
    // Empty counts as missing, which lets the rules take begin() of a table that was read here.
    if (!rows || rows->empty()) RaiseMissing(name);
    // The count is tested again before each removal, so the last row stays. If a table has only
    // rows 1 and 2 and both are left out, 1 goes first, as the set is sorted, and 2 remains.
    for (const auto& [tableName, id] : *leftOut_)
      if (tableName == name && rows->Count() > 1) rows->Remove(id);
    table = std::move(*rows);
    if (texts_) NoteTexts(name, table);
  }
  // A table of one row.
  template <class Row>
  void operator()(const char* name, Row& row) const {
    if (shapes_) return Note<Row>(name);
    auto first = GameFrame::ConfigRead::readConfigV<Row>(name);
    if (!first) RaiseMissing(name);
    row = std::move(*first);
  }
  // One that others read, if there is one.
  template <class Row>
  void Elsewhere(const char* name) const {
    using GameFrame::ConfigRead;
    // The rows are read only as a trial and then thrown away. A table that isn't there is
    // accepted, but one that exists and can't be read raises.
    if (shapes_)
      Note<Row>(name, false);
    else if (ConfigRead::configRes && ConfigRead::configRes(name) && !ConfigRead::readConfigList<Row>(name))
      RaiseMissing(name);
  }

 private:
  template <class Row>
  void NoteTexts(const char* name, const Table<Row>& table) const {
    // For rows without kRefers this compiles to nothing. Otherwise a string is noted when its
    // column is marked as Text and it isn't empty.
    if constexpr (requires { Row::kRefers; })
      for (const auto& [id, row] : table)
        row.VisitFields([&, id = id]<class Field>(const char* column, const Field& value) {
          if constexpr (std::same_as<Field, std::string>)
            for (const auto& refers : Row::kRefers)
              if (refers.kind == Row::Text && refers.column == std::string_view(column) && !value.empty())
                texts_->push_back({name, id, column, value});
        });
  }
  [[noreturn]] static void RaiseMissing(const char* table) {
    throw GameFrame::GameFrameException(std::string("The table '") + table +
                                        "' is missing or can't be read.");
  }
  template <class Field>
  static constexpr TableShape::Type TypeOf() {
    // bool has to come first: it is an integral type too and would otherwise end up as Whole.
    if constexpr (std::same_as<Field, bool>)
      return TableShape::Type::Truth;
    else if constexpr (std::is_floating_point_v<Field>)
      return TableShape::Type::Number;
    else if constexpr (std::same_as<Field, std::string>)
      return TableShape::Type::Text;
    else if constexpr (std::same_as<Field, std::vector<int>>)
      return TableShape::Type::Wholes;
    else {
      // A field of another type stops the build here instead of being noted with a wrong type.
      static_assert(std::integral<Field> || std::is_enum_v<Field>);
      return TableShape::Type::Whole;
    }
  }
  template <class Row>
  void Note(const char* name, bool isNeeded = true) const {
    TableShape& shape = shapes_->emplace_back(name);
    shape.isNeeded = isNeeded;
    if constexpr (requires { Row::kRefers; }) shape.refers = Row::kRefers;
    // The values of this fresh row don't matter, only names and types. The order of the visit
    // becomes the order of the columns, and the first of them is taken as the key.
    Row().VisitFields([&shape]<class Field>(const char* column, const Field&) {
      shape.columns.push_back({column, TypeOf<Field>()});
    });
  }

  // Either this or shapes_ is set, depending on the constructor; it is followed only after shapes_
  // has been found null.
  const Rows* leftOut_ = nullptr;
  std::vector<TextUse>* texts_ = nullptr;
  std::vector<TableShape>* shapes_ = nullptr;
};

// Each in a file of its own: reading so many kinds of rows takes long to compile.
void ReadTables(MusicTables& tables, const TableReader& read);
void ReadTables(ItemTables& tables, const TableReader& read);
void ReadTables(SystemTables& tables, const TableReader& read);
void ReadActivityTables(ConfigMgr& tables, const TableReader& read);

}  // namespace Proj_Pvlo
