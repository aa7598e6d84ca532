/*
 * Extends the result screen for songs with a recommended next song and a notice of newly opened
 * difficulties. InitSettleInfo picks the song and prepares its panel while the result is still
 * being told; BindButtons, which runs when the telling is over, fades it in and makes it react.
 */
#include "game/ui/mainmenu/result/settle_ui.h"

#include <algorithm>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/game_define.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"

namespace Proj_Pvlo::UI {

void SettleUI::InitSettleInfo() {
  SettleBase::InitSettleInfo();
  const PlayedLevel played;
  const PlayModeTraits mode = GameDefine::Mode();
  btnRestart.Object()->SetActive(!mode.isLesson);
  objDetect->SetActive(mode.judges);
  next_.Hide();
  // Recommend stays null on this way out and when the list is empty, and BindButtons then leaves
  // the hidden panel alone.
  if (!mode.isSong || mode.isOffline) return;
  // Rather one that can be played at once.
  const auto songs = Data<Player::PlayerManager>().GetRecommendMusic(
      static_cast<int>(MusicTables::Instance().dicMusic.Count()), played.music.id);
  if (songs.empty()) return;
  const auto open = std::find_if(songs.begin(), songs.end(), [](const MusicConfig* song) {
    return Player::PlayerConst::CheckMusicCanPlay(*song);
  });
  // The first playable song wins; if none can be played, the first recommendation is shown all the
  // same.
  Recommend = open != songs.end() ? *open : songs.front();
  next_.Show(*Recommend);
}

void SettleUI::TellWhatIsOpen() {
  const auto& opened = Player::PlayerControl::I().NewDifficulties;
  if (opened.empty()) return;
  const auto* lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  std::string names;
  for (const int difficulty : opened)
    names +=
        (names.empty() ? "" : ", ") + lang->Get(MusicTables::Instance().dicPlayDifficult.At(difficulty).name);
  objOpened->GetBelow<engine::Text>(true)->SetText(lang->GetFormat("Level.Opened", names));
  LightUp(objOpened.Get());
}

// The base goes first, as it binds and enables the common buttons. The notice of opened
// difficulties doesn't depend on a recommendation, so it comes before the early return.
void SettleUI::BindButtons() {
  SettleBase::BindButtons();
  TellWhatIsOpen();
  if (!Recommend) return;
  next_.FadeIn();
  OnTap(next_.Cover(), [this] {
    Audio::AudioConst::OpenMusicInfoUIWithMusicId(Recommend->id);
    CloseSelf();
  });
}

void SettleUI::GoBack() {
  PlayedLevel().OpenSong();
}

}  // namespace Proj_Pvlo::UI
