#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/component.h"

namespace engine {

// The named parts of a screen or item, as its template lists them. Code binds its members by these names.
class Parts : public ComponentOf<Parts> {
 public:
  struct Part {
    std::string name;
    std::string type;  // the element's type, such as "Button"
    Handle<SceneObject> object;
  };
  const Part* Find(std::string_view name) const;  // names are case-sensitive
  void Add(Part part) { parts_.push_back(std::move(part)); }
  const std::vector<Part>& All() const { return parts_; }
  void Relink(const CloneMap& map) override;

 private:
  std::vector<Part> parts_;
};

}  // namespace engine
