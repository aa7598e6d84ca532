#pragma once

#include <string>

#include "framework/lang/ui_lang.h"

namespace GameFrame {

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
