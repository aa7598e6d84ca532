/*
 * Turns a template into one XML text in which each Include is replaced by the fragment it names.
 * Element walks the source and writes into a new document: it reads the attributes, drops what a
 * condition rules out, and either hands over to Include or writes the node and goes on to its
 * children. Include calls Element again for the fragment's root, with a new place that carries
 * arguments, depth and the outer line. Compile sets result_, file_ and parts_ for one walk, so a
 * compiler does one template at a time, while loaded fragments stay for the next.
 */
#include "pack/templates/compiler.h"

#include <algorithm>
#include <cctype>
#include <sstream>

#include "pack/templates/elements.h"

namespace pack {
namespace {

using Attributes = std::vector<std::pair<std::string, std::string>>;

std::string* Find(Attributes& attributes, std::string_view name) {
  for (auto& [key, value] : attributes)
    if (key == name) return &value;
  return nullptr;
}

std::string Take(Attributes& attributes, std::string_view name) {
  for (auto it = attributes.begin(); it != attributes.end(); ++it) {
    if (it->first != name) continue;
    std::string value = it->second;
    attributes.erase(it);
    return value;
  }
  return "";
}

void Put(Attributes& attributes, const std::string& name, const std::string& value) {
  if (std::string* there = Find(attributes, name)) {
    *there = value;
  } else {
    attributes.emplace_back(name, value);
  }
}

// Whether it says key="": nothing to translate.
bool TakeEmptyKey(Attributes& attributes) {
  const std::string* const key = Find(attributes, "key");
  if (!key || !key->empty()) return false;
  Take(attributes, "key");
  return true;
}

// Numbers and signs are the same in all languages, and so is what {0} stands for.
bool HasWords(std::string_view text) {
  return std::any_of(text.begin(), text.end(), [](unsigned char letter) { return std::isalpha(letter); });
}

pugi::xml_node Slot(pugi::xml_node root) {
  // The mark is taken away so that it isn't written out, and so that an outer fragment doesn't
  // take the slot of an inner one for its own.
  pugi::xml_node slot = root.find_node([](pugi::xml_node node) { return node.attribute("slot").as_bool(); });
  if (!slot) return root;
  slot.remove_attribute("slot");
  return slot;
}

}  // namespace

CompiledTemplate TemplateCompiler::Compile(const std::filesystem::path& file) {
  CompiledTemplate result;
  result_ = &result;
  file_ = file;
  // The parts are told apart by node addresses, which mean nothing in a new document.
  parts_.clear();
  const Source source(file, problems_);
  if (!source.Root()) return result;
  pugi::xml_document document;
  Element(source.Root(), {&source}, {}, document);
  std::ostringstream out;
  document.save(out, "", pugi::format_raw | pugi::format_no_declaration);
  result.xml = out.str();
  return result;
}

void TemplateCompiler::Report(Problems& problems, const Place& place, int line, const std::string& text) {
  const std::string from =
      place.line > 0 ? " (included by " + file_.string() + ":" + std::to_string(place.line) + ")" : "";
  problems.Add(place.source->File(), line, text + from);
}

void TemplateCompiler::Element(pugi::xml_node from, const Place& place, const Attributes& more,
                               pugi::xml_node into) {
  if (from.type() != pugi::node_element) return;
  Attributes attributes = Read(from, place);
  if (Find(attributes, "if") && !IsTrue(Take(attributes, "if"))) return;
  // What the Include gives wins over what the fragment's root says itself. When that root is an
  // Include too, the values travel on to the next fragment.
  for (const auto& [name, value] : more) Put(attributes, name, value);
  if (std::string_view(from.name()) == "Include") return Include(from, place, std::move(attributes), into);

  const int line = place.source->Line(from);
  const std::string meant = ProbablyMeantElement(from.name());
  if (!meant.empty())
    Report(place, line, "<" + std::string(from.name()) + "> is unknown, expected <" + meant + ">");
  pugi::xml_node node = into.append_child(from.name());
  Write(node, attributes, place, line);
  NotePart(node, place, line);
  for (pugi::xml_node child : from) Element(child, place, {}, node);
}

Attributes TemplateCompiler::Read(pugi::xml_node from, const Place& place) {
  Attributes attributes;
  for (pugi::xml_attribute attribute : from.attributes()) {
    std::string value = attribute.value();
    if (place.arguments) {
      try {
        value = FillIn(value, *place.arguments);
      } catch (const std::runtime_error& error) {
        Report(place, place.source->Line(from), error.what());
        continue;
      }
      const bool isGiven = *attribute.value() == '\0' && std::string_view(attribute.name()) == "key";
      // An attribute that its arguments leave empty is dropped, as if it had not been written. An
      // if stays, for Element to judge, and so does a key that the fragment itself writes as "",
      // which means there is nothing to translate.
      if (value.empty() && !isGiven && std::string_view(attribute.name()) != "if") continue;
    }
    attributes.emplace_back(attribute.name(), value);
  }
  return attributes;
}

void TemplateCompiler::Include(pugi::xml_node from, const Place& place, Attributes attributes,
                               pugi::xml_node into) {
  const int line = place.source->Line(from);
  const std::string name = Take(attributes, "src");
  const Source* fragment = Fragment(name);
  if (!fragment || !fragment->Root()) return Report(place, line, "there is no fragment \"" + name + "\"");
  // Each fragment adds one to the depth, so a fragment that leads back to itself ends in a report
  // after some twenty levels and not in endless recursion.
  if (place.depth > 20) return Report(place, line, "\"" + name + "\" includes itself");
  const pugi::xml_node root = fragment->Root().first_child();
  if (!root || root.next_sibling())
    return problems_.Add(fragment->File(), 1, "expected one element below <Fragment>");

  // TakeEmptyKey stands first because it also removes the key; behind the || it would be skipped
  // within a sample. What the fragment writes is then a sample as well.
  const bool isSample = TakeEmptyKey(attributes) || place.isSample;
  const Variables arguments = Arguments(*fragment, place, attributes);
  const int outer = place.line > 0 ? place.line : line;
  const pugi::xml_node before = into.last_child();
  Element(root, {fragment, &arguments, outer, place.depth + 1, isSample}, attributes, into);
  const pugi::xml_node made = into.last_child();
  // The fragment's root can be dropped by its condition; the children of the Include then have no
  // place to go and are dropped too.
  if (made == before) return;
  const pugi::xml_node slot = Slot(made);
  // The children belong to the including file, so they are read with its place and arguments, not
  // with those of the fragment.
  for (pugi::xml_node child : from) Element(child, place, {}, slot);
}

// Takes the fragment's arguments out of the attributes.
Variables TemplateCompiler::Arguments(const Source& fragment, const Place& place, Attributes& attributes) {
  Variables arguments{{"w", ""}, {"h", ""}, {"x", ""}, {"y", ""}};
  std::string* box = Find(attributes, "box");
  const std::string defaultBox = fragment.Root().attribute("box").value();
  std::istringstream numbers(box ? *box : defaultBox);
  // A box of "10 20 300 40" gives x 10, y 20, w 300 and h 40; numbers it lacks stay empty. This
  // comes before the loop, where Take moves the attributes and box serves only as a null test.
  numbers >> arguments["x"] >> arguments["y"] >> arguments["w"] >> arguments["h"];
  for (pugi::xml_attribute attribute : fragment.Root().attributes()) {
    const std::string name = attribute.name();
    if (name == "box") {
      if (!box) Put(attributes, "box", defaultBox);
    } else if (Find(attributes, name)) {
      arguments[name] = Take(attributes, name);
    } else {
      try {
        // A default can use x, y, w, h and the arguments declared before it; those after it aren't
        // filled in yet.
        arguments[name] = FillIn(attribute.value(), arguments);
      } catch (const std::runtime_error& error) {
        problems_.Add(fragment.File(), 1, error.what());
      }
    }
  }
  return arguments;
}

void TemplateCompiler::Write(pugi::xml_node node, const Attributes& given, const Place& place, int line) {
  Attributes attributes = given;
  const std::string element = node.name();
  // The style comes first, so that the attributes it brings go through the same checks and colour
  // lookup as written ones.
  if (element == "Text" || element == "WorldText") ApplyTextStyle(attributes, place, line);
  if (element == "Text") GiveKey(attributes, place, line);
  for (const auto& [name, value] : attributes) {
    const std::string meant = ProbablyMeantAttribute(element, name);
    if (!meant.empty())
      Report(place, line, "<" + element + "> has no attribute \"" + name + "\", expected \"" + meant + "\"");
    node.append_attribute(name.c_str()) = Value(element, name, value, place, line).c_str();
  }
}

// Templates are written in English; a text that the screens' table translates gets its key.
void TemplateCompiler::GiveKey(Attributes& attributes, const Place& place, int line) {
  if (TakeEmptyKey(attributes) || Find(attributes, "key")) return;
  const std::string* const text = Find(attributes, "text");
  if (!text) return;
  const auto translated = keysByText_.find(*text);
  if (translated != keysByText_.end()) {
    attributes.emplace_back("key", translated->second);
  } else if (!place.isSample && HasWords(*text)) {
    Report(untranslated_, place, line,
           "no translation for \"" + text->substr(0, text->find('\n')) + "\" in content/lang/screens.json");
  }
}

void TemplateCompiler::ApplyTextStyle(Attributes& attributes, const Place& place, int line) {
  const std::string name = Take(attributes, "style");
  if (name.empty()) return;
  const Style::Attributes* style = style_.TextStyle(name);
  if (!style) return Report(place, line, "there is no text style \"" + name + "\"");
  for (const auto& [key, value] : *style)
    if (!Find(attributes, key)) attributes.emplace_back(key, value);
}

std::string TemplateCompiler::Value(std::string_view element, const std::string& name, std::string value,
                                    const Place& place, int line) {
  if (name == "sprite") {
    const std::string full = kit_.FullName(value);
    if (full.empty()) {
      Report(place, line, "there is no sprite \"" + value + "\"");
      return value;
    }
    result_->atlases.insert(full.substr(0, full.find('/')));
    return full;
  }
  const std::string wrong = style_.ResolveColours(name, value);
  if (!wrong.empty())
    Report(place, line, name + ": \"" + wrong + "\" is no colour, expected a name or RRGGBB");
  // A key is noted with the template's own line even when a fragment uses it, and emplace keeps
  // the first line.
  if (name == "key" && element == "Text") result_->keys.emplace(value, place.line > 0 ? place.line : line);
  return value;
}

// Names of parts are unique within their scope.
void TemplateCompiler::NotePart(pugi::xml_node node, const Place& place, int line) {
  const std::string name = node.attribute("part").value();
  if (name.empty()) return;
  // Starts at the parent, so a node that opens a scope has its own name in the scope around it.
  // With no scope above, the empty node stands for the whole template.
  pugi::xml_node scope = node.parent();
  while (scope && !scope.attribute("scope").as_bool()) scope = scope.parent();
  if (!parts_.emplace(scope.internal_object(), name).second)
    Report(place, line, "there is a part \"" + name + "\" already");
}

const Source* TemplateCompiler::Fragment(const std::string& name) {
  auto found = fragments_.find(name);
  if (found != fragments_.end()) return found->second.get();
  const std::filesystem::path file = folder_ / (name + ".xml");
  std::unique_ptr<Source> source;
  if (!name.empty() && std::filesystem::exists(file)) source = std::make_unique<Source>(file, problems_);
  // A name without a file is remembered as null, so it is looked for only once. The unique_ptr
  // keeps the address steady while Include holds a fragment and nested ones are loaded.
  return (fragments_[name] = std::move(source)).get();
}

}  // namespace pack
