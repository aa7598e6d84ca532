/*
 * Turns the exception being handled into a log line; it is rethrown to read it, so a call outside
 * a catch block ends the program.
 */
#include "framework/core/events/event.h"

#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {

std::string DescribeCurrentException() {
  try {
    throw;
  } catch (const std::exception& error) {
    return error.what();
  } catch (...) {
    return "unknown exception";
  }
}

void LogCallbackException() {
  CLog::Error("A callback failed: " + DescribeCurrentException());
}

}  // namespace GameFrame
