#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/routine/routine.h"

namespace Proj_Pvlo {

// Songs, covers and pictures of skins, which the game fetches by name: "musicpost/moon.png".
class NOABFileConfuseReader {
 public:
  using LoadOver = std::function<void(const std::string& requestPath, bool isHere)>;
  // The file's path; "" when it isn't on this device. `loadOver` is called once, unless the file is called
  // off: during the call, or later when the file has to be fetched. Then it is time to ask for its path
  // again.
  static std::string GetConfuseOrNetStr(const std::string& requestPath, const LoadOver& loadOver = nullptr);
};

// The levels' note files, shipped as one archive and unpacked once for each version of it.
class ZipLevelConfig {
 public:
  // Calls back in any case; without a good archive, or on a full disk, the files of the last one stay.
  static engine::Routine InitZipConfig(std::function<void()> unzipOverCallBack);
  // Where the file lies; "" for a name that would leave the folder. One that has been damaged or lost is
  // unpacked again.
  static std::string GetUnzipConfig(const std::string& fileName);
  // What the file holds, also while there is no room to unpack it.
  static std::optional<std::string> ReadConfig(const std::string& fileName);
  static bool IsHere(const std::string& fileName);
};

}  // namespace Proj_Pvlo
