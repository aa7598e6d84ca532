#include "framework/core/storage/app_setting.h"

#include <algorithm>

#include "engine/base/reset.h"
#include "engine/files/files.h"
#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {
namespace {

std::string& GameName() {
  static std::string name;
  return name;
}

const engine::OnReset reset(engine::ResetStep::Memory, [] {
  GameName().clear();
  AppSetting::IsIgnoreSDK = false;
});

bool IsPlain(char c) {
  return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_' || c == '-';
}

std::string NameOfProgramFolder() {
  const std::string folder = engine::files::FolderOf(engine::files::ContentFolder());
  std::string name = folder.substr(folder.rfind('/') + 1);
  std::replace_if(
      name.begin(), name.end(), [](char c) { return !IsPlain(c); }, '_');
  return name;
}

}  // namespace

const std::string& AppSetting::MineGameName() {
  if (GameName().empty()) GameName() = NameOfProgramFolder();
  return GameName();
}

void AppSetting::SetMineGameName(const std::string& name) {
  if (!std::all_of(name.begin(), name.end(), IsPlain))
    throw GameFrameException("Game name is invalid: " + name);
  GameName() = name;
}

}  // namespace GameFrame
