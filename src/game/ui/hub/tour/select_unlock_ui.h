/*
 * Declares a song choice in two parts: items that each stand for one song, and the screen that
 * owns them and keeps the chosen id. Items know nothing of the screen and report taps through a
 * callback.
 */
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/ui/controls.h"
#include "framework/ui/base_item.h"
#include "framework/ui/base_ui.h"
#include "game/ui/common/song_cover.h"

namespace Proj_Pvlo::UI {

class SelectUnlockMusicItem : public GameFrame::BaseItem {
 public:
  // Must be set before the item can be tapped, since calling an empty std::function throws;
  // SelectUnlockUI sets it right after SetData.
  std::function<void(int musicId)> chosen;
  int MusicId() const { return musicId_; }
  void SetData(int musicId);
  void IsSelect(bool isSelect) { imgSelect->SetActive(isSelect); }
  void Awake() override;

 private:
  Part<engine::Image> imgMusicIcon{this, "imgMusicIcon"};
  Part<engine::Text> textMusicName{this, "textMusicName"};
  ObjectPart imgSelect{this, "imgSelect"};
  int musicId_ = 0;
  SongCover cover_;
};

// The player has reached a stop of the world tour and takes one of its songs. Arguments: the stop, the songs.
class SelectUnlockUI : public GameFrame::BaseUI {
  GF_SCREEN(SelectUnlockUI, "Activity")
  SelectUnlockUI() { UINode = EUINode::UITip; }
  void Awake() override;
  void SelectMusic(int musicId);

 private:
  ObjectPart objMusicList{this, "objMusicList"};
  ObjectPart songPattern_{this, "SelectUnlockMusicItem"};
  Part<engine::Button> btnOK{this, "btnOK"};
  ObjectPart objTitle{this, "objTitle"};
  Part<engine::Text> textStop{this, "textStop"};

  // The song that OK will confirm; SelectMusic keeps it in step with the marks on the items.
  int selectMusicId = 0;
  std::vector<std::shared_ptr<SelectUnlockMusicItem>> UnlockMusicItems;
};

}  // namespace Proj_Pvlo::UI
