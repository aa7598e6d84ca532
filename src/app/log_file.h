#pragma once

#include <string>

#include "engine/base/log.h"
#include "engine/base/subscription.h"
#include "engine/files/line_file.h"

namespace app {

// Keeps every line of the log in "log.txt" below the player's folder, whatever is printed.
class LogFile {
 public:
  LogFile();
  static std::string Path();

 private:
  engine::files::LineFile file_;
  engine::Subscription listening_;
};

}  // namespace app
