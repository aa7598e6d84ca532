/*
 * Rearranges imported shapes in place: it moves shapes into the panes they lie on, turns an item
 * with copies into a row, column or grid, and picks anchors for the outermost shapes. The order of
 * a vector counts as drawing order, later over earlier, and the steps take care to keep it. Boxes
 * stay in the coordinates of the whole drawing even for nested shapes, so a child can be compared
 * with its parent directly.
 */
#include "pack/import/arrange.h"

#include <algorithm>
#include <cmath>

#include "pack/templates/expression.h"

namespace pack {
namespace {

// The tests go from src over part to the sprite name. Shapes that fill the window are ruled out
// first, as they would otherwise be candidates to swallow the whole screen.
bool IsPane(const Shape& shape) {
  if (shape.fills || shape.box.Empty() || shape.decor) return false;
  const std::string source = shape.Get("src"), sprite = shape.Get("sprite");
  if (source == "card" || source == "popup") return true;
  if ((shape.element == "Node" || shape.element == "Button") && !shape.Get("part").empty()) return true;
  if (shape.element != "Image" && shape.element != "Button" && shape.element != "InputField") return false;
  for (const char* pane :
       {"card", "card_raised", "card_on", "window", "inset", "plain", "field", "toast", "count", "ribbon",
        "bubble", "chip", "arch", "tab_sub", "tab_sub_last", "tab_off", "tab_on", "btn_glass", "btn_primary"})
    if (sprite == pane) return true;
  return false;
}

bool LiesOn(const Shape& pane, const Shape& shape) {
  if (shape.fills || shape.box.Empty()) return false;
  // Lights may stick out of their pane, so the middle decides, and they may be up to 2.5 times its
  // size.
  if (shape.decor) return pane.box.HoldsMiddleOf(shape.box) && shape.box.Size() < pane.box.Size() * 2.5;
  const Area& solid = shape.Solid();
  // More than 60% of the shape must lie within the pane. The limit of 98% keeps two shapes of
  // about the same box side by side: for a pane of size 120000 it is 117600.
  return pane.box.Holds(solid, 40) && pane.box.HoldsMiddleOf(solid) &&
         pane.box.Cut(solid).Size() > 0.6 * solid.Size() && solid.Size() < pane.box.Size() * 0.98;
}

// The room that a text was given for other languages ends with its pane.
void KeepTextIn(const Area& pane, Shape& text) {
  if (text.ink.Empty()) return;
  const std::string align = text.Get("align");
  // The box is cut to 10 within the pane but not through the ink, and it doesn't grow. With a pane
  // from 100 to 500, a box from 300 to 700 and ink from 300 to 450, the box ends at 490.
  double left = std::max(text.box.x, std::min(pane.x + 10, text.ink.x));
  double right = std::min(text.box.Right(), std::max(pane.Right() - 10, text.ink.Right()));
  // A centred text would shift if one side alone were cut, so both halves take the smaller room.
  if (align.starts_with("center")) {
    const double middle = text.box.x + text.box.w / 2, half = std::min(middle - left, right - middle);
    left = middle - half, right = middle + half;
  }
  text.box.x = left, text.box.w = right - left;
}

// Returns the layout element for the item and its copies, empty when there are no copies, and
// writes padding, spacing and grid data into list. Differences under 8 count as the same row or
// column.
std::string LayoutOf(const Shape& item, const Area& view, Shape& list) {
  if (item.copies.empty()) return "";
  const Area& next = item.copies.front();
  Area first = item.box;
  for (const Area& copy : item.copies)
    first.x = std::min(first.x, copy.x), first.y = std::min(first.y, copy.y);
  // Padding is taken from the copy that lies furthest left and the one furthest up, since the item
  // itself need not be the first. A gap of 60 or more is not treated as padding.
  const double left = std::round(first.x - view.x), top = std::round(first.y - view.y);
  if ((left > 0 || top > 0) && left < 60 && top < 60)
    list.Set("padding", NumberText(std::max(left, 0.0)) + " " + NumberText(std::max(top, 0.0)) + " 0 0");
  const double dx = next.x - item.box.x, dy = next.y - item.box.y;
  // The item itself isn't counted here, hence the + 1 for columns.
  const auto inRow = std::count_if(item.copies.begin(), item.copies.end(),
                                   [&](const Area& copy) { return std::abs(copy.y - item.box.y) < 8; });
  if (std::abs(dx) < 8) return list.Set("spacing", std::round(dy - item.box.h)), "Column";
  if (static_cast<size_t>(inRow) == item.copies.size())
    return list.Set("spacing", std::round(dx - item.box.w)), "Row";
  const auto below = std::find_if(item.copies.begin(), item.copies.end(),
                                  [&](const Area& copy) { return copy.y > item.box.y + 8; });
  // An item of 100 by 80 at (0, 0) with copies at (110, 0), (0, 90) and (110, 90) gives cell 100
  // 80, spacing 10 10 and 2 columns.
  list.Set("cell", NumberText(std::round(item.box.w)) + " " + NumberText(std::round(item.box.h)));
  list.Set("spacing", NumberText(std::round(dx - item.box.w)) + " " +
                          NumberText(std::round(below->y - item.box.y - item.box.h)));
  list.Set("columns", static_cast<double>(inRow + 1));
  return "Grid";
}

// Wraps all children of the view in one content shape that reaches as far as they do along the
// scrolling direction and keeps the view's size across it.
void MakeScrollContent(Shape& view, const std::string& layout, Shape attributes) {
  Area box = view.box;
  for (const Shape& child : view.children)
    if (child.element != "Add") box = box.Union(child.box);
  const bool horizontal = layout == "Row";
  if (horizontal) view.Set("horizontal", "true").Set("vertical", "false");
  Shape content(layout.empty() ? "Node" : layout, horizontal
                                                      ? Area{view.box.x, view.box.y, box.w, view.box.h}
                                                      : Area{view.box.x, view.box.y, view.box.w, box.h});
  // This replaces all attributes, so it has to come before name and anchor are set.
  content.attributes = std::move(attributes.attributes);
  content.Set("name", "content").Set("anchor", horizontal ? "left stretch" : "stretch top");
  content.children = std::move(view.children);
  // With a layout the length depends on the number of items, so a fitter sets it. Without one the
  // drawn size stays.
  if (!layout.empty())
    content.children.insert(
        content.children.begin(),
        Shape("Add", {}).Set("type", "ContentFitter").Set(horizontal ? "width" : "height", "true"));
  view.children = {std::move(content)};
}

}  // namespace

void NestInPanes(std::vector<Shape>& shapes) {
  // Children first, so that a pane within another shape is complete before that shape is moved.
  for (Shape& shape : shapes) NestInPanes(shape.children);
  // From the last to the first, so inner panes gather their content before an outer one takes them
  // whole: in window, card, text the card gets the text, then the window gets the card.
  for (size_t i = shapes.size(); i-- > 0;) {
    if (!IsPane(shapes[i])) continue;
    Shape pane = std::move(shapes[i]);
    std::vector<Shape> rest;
    for (size_t k = i + 1; k < shapes.size(); ++k) {
      // What covers something that stays outside stays outside too.
      const bool covers = std::any_of(rest.begin(), rest.end(), [&](const Shape& other) {
        // Inside the pane it would be drawn before that other shape and vanish beneath it. An
        // overlap of up to 200 is let pass, and lights don't hold anything back.
        return !other.decor && other.Solid().Cut(shapes[k].Solid()).Size() > 200;
      });
      if (LiesOn(pane, shapes[k]) && !covers) {
        KeepTextIn(pane.box, shapes[k]);
        pane.children.push_back(std::move(shapes[k]));
      } else {
        rest.push_back(std::move(shapes[k]));
      }
    }
    // The pane keeps its place and the rest follows in its old order, so the indices still to be
    // visited stay valid.
    shapes.resize(i);
    shapes.push_back(std::move(pane));
    std::move(rest.begin(), rest.end(), std::back_inserter(shapes));
  }
}

void MakeLists(Shape& shape) {
  for (Shape& child : shape.children) MakeLists(child);
  // The first child with a scope is the item that the list repeats.
  const auto item = std::find_if(shape.children.begin(), shape.children.end(),
                                 [](const Shape& child) { return child.Get("scope") == "true"; });
  Shape attributes;
  const std::string layout = item == shape.children.end() ? "" : LayoutOf(*item, shape.box, attributes);
  // The item is hidden even when it has no copies and so no layout.
  if (item != shape.children.end()) item->Set("active", "false");
  // Scroll views get content with or without an item. This moves the children away, so item must
  // not be used after it.
  if (shape.element == "ScrollView") return MakeScrollContent(shape, layout, attributes);
  // A plain node with nothing but the item becomes the list itself; otherwise a list is put
  // between.
  const bool alone = shape.children.size() == 1 && shape.element == "Node" && !shape.fills;
  if (layout.empty()) return;
  if (alone) {
    shape.element = layout;
    for (const auto& [name, value] : attributes.attributes) shape.Set(name, value);
    return;
  }
  Area box = item->box;
  for (const Area& copy : item->copies) box = box.Union(copy);
  Shape list(layout, box);
  list.attributes = attributes.attributes;
  list.Set("name", "list");
  // The list then takes the item's slot, which keeps the drawing order among the siblings.
  list.children = {std::move(*item)};
  *item = std::move(list);
}

void AnchorToWindow(std::vector<Shape>& shapes) {
  // A mask over the whole window marks a pop-up, whose shapes get no anchor.
  const bool popup = std::any_of(shapes.begin(), shapes.end(), [](const Shape& shape) {
    return shape.fills && (shape.Get("color") == "mask" || shape.Get("src") == "mask");
  });
  // A tall shape that reaches the lower edge of the 1080 high canvas changes the vertical rule for
  // all others below.
  const bool toTheEdge = std::any_of(shapes.begin(), shapes.end(), [](const Shape& shape) {
    return !shape.fills && !shape.decor && shape.box.Bottom() >= 1075 && shape.box.h > 300;
  });
  for (Shape& shape : shapes) {
    if (shape.fills || shape.box.Empty()) continue;
    if (popup) continue;
    // A shape from 40 to 440 has 40 on its left and 1480 on its right and keeps to the left.
    // Margins that differ by less than 60 count as centred.
    const double left = shape.box.x, right = 1920 - shape.box.Right(), middle = std::abs(left - right);
    const std::string x = middle < 60 || shape.decor ? "center" : left < right ? "left" : "right";
    // Without a tall panel just what ends within the upper 136 keeps to the top. With one, tall
    // panels stretch, what starts below 860 keeps to the bottom and the rest to the top.
    std::string y = shape.box.Bottom() <= 136 ? "top" : "middle";
    if (toTheEdge)
      y = shape.box.Bottom() >= 1075 && shape.box.h > 300 ? "stretch" : shape.box.y > 860 ? "bottom" : "top";
    if (x != "center" || y != "middle") shape.Set("anchor", x + " " + y);
  }
}

}  // namespace pack
