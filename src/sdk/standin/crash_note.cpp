/*
 * Installs a terminate handler that writes the time and the pending error to stderr, then appends
 * them to the note file, and aborts. KeepCrashNote must run first, as it sets the path.
 */
#include "sdk/standin/crash_note.h"

#include <cstdio>
#include <cstdlib>
#include <exception>

#include "engine/base/clock.h"
#include "engine/base/date_time.h"

namespace sdk {
namespace {

std::string notePath;

std::string CurrentError() {
  try {
    // Rethrowing is the way to reach the error's type; the pointer is null when terminate was
    // called without an exception.
    if (const auto error = std::current_exception()) std::rethrow_exception(error);
  } catch (const std::exception& error) {
    return error.what();
  } catch (...) {
    return "an error without a text";
  }
  return "no error was thrown";
}

[[noreturn]] void WriteNote() {
  const std::string line = engine::Clock::LocalNow().ToString() + " " + CurrentError() + "\n";
  std::fputs(("Keylight ends: " + line).c_str(), stderr);
  if (std::FILE* file = std::fopen(notePath.c_str(), "a")) {
    std::fputs(line.c_str(), file);
    std::fclose(file);
  }
  std::abort();
}

}  // namespace

void KeepCrashNote(const std::string& path) {
  notePath = path;
  std::set_terminate(WriteNote);
}

}  // namespace sdk
