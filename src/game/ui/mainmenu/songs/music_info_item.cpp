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
  SetData(song->id);
}

void MusicInfoItem::SetData(int musicId) {
  if (musicId == musicId_) return Refresh();
  musicId_ = musicId;
  isAwaited_ = false;
  Refresh();
  fadeIn_.Kill();
  objInfo->alpha = 0;
  fadeIn_ = engine::Animate(this, 0.3f, [this](float t) {
    if (objInfo) objInfo->alpha = t;
  });
}

void MusicInfoItem::Refresh() {
  if (!gameObject() || musicId_ == 0) return;
  const MusicConfig& song = Song(musicId_);
  textMusicTitle->SetKey(song.title);
  textMusicAuthor->SetKey(song.author);
  cover_.Show(musicId_, imgMusicIcon.Get());
  objNew->SetActive(Data<Player::PlayerManager>().IsNewMuiscUnlocked(musicId_));
  ShowFinishedLevels();
  musicUserTags.Show(Data<Level::LevelManager>().GetMusicUserTags(musicId_), musicInfoTagItem.Get(),
                     objMusicTagList.Get());
  const auto* screen = Screens::Get<MusicInfoUI>();
  IsSelect(screen && screen->SelectMusicId() == musicId_);
  const auto& audio = AudioControl::I();
  IsInPlay(audio.playMusicId() == musicId_ && audio.isPlayCustom());
}

void MusicInfoItem::ShowFinishedLevels() {
  for (const auto& mark : objLevelSettle->Children()) mark->SetActive(false);
  for (const auto& record : Data<Player::PlayerManager>().GetMusicLevelUserDatas(musicId_)) {
    const LevelConfig* level = MusicTables::Instance().dicLevel.Find(record.LevelId);
    engine::SceneObject* mark = level ? objLevelSettle->Child(level->difficultId - 1) : nullptr;
    if (!mark) continue;
    mark->SetActive(true);
    mark->Child(0)->SetActive(record.BestScore > 0);
    mark->Child(1)->SetActive(record.BestScore < 1);
  }
}

void MusicInfoItem::IsSelect(bool isSelect) {
  engine::SceneObject* mark = imgSelect.Object();
  if (!mark || mark->ActiveSelf() == isSelect) return;
  mark->SetActive(isSelect);
  if (!isSelect) return;
  imgSelect->fill = 0;
  engine::Animate(imgSelect.Get(), 0.2f, [image = imgSelect.Get()](float t) { image->fill = t; });
}

void MusicInfoItem::IsInPlay(bool isPlay) {
  isPlay_ = isPlay;
  if (!gameObject() || musicId_ == 0) return;
  isUnlock_ = Player::PlayerConst::CheckMusicCanPlay(Song(musicId_));
  objInPlay->SetActive(isPlay);
  objLock->SetActive(!isPlay && !isUnlock_);
  if (isPlay && !effect_playSound.Get())
    effect_playSound.Show(UiEffect::PlayingBars, imgMusicIcon->Object()->Parent());
  else if (!isPlay)
    effect_playSound.Close();
}

void MusicInfoItem::Select() {
  if (auto* screen = Screens::Get<MusicInfoUI>()) screen->SelectMusic(musicId_);
}

void MusicInfoItem::PlayPuaseMusic() {
  PlaySound(AudioDefine::click);
  Select();
  if (isPlay_) {
    IsInPlay(false);
    return AudioControl::I().PauseToneMusicCustom();
  }
  const std::string& recording = Song(musicId_).BGMName;
  const auto loadOver = [self = engine::Handle<MusicInfoItem>(this), id = musicId_](const std::string&,
                                                                                    bool isHere) {
    if (isHere && self && self->musicId_ == id) self->LoadMusicOver();
  };
  if (!recording.empty() &&
      NOABFileConfuseReader::GetConfuseOrNetStr("musicplaybgms/" + recording, loadOver).empty()) {
    isAwaited_ = true;
    return Screens::Tell("Download.Loading");
  }
  IsInPlay(true);
  Msg::ChapterUI_PlayMusicByLevelId.Send(musicId_);
}

void MusicInfoItem::LoadMusicOver() {
  if (std::exchange(isAwaited_, false)) Screens::Tell("Download.Over");
}

}  // namespace Proj_Pvlo::UI
