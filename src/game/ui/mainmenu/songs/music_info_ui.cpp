/*
 * Runs the song screen as a whole: it connects messages and buttons, reacts to being shown or
 * hidden, and controls the preview. Awake registers the listeners first, then builds the buttons,
 * the unlock ways and the list, and finally calls Reopened, which jumps to the song given as the
 * screen's argument. Previews are started and stopped here through PlayMusicCustom, whether the
 * cause is a message, a button or the screen being hidden.
 */
#include "game/ui/mainmenu/songs/music_info_ui.h"

#include "engine/scene/scene_object.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/ui_lang.h"
#include "game/config/shared/process_control.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/items/item_const.h"
#include "game/progress/player/iap_manager.h"
#include "game/progress/player/level_manager.h"
#include "game/progress/player/player_manager.h"
#include "game/ui/common/activity_page.h"
#include "game/ui/common/ui_control.h"
#include "game/ui/common/user_icon.h"
#include "game/ui/mainmenu/songs/music_info_item.h"
#include "game/ui/mainmenu/songs/song_lock.h"

namespace Proj_Pvlo::UI {

void MusicInfoUI::Awake() {
  UIControl::I().ShowTopUserInfoUI(true);
  Listen(Msg::ChapterUI_PlayMusicByLevelId, [this](int musicId) { PlayMusicCustom(musicId); });
  // A message without a tag means the one on show, which leads to a refresh in place and not to a
  // new list.
  Listen(Msg::ChapterUI_RefreshLevelMusics,
         [this](std::optional<int> tag) { ChapterUI_RefreshLevelMusics(tag.value_or(selectTag_)); });
  // Passing the current tag makes the visible rows and the chosen song's details write their texts
  // again.
  Listen(GameFrame::Msg::LanguageSwitched, [this] { ChapterUI_RefreshLevelMusics(selectTag_); });
  Listen(Msg::Subscribe_AdvanceVerUI_RefreshSubInfo, [this] { Subscribe_AdvanceVerUI_RefreshSubInfo(); });
  Listen(Msg::UserInfo_RefreshUserInfo, [this] { ShowUserIcon(imgUserIcon.Get(), imgUserFrameIcon.Get()); });
  BindButtons();
  BindUnlockWays();
  InitMusicList();
  ShowUserIcon(imgUserIcon.Get(), imgUserFrameIcon.Get());
  ShowEffect(UiEffect::HallLight, imgBG);
  // Nothing calls the player to a closed door.
  if (ActivityPages::Has(static_cast<GamePlayFun>(GameDefine::TopActivity())))
    ShowEffect(UiEffect::ActivityRing, imgActivity);
  ShowEffect(UiEffect::SkinButtonRing, btnSkinScene);
  if (!GameDefine::IsShowPopupReward) Screens::Open("PopupRewardUI");
  // Has to follow InitMusicList, because jumping to a song selects a tag and scrolls the list. An
  // argument of 0 leaves the first tag's choice alone.
  Reopened();
}

void MusicInfoUI::Reopened() {
  if (const int musicId = GetArg<int>()) SelectRecommendMusic(musicId);
}

void MusicInfoUI::BindButtons() {
  OnTap(btnBack, AudioDefine::close, [this] { GoBack(); });
  for (const auto* button : {&btnActivity, &imgActivity})
    OnTap(*button, [this] { Enter(GameDefine::TopActivity()); });
  OnTap(btnReward, [this] { Enter(GameDefine::TopReward()); });
  OnTap(btnSubscribe, [] { Screens::Open("Subscribe_AdvanceVerUI"); });
  OnTap(BtnSKinScene, [] { Screens::Open("Skin_SceneUI"); });
  OnTap(btnSkinScene, [this] {
    Screens::Open("Skin_SceneUI");
    PlayMusicCustom(0);
  });
  OnTap(imgUserFrameIcon, [this] {
    // Hidden only if the other screen did open, so that the player is not left without either.
    if (Screens::Open("UserInfoUI")) SetVisible(false);
  });
  OnTap(imgCollection, [this] {
    Data<Player::PlayerManager>().CollectMusic(selectMusicId_);
    InitMusicCollection();
  });
}

void MusicInfoUI::GoBack() {
  PlayMusicCustom(0);
  Screens::Show("GameEnterUI", true);
  CloseSelf();
}

void MusicInfoUI::Enter(int playFun) {
  // The screen closes only when ShowGameEnter reports success; otherwise the player stays here.
  if (UIControl::I().ShowGameEnter(static_cast<GamePlayFun>(playFun))) CloseSelf();
}

void MusicInfoUI::VisibleImp(bool isShow) {
  if (isShow) {
    GameFrame::GameFrameEntry::EnterHomeUI();
    UIControl::I().ShowTopUserInfoUI(true);
    Data<Level::LevelManager>().ShowUnlockMusicUI();
    if (!Data<IapManager>().GetSubscribe_AdvanceVer_Used()) ProcessControl::I().OfferSubscription();
    Audio::AudioControl::I().BG_PlayMsuic();
  }
  BaseUI::VisibleImp(isShow);
  // The tag stays -1 until the list has been filled for the first time, and this method can run
  // before that. The subscription button and the rows are left alone until then.
  if (selectTag_ == -1) return;  // not set up yet
  if (isShow)
    Subscribe_AdvanceVerUI_RefreshSubInfo();
  else
    PlayMusicCustom(0);
}

// Only rows in view are visited. Each playing row other than the wanted one loses its mark, and
// the preview starts only if the wanted song has a row in view. With song 5 playing and 7 in view,
// a call with 7 clears the mark on 5 and plays 7; the mark of row 7 is not set here. 0 matches no
// row, so it clears all visible marks and stops the sound.
void MusicInfoUI::PlayMusicCustom(int musicId) {
  bool isThere = false;
  songs_.ForEachShown([&](MusicInfoItem& row) {
    if (musicId != 0 && row.MusicId() == musicId)
      isThere = true;
    else if (row.IsPlay())
      row.IsInPlay(false);
  });
  if (musicId == 0) return Audio::AudioControl::I().StopToneMusicCustom();
  if (isThere) Audio::AudioControl::I().PlayToneMusicCustom(musicId);
}

void MusicInfoUI::Subscribe_AdvanceVerUI_RefreshSubInfo() {
  ShowSubscription(btnSubscribe.Get());
}

void MusicInfoUI::CloseBefore() {
  Data<Player::PlayerManager>().CheckedNewUnlockMusic();
}

}  // namespace Proj_Pvlo::UI
