#include "game/ui/mainmenu/songs/music_info_ui.h"

#include <algorithm>

#include "engine/routine/patience.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "framework/core/events/msg_dispatcher.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/level_const.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/config_mgr.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/items/item_const.h"
#include "game/progress/player/level_manager.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/user/user_info_manager.h"
#include "game/ui/common/tap.h"
#include "game/ui/common/ui_control.h"
#include "game/ui/mainmenu/songs/music_info_item.h"
#include "game/ui/mainmenu/songs/music_info_level_item.h"
#include "game/ui/mainmenu/songs/music_type_tag.h"

namespace Proj_Pvlo::UI {

using Audio::AudioControl;
using GameFrame::MsgDispatcher;

MusicInfoUI::MusicInfoUI() {
  OpenAnim = GameFrame::EUIAnim::FadeIn;
  CloseAnim = GameFrame::EUIAnim::FadeOut;
}

MusicInfoUI::~MusicInfoUI() = default;

void MusicInfoUI::Awake() {
  UIControl::I().ShowTopUserInfoUI(true);
  Listen();
  BindButtons();
  BindUnlockWays();
  scvMusicList->Init([this](engine::SceneObject* cell, int position) { FillRow(cell, position); });
  InitMusicTag1();
  effect_bg_id.Show(GameFrame::UiEffect::HallLight, imgBG.Object());
  effect_ad_id.Show(GameFrame::UiEffect::AdvertGlow, objLockTypesList->Child(5));
  effect_activiy_id.Show(GameFrame::UiEffect::ActivityRing, imgActivity.Object());
  effect_skin_id.Show(GameFrame::UiEffect::SkinButtonRing, btnSkinScene.Object());
  UserInfo_RefreshUserInfo();
  if (!GameDefine::IsShowPopupReward && Screens::Exists("PopupRewardUI")) Screens::Open("PopupRewardUI");
  SearchInf->changed.Add(this, [this](const std::string&) { RefreshMusicList(); });
}

void MusicInfoUI::Listen() {
  events_[0] = MsgDispatcher::Subscribe(
      "ChapterUI_PlayMusicByLevelId",
      [this](const GameFrame::MsgArgs& args) { PlayMusicCustom(GameFrame::MsgArg<int>(args, 0)); });
  events_[1] =
      MsgDispatcher::Subscribe("ChapterUI_RefreshLevelMusics", [this](const GameFrame::MsgArgs& args) {
        ChapterUI_RefreshLevelMusics(args.empty() ? selectTag_ : GameFrame::MsgArg<int>(args, 0));
      });
  events_[2] = MsgDispatcher::Subscribe("Subscribe_AdvanceVerUI_RefreshSubInfo",
                                        [this] { Subscribe_AdvanceVerUI_RefreshSubInfo(); });
  events_[3] = MsgDispatcher::Subscribe("UserInfo_RefreshUserInfo", [this] { UserInfo_RefreshUserInfo(); });
}

void MusicInfoUI::BindButtons() {
  const auto tap = [this](engine::SceneObject* object, std::function<void()> action) {
    AddTap(object, this, [action = std::move(action)] {
      PlaySound(GameFrame::AudioDefine::click);
      action();
    });
  };
  const auto enter = [this](GamePlayFun playFun) {
    if (UIControl::I().ShowGameEnter(playFun)) CloseSelf();
  };
  AddTap(btnBack.Object(), this, [this] {
    PlaySound(GameFrame::AudioDefine::close);
    PlayMusicCustom(0);
    // Until there is an entry hall the way back leads to the title.
    Screens::Show(Screens::Exists("GameEnterUI") ? "GameEnterUI" : "HomeUI", true);
    CloseSelf();
  });
  const auto activity = [enter] { enter(static_cast<GamePlayFun>(GameDefine::TopActivity())); };
  tap(btnActivity.Object(), activity);
  tap(imgActivity.Object(), activity);
  tap(btnReward.Object(), [enter] { enter(static_cast<GamePlayFun>(GameDefine::TopReward())); });
  tap(btnSubscribe.Object(), [] { Screens::Open("Subscribe_AdvanceVerUI"); });
  tap(btnSkinScene.Object(), [this] {
    Screens::Open("Skin_SceneUI");
    PlayMusicCustom(0);
  });
  tap(BtnSKinScene.Object(), [] { Screens::Open("Skin_SceneUI"); });
  tap(imgUserFrameIcon.Object(), [this] {
    if (Screens::Open("UserInfoUI")) SetVisible(false);
  });
  tap(imgCollection.Object(), [this] {
    Model<Player::PlayerManager>().CollectMusic(selectMusicId_);
    InitMusicCollection();
  });
}

void MusicInfoUI::VisibleImp(bool isShow) {
  if (isShow) {
    GameFrame::GameFrameEntry::EnterHomeUI();
    UIControl::I().ShowTopUserInfoUI(true);
    Model<Level::LevelManager>().ShowUnlockMusicUI();
    AudioControl::I().BG_PlayMsuic();
  }
  BaseUI::VisibleImp(isShow);
  if (selectTag_ == -1) return;  // not set up yet
  if (isShow)
    Subscribe_AdvanceVerUI_RefreshSubInfo();
  else
    PlayMusicCustom(0);
}

// Tags.

void MusicInfoUI::InitMusicTag1() {
  for (const auto& [id, row] : ConfigMgr::Instance().dicMusicTag)
    if (row.isShowTag && row.belongTagId == 0)
      MusicTypeTags.Add(id, std::make_shared<MusicTypeTagUI>(*this, id));
  if (!MusicTypeTags.empty()) SelectTag1(MusicTypeTags.begin()->first);
}

void MusicInfoUI::SelectTag1(int tag1) {
  const auto* chosen = MusicTypeTags.Find(tag1);
  if (!chosen) return;
  MusicTypeTagUI& tag = **chosen;
  if (tag1 == selectTag1_) return tag.IsOpen() ? tag.Close() : tag.Open();
  if (const auto* before = MusicTypeTags.Find(selectTag1_)) (*before)->Close();
  selectTag1_ = tag1;
  for (const auto& [id, other] : MusicTypeTags) other->musicTypeTag1Item->IsSelect(id == tag1);
  tag.InitTag2();
  selectTag2_ = -1;
  if (tag.musicTypeTag2Items.empty()) return ChapterUI_RefreshLevelMusics(tag1);
  tag.Open();
  SelectTag2(tag.musicTypeTag2Items.begin()->first);
}

void MusicInfoUI::SelectTag2(int tag2) {
  if (tag2 == selectTag2_) return;
  selectTag2_ = tag2;
  for (const auto& [id, item] : MusicTypeTags.At(selectTag1_)->musicTypeTag2Items) item->IsSelect(id == tag2);
  ChapterUI_RefreshLevelMusics(tag2);
}

// Songs.

void MusicInfoUI::ChapterUI_RefreshLevelMusics(int tag) {
  if (tag == selectTag_) {
    for (const auto& [cell, row] : musicInfoItems) row->Refresh();
    if (selectMusicId_ != 0) SelectMusic(selectMusicId_);
  } else {
    selectTag_ = tag;
    tagMusicConfigs = Model<Player::PlayerManager>().GetMusicConfigsByMusicTag(tag);
    std::stable_sort(
        tagMusicConfigs.begin(), tagMusicConfigs.end(),
        [](const MusicConfig* a, const MusicConfig* b) { return a->layoutOrder < b->layoutOrder; });
    curSearchText.clear();
    SearchInf->SetValue("");
    RefreshMusicInfoList();
  }
  Subscribe_AdvanceVerUI_RefreshSubInfo();
}

void MusicInfoUI::RefreshMusicInfoList() {
  for (const auto& [cell, row] : musicInfoItems) row->IsInPlay(false);
  const SongList& songs = ShownSongs();
  textNoSongs->SetActive(songs.empty());
  scvMusicList->ShowList(static_cast<int>(songs.size()));
  scvMusicList->Refill();
  scvMusicList->Object()->Get<engine::ScrollView>()->SetNormalizedPosition({0, 1});
  if (!songs.empty()) SelectMusic(songs.front()->id);
}

void MusicInfoUI::FillRow(engine::SceneObject* cell, int position) {
  const SongList& songs = ShownSongs();
  if (position > static_cast<int>(songs.size())) return;
  std::shared_ptr<MusicInfoItem>& row = musicInfoItems[cell];
  if (!row) {
    row = std::make_shared<MusicInfoItem>();
    row->InstantiateNoNewItem(cell);
  }
  row->SetData(songs[position - 1]->id);
}

void MusicInfoUI::RefreshMusicList() {
  engine::StartRoutine(this, WaitForSearch(this));
}

engine::Routine MusicInfoUI::WaitForSearch(MusicInfoUI* self) {
  co_await engine::FrameEnd();
  const std::string text = Trimmed(self->SearchInf->Value());
  if (text == self->curSearchText) co_return;
  self->curSearchText = text;
  if (!text.empty())
    self->searchMusicConfigs = SearchSongs(self->tagMusicConfigs, text, [](int musicId) {
      return Model<Level::LevelManager>().GetMusicUserTags(musicId);
    });
  self->RefreshMusicInfoList();
}

void MusicInfoUI::SelectRecommendMusic(int musicId) {
  SetVisible(true);
  engine::StartRoutine(this, ShowAmongAll(this, musicId));
}

engine::Routine MusicInfoUI::ShowAmongAll(MusicInfoUI* self, int musicId) {
  constexpr int kAll = static_cast<int>(Level::MusicTag::All);
  if (!self->gameObject()) co_await self->Await();
  if (self->selectTag_ != kAll) self->SelectTag1(kAll);
  if (!self->curSearchText.empty()) self->SearchInf->SetValue("");
  co_await engine::FrameEnd();
  const auto isBuilt = [self] { return self->scvMusicList && self->scvMusicList->IsFilled(); };
  co_await engine::Run(self, engine::WaitPatiently(isBuilt, "the list of songs"));
  const SongList& songs = self->ShownSongs();
  const auto song = std::find_if(songs.begin(), songs.end(),
                                 [musicId](const MusicConfig* one) { return one->id == musicId; });
  if (song != songs.end()) self->scvMusicList->ScrollTo(static_cast<int>(song - songs.begin()) + 1, 0);
  if (ConfigMgr::Instance().dicMusic.ContainsKey(musicId)) self->SelectMusic(musicId);
}

void MusicInfoUI::ShowMusic(int musicId) {
  Windows().Show<MusicInfoUI>()->SelectRecommendMusic(musicId);
}

void MusicInfoUI::PlayMusicCustom(int musicId) {
  bool isThere = false;
  for (const auto& [cell, row] : musicInfoItems) {
    if (musicId != 0 && row->MusicId() == musicId)
      isThere = true;
    else if (row->IsPlay())
      row->IsInPlay(false);
  }
  if (musicId == 0) return AudioControl::I().StopToneMusicCustom();
  if (isThere) AudioControl::I().PlayToneMusicCustom(musicId);
}

void MusicInfoUI::SelectMusicLevel(int levelId) {
  const LevelConfig* level = ConfigMgr::Instance().dicLevel.Find(levelId);
  if (!level) return;
  GameDefine::PlayFun = GamePlayFun::SelectLevel;
  GameDefine::SetPlayMode(static_cast<GamePlayMode>(level->playMode));
  Level::LevelControl::I().GameStart(levelId, [self = engine::Handle<MusicInfoUI>(this)] {
    PlaySound(GameFrame::AudioDefine::levelStart);
    UIControl::I().ShowTopUserInfoUI(false);
    if (self) self->CloseSelf();
  });
}

// The player.

void MusicInfoUI::Subscribe_AdvanceVerUI_RefreshSubInfo() {
  auto* text = btnSubscribe ? btnSubscribe->Object()->GetBelow<engine::Text>(true) : nullptr;
  if (!text) return;
  const bool isUsed = Model<Player::PlayerManager>().ItemCount(ItemConst::Subscribe_AdvanceVer_ItemId()) > 0;
  text->SetKey(isUsed ? "ChapterUI.InSub" : "ChapterUI.UnlockAll");
}

void MusicInfoUI::UserInfo_RefreshUserInfo() {
  const auto& user = Model<UserInfo::UserInfoManager>().userInfoData;
  const auto& config = ConfigMgr::Instance();
  if (const auto* icon = config.dicUserIcon.Find(user.useIconId))
    GameFrame::UIExtension::SetSprite(imgUserIcon.Get(), icon->UserIcon, "PublicIcon");
  if (const auto* frame = config.dicUserIconFrame.Find(user.useIconFrameId))
    GameFrame::UIExtension::SetSprite(imgUserFrameIcon.Get(), frame->UserIconFrame, "PublicIcon");
}

void MusicInfoUI::CloseBefore() {
  Model<Player::PlayerManager>().CheckedNewUnlockMusic();
  effect_bg_id.Close();
  effect_ad_id.Close();
  effect_activiy_id.Close();
  effect_skin_id.Close();
}

void MusicInfoUI::Dispose() {
  for (engine::Subscription& event : events_) event.End();
  for (const auto& [id, tag] : MusicTypeTags) tag->musicTypeTag1Item->Dispose();
  MusicTypeTags.Clear();
  for (const auto& [cell, row] : musicInfoItems) row->Dispose();
  musicInfoItems.Clear();
  for (const auto& [difficult, row] : musicInfoLevelItems) row->Dispose();
  musicInfoLevelItems.Clear();
  BaseUI::Dispose();
}

}  // namespace Proj_Pvlo::UI
