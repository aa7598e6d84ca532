/*
 * Declares a hub screen that is set up in Awake and told through VisibleImp when it is shown or
 * hidden. The private steps share the parts below, which are members built with the screen as
 * their owner and so exist before Awake can run. The card items are held in enterItems, so they
 * live at least as long as the screen keeps them there.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/ui/controls.h"
#include "framework/ui/limit_scroll.h"
#include "game/config/tables/game_define.h"
#include "game/ui/hub/door_screen.h"

namespace Proj_Pvlo::UI {

// A forward declaration is enough here, because shared_ptr may name an incomplete type; code that
// creates an item needs the full definition.
class GameEnter_EnterItem;

// The hub behind the title: a ring of cards that lead to the activities, the songs, the long roads of rewards
// and the player's profile. It is hidden, not closed, while the player is elsewhere.
class GameEnterUI : public DoorScreen {
  GF_SCREEN(GameEnterUI, "Activity")

  void Awake() override;
  void VisibleImp(bool value) override;

 private:
  void BindButtons();
  void BuildCards();
  void ShowCard(engine::SceneObject* card, float distance);
  void ShowGameEnter(GamePlayFun playFun);
  void UserInfo_RefreshUserInfo();
  void ShowRoads();

  Part<engine::Image> imgBG{this, "imgBG"};
  Part<engine::Image> imgLight{this, "imgLight"};
  Part<engine::Button> btnDebutRoad{this, "btnDebutRoad"};
  Part<engine::Image> imgDebutRoadPro{this, "imgDebutRoadPro"};
  Part<engine::Button> btnLimitPalace{this, "btnLimitPalace"};
  Part<engine::Image> imgLimitPalacePro{this, "imgLimitPalacePro"};
  Part<engine::Button> btnMusicInfo{this, "btnMusicInfo"};
  Part<engine::Button> btnGameInfo{this, "btnGameInfo"};
  Part<engine::Button> btnActivity{this, "btnActivity"};
  Part<engine::Button> btnReward{this, "btnReward"};
  Part<engine::Button> BtnSKinScene{this, "BtnSKinScene"};
  // Part gets its name from the string, not from the member: cardPattern_ and content_ differ from
  // theirs, so renaming a member leaves the string as it is.
  ObjectPart cardPattern_{this, "GameEnter_EnterItem"};
  Part<GameFrame::LimitScroll> scvEnterList{this, "scvEnterList"};
  ObjectPart content_{this, "objEnterCards"};
  Part<engine::Button> btnLeft{this, "btnLeft"};
  Part<engine::Button> btnRight{this, "btnRight"};
  Part<engine::Button> btnUser{this, "btnUser"};
  Part<engine::Image> imgUserIcon{this, "imgUserIcon"};
  Part<engine::Image> imgUserFrameIcon{this, "imgUserFrameIcon"};
  Part<engine::Text> textUserName{this, "textUserName"};
  Part<engine::Text> textUserLevel{this, "textUserLevel"};
  Part<engine::Image> imgUserExp{this, "imgUserExp"};

  std::vector<std::shared_ptr<GameEnter_EnterItem>> enterItems;
};

}  // namespace Proj_Pvlo::UI
