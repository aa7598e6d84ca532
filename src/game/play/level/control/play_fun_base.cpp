#include "game/play/level/control/play_fun_base.h"

#include <map>
#include <utility>

#include "game/config/shared/process_control.h"
#include "game/config/tables/config_mgr.h"
#include "game/play/level/control/level_control.h"

namespace Proj_Pvlo::Level {

namespace {

std::map<GamePlayFun, PlayFunRegistry::Factory>& Factories() {
  static std::map<GamePlayFun, PlayFunRegistry::Factory> factories;
  return factories;
}

}  // namespace

void PlayFunBase::StartPlayMode(int levelId) {
  const LevelConfig* const level = ConfigMgr::Instance().dicLevel.Find(levelId);
  if (GameDefine::PlayFun == GamePlayFun::Offline)
    GameDefine::SetPlayMode(GamePlayMode::OfflinePlay);
  else if (level)
    GameDefine::SetPlayMode(static_cast<GamePlayMode>(level->playMode));
  LevelControl::I().StartPlayMode(levelId);
}

void PlayFunBase::PlayModeSuccess() {
  ++ProcessControl::I().SDK_CompleteLevelCount;
  ProcessControl::I().ShowEvaluate();
}

void PlayFunRegistry::Add(GamePlayFun playFun, Factory make) {
  Factories()[playFun] = std::move(make);
}

std::shared_ptr<PlayFunBase> PlayFunRegistry::Make(GamePlayFun playFun) {
  const auto found = Factories().find(playFun);
  return found == Factories().end() ? nullptr : found->second();
}

}  // namespace Proj_Pvlo::Level
