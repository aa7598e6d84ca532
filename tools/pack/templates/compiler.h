#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "pack/art/kit.h"
#include "pack/problems.h"
#include "pack/templates/expression.h"
#include "pack/templates/source.h"
#include "pack/templates/style.h"

namespace pack {

// A template with nothing left to look up.
struct CompiledTemplate {
  std::string xml;
  std::set<std::string> atlases;
  std::map<std::string, int> keys;  // of the language table, with the line of their first use
};

// Expands shared fragments, text styles and colour names, and names every sprite with its atlas.
//
//   <Include src="button" kind="glass" box="536 254 412 112" part="btnFalse" label="Later"/>
//
// puts content/fragments/button.xml here. The attributes of its root element <Fragment> are the arguments
// with their defaults; {…} stands for a value (see expression.h), w and h are the size of the Include's box,
// an element with a false `if` is left out, and so is an attribute that comes out empty. What is no argument
// goes to the fragment's element; children go there too, or into the element with slot="true".
class TemplateCompiler {
 public:
  // `keysByText`: the English texts of screens and their keys in the language table. What has none is told in
  // `untranslated`, unless it says key="": a name, or a text that code sets anyway.
  TemplateCompiler(const Kit& kit, Style style, std::filesystem::path fragments,
                   std::map<std::string, std::string> keysByText, Problems& problems, Problems& untranslated)
      : kit_(kit),
        style_(std::move(style)),
        folder_(std::move(fragments)),
        keysByText_(std::move(keysByText)),
        problems_(problems),
        untranslated_(untranslated) {}

  CompiledTemplate Compile(const std::filesystem::path& file);

 private:
  using Attributes = std::vector<std::pair<std::string, std::string>>;
  // Where an element comes from: its file, the arguments that hold there, the line in the template that led
  // there.
  struct Place {
    const Source* source;
    const Variables* arguments = nullptr;  // none outside of fragments
    int line = 0;
    int depth = 0;
    bool isSample = false;  // the Include says key=""
  };

  void Element(pugi::xml_node from, const Place& place, const Attributes& more, pugi::xml_node into);
  void Include(pugi::xml_node from, const Place& place, Attributes attributes, pugi::xml_node into);
  Variables Arguments(const Source& fragment, const Place& place, Attributes& attributes);
  Attributes Read(pugi::xml_node from, const Place& place);
  void Write(pugi::xml_node node, const Attributes& attributes, const Place& place, int line);
  void GiveKey(Attributes& attributes, const Place& place, int line);
  void ApplyTextStyle(Attributes& attributes, const Place& place, int line);
  std::string Value(std::string_view element, const std::string& name, std::string value, const Place& place,
                    int line);
  void NotePart(pugi::xml_node node, const Place& place, int line);
  void Report(Problems& problems, const Place& place, int line, const std::string& text);
  void Report(const Place& place, int line, const std::string& text) { Report(problems_, place, line, text); }
  const Source* Fragment(const std::string& name);

  const Kit& kit_;
  Style style_;
  std::filesystem::path folder_;
  std::map<std::string, std::string> keysByText_;
  Problems& problems_;
  Problems& untranslated_;
  std::map<std::string, std::unique_ptr<Source>> fragments_;
  CompiledTemplate* result_ = nullptr;
  std::filesystem::path file_;
  std::set<std::pair<const void*, std::string>> parts_;  // scope and name
};

}  // namespace pack
