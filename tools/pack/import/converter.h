#pragma once

#include <nlohmann/json_fwd.hpp>
#include <set>
#include <string>
#include <vector>

#include "pack/import/names.h"
#include "pack/import/shape.h"

namespace pack {

// Turns the drawing operations of one screen into elements.
class Converter {
 public:
  Converter(const ControlTypes& types, std::string screen) : types_(types), screen_(std::move(screen)) {}

  // `inside`: what the operations lie in; texts may grow as far.
  std::vector<Shape> Convert(const nlohmann::ordered_json& operations, const Area& inside);

 private:
  using Json = nlohmann::ordered_json;
  struct Name {
    std::string name;
    Area box;
  };
  using Names = std::vector<Name>;

  void Operation(const Json& operation, const Area& inside, std::vector<Shape>& into);
  bool Component(const Json& operation, const Names& names, std::vector<Shape>& into);
  void Group(const Json& operation, Names names, const Area& inside, std::vector<Shape>& into);
  static bool IsPage(const Json& operation);
  Shape Picture(const Json& operation) const;
  Shape Rectangle(const Json& operation) const;
  Shape Text(const Json& operation, const Area& inside) const;
  Shape Paragraph(const Json& operation, const Names& names) const;
  Shape Button(const Json& arguments) const;
  Shape IconButton(const Json& arguments) const;
  Shape Reward(const Json& arguments) const;
  Shape Tab(const Json& arguments, const Json& operation, const Names& names) const;
  void Attach(Shape shape, Names names, std::vector<Shape>& into);
  // Whether it is a further copy of an item, which then needs no place of its own.
  bool IsCopy(const Names& names, std::vector<Shape>& into) const;
  Shape Contain(const Name& name, std::vector<Shape> children) const;
  Shape Loose(const Name& name) const;

  const ControlTypes& types_;
  std::string screen_;
  std::set<std::string> given_;    // names that stand already
  std::vector<std::string> open_;  // items that are being drawn
};

// Gives names that were noted apart to the things that they mean.
void SettleLooseNames(Shape& root);

}  // namespace pack
