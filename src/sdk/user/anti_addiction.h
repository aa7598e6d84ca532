#pragma once

#include <string>

namespace KRMSDK {

// The notice that asks players in mainland China to play with measure. The game shows it.
class IAntiAddiction {
 public:
  virtual ~IAntiAddiction() = default;
  // Units from the screen's upper or lower edge.
  virtual void InitAntiAddiction(bool isTop, float OffsetY) = 0;
  // Once in a run. "#RRGGBB", or white; without a text its own one.
  virtual void ShowAntiAddiction(const std::string& ContentCorlor, const std::string& txtContent) = 0;
  virtual void CloseAntiAddiction() = 0;
};

}  // namespace KRMSDK
