#pragma once

#include <string>

#include "engine/scene/component.h"

namespace GameFrame {

// What follows the player's language besides the texts with a key.
class IUILang {
 public:
  virtual ~IUILang() = default;
  virtual void Refresh() = 0;
};

// A picture with a text in it, or one that differs between languages, on the object of an engine::Image.
// Attributes: key (of the table "MLanguageImageConfig"), autoSetSize.
class MLangImage : public engine::ComponentOf<MLangImage>, public IUILang {
 public:
  void Load(const engine::Attributes& attributes) override;
  void Awake() override { Refresh(); }
  void SetKey(const std::string& key);
  void Refresh() override;

 private:
  std::string key_;
  bool autoSetSize_ = true;
};

}  // namespace GameFrame
