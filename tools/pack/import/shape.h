#pragma once

#include <string>
#include <utility>
#include <vector>

namespace pack {

// x right, y down, from the upper left corner of the screen.
struct Area {
  double x = 0, y = 0, w = 0, h = 0;
  double Right() const { return x + w; }
  double Bottom() const { return y + h; }
  double Size() const { return w * h; }
  bool Empty() const { return w <= 0 || h <= 0; }
  bool Holds(const Area& other, double tolerance = 6) const;
  bool HoldsMiddleOf(const Area& other) const;
  Area Union(const Area& other) const;
  Area Cut(const Area& other) const;
  // Shared part ÷ all of both.
  double Likeness(const Area& other) const;
};

// An element of the template that is being made; its box still counts from the screen's corner.
struct Shape {
  std::string element = "Node";
  std::vector<std::pair<std::string, std::string>> attributes;
  Area box;
  Area ink;            // of a text: what its letters cover
  bool fills = false;  // stretches over its parent
  bool loose = false;  // only a name so far: what it names is drawn elsewhere, or not at all
  bool decor = false;  // light and shadow: reaches beyond what it belongs to
  std::vector<Shape> children;
  std::vector<Area> copies;  // of an item: where further ones stand

  Shape() = default;
  Shape(std::string element, const Area& box) : element(std::move(element)), box(box) {}

  const Area& Solid() const { return ink.Empty() ? box : ink; }
  std::string Get(const std::string& name) const;
  Shape& Set(const std::string& name, const std::string& value);  // nothing for an empty value
  Shape& Set(const std::string& name, double value);
  void Drop(const std::string& name);
};

// The template as text, one element a line.
std::string ToXml(const Shape& root);

}  // namespace pack
