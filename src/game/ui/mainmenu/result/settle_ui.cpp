#include "game/ui/mainmenu/result/settle_ui.h"

#include "game/config/tables/game_define.h"
#include "game/config/tables/music_tables.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/player_manager.h"
#include "game/ui/mainmenu/result/played_level.h"

namespace Proj_Pvlo::UI {

void SettleUI::InitSettleInfo() {
  SettleBase::InitSettleInfo();
  const PlayedLevel played;
  btnRestart.Object()->SetActive(played.level.playMode != 0);
  const GamePlayMode mode = GameDefine::PlayMode();
  objDetect->SetActive(mode != GamePlayMode::PausePlay);
  next_.Hide();
  if (mode != GamePlayMode::LevelPlay && mode != GamePlayMode::MusicPlay) return;
  const auto songs = Data<Player::PlayerManager>().GetRecommendMusic(1, played.music.id);
  if (songs.empty()) return;
  Recommend = songs.front();
  next_.Show(*Recommend);
}

void SettleUI::BindButtons() {
  SettleBase::BindButtons();
  if (!Recommend) return;
  OnTap(next_.Cover(), [this] {
    if (Audio::AudioConst::OpenMusicInfoUIWithMusicId)
      Audio::AudioConst::OpenMusicInfoUIWithMusicId(Recommend->id);
    CloseSelf();
  });
}

void SettleUI::GoBack() {
  PlayedLevel().OpenSong();
}

}  // namespace Proj_Pvlo::UI
