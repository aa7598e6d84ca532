#pragma once

#include <memory>

#include "engine/ui/controls.h"
#include "framework/core/data/ordered_map.h"
#include "framework/ui/base_ui.h"
#include "game/ui/common/song_heading.h"
#include "game/ui/common/song_row.h"

namespace Proj_Pvlo {
struct LevelConfig;
}

namespace Proj_Pvlo::UI {

class OfflineUI_MusicInfoItem : public SongRow {
 public:
  void Awake() override;
};

// A difficulty of the chosen song and the button that starts it.
class OfflineUI_LevelItem : public GameFrame::BaseItem {
 public:
  void InitMusicLevelInfo(const LevelConfig& levelConfig);
  void Hide() { gameObject()->SetActive(false); }  // the song has no such level
  void Awake() override;

 private:
  Part<engine::Image> imgDifficult{this, "imgDifficult"};
  Part<engine::Text> textDifficult{this, "textDifficult"};
  Part<engine::Text> textToneCount{this, "textToneCount"};
  Part<engine::Text> textToneTime{this, "textToneTime"};
  Part<engine::Button> btnPlay{this, "btnPlay"};

  int levelId_ = 0;
};

// The songs that can always be played, without energy and without a network. Opened with a song, it shows
// that one first.
class OfflineUI : public GameFrame::BaseUI {
  GF_SCREEN(OfflineUI, "User")
  OfflineUI() { CloseAnim = EUIAnim::None; }

  void SelectMusic(int musicId);
  void SelectMusicLevel(int levelId);
  void Awake() override;

 private:
  void InitOfflineMusic();
  void InitMusicLevelInfo(int musicId);

  Part<engine::Button> btnBack{this, "btnBack"};
  Part<engine::Button> btnSetting{this, "btnSetting"};
  Part<engine::ScrollView> scvMusicList{this, "scvMusicList"};
  ObjectPart songPattern_{this, "OfflineUI_MusicInfoItem"};
  SongHeading heading_{this};
  ObjectPart objLevelList{this, "objLevelList"};
  ObjectPart levelPattern_{this, "OfflineUI_LevelItem"};

  GameFrame::OrderedMap<int, std::shared_ptr<OfflineUI_MusicInfoItem>> musicInfoItems;
  GameFrame::OrderedMap<int, std::shared_ptr<OfflineUI_LevelItem>> musicInfoLevelItems;  // by difficulty
};

}  // namespace Proj_Pvlo::UI
