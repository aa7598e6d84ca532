// with_resource_server FOLDER PUBLISH COMMAND: runs two shell commands while a web server gives out the
// folder at $RESOURCES. What the first one lays down there is served plainly, only that recordings take two
// seconds.
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <string>

#include "engine/files/files.h"
#include "support/web_server.h"

int main(int count, char** texts) {
  if (count != 4) {
    std::cerr << "with_resource_server FOLDER PUBLISH COMMAND\n";
    return 2;
  }
  constexpr int64_t kRecording = 500'000;  // bytes at least
  const std::string folder = texts[1];
  WebServer server;
  server.ServeFolder(folder);
  ::setenv("RESOURCES", server.Url("").c_str(), 1);
  if (std::system(texts[2]) != 0) return 1;
  for (const auto& file : std::filesystem::directory_iterator(folder + "/media"))
    if (engine::files::Size(file.path()) > kRecording)
      server.Serve("/media/" + file.path().filename().string(),
                   {.body = engine::files::Read(file.path()).value(), .delaySeconds = 2});
  return std::system(texts[3]) == 0 ? 0 : 1;
}
