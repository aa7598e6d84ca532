#pragma once

#include <stdexcept>
#include <string>

namespace GameFrame {

// What the framework raises when it is used wrongly.
class GameFrameException : public std::runtime_error {
 public:
  explicit GameFrameException(const std::string& message) : std::runtime_error(message) {}
};

// The text of an exception in flight, for log lines.
std::string DescribeCurrentException();

}  // namespace GameFrame
