#pragma once

#include <cstdint>
#include <string>

namespace GameFrame {

// A permission of the device that the game asks for once the player knows the game a little.
class PermissionRequestBase {
 public:
  virtual ~PermissionRequestBase() = default;
  virtual int32_t Priority() const = 0;
  virtual bool CanRequest(int32_t homeEntries, float playSeconds) = 0;
  virtual void Request() = 0;
  virtual void ActivelyRequestPermission() {}

  // Reads "entries_seconds" into the thresholds.
  bool ParsingParams(const std::string& text);

 protected:
  int32_t needOpenUICount = 2;
  float needGameTimes = 60;
  bool isNeedRequestPermission = false;
};

}  // namespace GameFrame
