#pragma once

#include <functional>
#include <memory>

#include "engine/ui/controls.h"
#include "framework/core/data/ordered_map.h"
#include "framework/ui/base_ui.h"
#include "game/config/tables/game_define.h"
#include "game/ui/common/activity_page.h"
#include "game/ui/common/red_dot_control.h"

namespace Proj_Pvlo {
struct GameFunConfig;
}

namespace Proj_Pvlo::UI {

// The tab of an activity.
class GameFunItem : public GameFrame::BaseItem {
 public:
  void SetData(Proj_Pvlo::GamePlayFun playFun);
  void IsSelect(bool isSelect);
  std::function<void(Proj_Pvlo::GamePlayFun)> chosen;
  void Awake() override;

 private:
  ObjectPart imgSelect{this, "imgSelect"};
  Part<engine::Image> imgIcon{this, "imgIcon"};
  Part<engine::Text> textFunName{this, "textFunName"};
  Part<RedDotItem> redDot{this, "redDot"};
  Proj_Pvlo::GamePlayFun playFun_ = Proj_Pvlo::GamePlayFun::SelectLevel;
};

// Tabs at the left, and the page of the chosen one beside them. Activities without a page have no tab. Its
// argument is the activity to begin with.
class ActivityHubUI : public GameFrame::BaseUI {
 public:
  // Whose page is shown; SelectLevel before the first.
  GamePlayFun PlayFun() const { return playFun_; }
  void SelectGameFun(GamePlayFun gamePlayFun);
  // None before the player has come to it.
  ActivityPage* GetGamePlayFunItem(GamePlayFun gamePlayFun) const;
  // Ways on from a page, to another activity and to a song. The hub closes when they lie elsewhere.
  void GoRewardUI(GamePlayFun gamePlayFun);
  void GoRecommendMusic(int musicId);

  void Awake() override;
  void Reopened() override;
  void VisibleImp(bool isShow) override;

 protected:
  virtual bool Lists(const GameFunConfig& activity) const = 0;

 private:
  void InitGameFun();
  void LoadPage(GamePlayFun gamePlayFun);
  void RenewPages();  // in another language
  void AddPage(GamePlayFun gamePlayFun, engine::SceneObject* object);

  Part<engine::Image> imgBG{this, "imgBG"};
  Part<engine::Button> btnBack{this, "btnBack"};
  Part<engine::ScrollView> scvGameFunList{this, "scvGameFunList"};
  ObjectPart tabPattern_{this, "GameFunItem"};
  ObjectPart objFunUI{this, "objFunUI"};

  GamePlayFun playFun_ = GamePlayFun::SelectLevel;
  GameFrame::OrderedMap<GamePlayFun, std::shared_ptr<GameFunItem>> gamefunTypes;
  GameFrame::OrderedMap<GamePlayFun, std::shared_ptr<ActivityPage>> pages_;
};

// The activities that are played through songs.
class GameFunUI : public ActivityHubUI {
  GF_SCREEN(GameFunUI, "Activity")
 protected:
  bool Lists(const GameFunConfig& activity) const override;
};

// The gifts.
class GameRewardUI : public ActivityHubUI {
  GF_SCREEN(GameRewardUI, "Activity")
 protected:
  bool Lists(const GameFunConfig& activity) const override;
};

}  // namespace Proj_Pvlo::UI
