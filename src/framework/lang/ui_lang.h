#pragma once

#include <string>

namespace GameFrame {

// A text or picture of a screen that follows the player's language.
class IUILang {
 public:
  virtual ~IUILang() = default;
  virtual std::string Key() const = 0;
  virtual void SetKey(const std::string& key) = 0;
  virtual std::string Value() const = 0;
  virtual void SetValue(const std::string& value) = 0;
  virtual void Refresh() = 0;
};

}  // namespace GameFrame
