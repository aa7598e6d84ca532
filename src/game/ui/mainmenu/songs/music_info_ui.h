#pragma once

#include <memory>
#include <string>

#include "engine/ui/controls.h"
#include "engine/ui/recycle_list.h"
#include "framework/core/data/ordered_map.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/dynamic_list.h"
#include "game/ui/common/song_heading.h"
#include "game/ui/mainmenu/songs/song_search.h"

namespace Proj_Pvlo::UI {

class MusicInfoItem;
class MusicInfoUI_LevelItem;
class MusicTypeTagUI;

// Where the player chooses a song and a level: a column of tags, the songs of the chosen one with a search,
// and the chosen song with its levels or the ways to unlock it.
class MusicInfoUI : public GameFrame::BaseUI {
  GF_SCREEN(MusicInfoUI, "MainMenu")

  // A tag that is chosen already opens or closes its panel.
  void SelectTag1(int tag1);
  void SelectTag2(int tag2);
  void SelectMusic(int musicId);
  // Shows the song among all songs, as the screen does by itself when it is opened with one.
  void SelectRecommendMusic(int musicId);

  int SelectMusicTypeTag1() const { return selectTag1_; }
  int SelectMusicTypeTag2() const { return selectTag2_; }
  int SelectMusicTag() const { return selectTag_; }
  int SelectMusicId() const { return selectMusicId_; }

  // For the tags' controllers.
  const engine::SceneObject* musicTypeTag1() const { return tag1Pattern_.Get(); }
  const engine::SceneObject* musicTypeTag2() const { return tag2Pattern_.Get(); }
  const engine::SceneObject* objMusicTag2Pat() const { return objMusicTag2List.Get(); }
  engine::SceneObject* TagColumn() const { return scvMusicTagList->Content(); }

  void Awake() override;
  void Reopened() override;
  void VisibleImp(bool isShow) override;
  void CloseBefore() override;

 private:
  void BindButtons();
  void GoBack();
  void Enter(int playFun);
  void PlayMusicCustom(int musicId);  // its preview; 0: silence
  void Subscribe_AdvanceVerUI_RefreshSubInfo();

  void InitMusicList();
  // The list shows the songs of the tag; the tag that it shows already is refreshed.
  void ChapterUI_RefreshLevelMusics(int tag);
  void RefreshMusicInfoList();
  void RefreshMusicList();
  static engine::Routine WaitForSearch(MusicInfoUI* self);
  static engine::Routine ShowAmongAll(MusicInfoUI* self, int musicId);

  void BindUnlockWays();
  void FadeIn(engine::SceneObject* object);
  void InitMusicInfo(int musicId);
  void InitMusicCollection();
  void InitMusicLevelInfo(int musicId);
  void InitMusicUnlockInfo(int musicId);
  void PlaceUnlockWays();

  ObjectPart tag1Pattern_{this, "MusicTypeTag1Item"};
  Part<engine::ScrollView> scvMusicTagList{this, "scvMusicTagList"};
  Part<engine::Button> btnBack{this, "btnBack"};
  ObjectPart tag2Pattern_{this, "MusicTypeTag2Item"};
  Part<engine::RecycleList> scvMusicList{this, "scvMusicList"};
  ObjectPart textNoSongs{this, "textNoSongs"};
  ObjectPart objMusicTag2List{this, "objMusicTag2List"};
  SongHeading heading_{this};
  Part<engine::Image> imgCollection{this, "imgCollection"};
  Part<engine::Text> textCollection{this, "textCollection"};
  ObjectPart objMusicLevel{this, "objMusicLevel"};
  ObjectPart objLevelList{this, "objLevelList"};
  ObjectPart levelPattern_{this, "MusicInfoUI_LevelItem"};
  ObjectPart objMusicLockInfo{this, "objMusicLockInfo"};
  ObjectPart objLockHeading{this, "objLockHeading"};
  ObjectPart objLockTypesList{this, "objLockTypesList"};
  Part<engine::Button> btnSubscribe{this, "btnSubscribe"};
  Part<engine::Image> imgBG{this, "imgBG"};
  Part<engine::Button> btnSkinScene{this, "btnSkinScene"};
  Part<engine::Button> imgActivity{this, "imgActivity"};
  Part<engine::InputField> SearchInf{this, "SearchInf"};
  Part<engine::Image> imgUserIcon{this, "imgUserIcon"};
  Part<engine::Image> imgUserFrameIcon{this, "imgUserFrameIcon"};
  Part<engine::Button> btnActivity{this, "btnActivity"};
  Part<engine::Button> btnReward{this, "btnReward"};
  Part<engine::Button> BtnSKinScene{this, "BtnSKinScene"};

  int selectTag1_ = -1, selectTag2_ = -1, selectTag_ = -1, selectMusicId_ = 0;
  GameFrame::OrderedMap<int, std::shared_ptr<MusicTypeTagUI>> MusicTypeTags;
  GameFrame::OrderedMap<int, std::shared_ptr<MusicInfoUI_LevelItem>> musicInfoLevelItems;  // by difficulty
  SongList tagMusicConfigs;
  // Those of the tag, or what the search has found among them.
  GameFrame::DynamicList<MusicInfoItem, const MusicConfig*> songs_{this};
  std::string curSearchText;
};

}  // namespace Proj_Pvlo::UI
