/*
 * Brings an instrument from its scene to a playable state: the scene is loaded, its camera found,
 * the keys built by the derived class, the camera placed, and the touch control given this mode
 * before play starts at once. A missing camera, key row or scene part ends the chain in
 * FailLoading. While the instrument is open, a check in each frame places the camera anew when the
 * window's size has changed.
 */
#include "game/play/level/modes/free_play.h"

#include <utility>

#include "engine/app/window.h"
#include "engine/render/drawable.h"
#include "engine/scene/screen.h"
#include "engine/ui/world_text.h"
#include "framework/core/modules/update_manager.h"
#include "framework/core/text/text.h"
#include "game/config/shared/screens.h"
#include "game/play/audio/notes/tone_key_base.h"
#include "game/play/touch/judging/touch_control.h"
#include "resources/loading/res_load_helper.h"

namespace Proj_Pvlo::Level {

using engine::SceneObject;

void FreePlay::InitGameMode(int levelId) {
  LevelId = levelId;
  LoadInstrument();
}

void FreePlay::InitAudioOver() {
  GameFrame::ResLoadHelper::LoadScene(
      sceneName_, [self = engine::Handle<FreePlay>(this)](const GameFrame::ResourcesInfoRef&) {
        // Loading may outlast this mode; the handle is then empty and the result is dropped.
        if (self) self->ResourceLoadOver();
      });
}

void FreePlay::ResourceLoadOver() {
  SceneObject* const camera = SceneObject::Find("SceneCamera");
  sceneCamera_ = camera ? camera->Get<engine::Camera>() : nullptr;
  if (!sceneCamera_) return FailLoading(std::string("The scene ") + sceneName_ + " can't be loaded.");
  InitKeyArrange(KeyArrangeId());
}

int FreePlay::KeyArrangeId() const {
  const engine::Vec2 window = engine::Screen::Size();
  return MusicTables::Instance().GetKeyArrangeId(0, window.x / window.y);
}

void FreePlay::InitKeyArrange(int keyArrangeId) {
  const KeyArrangeConfig* const row = MusicTables::Instance().dicKeyArrange.Find(keyArrangeId);
  levelToneKeys_.Clear();
  if (!row || !BuildKeys(*row))
    return FailLoading(GameFrame::Utility::Text::Format(
        "当前模式 {0} 不存在按键配置 {1}", static_cast<int>(GameDefine::PlayMode()), keyArrangeId));
  everyFrame_ = GameFrame::UpdateManager::EveryFrame([this] { FollowWindow(); });
  // Called once directly, so that the camera stands before InitModeInfo writes the letters, which
  // can depend on the view.
  FollowWindow();
  InitModeInfo();
}

// Stores the new size while comparing it with the last one; seenSize_ starts at 0, so the first
// call places the camera. The row is looked up again for the new shape, but the keys stay as they
// were built.
void FreePlay::FollowWindow() {
  const engine::Vec2 window = engine::Screen::Size();
  if (!sceneCamera_ || window == std::exchange(seenSize_, window)) return;
  if (const KeyArrangeConfig* const row = MusicTables::Instance().dicKeyArrange.Find(KeyArrangeId()))
    PlaceCamera(*row);
}

void FreePlay::PlaceCamera(const KeyArrangeConfig& row) {
  SetUpCamera(row);
}

void FreePlay::ShowLetters() const {
  if (!engine::Window::HasKeyboard()) return;
  const auto write = [](const Audio::ToneKeyBase* key, std::string_view letter) {
    SceneObject* const text = key ? key->Object()->FindBelow("letter") : nullptr;
    if (text) text->Get<engine::WorldText>()->SetText(letter);
  };
  // Letters may have moved to other keys since the last call, so all are wiped first.
  for (const auto& [number, key] : levelToneKeys_) write(key.Get(), "");
  for (const auto& [letter, key] : Letters()) write(key, letter);
}

void FreePlay::InitModeInfo() {
  ShowLetters();
  Touch::TouchControl::I().SetLevel(this);
  Touch::TouchControl::I().InitFreeTouch();
  SetReady();
  LevelStart();
}

void FreePlay::LevelStart() {
  PlayModeBase::LevelStart();
  Screens::Open(screen_);
  Screens::Show("LoadingUI", false);
}

// Nothing here has a clock that could stand.
engine::Routine FreePlay::PlayMode_PlayPause(bool, bool) {
  co_await engine::NextFrame();
}

void FreePlay::ExitLevelMode() {
  PlayModeBase::ExitLevelMode();
  everyFrame_.End();
}

}  // namespace Proj_Pvlo::Level
