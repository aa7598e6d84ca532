/*
 * Passes the game's tables for effects, video buttons and sounds to the framework, and connects
 * its audio hooks with the device's player. Each HandOver function reads SystemTables when it is
 * called, so the tables must be loaded before. Sounds go both ways: the framework plays short
 * sounds through the SDK, and the SDK plays its own by id through UIAudioManager.
 */
#include "game/config/main/hand_over.h"

#include "framework/audio/audio_manager.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/effects/effect_module.h"
#include "framework/ui/ui_object.h"
#include "game/config/tables/system_tables.h"
#include "game/config/tables/ui_ids.h"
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
  GameFrame::GameFrameEntry::GetModule<GameFrame::EffectModule>()->SetEffectData(
      SystemTables::Instance().dicEffect);
}

void HandOverVideoButtons() {
  GameFrame::SDK::VideoBtnManager::SetVideoBtnData(SystemTables::Instance().dicVideoBtn);
}

void HandOverSounds() {
  // The framework knows the tap sound by a fixed number; if the game's click gets another one, the
  // build stops here.
  static_assert(GameFrame::AudioDefine::click == GameFrame::kTapSound);
  // The hooks come first, so that a sound preloaded during InitAudioManager already finds a
  // player.
  LendShortSoundPlayer();
  std::vector<AudioConfig> sounds;
  for (const auto& [id, sound] : SystemTables::Instance().dicAudio) sounds.push_back(sound);
  GameFrame::AudioManager::Instance().InitAudioManager(sounds);
}

}  // namespace Proj_Pvlo
