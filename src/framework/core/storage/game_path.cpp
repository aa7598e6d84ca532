#include "framework/core/storage/game_path.h"

#include <memory>

#include "engine/base/log_secrets.h"
#include "engine/base/reset.h"
#include "engine/files/files.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {
namespace {

std::unique_ptr<GamePath>& Single() {
  static std::unique_ptr<GamePath> paths;
  return paths;
}

const engine::OnReset reset(engine::ResetStep::Memory, &GamePath::Forget);

}  // namespace

GamePath& GamePath::Instance() {
  if (!Single()) Single().reset(new GamePath);
  return *Single();
}
void GamePath::Forget() {
  Single().reset();
}

GamePath::GamePath()
    : rootPath_(engine::files::UserFolder() + "/LocalFile/"),
      logPath_(rootPath_ + "Log/"),
      assetsDataPath_(rootPath_ + "AssetsData/"),
      userDataPath_(rootPath_ + "UserData/"),
      streamingAssetsPath_(engine::files::ContentFolder()) {
  for (const auto& folder : {rootPath_, logPath_, userDataPath_, assetsDataPath_})
    engine::files::MakeFolder(folder);
}

void GamePath::FindMineGamePath() {
  RefreshMineGamePath();
  patchMainfestPath_ = assetsDataPath_ + AppSetting::MineGameName() + "/";
  patchAseetsPath_ = patchMainfestPath_ + "Data/";
  engine::files::MakeFolder(mineGameDataPath_);
  engine::files::MakeFolder(patchAseetsPath_);
}

void GamePath::RefreshMineGamePath() {
  const std::string userId = GlobalData::LoginUserID;
  if (!userId.empty()) engine::HideInLog("/" + userId + "/");
  mineGameDataBasePath_ = rootPath_ + AppSetting::MineGameName() + "/";
  mineGameDataPath_ = mineGameDataBasePath_ + (userId.empty() ? "" : userId + "/");
}

void GamePath::CreateUserFolder(const std::string& userId) {
  if (userId.empty()) return CLog::CodeLog("创建用户文件夹失败，用户ID为空");
  if (!IsUserNumber(userId)) throw GameFrameException("User number is invalid: " + userId);
  engine::files::MakeFolder(rootPath_ + AppSetting::MineGameName() + "/" + userId + "/");
}

}  // namespace GameFrame
