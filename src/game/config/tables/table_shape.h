#pragma once

#include <span>
#include <string>
#include <vector>

#include "framework/core/data/base_config.h"

namespace Proj_Pvlo {

// What a table looks like in its file: an array of rows that have all of these columns.
struct TableShape {
  enum class Type { Whole, Number, Truth, Text, Wholes };
  struct Column {
    std::string name;
    Type type;
  };

  std::string name;
  std::vector<Column> columns;  // the first one is the row's key
  std::span<const GameFrame::BaseConfig::Refers> refers;
  bool isNeeded = true;  // the game can't start without it
};

// Those of all tables, as their rows declare them.
std::vector<TableShape> TableShapes();

}  // namespace Proj_Pvlo
