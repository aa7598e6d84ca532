/*
 * Translates the drawing operations of a screen, read as JSON, into shapes with elements and
 * attributes. Convert passes them one by one to Operation, which drops some, turns pictures, texts
 * and rectangles into shapes directly and offers groups to Component, with Group for those it
 * doesn't know. Component mostly writes an Include of a template with the arguments that the
 * drawing gave. Finished shapes go to Attach together with the control names found in the
 * operation's ctl. Many values are written just where they differ from a default, which keeps the
 * result short.
 */
#include "pack/import/converter.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <nlohmann/json.hpp>

#include "pack/templates/expression.h"

namespace pack {
namespace {

using Json = nlohmann::ordered_json;

// The order is x, y, width, height. All four must be there, as the index on constant JSON isn't
// checked.
Area ReadArea(const Json& box) {
  return {box[0], box[1], box[2], box[3]};
}

// A number written as text gives the fallback too, like a missing one.
double Number(const Json& arguments, const char* name, double fallback = 0) {
  auto found = arguments.find(name);
  return found != arguments.end() && found->is_number() ? found->get<double>() : fallback;
}

// Numbers as texts too; nothing for 0 and null, which stand for "none" in the drawings.
std::string Words(const Json& arguments, const char* name) {
  auto found = arguments.find(name);
  if (found == arguments.end()) return "";
  // Texts pass unchanged, even "0". Booleans, arrays and objects end as empty text below.
  if (found->is_string()) return found->get<std::string>();
  return found->is_number() && *found != 0 ? NumberText(found->get<double>()) : "";
}

// A missing colour stays empty and doesn't go through ColourName.
std::string Colour(const Json& arguments, const char* name) {
  const std::string colour = Words(arguments, name);
  return colour.empty() ? "" : ColourName(colour);
}

// Names are compared whole, which is why glow_rim is listed beside glow. Picture marks these
// sprites as decor, so they don't become panes and don't take touches.
bool IsLight(const std::string& sprite) {
  for (const char* light :
       {"glow", "glow_rim", "shadow", "flare", "rays", "cone", "beam", "ring", "spark", "mote", "bokeh"})
    if (sprite == light) return true;
  return false;
}

// The width of a text in the bold face, near enough to tell what it needs.
double TextWidth(const std::string& text, double size) {
  double ems = 0;
  for (unsigned char c : text) {
    // Bytes after the first of a UTF-8 character are skipped, so each character counts once.
    if ((c & 0xC0) == 0x80) continue;
    // From 0xE0 on a byte starts a character of three or four bytes, such as a Chinese one, which
    // takes a full em. Accented Latin letters have two bytes and fall through to 0.57.
    if (c >= 0xE0)
      ems += 1;
    else if (std::strchr("iljI.,:;!'| ", c))
      ems += 0.28;
    else if (std::strchr("mwMW%", c))
      ems += 0.86;
    else
      ems += c >= 'A' && c <= 'Z' ? 0.68 : 0.57;
  }
  // "Level 5" comes to 0.68 + 4 * 0.57 + 2 * 0.28 = 3.52 ems, at size 30 about 106 units.
  return ems * size;
}

// All named controls within an operation, itself left out.
void InnerNames(const Json& operation, std::vector<std::pair<std::string, const Json*>>& names) {
  // Goes down in drawing order, an operation's own names before those within it. The pointers lead
  // into the given JSON, which must outlive the list.
  if (!operation.contains("ops")) return;
  for (const Json& inner : operation["ops"]) {
    if (inner.contains("ctl"))
      for (const auto& [name, box] : inner["ctl"].items()) names.emplace_back(name, &inner);
    InnerNames(inner, names);
  }
}

// The first named control whose own operation has the key kind, such as "text" or "image"; empty
// when there is none. Component and Tab hand the name to a template, so that the part there can
// carry it.
std::string InnerName(const Json& operation, const char* kind) {
  std::vector<std::pair<std::string, const Json*>> names;
  InnerNames(operation, names);
  for (const auto& [name, inner] : names)
    if (inner->contains(kind)) return name;
  return "";
}

// Gathers the text operations at any depth in drawing order. The flag is raised but not cleared
// here, so the caller has to start it with false.
void CollectLines(const Json& operation, std::vector<const Json*>& texts, bool& other) {
  if (operation.contains("text"))
    texts.push_back(&operation);
  else if (!operation.contains("ops") && !operation.contains("ctl"))
    other = true;
  if (operation.contains("ops"))
    for (const Json& inner : operation["ops"]) CollectLines(inner, texts, other);
}

}  // namespace

// The shapes come out in the order of the operations, which is the order they are drawn in. The
// area inside limits how far texts may widen.
std::vector<Shape> Converter::Convert(const Json& operations, const Area& inside) {
  std::vector<Shape> shapes;
  for (const Json& operation : operations) Operation(operation, inside, shapes);
  return shapes;
}

void Converter::Operation(const Json& operation, const Area& inside, std::vector<Shape>& into) {
  // An operation with one of these keys is dropped together with everything within it.
  for (const char* left : {"below", "screen", "picture", "quad"})
    if (operation.contains(left)) return;
  const std::string group = operation.value("group", "");
  // These groups are dropped on every screen except Top_UserInfoUI.
  for (const char* left : {"topBar", "stage", "note", "hold", "slide"})
    if (group == left && screen_ != "Top_UserInfoUI") return;
  if (IsPage(operation) && screen_.ends_with("UI") && screen_.starts_with("Game")) return;

  // One operation may carry several control names, each with its own box. They are read before the
  // branches because each of those that make a shape hands them on.
  Names names;
  if (operation.contains("ctl"))
    for (const auto& [name, box] : operation["ctl"].items()) names.push_back({name, ReadArea(box)});
  // The order of the tests decides: an operation with an image is a picture even if it names a
  // group as well.
  if (operation.contains("image") || operation.contains("nine"))
    return Attach(Picture(operation), names, into);
  if (operation.contains("text")) return Attach(Text(operation, inside), names, into);
  if (operation.contains("dots")) return;
  if (operation.contains("rect")) {
    if (!operation.contains("line")) Attach(Rectangle(operation), names, into);
    // The return stands outside of the test, so that a rectangle with a line ends here too and
    // doesn't go on to Group.
    return;
  }
  // False means that nothing was attached: the group is unknown, or a popup without a box. The
  // names are still whole then and can be moved into Group.
  if (!group.empty() && Component(operation, names, into)) return;
  Group(operation, std::move(names), inside, into);
}

// Returns true once it has attached a shape. Each branch reads the arguments its group is drawn
// with; what lies within the group is consulted for a few names and boxes but not converted here.
bool Converter::Component(const Json& operation, const Names& names, std::vector<Shape>& into) {
  // Stands in for missing arguments, so the branches can ask without a check. It is static and the
  // reference below binds to it without a copy.
  static const Json kNone = Json::object();
  const Json& arguments = operation.contains("args") ? operation["args"] : kNone;
  const std::string group = operation["group"];
  // Several groups give x, y and a size instead; for them this stays empty and they build their
  // own area.
  const Area box = arguments.contains("box") ? ReadArea(arguments["box"]) : Area{};
  auto include = [](const char* fragment, const Area& area) {
    return Shape("Include", area).Set("src", fragment);
  };
  if (group == "button") return Attach(Button(arguments), names, into), true;
  if (group == "iconBtn") return Attach(IconButton(arguments), names, into), true;
  if (group == "reward") {
    Shape reward = Reward(arguments);
    // A reward that serves as a list item becomes another template and keeps nothing but its box:
    // the icon, count and state of the drawing are those of one example.
    const bool cloned =
        std::any_of(names.begin(), names.end(), [](const Name& name) { return IsItem(name.name); });
    if (cloned) reward = include("stateReward", reward.box);
    return Attach(reward, names, into), true;
  }
  if (group == "tab") return Attach(Tab(arguments, operation, names), names, into), true;
  if (group == "para") return Attach(Paragraph(operation, names), names, into), true;
  if (group == "card") {
    const std::string kind = Words(arguments, "kind").empty() ? "card" : Words(arguments, "kind");
    // Without lift a card is a plain picture with the kind as its sprite. With lift it needs the
    // template, where the usual kind "card" is written as empty.
    if (Words(arguments, "lift").empty())
      return Attach(Shape("Image", box).Set("sprite", kind), names, into), true;
    return Attach(include("card", box).Set("kind", kind == "card" ? "" : kind).Set("lift", "1"), names, into),
           true;
  }
  if (group == "bar") {
    // The mere presence of gold counts, not its value; the same goes for the knob.
    Shape bar = include("bar", box).Set("kind", arguments.contains("gold") ? "gold" : "");
    bar.Set("value", NumberText(Number(arguments, "v")));
    bar.Set("tint", Colour(arguments, "tint"));
    if (arguments.contains("knob")) bar.Set("knob", "1").Set("knobPart", InnerName(operation, "image"));
    return Attach(bar, names, into), true;
  }
  if (group == "chip") {
    // The box comes from the first operation within the group, so a chip must have one with a box.
    const Area plate = ReadArea(operation["ops"][0]["box"]);
    return Attach(include("chip", plate).Set("label", Words(arguments, "t")), names, into), true;
  }
  if (group == "motes") {
    const Area area{Number(arguments, "x0"), Number(arguments, "y0"), Number(arguments, "w"),
                    Number(arguments, "h")};
    Shape motes = include("motes", area);
    motes.Set("count", Number(arguments, "n")).Set("color", Colour(arguments, "c"));
    motes.Set("alpha", Number(arguments, "a", 0.5));
    // As decor it can't be a pane, and NestInPanes places it by its middle instead of its edges.
    motes.decor = true;
    return Attach(motes, names, into), true;
  }
  if (group == "cover") {
    const double size = Number(arguments, "s");
    Shape cover("Image", {Number(arguments, "x"), Number(arguments, "y"), size, size});
    cover.Set("sprite", "cover_" + Words(arguments, "n"));
    // Full opacity is the default and stays unwritten.
    if (Number(arguments, "a", 1) != 1) cover.Set("alpha", Number(arguments, "a", 1));
    cover.Set("color", Colour(arguments, "tint"));
    return Attach(cover, names, into), true;
  }
  if (group == "avatar") {
    const double size = Number(arguments, "s");
    return Attach(include("avatar", {Number(arguments, "x"), Number(arguments, "y"), size, size}), names,
                  into),
           true;
  }
  if (group == "level") {
    const double size = Number(arguments, "s", 32);
    const std::string label = Words(arguments, "name") + " " + Words(arguments, "num");
    // The y given is the middle of the line: with size 32 the box starts 30.4 above it and is 60.8
    // high. The width is 65.6 for the icon's side plus the label with 30% to spare, at least 200.
    Shape level =
        include("difficulty", {Number(arguments, "x"), Number(arguments, "y") - size * 0.95,
                               size * 2.05 + std::max(200.0, TextWidth(label, size) * 1.3), size * 1.9});
    level.Set("level", Words(arguments, "d")).Set("label", label);
    // 32 is also the fallback above, so a drawing without a size writes none.
    if (size != 32) level.Set("size", size);
    level.Set("iconPart", InnerName(operation, "image")).Set("labelPart", InnerName(operation, "text"));
    return Attach(level, names, into), true;
  }
  if (group == "popup" && !box.Empty()) {
    Shape popup =
        include("popup", box).Set("title", Words(arguments, "title")).Set("light", Words(arguments, "light"));
    // The name of the icon button within the pop-up tells what closes it; with several such
    // buttons the last one counts.
    for (const Json& inner : operation["ops"])
      if (inner.value("group", "") == "iconBtn" && inner.contains("ctl"))
        popup.Set("close", inner["ctl"].begin().key());
    // Without a title there is no text of its own to name, and the first named text would be some
    // other one.
    if (!popup.Get("title").empty()) popup.Set("titlePart", InnerName(operation, "text"));
    return Attach(popup, names, into), true;
  }
  return false;
}

Shape Converter::Picture(const Json& operation) const {
  const std::string sprite = operation.contains("image") ? operation["image"] : operation["nine"];
  Shape image("Image", ReadArea(operation["box"]));
  // Backgrounds return early, so tint, alpha and the like aren't read for them. The mark fills
  // keeps them out of panes and away from anchors. The hall picture is the default and is written
  // as empty.
  if (sprite.starts_with("bg_")) {
    image.element = "Include";
    image.Set("src", "background").Set("sprite", sprite == "bg_hall" ? "" : sprite);
    image.fills = true;
    return image;
  }
  const bool rim =
      sprite == "cell_ready" && image.box.h > 300;  // its borders stay finer than those of a cell
  // A cover whose corner is more than 0.4 of its width is as good as a circle: 100 wide with
  // corner 50, "cover_7" becomes "user_7".
  const bool round = Number(operation, "corner") > image.box.w * 0.4 && sprite.starts_with("cover_");
  // The first match wins. A tall cell_ready and a plain at scale 2 have sprites of their own.
  image.Set("sprite", sprite == "shot" ? "skin_hall"  // a recording stands there
                      : rim            ? "cell_frame"
                      : sprite == "plain" && Number(operation, "scale") == 2 ? "sheet"
                      : round                                                ? "user_" + sprite.substr(6)
                                                                             : sprite);
  if (operation.contains("tint") && operation["tint"] != "#FFFFFF")
    image.Set("color", ColourName(operation["tint"]));
  if (operation.contains("alpha")) image.Set("alpha", operation["alpha"].get<double>());
  if (operation.contains("additive")) image.Set("additive", "true");
  if (operation.contains("turn")) image.Set("turn", operation["turn"].get<double>());
  image.decor = IsLight(sprite) || operation.contains("additive");
  if (image.decor) image.Set("touch", "false");
  if (!operation.contains("part") || sprite == "keys_lit") return image;
  // A cut-out: the whole picture behind a window.
  const Area part = ReadArea(operation["part"]), window = image.box;
  // The part is given in the units of a whole picture of 480 by 680. A window 240 wide that shows
  // a part 120 wide gives scale 2, so the picture becomes 960 by 1360 and moves left and up by
  // twice the part's offset. The lower limit of 1 avoids a division by zero.
  const double scale = window.w / std::max(1.0, part.w);
  image.box = {window.x - part.x * scale, window.y - part.y * scale, 480 * scale, 680 * scale};
  // The node has the window's box and cuts the picture off with its mask. It is what the caller
  // gets, so control names go to the window and not to the larger picture.
  Shape frame("Node", window);
  frame.children = {Shape("Add", {}).Set("type", "Mask"), image};
  return frame;
}

Shape Converter::Rectangle(const Json& operation) const {
  const Area box = ReadArea(operation["rect"]);
  const double corner = Number(operation, "corner");
  Shape image("Image", box);
  // When the corner nears half of the shorter side, the ends are round: 100 by 40 with corner 20
  // gives 44 > 40 and so "round", corner 10 gives 22 and so "plain".
  image.Set("sprite", corner == 0 ? "white" : corner * 2.2 > std::min(box.w, box.h) ? "round" : "plain");
  image.Set("color", ColourName(operation["colour"]));
  if (operation.contains("alpha")) image.Set("alpha", operation["alpha"].get<double>());
  // A rectangle over the whole canvas counts as background: it is no pane and isn't nested.
  // AnchorToWindow looks among such shapes for the mask of a pop-up.
  image.fills = box.w >= 1920 && box.h >= 1080;
  return image;
}

// The point "at" is the left end, middle or right end of the text, depending on align, and its y
// is the middle of the line. The box is the room the text may use, the ink what it covers now.
Shape Converter::Text(const Json& operation, const Area& inside) const {
  const std::string text = operation["text"], align = operation.value("align", "left");
  const double size = operation["size"], x = operation["at"][0], y = operation["at"][1];
  // A given max is the room the drawing itself planned; the text then gets no extra for other
  // languages.
  const double needed = std::max(TextWidth(text, size), Number(operation, "max"));
  // Room for other languages: as far as the surroundings allow, up to half as much again.
  const double wish = operation.contains("max") ? needed : needed * 1.5 + size;
  Area box{x, y - size * 0.7, wish, size * 1.4};
  const double left = inside.x + 8, right = inside.Right() - 8;
  if (align == "centre") {
    // Both sides get the same room, so that the text stays centred on x. With 100 needed at size
    // 30 the wish is 180; if the nearer side has 60 left, the half is 60 and the box 120 wide.
    // What the text needs comes first, even if it reaches past the surroundings.
    const double half = std::clamp(std::min(x - left, right - x), needed / 2, wish / 2);
    box.x = x - half, box.w = half * 2;
  } else if (align == "right") {
    box.w = std::clamp(x - left, needed, wish), box.x = x - box.w;
  } else {
    box.w = std::clamp(right - x, needed, wish);
  }
  Shape shape("Text", box);
  // KeepTextIn later narrows the box but spares this area.
  const double width = std::min(TextWidth(text, size), box.w);
  shape.ink = {align == "left"    ? x
               : align == "right" ? x - width
                                  : x - width / 2,
               y - size * 0.4, width, size * 0.8};
  shape.Set("text", text);
  // Any weight at all means not bold, whatever its value.
  const bool bold = !operation.contains("weight");
  const std::string style = TextStyleName(size, bold);
  // Sizes without a style of their own are written out as size and weight.
  if (style.empty()) {
    shape.Set("size", size).Set("bold", bold ? "" : "false");
  } else {
    shape.Set("style", style);
  }
  if (operation.contains("gradient")) {
    std::string colours;
    for (const Json& colour : operation["gradient"])
      colours += (colours.empty() ? "" : " ") + ColourName(colour);
    shape.Set("gradient", colours);
  } else {
    const std::string colour = ColourName(operation["colour"]);
    // A style brings its colour, so just a different one is written.
    if (style.empty() || StyleColour(style) != colour) shape.Set("color", colour);
  }
  // The box lies evenly around y, so the vertical part has to be the middle for the text to stay
  // in place.
  if (align != "left") shape.Set("align", align == "centre" ? "center middle" : "right middle");
  if (operation.contains("outline"))
    shape.Set("outline", NumberText(operation["outline"][0]) + " " + ColourName(operation["outline"][1]));
  if (operation.contains("shadow"))
    shape.Set("shadow", NumberText(operation["shadow"][0]) + " " + NumberText(operation["shadow"][1]));
  if (operation.contains("alpha")) shape.Set("alpha", operation["alpha"].get<double>());
  return shape;
}

// Several lines that are one text.
Shape Converter::Paragraph(const Json& operation, const Names& names) const {
  std::vector<const Json*> lines;
  bool other = false;
  CollectLines(operation, lines, other);
  // With no text to take the looks from, an empty node still carries the control names.
  if (lines.empty()) return Shape("Node", names.empty() ? Area{} : names[0].box);
  // The canvas is the limit for each line, as the final box comes from the control or from all
  // lines together.
  const Area everywhere{0, 0, 1920, 1080};
  Shape text = Text(*lines[0], everywhere);
  const double size = (*lines[0])["size"];
  std::string words;
  Area box = text.box;
  // The lines of a para were broken for width and are joined by spaces, so they can wrap anew. In
  // other groups the breaks are meant and stay.
  const bool wrapped = operation.value("group", "") == "para";
  for (const Json* line : lines) {
    words += (words.empty() ? "" : wrapped ? " " : "\n") + (*line)["text"].get<std::string>();
    box = box.Union(Text(*line, everywhere).box);
  }
  // The arguments hold the text before it was broken and the width it was given; the joined lines
  // serve where str is missing.
  if (operation.contains("args")) {
    words = operation["args"].value("str", words);
    box.w = std::max(Number(operation["args"], "w"), 1.0);
  }
  // The first control's box goes before the measured one and before the width from the arguments.
  text.box = names.empty() ? box : names[0].box;
  text.Set("text", words).Set("wrap", "true");
  const std::string align = text.Get("align");
  const std::string horizontal = align.empty() ? "left" : align.substr(0, align.find(' '));
  // Left, center or right is kept from the first line. A box that is more than half a line higher
  // than the text puts it in the middle: for 2 lines at size 30 the limit is 42 * 2.5 = 105.
  text.Set("align", horizontal + (text.box.h > size * 1.4 * (lines.size() + 0.5) ? " middle" : " top"));
  return text;
}

Shape Converter::Button(const Json& arguments) const {
  Shape button("Include", ReadArea(arguments["box"]));
  const double height = button.box.h;
  button.Set("src", "button")
      .Set("kind", Words(arguments, "kind") == "primary" ? "" : Words(arguments, "kind"));
  button.Set("label", Words(arguments, "label")).Set("icon", Words(arguments, "icon"));
  const double size = Number(arguments, "s");
  // The size is written when it departs from the one that belongs to the height: 44 from 112 on,
  // 36 from 84 on, otherwise 28. A button 100 high with size 36 writes nothing.
  if (size > 0 && size != (height >= 112 ? 44 : height >= 84 ? 36 : 28)) button.Set("size", size);
  const double icon = Number(arguments, "is");
  // The usual icon takes 0.46 of the height, and a difference of up to 1 counts as rounding: at
  // height 100, 47 is left out and 48 written.
  if (icon > 0 && std::abs(icon - height * 0.46) > 1) button.Set("iconSize", icon);
  button.Set("color", Colour(arguments, "c"));
  button.Set("glow", Colour(arguments, "glow"));
  return button;
}

Shape Converter::IconButton(const Json& arguments) const {
  // The box is at least 96 wide and high for the finger, even if the button is drawn smaller. The
  // drawn size goes into d when it isn't 80.
  const double drawn = Number(arguments, "d", 80), touch = std::max(96.0, drawn);
  Shape button("Include", {Number(arguments, "x"), Number(arguments, "y"), touch, touch});
  button.Set("src", "iconButton").Set("icon", Words(arguments, "icon"));
  if (drawn != 80) button.Set("d", drawn);
  if (arguments.contains("is")) button.Set("iconSize", Number(arguments, "is"));
  button.Set("kind", Words(arguments, "kind"));
  button.Set("color", Colour(arguments, "c"));
  // Has to follow the line above, since it replaces the colour of the drawing: these icons are
  // shown in their own colours.
  if (Words(arguments, "icon").starts_with("cur_")) button.Set("color", "white");
  return button.Set("dot", Words(arguments, "dot"));
}

Shape Converter::Reward(const Json& arguments) const {
  const double size = Number(arguments, "s"), count = Number(arguments, "count");
  Shape reward("Include", {Number(arguments, "x"), Number(arguments, "y"), size, size});
  reward.Set("src", "reward").Set("icon", Words(arguments, "icon"));
  if (arguments.contains("cover")) reward.Set("cover", "cover_" + Words(arguments, "cover"));
  if (count > 1)
    reward.Set("count", count >= 10000 ? NumberText(std::round(count / 1000)) + "k" : NumberText(count));
  const std::string state = Words(arguments, "state");
  // "show" is the usual state and is written as empty.
  return reward.Set("state", state == "show" ? "" : state);
}

Shape Converter::Tab(const Json& arguments, const Json& operation, const Names& names) const {
  Shape tab("Include", ReadArea(arguments["box"]));
  tab.Set("src", "tab").Set("label", Words(arguments, "label")).Set("icon", Words(arguments, "icon"));
  tab.Set("on", Words(arguments, "on"))
      .Set("dot", Words(arguments, "dot"))
      .Set("labelPart", InnerName(operation, "text"));
  // One of the two names is enough to name both parts, so that a tab drawn in one state still has
  // the plate of the other.
  for (const Name& name : names)
    if (name.name == "imgShow" || name.name == "imgSelect")
      tab.Set("platePart", "imgShow").Set("selectPart", "imgSelect");
  return tab;
}

}  // namespace pack
