/*
 * Supplies the geometry and attribute handling of the import and writes a finished tree as XML.
 * Areas are compared by overlap to match names with pictures. Write descends from the root and
 * turns boxes that count from the screen's corner into boxes relative to the parent, so these must
 * stay absolute until then.
 */
#include "pack/import/shape.h"

#include <algorithm>
#include <cmath>

#include "pack/templates/expression.h"

namespace pack {
namespace {

void Escape(std::string& out, const std::string& text) {
  for (char c : text) {
    if (c == '&')
      out += "&amp;";
    else if (c == '<')
      out += "&lt;";
    else if (c == '"')
      out += "&quot;";
    else if (c == '\n')
      out += "&#10;";
    else
      out += c;
  }
}

std::string BoxText(const Area& box, const Area& parent) {
  // Positions are rounded before they are subtracted, so rounding errors don't add up with depth:
  // 10.6 within 3.4 gives 11 - 3 = 8, and 3 + 8 is 11 again.
  const double x = std::round(box.x), y = std::round(box.y);
  return NumberText(x - std::round(parent.x)) + " " + NumberText(y - std::round(parent.y)) + " " +
         NumberText(std::round(box.w)) + " " + NumberText(std::round(box.h));
}

void Write(std::string& out, const Shape& shape, const Area& parent, int depth) {
  const std::string indent(static_cast<size_t>(depth) * 2, ' ');
  out += indent + "<" + shape.element;
  auto put = [&](const std::string& name, const std::string& value) {
    out += " " + name + "=\"";
    Escape(out, value);
    out += "\"";
  };
  const std::string part = shape.Get("part");
  const size_t inner = part.rfind('/');  // "list/3": a child found by its name alone
  if (!shape.Get("src").empty()) put("src", shape.Get("src"));
  // For "list/3" only name="3" is written, and a name attribute of the shape is then left out
  // below.
  if (!part.empty()) put(inner == part.npos ? "part" : "name", part.substr(inner + 1));
  for (const char* first : {"name", "scope"})
    if (!shape.Get(first).empty() && (inner == part.npos || first[0] == 's')) put(first, shape.Get(first));
  if (!shape.fills && !shape.box.Empty()) put("box", BoxText(shape.box, parent));
  for (const auto& [name, value] : shape.attributes)
    if (name != "src" && name != "part" && name != "name" && name != "scope") put(name, value);
  if (shape.children.empty()) {
    out += "/>\n";
    return;
  }
  out += ">\n";
  // A filling shape writes no box, so its children are measured from the area that it was measured
  // from itself.
  for (const Shape& child : shape.children) Write(out, child, shape.fills ? parent : shape.box, depth + 1);
  out += indent + "</" + shape.element + ">\n";
}

}  // namespace

bool Area::Holds(const Area& other, double tolerance) const {
  return other.x >= x - tolerance && other.y >= y - tolerance && other.Right() <= Right() + tolerance &&
         other.Bottom() <= Bottom() + tolerance;
}

bool Area::HoldsMiddleOf(const Area& other) const {
  // A middle that lies exactly on an edge does not count as held.
  const double cx = other.x + other.w / 2, cy = other.y + other.h / 2;
  return cx > x && cx < Right() && cy > y && cy < Bottom();
}

Area Area::Union(const Area& other) const {
  // An empty area adds nothing, so a union can start from a default one without being drawn to the
  // corner.
  if (Empty()) return other;
  if (other.Empty()) return *this;
  const double left = std::min(x, other.x), top = std::min(y, other.y);
  return {left, top, std::max(Right(), other.Right()) - left, std::max(Bottom(), other.Bottom()) - top};
}

Area Area::Cut(const Area& other) const {
  const double left = std::max(x, other.x), top = std::max(y, other.y);
  // Without the lower limit of zero, two areas apart in both directions would have two negative
  // sides and so a positive size.
  return {left, top, std::max(0.0, std::min(Right(), other.Right()) - left),
          std::max(0.0, std::min(Bottom(), other.Bottom()) - top)};
}

double Area::Likeness(const Area& other) const {
  const double shared = Cut(other).Size();
  // Two 100 × 100 squares shifted by 50 share 5000 of 15000, about 0.33. The divisor of at least 1
  // keeps empty areas from dividing by zero.
  return shared / std::max(1.0, Size() + other.Size() - shared);
}

std::string Shape::Get(const std::string& name) const {
  for (const auto& [key, value] : attributes)
    if (key == name) return value;
  return "";
}

Shape& Shape::Set(const std::string& name, const std::string& value) {
  // An empty value leaves an old one standing; Drop is what removes an attribute.
  if (value.empty()) return *this;
  for (auto& [key, old] : attributes)
    if (key == name) return old = value, *this;
  attributes.emplace_back(name, value);
  return *this;
}

Shape& Shape::Set(const std::string& name, double value) {
  return Set(name, NumberText(value));
}

void Shape::Drop(const std::string& name) {
  std::erase_if(attributes, [&](const auto& attribute) { return attribute.first == name; });
}

std::string ToXml(const Shape& root) {
  std::string out;
  // The root is measured from its own corner.
  Write(out, root, root.box, 0);
  return out;
}

}  // namespace pack
