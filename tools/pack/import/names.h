#pragma once

#include <map>
#include <string>

namespace pack {

// The colour's name in content/style, else RRGGBB.
std::string ColourName(const std::string& hex);
// The text style of a size, weight and colour; empty when there is none, then size and weight must be given.
std::string TextStyleName(double size, bool bold);
// Which colour a text style has of itself.
std::string StyleColour(const std::string& style);

// The folder below content/screens that holds the class.
std::string FolderOf(const std::string& screen);

// The element that a named control is, by what the screens declare and else by its name.
class ControlTypes {
 public:
  void Add(const std::string& name, const std::string& element) { types_.emplace(name, element); }
  std::string Of(const std::string& name) const;

 private:
  std::map<std::string, std::string> types_;
};

// The hubs' pages: templates of their own.
bool IsPageName(const std::string& name);

// Whether code makes copies of the control.
bool IsItem(const std::string& name);

}  // namespace pack
