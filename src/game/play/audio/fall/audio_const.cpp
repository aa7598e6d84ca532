#include "game/play/audio/fall/audio_const.h"

#include <algorithm>
#include <string>

#include "engine/prefs/prefs.h"
#include "framework/core/text/clog.h"
#include "game/config/tables/config_mgr.h"
#include "game/play/audio/notes/click_block.h"
#include "game/play/audio/notes/hold_line_block.h"
#include "game/play/audio/notes/slide_line_block.h"
#include "game/play/touch/lines/level_messages.h"

namespace Proj_Pvlo::Audio {

namespace {
constexpr const char* kRateKey = "Proj_Pvlo.Audio.LevelPlayRate";
constexpr int kPiano = 1, kDrums = 100;
}  // namespace

int AudioConst::LevelPlayRate() {
  return engine::Prefs().GetInt(kRateKey, 100);
}

void AudioConst::SetLevelPlayRate(int value) {
  engine::Prefs().SetInt(kRateKey, value);
  engine::Prefs().Save();
  InitAudioConst();
  Msg::Setting_RefreshLevelPlayRate.Send();
}

void AudioConst::InitAudioConst(int playRate) {
  const ConfigMgr& tables = ConfigMgr::Instance();
  const SettingConfig& setting = tables.settingConfig;
  const auto* mode = tables.dicGameMode.Find(static_cast<int>(GameDefine::PlayMode()));
  LevelStartTime = setting.AllMusic_PlayWaitTime;
  ToneBlockDropPosZ = mode ? mode->DownPosZ : setting.AllMusic_DownPos;
  const int dropTime = mode ? mode->DownTime : setting.AllMusic_DownTime;
  ToneBlockDropTime = dropTime * 100.0 / std::max(playRate, 1);
}

float AudioConst::GetPlayMode_AudioShowRate() {
  return GameDefine::PlayMode() == GamePlayMode::PausePlay ? 0.4f : 1.f;
}

int AudioConst::GetPlayMode_AudioSourceId() {
  return GetPlayMode_AudioSourceId(GameDefine::PlayMode());
}

int AudioConst::GetPlayMode_AudioSourceId(GamePlayMode mode) {
  switch (mode) {
    case GamePlayMode::Func:
    case GamePlayMode::LevelPlay:
    case GamePlayMode::PausePlay:
    case GamePlayMode::FreePianoPlay:
    case GamePlayMode::MusicPlay:
      return kPiano;
    case GamePlayMode::DrumSetPlay:
      return kDrums;
    default: {
      const auto& sources = ConfigMgr::Instance().dicAudioSource;
      return sources.empty() ? kPiano : sources.begin()->first;
    }
  }
}

std::shared_ptr<ToneBlockBase> AudioConst::GetPlayToneBlock(Touch::TouchToneType touchToneType) {
  using Touch::TouchToneType;
  switch (touchToneType) {
    case TouchToneType::Background:
      return std::make_shared<BackgroundBlock>();
    case TouchToneType::Click:
      return std::make_shared<ClickBlock>();
    case TouchToneType::HoldLine:
      return std::make_shared<HoldLineBlock>();
    case TouchToneType::SlideLine:
      return std::make_shared<SlideLineBlock>();
    case TouchToneType::SlideLine_Click:
      return std::make_shared<SlideLineBlock_Click>();
    default:
      GameFrame::CLog::Error(GameDefine::GetGamePlayModeName(GameDefine::PlayMode()) +
                             " 模式下 不支持生成音块: " + std::to_string(static_cast<int>(touchToneType)));
      return nullptr;
  }
}

}  // namespace Proj_Pvlo::Audio
