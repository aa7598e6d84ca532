/*
 * Works out how long and how far notes fall, keeps the chosen play rate in the preferences, and
 * picks the sound source and the blocks for a mode. InitAudioConst writes shared values from the
 * current mode and the settings, so it has to run again when either the mode or the rate changes.
 */
#include "game/play/audio/fall/audio_const.h"

#include <algorithm>
#include <string>

#include "engine/prefs/prefs.h"
#include "framework/core/text/clog.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/system_tables.h"

namespace Proj_Pvlo::Audio {

namespace {
constexpr const char* kRateKey = "Proj_Pvlo.Audio.LevelPlayRate";
constexpr int kPiano = 1;
}  // namespace

// A percent; 100, the normal speed, applies until a rate has been saved.
int AudioConst::LevelPlayRate() {
  return engine::Prefs().GetInt(kRateKey, 100);
}

void AudioConst::SetLevelPlayRate(int value) {
  engine::Prefs().SetInt(kRateKey, value);
  engine::Prefs().Save();
  // The shared times are worked out again before the message goes out to its receivers.
  InitAudioConst();
  Msg::Setting_RefreshLevelPlayRate.Send();
}

void AudioConst::InitAudioConst(int playRate) {
  const SettingConfig& setting = SystemTables::Instance().settingConfig;
  const auto* mode = MusicTables::Instance().dicGameMode.Find(static_cast<int>(GameDefine::PlayMode()));
  LevelStartTime = setting.AllMusic_PlayWaitTime;
  ToneBlockDropPosZ = mode ? mode->DownPosZ : setting.AllMusic_DownPos;
  const int dropTime = mode ? mode->DownTime : setting.AllMusic_DownTime;
  // A time of 2000 becomes 1000 at rate 200 and 4000 at rate 50. Rates below 1 count as 1, which
  // avoids dividing by 0.
  ToneBlockDropTime = dropTime * 100.0 / std::max(playRate, 1);
}

float AudioConst::GetPlayMode_AudioShowRate() {
  return GameDefine::Mode().waits ? 0.4f : 1.f;
}

int AudioConst::GetPlayMode_AudioSourceId() {
  return GetPlayMode_AudioSourceId(GameDefine::PlayMode());
}

int AudioConst::GetPlayMode_AudioSourceId(GamePlayMode mode) {
  // A source of 0 means that the mode has none of its own. Then the first row of the table serves,
  // or kPiano if the table is empty.
  if (const int own = TraitsOf(mode).audioSourceId) return own;
  const auto& sources = MusicTables::Instance().dicAudioSource;
  return sources.empty() ? kPiano : sources.begin()->first;
}

std::shared_ptr<ToneBlockBase> AudioConst::GetPlayToneBlock(Touch::TouchToneType touchToneType) {
  // Null when nothing can be made for this type. That is logged and still returned, so callers
  // must test the result.
  auto block = ToneBlockRegistry::Make(touchToneType);
  if (!block)
    GameFrame::CLog::Error(GameDefine::GetGamePlayModeName(GameDefine::PlayMode()) +
                           " 模式下 不支持生成音块: " + std::to_string(static_cast<int>(touchToneType)));
  return block;
}

void AudioConst::OpenMusicInfoUIWithMusicId(int musicId) {
  const MusicConfig* const music = MusicTables::Instance().dicMusic.Find(musicId);
  // An unknown song and one that isn't listed are treated alike.
  const bool isListed = music && !GameDefine::IsFunctionMusic(*music);
  Screens::Open("MusicInfoUI", {isListed ? musicId : 0});  // 0: the first song of the list
}

}  // namespace Proj_Pvlo::Audio
