/*
 * Declares the song chapter screen and the buttons for its difficulties. The screen holds the two
 * choices that shape the list: the tag decides which songs are in it, the difficulty whose best
 * scores they show. Changing the tag replaces the data of the list, while changing the difficulty
 * only redraws the rows in view.
 */
#pragma once

#include <memory>

#include "engine/ui/controls.h"
#include "engine/ui/recycle_list.h"
#include "framework/core/data/ordered_map.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/dynamic_list.h"
#include "game/config/shared/level_const.h"
#include "game/ui/mainmenu/songs/music_chater_item.h"

namespace Proj_Pvlo::UI {

// A declaration is enough for the map of shared pointers below; the source file includes the full
// type to make the items.
class MusicTypeTag1Item;

// A difficulty whose best scores the songs can show.
class MusicDifficultItem : public GameFrame::BaseItem {
 public:
  void SetData(int difficultId);
  void IsSelect(bool isSelect);

 private:
  Part<engine::Image> imgShow{this, "imgShow"};
  ObjectPart imgSelect{this, "imgSelect"};
  Part<engine::Text> textDifficult{this, "textDifficult"};
};

// The songs as chapters: what the player has reached in each, and the way to all modes in which it can be
// played.
class ChapterUI : public GameFrame::BaseUI {
  GF_SCREEN(ChapterUI, "MainMenu")

  Level::LevelDifficultType SelectDifficult() const { return difficult_; }
  void SelectDifficult(Level::LevelDifficultType difficult);
  // Does nothing for the tag that is already chosen.
  void SelectTag(int tag);

  void Awake() override;
  void VisibleImp(bool isShow) override;

 private:
  void InitTags();
  void InitDifficults();
  void ShowSongs();
  void PlayMusicCustom(int musicId);  // its preview; 0: silence
  void ShowProgress();

  Part<engine::Image> imgBG{this, "imgBG"};
  Part<engine::Button> btnBackHome{this, "btnBackHome"};
  Part<engine::Button> btnSubscribe{this, "btnSubscribe"};
  Part<engine::ScrollView> scvMusicTagList{this, "scvMusicTagList"};
  ObjectPart tagPattern_{this, "MusicTypeTag1Item"};
  ObjectPart objMusicDifficultList{this, "objMusicDifficultList"};
  ObjectPart difficultPattern_{this, "MusicDifficultItem"};
  Part<engine::RecycleList> scvMusicChapter{this, "scvMusicChapter"};
  ObjectPart objNowPlay{this, "objNowPlay"};
  Part<engine::Text> textNowPlay{this, "textNowPlay"};
  Part<engine::Slider> MusicSlider{this, "MusicSlider"};
  ObjectPart textNoSongs{this, "textNoSongs"};

  // No tag has been chosen at -1, so the first SelectTag is not taken for a repeat.
  int selectTag_ = -1;
  // InitDifficults marks the button whose id equals this value, so the default decides which one
  // starts out selected.
  Level::LevelDifficultType difficult_ = Level::LevelDifficultType::Easy;
  GameFrame::OrderedMap<int, std::shared_ptr<MusicTypeTag1Item>> tags_;
  GameFrame::OrderedMap<int, std::shared_ptr<MusicDifficultItem>> difficults_;
  // Its entries are pointers to config rows, not copies, so those rows must stay in place while
  // the list uses them.
  GameFrame::DynamicList<MusicChaterItem, const MusicConfig*> songs_{this};
};

}  // namespace Proj_Pvlo::UI
