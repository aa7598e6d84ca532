#pragma once

#include <string>

namespace GameFrame {

// The folders in which the game keeps files of its own. Every path ends with "/", but for the streaming
// assets.
class GamePath {
 public:
  static GamePath& Instance();
  // Forgets the instance, so that the next use resolves the present user folder.
  static void Forget();

  // Resolves and makes the folders of the current game; before, their paths are "".
  void FindMineGamePath();
  // The first two of them again, after a login. Makes no folders.
  void RefreshMineGamePath();
  void CreateUserFolder(const std::string& userId);

  const std::string& RootPath() const { return rootPath_; }
  const std::string& LogPath() const { return logPath_; }
  const std::string& UserDataPath() const { return userDataPath_; }
  const std::string& StreamingAssetsPath() const { return streamingAssetsPath_; }
  const std::string& MineGameDataPath() const { return mineGameDataPath_; }
  const std::string& MineGameDataBasePath() const { return mineGameDataBasePath_; }
  const std::string& PatchMainfestPath() const { return patchMainfestPath_; }
  const std::string& PatchAseetsPath() const { return patchAseetsPath_; }
  static std::string PlatformFolder() { return "Android"; }

 private:
  GamePath();

  std::string rootPath_;
  std::string logPath_;
  std::string assetsDataPath_;
  std::string userDataPath_;
  std::string streamingAssetsPath_;
  std::string mineGameDataPath_;
  std::string mineGameDataBasePath_;
  std::string patchMainfestPath_;
  std::string patchAseetsPath_;
};

}  // namespace GameFrame
