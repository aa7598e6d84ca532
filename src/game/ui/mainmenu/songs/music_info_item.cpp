/*
 * Fills one row of the song screen's list and drives its cover, which selects the song and plays,
 * pauses or fetches its preview. Refresh combines saved progress, the screen's selection and the
 * audio state, and IsInPlay keeps the flag, the lock and the playing bars in step. Playing is
 * asked for by message with the song id, while a pause goes straight to the audio. As a fetch can
 * run meanwhile, ShowProgress looks at it frame by frame.
 */
#include "game/ui/mainmenu/songs/music_info_item.h"

#include "framework/audio/ui_audio_manager.h"
#include "framework/core/modules/update_manager.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/level_manager.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"
#include "game/ui/mainmenu/songs/music_info_ui.h"
#include "game/ui/mainmenu/songs/song_fetch.h"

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
  Keep(GameFrame::UpdateManager::EveryFrame({this, &MusicInfoItem::ShowProgress}));
}

void MusicInfoItem::OnRenderer(const MusicConfig* song) {
  SetData(song->id);
  // Called at once so that a reused row does not show the former song's fetch until the next
  // frame.
  ShowProgress();
}

void MusicInfoItem::Refresh() {
  // The row may be refreshed before it has an object or a song; an id of 0 means none.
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
  // Records may cover only some difficulties, so marks left from the former song are cleared
  // first.
  for (const auto& mark : objLevelSettle->Children()) mark->SetActive(false);
  for (const auto& record : Data<Player::PlayerManager>().GetMusicLevelUserDatas(MusicId())) {
    const LevelConfig* level = MusicTables::Instance().dicLevel.Find(record.LevelId);
    // Difficulty ids count from 1 and children from 0, so difficulty 3 has the mark at place 2. A
    // record without a known level or mark is skipped.
    engine::SceneObject* mark = level ? objLevelSettle->Child(level->difficultId - 1) : nullptr;
    if (!mark) continue;
    mark->SetActive(true);
    // A best score of 50 turns on child 0, a score of 0 child 1.
    mark->Child(0)->SetActive(record.BestScore > 0);
    mark->Child(1)->SetActive(record.BestScore < 1);
  }
}

void MusicInfoItem::IsInPlay(bool isPlay) {
  isPlay_ = isPlay;
  if (!gameObject() || MusicId() == 0) return;
  objInPlay->SetActive(isPlay);
  // While the preview plays, the lock gives way even if the song cannot be played yet; it comes
  // back when the preview stops.
  objLock->SetActive(!isPlay && !Player::PlayerConst::CheckMusicCanPlay(Song(MusicId())));
  // Refresh can come here repeatedly during one preview, so the bars are made only if there are
  // none.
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
  // The order matters: a playing preview is paused, a fetch under way is called off, and only then
  // is the song asked for. If FetchSong returns false the tap ends without playing.
  if (isPlay_) {
    IsInPlay(false);
    return AudioControl::I().PauseToneMusicCustom();
  }
  if (SongProgress(MusicId())) return CallOffSong(MusicId());
  if (!FetchSong(MusicId())) return;
  IsInPlay(true);
  Msg::ChapterUI_PlayMusicByLevelId.Send(MusicId());
}

// No value means that no fetch is running, which hides the display; a row without a song counts as
// that too.
void MusicInfoItem::ShowProgress() {
  const auto progress = MusicId() == 0 ? std::nullopt : SongProgress(MusicId());
  objFetch->SetActive(progress.has_value());
  imgFetched->fill = progress.value_or(0);
}

}  // namespace Proj_Pvlo::UI
