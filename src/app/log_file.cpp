#include "app/log_file.h"

#include "engine/base/clock.h"
#include "engine/files/files.h"

namespace app {

namespace {

constexpr int64_t kMostBytes = 4 << 20;

// "12:30:05.250 W text". The game's lines end with a tag for log windows that choose by it.
std::string Entry(const engine::LogLine& line) {
  static constexpr const char* kKinds[] = {"  ", "W ", "E ", "E "};
  return engine::Clock::LocalNow().ToString("HH:mm:ss.fff ") + kKinds[static_cast<int>(line.kind)] +
         line.text.substr(0, line.text.find("\nCPAPI:"));
}

}  // namespace

std::string LogFile::Path() {
  return engine::files::UserFolder() + "/log.txt";
}

LogFile::LogFile() : file_(Path(), kMostBytes) {
  file_.Write("--- " + engine::Clock::LocalNow().ToString() + " Keylight starts");
  listening_ = engine::Log::Listen([this](const engine::LogLine& line) { file_.Write(Entry(line)); });
}

}  // namespace app
