// with_data_server [--slow PATH SECONDS] COMMAND: runs a shell command while a data server answers at $DATA,
// and one without any updates at $RESOURCES.
#include <sys/wait.h>

#include <cstdlib>
#include <iostream>
#include <string>

#include "support/data_responder.h"

int main(int count, char** texts) {
  const bool isSlow = count == 5 && texts[1] == std::string("--slow");
  if (count != 2 && !isSlow) {
    std::cerr << "with_data_server [--slow PATH SECONDS] COMMAND\n";
    return 2;
  }
  DataResponder server;
  if (isSlow) {
    const double seconds = std::stod(texts[3]);
    server.Delay(texts[2], seconds);
    server.web.Serve("/Release/Proj_Pvlo/Linux/com.keylight.game/1.0.0/AppVersionInfo.txt",
                     {.delaySeconds = seconds});
  }
  ::setenv("DATA", server.Url().c_str(), 1);
  ::setenv("RESOURCES", server.web.Url().c_str(), 1);
  const int status = std::system(texts[count - 1]);
  return WIFEXITED(status) ? WEXITSTATUS(status) : 1;
}
