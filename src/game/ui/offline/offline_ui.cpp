/*
 * Builds the list of offline songs and the rows for their levels, and starts the level the player
 * picks. Awake makes all rows once. After that a tap on a song goes from its item to SelectMusic,
 * which marks the song, changes the heading and refills the level rows. The play button of a level
 * likewise calls back into the open OfflineUI.
 */
#include "game/ui/offline/offline_ui.h"

#include "framework/audio/ui_audio_manager.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/activity_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/account/record_manager.h"
#include "game/ui/common/level_looks.h"
#include "game/ui/common/ui_control.h"

namespace Proj_Pvlo::UI {

void OfflineUI_MusicInfoItem::Awake() {
  // The id is read at the tap, so the handler can be bound before SetData has given the item its
  // song.
  OnTap(gameObject(), [this] { Screens::Get<OfflineUI>()->SelectMusic(MusicId()); });
}

void OfflineUI_LevelItem::Awake() {
  OnTap(btnPlay, AudioDefine::none, [this] { Screens::Get<OfflineUI>()->SelectMusicLevel(levelId_); });
  ShowEffect(UiEffect::PlayButtonBeam, btnPlay);
}

void OfflineUI_LevelItem::InitMusicLevelInfo(const LevelConfig& levelConfig) {
  levelId_ = levelConfig.id;
  textDifficult->SetText(DifficultName(levelConfig));
  GameFrame::UIExtension::SetSprite(
      imgDifficult.Get(), "nandutaitou_xxxx_" + std::to_string(levelConfig.difficultId), "PublicIcon");
  ShowToneStatistic(levelId_, textToneCount.Get(), textToneTime.Get());
  // Undoes the Hide with which the screen clears all rows before it fills them.
  gameObject()->SetActive(true);
}

void OfflineUI::Awake() {
  UIControl::I().ShowTopUserInfoUI(false);
  OnTap(btnSetting, [] { Screens::Open("SettingUI"); });
  OnTap(btnBack, AudioDefine::close, [this] {
    // HomeUI was hidden and not closed when this screen opened from it, so it is shown again here.
    Screens::Show("HomeUI", true);
    CloseSelf();
  });
  InitOfflineMusic();
}

void OfflineUI::InitOfflineMusic() {
  for (const auto& [id, row] : ActivityTables::Instance().dicOffline) {
    auto song = MakeItem<OfflineUI_MusicInfoItem>(songPattern_.Get(), scvMusicList->Content());
    song->SetData(row.musicId);
    song->gameObject()->SetActive(true);
    musicInfoItems.Add(row.musicId, std::move(song));
  }
  // One row for each difficulty is made here and used again for every song.
  for (const auto& [difficult, row] : MusicTables::Instance().dicPlayDifficult)
    musicInfoLevelItems.Add(difficult,
                            MakeItem<OfflineUI_LevelItem>(levelPattern_.Get(), objLevelList.Get()));
  // Without songs there is nothing to choose, and begin() below would have no element to read.
  if (musicInfoItems.empty()) return;
  const int asked = GetArg<int>();
  // A song that isn't on the list gives way to the first one.
  SelectMusic(musicInfoItems.ContainsKey(asked) ? asked : musicInfoItems.begin()->first);
}

void OfflineUI::SelectMusic(int musicId) {
  for (const auto& [id, song] : musicInfoItems) song->IsSelect(id == musicId);
  heading_.Show(musicId);
  InitMusicLevelInfo(musicId);
}

void OfflineUI::InitMusicLevelInfo(int musicId) {
  // A song may lack a difficulty, and its row would otherwise go on showing the level of the song
  // chosen before.
  for (const auto& [difficult, row] : musicInfoLevelItems) row->Hide();
  for (const auto& [id, level] : MusicTables::Instance().dicLevel) {
    if (level.levelMusicId != musicId || GameDefine::IsFunctionLevel(level)) continue;
    // A level whose difficulty has no row is passed over. If two levels of a song share a
    // difficulty, the later one in the table takes the row.
    if (const auto* row = musicInfoLevelItems.Find(level.difficultId)) (*row)->InitMusicLevelInfo(level);
  }
}

void OfflineUI::SelectMusicLevel(int levelId) {
  // Only PlayFun is set here; the play mode is set by HomeUI when it opens this screen.
  GameDefine::PlayFun = GamePlayFun::Offline;
  // The screen closes in the callback and not before, so it stays open if the level doesn't start.
  Level::LevelControl::I().GameStart(levelId, [this] {
    GameFrame::PlaySound(GameFrame::AudioDefine::levelStart);
    CloseSelf();
  });
}

}  // namespace Proj_Pvlo::UI
