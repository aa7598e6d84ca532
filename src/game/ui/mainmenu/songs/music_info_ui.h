#pragma once

#include <memory>
#include <string>

#include "engine/base/subscription.h"
#include "engine/ui/controls.h"
#include "engine/ui/recycle_list.h"
#include "framework/core/data/ordered_map.h"
#include "framework/effects/shown_effect.h"
#include "framework/ui/base_ui.h"
#include "game/ui/common/song_cover.h"
#include "game/ui/common/song_tags.h"
#include "game/ui/mainmenu/songs/song_search.h"

namespace Proj_Pvlo::UI {

class MusicInfoItem;
class MusicInfoUI_LevelItem;
class MusicTypeTagUI;

// Where the player chooses a song and a level: a column of tags, the songs of the chosen one with a search,
// and the chosen song with its levels or the ways to unlock it.
class MusicInfoUI : public GameFrame::BaseUI {
  GF_SCREEN(MusicInfoUI, "MainMenu")
  MusicInfoUI();
  ~MusicInfoUI() override;

  // A tag that is chosen already opens or closes its panel.
  void SelectTag1(int tag1);
  void SelectTag2(int tag2);
  void SelectMusic(int musicId);
  // Starts a plain run of the level, if the player has the energy.
  void SelectMusicLevel(int levelId);
  // Shows the screen on the song, among all songs.
  void SelectRecommendMusic(int musicId);
  // Opens the screen for that if need be.
  static void ShowMusic(int musicId);

  int SelectMusicTypeTag1() const { return selectTag1_; }
  int SelectMusicTypeTag2() const { return selectTag2_; }
  int SelectMusicTag() const { return selectTag_; }
  int SelectMusicId() const { return selectMusicId_; }
  const SongList& ShownSongs() const { return curSearchText.empty() ? tagMusicConfigs : searchMusicConfigs; }

  // For the tags' controllers.
  const engine::SceneObject* musicTypeTag1() const { return tag1Pattern_.Get(); }
  const engine::SceneObject* musicTypeTag2() const { return tag2Pattern_.Get(); }
  const engine::SceneObject* objMusicTag2Pat() const { return objMusicTag2List.Get(); }
  engine::SceneObject* TagColumn() const { return scvMusicTagList->Content(); }

  void Awake() override;
  void VisibleImp(bool isShow) override;
  void CloseBefore() override;
  void Dispose() override;

 private:
  void Listen();
  void BindButtons();
  void BindUnlockWays();
  void InitMusicTag1();
  // The list shows the songs of the tag; the tag that it shows already is refreshed.
  void ChapterUI_RefreshLevelMusics(int tag);
  void RefreshMusicInfoList();
  void FillRow(engine::SceneObject* cell, int position);
  void RefreshMusicList();
  static engine::Routine WaitForSearch(MusicInfoUI* self);
  static engine::Routine ShowAmongAll(MusicInfoUI* self, int musicId);

  void InitMusicInfo(int musicId);
  void InitMusicCollection();
  void InitMusicLevelInfo(int musicId);
  void InitMusicUnlockInfo(int musicId);
  void PlaceUnlockWays();
  void UnlockForPrice(size_t lockParam);
  void PlayMusicCustom(int musicId);
  void Subscribe_AdvanceVerUI_RefreshSubInfo();
  void UserInfo_RefreshUserInfo();

  GameFrame::ObjectPart tag1Pattern_{this, "MusicTypeTag1Item"};
  GameFrame::Part<engine::ScrollView> scvMusicTagList{this, "scvMusicTagList"};
  GameFrame::Part<engine::Button> btnBack{this, "btnBack"};
  GameFrame::ObjectPart tag2Pattern_{this, "MusicTypeTag2Item"};
  GameFrame::Part<engine::RecycleList> scvMusicList{this, "scvMusicList"};
  GameFrame::ObjectPart textNoSongs{this, "textNoSongs"};
  GameFrame::ObjectPart objMusicTag2List{this, "objMusicTag2List"};
  GameFrame::Part<engine::Text> textMusicTitle{this, "textMusicTitle"};
  GameFrame::Part<engine::Text> textMusicAuthor{this, "textMusicAuthor"};
  GameFrame::Part<engine::Image> imgCollection{this, "imgCollection"};
  GameFrame::Part<engine::Text> textCollection{this, "textCollection"};
  GameFrame::Part<engine::Image> imgMusicIcon{this, "imgMusicIcon"};
  GameFrame::ObjectPart objOneMusicTagList{this, "objOneMusicTagList"};
  GameFrame::ObjectPart objOneMusicTag{this, "objOneMusicTag"};
  GameFrame::ObjectPart objMusicLevel{this, "objMusicLevel"};
  GameFrame::ObjectPart objLevelList{this, "objLevelList"};
  GameFrame::ObjectPart levelPattern_{this, "MusicInfoUI_LevelItem"};
  GameFrame::ObjectPart objMusicLockInfo{this, "objMusicLockInfo"};
  GameFrame::ObjectPart objLockTypesList{this, "objLockTypesList"};
  GameFrame::Part<engine::Button> btnSubscribe{this, "btnSubscribe"};
  GameFrame::Part<engine::Image> imgBG{this, "imgBG"};
  GameFrame::Part<engine::Button> btnSkinScene{this, "btnSkinScene"};
  GameFrame::Part<engine::Button> imgActivity{this, "imgActivity"};
  GameFrame::Part<engine::InputField> SearchInf{this, "SearchInf"};
  GameFrame::Part<engine::Image> imgUserIcon{this, "imgUserIcon"};
  GameFrame::Part<engine::Image> imgUserFrameIcon{this, "imgUserFrameIcon"};
  GameFrame::Part<engine::Button> btnActivity{this, "btnActivity"};
  GameFrame::Part<engine::Button> btnReward{this, "btnReward"};
  GameFrame::Part<engine::Button> BtnSKinScene{this, "BtnSKinScene"};

  int selectTag1_ = -1, selectTag2_ = -1, selectTag_ = -1, selectMusicId_ = 0;
  GameFrame::OrderedMap<int, std::shared_ptr<MusicTypeTagUI>> MusicTypeTags;
  GameFrame::OrderedMap<int, std::shared_ptr<MusicInfoUI_LevelItem>> musicInfoLevelItems;  // by difficulty
  GameFrame::OrderedMap<engine::SceneObject*, std::shared_ptr<MusicInfoItem>> musicInfoItems;  // by cell
  SongList tagMusicConfigs, searchMusicConfigs;
  std::string curSearchText;
  SongCover cover_;
  SongTags musicUserTags;
  GameFrame::ShownEffect effect_bg_id, effect_ad_id, effect_activiy_id, effect_skin_id;
  engine::Subscription events_[4];
};

}  // namespace Proj_Pvlo::UI
