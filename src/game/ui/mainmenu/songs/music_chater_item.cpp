/*
 * Fills and drives one row of the chapter list. The list reuses its rows: OnRenderer hands over a
 * song and Refresh redraws the row from musicId_, while the handlers bound once in Awake read that
 * id when they run. Starting a preview goes by message to the screen, which also resets the other
 * rows; pausing goes straight to the audio. A locked song is bought, opened by a video, or
 * answered with a toast that names its condition.
 */
#include "game/ui/mainmenu/songs/music_chater_item.h"

#include "framework/ui/ui_extension.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/items/item_const.h"
#include "game/progress/player/level_manager.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"
#include "game/ui/common/level_looks.h"
#include "game/ui/mainmenu/songs/chapter_ui.h"
#include "sdk/core/sdk_tool_manager.h"

namespace Proj_Pvlo::UI {

using Audio::AudioControl;
using GameFrame::UIExtension;

void MusicChaterItem::Awake() {
  OnTap(btnPlayPause, [this] { PlayPause(); });
  // Both buttons open the same screen. Refresh shows at most one of them.
  for (const auto* button : {&btnPlay, &btnFreeTimeNow})
    OnTap(*button, [this] { Screens::Open("MusicModeUI", {musicId_}); });
  OnTap(btnLock, AudioDefine::none, [this] { Unlock(); });
  // The video can outlast the row, so the callback holds a handle and tests it before use.
  btnLockAD->AddVideoPlayCallBack([self = engine::Handle<MusicChaterItem>(this)](bool isOver) {
    if (isOver && self) Player::PlayerControl::I().UnlockMusic(self->musicId_);
  });
}

void MusicChaterItem::OnRenderer(const MusicConfig* song) {
  SetData(song->id);
}

void MusicChaterItem::SetData(int musicId) {
  musicId_ = musicId;
  Refresh();
}

void MusicChaterItem::Refresh() {
  const MusicConfig& song = MusicTables::Instance().dicMusic.At(musicId_);
  const auto& songs = Data<Level::LevelManager>();
  textMusicTitle->SetKey(song.title);
  textMusicAuthor->SetKey(song.author);
  cover_.Show(musicId_, imgMusicIcon.Get());
  musicUserTags.Show(songs.GetMusicUserTags(musicId_), musicInfoTagItem.Get(), objMusicTagList.Get());
  const bool isUnlock = Player::PlayerConst::CheckMusicCanPlay(song);
  const bool isFreeNow = songs.CheckMusicIsNowFree(musicId_);
  btnPlay.Object()->SetActive(isUnlock && !isFreeNow);
  btnFreeTimeNow.Object()->SetActive(isFreeNow);
  btnLock.Object()->SetActive(!isUnlock);
  btnLockAD.Object()->SetActive(!isUnlock && UnlockParam(musicId_, MusicUnLockType::T5_AD) != 0);
  // This also sets price_, which Unlock needs. Its button is shown only for a locked song, so a
  // tap finds the currency of this song there.
  if (!isUnlock) ShowLock();
  ShowScore();
  const auto& audio = AudioControl::I();
  // Taken from the audio and not from the old isPlay_, which may still belong to the song the row
  // showed before.
  ShowPlaying(audio.playMusicId() == musicId_ && audio.isPlayCustom());
}

void MusicChaterItem::ShowScore() {
  const int levelId = Level::LevelConst::GetLevelIdByMusicInfo(musicId_, screen_.SelectDifficult());
  // ShowBestGrade does two things: it fills imgScore and tells by null that there is no grade. The
  // record is looked up with At only after that test.
  const bool isFinished = ShowBestGrade(levelId, imgScore.Get()) != nullptr;
  objPlayerScore->SetActive(isFinished);
  if (isFinished)
    textPlayerScore->SetText(
        std::to_string(Data<Player::PlayerManager>().playerLevelDatas.At(levelId).BestScore));
}

// A price in stones stands before one in gold. Without either the button tells what else opens the song.
void MusicChaterItem::ShowLock() {
  // With 30 stones and 500 gold the button shows 30 and the stone icon. With neither, price_ falls
  // back to gold, the price is 0, the text stays empty and the icon is the lock.
  const bool isForStones = UnlockParam(musicId_, MusicUnLockType::T4_Stone) > 0;
  price_ = isForStones ? MusicUnLockType::T4_Stone : MusicUnLockType::T3_Gold;
  const int price = UnlockParam(musicId_, price_);
  textLockParam->SetText(price > 0 ? std::to_string(price) : "");
  const std::string coin = isForStones ? ItemConst::icon_stone() : ItemConst::icon_gold();
  UIExtension::SetSprite(imgLockIcon.Get(), price > 0 ? coin : "icon_lock", "PublicIcon");
}

// A price wins over the conditions. Otherwise the first condition that is set gives the toast and
// the return ends the search, so only one is named; if none is set, the tap does nothing.
void MusicChaterItem::Unlock() {
  if (UnlockParam(musicId_, price_) > 0) return UnlockForPrice(musicId_, price_);
  for (const auto way : {MusicUnLockType::T0_CmpleteMusicId, MusicUnLockType::T1_BreakLevelId,
                         MusicUnLockType::T2_WorldTourId})
    if (UnlockParam(musicId_, way) != 0)
      return KRMSDK::SDKToolManager::Instance().ShowToast(UnlockText(musicId_, way));
}

void MusicChaterItem::PlayPause() {
  ShowPlaying(!isPlay_);
  // ShowPlaying has already flipped isPlay_, so this tests the new state: true means the preview
  // is to start.
  if (isPlay_)
    Msg::ChapterUI_PlayMusicByLevelId.Send(musicId_);
  else
    AudioControl::I().PauseToneMusicCustom();
}

void MusicChaterItem::ShowPlaying(bool isPlay) {
  isPlay_ = isPlay;
  UIExtension::SetSprite(imgPlayPause.Get(), isPlay ? "qieye_toubu_3" : "qieye_toubu_2", "PublicIcon");
  objTurning->SetActive(isPlay);
  // The song that the audio holds keeps its progress, so a paused preview stays at its place. Any
  // other row goes back to 0, or a reused one would show the progress of its former song.
  if (AudioControl::I().playMusicId() != musicId_) ShowProgress(0);
}

void MusicChaterItem::RecoverPuase() {
  ShowPlaying(false);
  // ShowPlaying alone would not do: the screen resets the rows before it switches the audio, so
  // playMusicId may still name this song.
  ShowProgress(0);
}

}  // namespace Proj_Pvlo::UI
