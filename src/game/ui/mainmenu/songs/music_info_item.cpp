#include "game/ui/mainmenu/songs/music_info_item.h"

#include <utility>

#include "framework/audio/ui_audio_manager.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/media/shipped_files.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/level_manager.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"
#include "game/ui/mainmenu/songs/music_info_ui.h"

namespace Proj_Pvlo::UI {

using Audio::AudioControl;

namespace {

const MusicConfig& Song(int musicId) {
  return MusicTables::Instance().dicMusic.At(musicId);
}

}  // namespace

void MusicInfoItem::Awake() {
  OnTap(gameObject(), [this] { Select(); });
  // The cover lies on the row's button, but has taps of its own.
  imgMusicIcon->Object()->GetOrAdd<engine::PointerRelay>()->click.Add(
      this, [this](const engine::PointerEvent&) { PlayPuaseMusic(); });
}

void MusicInfoItem::OnRenderer(const MusicConfig* song) {
  if (song->id != MusicId()) isAwaited_ = false;
  SetData(song->id);
}

void MusicInfoItem::Refresh() {
  if (!gameObject() || MusicId() == 0) return;
  SongRow::Refresh();
  objNew->SetActive(Data<Player::PlayerManager>().IsNewMuiscUnlocked(MusicId()));
  ShowFinishedLevels();
  const auto* screen = Screens::Get<MusicInfoUI>();
  IsSelect(screen && screen->SelectMusicId() == MusicId());
  const auto& audio = AudioControl::I();
  IsInPlay(audio.playMusicId() == MusicId() && audio.isPlayCustom());
}

void MusicInfoItem::ShowFinishedLevels() {
  for (const auto& mark : objLevelSettle->Children()) mark->SetActive(false);
  for (const auto& record : Data<Player::PlayerManager>().GetMusicLevelUserDatas(MusicId())) {
    const LevelConfig* level = MusicTables::Instance().dicLevel.Find(record.LevelId);
    engine::SceneObject* mark = level ? objLevelSettle->Child(level->difficultId - 1) : nullptr;
    if (!mark) continue;
    mark->SetActive(true);
    mark->Child(0)->SetActive(record.BestScore > 0);
    mark->Child(1)->SetActive(record.BestScore < 1);
  }
}

void MusicInfoItem::IsInPlay(bool isPlay) {
  isPlay_ = isPlay;
  if (!gameObject() || MusicId() == 0) return;
  isUnlock_ = Player::PlayerConst::CheckMusicCanPlay(Song(MusicId()));
  objInPlay->SetActive(isPlay);
  objLock->SetActive(!isPlay && !isUnlock_);
  if (isPlay && !effect_playSound.Get())
    effect_playSound.Show(UiEffect::PlayingBars, imgMusicIcon->Object()->Parent());
  else if (!isPlay)
    effect_playSound.Close();
}

void MusicInfoItem::Select() {
  if (auto* screen = Screens::Get<MusicInfoUI>()) screen->SelectMusic(MusicId());
}

void MusicInfoItem::PlayPuaseMusic() {
  PlaySound(AudioDefine::click);
  Select();
  if (isPlay_) {
    IsInPlay(false);
    return AudioControl::I().PauseToneMusicCustom();
  }
  const std::string& recording = Song(MusicId()).BGMName;
  const auto loadOver = [self = engine::Handle<MusicInfoItem>(this), id = MusicId()](const std::string&,
                                                                                     bool isHere) {
    if (isHere && self && self->MusicId() == id) self->LoadMusicOver();
  };
  if (!recording.empty() &&
      NOABFileConfuseReader::GetConfuseOrNetStr("musicplaybgms/" + recording, loadOver).empty()) {
    isAwaited_ = true;
    return Screens::Tell("Download.Loading");
  }
  IsInPlay(true);
  Msg::ChapterUI_PlayMusicByLevelId.Send(MusicId());
}

void MusicInfoItem::LoadMusicOver() {
  if (std::exchange(isAwaited_, false)) Screens::Tell("Download.Over");
}

}  // namespace Proj_Pvlo::UI
