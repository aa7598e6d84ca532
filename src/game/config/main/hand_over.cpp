#include "game/config/main/hand_over.h"

#include "framework/audio/audio_manager.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/effects/effect_module.h"
#include "game/config/tables/config_mgr.h"
#include "sdk/ads/video_btn.h"
#include "sdk/core/krm_sdk_manager.h"
#include "sdk/core/sdk_tool_manager.h"

namespace Proj_Pvlo {

namespace {

void LendShortSoundPlayer() {
  GameFrame::AudioHost& host = GameFrame::AudioManager::Host();
  host.preload = [](const std::string& paths) { KRMSDK::SDKToolManager::Instance().PreloadEffect(paths); };
  host.play = [](const std::string& path, float volume) {
    return KRMSDK::SDKToolManager::Instance().PlayEffect(path, false, 1.f, 0.f, volume);
  };
  host.stop = [](int32_t id) { KRMSDK::SDKToolManager::Instance().StopEffect(id); };
  host.setVolume = [](float volume) { KRMSDK::SDKToolManager::Instance().SetEffectsVolume(volume); };
  host.end = [] { KRMSDK::SDKToolManager::Instance().End(); };
  KRMSDK::KRMSDKManager::Host().playSound = [](int32_t audioId) {
    GameFrame::UIAudioManager::Instance().Play(GameFrame::AudioCompositeType::Parallel, {audioId});
  };
}

}  // namespace

void HandOverEffects() {
  GameFrame::OrderedMap<int32_t, GameFrame::EffectData> effects;
  for (const auto& [id, row] : ConfigMgr::Instance().dicEffect) {
    GameFrame::EffectData& effect = effects[id];
    effect.id = row.id;
    effect.type = row.type;
    effect.res = row.res;
    effect.duration = row.duration;
  }
  GameFrame::GameFrameEntry::GetModule<GameFrame::EffectModule>()->SetEffectData(std::move(effects));
}

void HandOverVideoButtons() {
  using GameFrame::SDK::VideoBtnManager;
  VideoBtnManager::Table buttons;
  for (const auto& [id, row] : ConfigMgr::Instance().dicVideoBtn) {
    GameFrame::SDK::VideoBtnData& button = buttons[id];
    button.id = row.id;
    button.videFlag = static_cast<KRMSDK::VideFlag>(row.videFlag);
    button.showType = static_cast<GameFrame::SDK::BtnShowType>(row.showType);
    button.AudioId = row.AudioId;
    button.ReportLable = row.ReportLable;
  }
  VideoBtnManager::SetVideoBtnData(std::move(buttons));
}

void HandOverSounds() {
  LendShortSoundPlayer();
  std::vector<GameFrame::AudioData> sounds;
  for (const auto& [id, row] : ConfigMgr::Instance().dicAudio) {
    GameFrame::AudioData& sound = sounds.emplace_back();
    sound.id = row.id;
    sound.VoiceType = static_cast<GameFrame::VoiceType>(row.VoiceType);
    sound.Atype = row.Atype;
    sound.Ptype = row.Ptype;
    sound.StartTime = static_cast<int32_t>(row.StartTime);
    sound.EndTime = static_cast<int32_t>(row.EndTime);
    sound.Vol = static_cast<float>(row.Vol / 100);
    sound.ResPath = row.ResPath;
  }
  GameFrame::AudioManager::Instance().InitAudioManager(sounds);
}

}  // namespace Proj_Pvlo
