/*
 * Turns the game's sound fully on or off, saves that, and picks the icon to match. Switching
 * doesn't touch the icon, so a caller has to show it again afterwards.
 */
#include "game/ui/common/sound_switch.h"

#include "framework/audio/audio_manager.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/storage/user_data_prefs.h"
#include "framework/ui/ui_extension.h"
#include "game/config/tables/ui_ids.h"

namespace Proj_Pvlo::UI {

namespace {

// Only full volume counts as on: at 0.5 the next switch goes up to 1, not down to 0.
bool IsSoundOn() {
  return GameFrame::GlobalData::SoundGameVolume > 0.99f;
}

}  // namespace

void SwitchSound() {
  const bool isOn = !IsSoundOn();
  GameFrame::AudioManager::Instance().SetGameVolume(isOn ? 1 : 0);
  GameFrame::UserDataPrefs::OnSave();
  if (isOn) GameFrame::PlaySound(GameFrame::AudioDefine::click);
}

void ShowSoundSwitch(engine::Image* icon) {
  GameFrame::UIExtension::SetSprite(icon, IsSoundOn() ? "anniu_sy1" : "anniu_sy2", "Home");
}

}  // namespace Proj_Pvlo::UI
