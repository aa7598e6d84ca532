#pragma once

#include <memory>
#include <vector>

#include "engine/ui/controls.h"
#include "game/progress/gifts/reward_road.h"
#include "game/ui/common/activity_page.h"
#include "game/ui/common/song_cover.h"
#include "game/ui/common/state_reward_item.h"

namespace Proj_Pvlo::UI {

// A light of the road, and the reward that hangs from it.
class RoadRewardItem : public GameFrame::BaseItem {
 public:
  void SetData(RewardRoad& road, const Rung& rung);
  // The wire has reached it. `isNew`: it comes on with sparks.
  void Light(bool isNew);
  bool IsLit() const { return isLit_; }

 private:
  ObjectPart imgLit{this, "imgLit"};
  Part<engine::Text> textLevelCount{this, "textLevelCount"};
  ObjectPart StateReward{this, "StateReward"};

  std::shared_ptr<StateRewardItem> rewardItem;
  bool isLit_ = false;
};

// A song that would bring the player on.
class RoadRecommendItem : public GameFrame::BaseItem {
 public:
  void SetData(const MusicConfig& song);
  void Awake() override;

 private:
  Part<engine::Image> imgRecomMusicPost{this, "imgRecomMusicPost"};
  Part<engine::Text> textRecomMusicTitle{this, "textRecomMusicTitle"};
  int musicId_ = 0;
  SongCover cover_;
};

// The lights of a long road hang from a wire, which glows as far as the player has come. Its template is the
// fragment "rewardRoad".
class RewardRoadPage : public ActivityPage {
 public:
  void Awake() override;
  void Entered() override;

 protected:
  struct Looks {
    const char *next, *nextOver;  // language keys
    UiEffect title, count;
  };
  RewardRoadPage(RewardRoad& road, const Looks& looks) : road_(road), looks_(looks) {}

 private:
  void InitRoad();
  void InitProgress();
  void InitRecommendMusic();
  void ShowWire(float length);

  ObjectPart imgTitle{this, "imgTitle"};
  Part<engine::Text> textAllLevel{this, "textAllLevel"};
  Part<engine::Text> textNextPro{this, "textNextPro"};
  Part<engine::ScrollView> scvRoadList{this, "scvRoadList"};
  Part<engine::Image> sliderPro{this, "sliderPro"};
  ObjectPart imgProHandle{this, "imgProHandle"};
  ObjectPart objRoadList{this, "objRoadList"};
  ObjectPart stagePattern_{this, "RoadRewardItem"};
  ObjectPart objRecommendMusicList{this, "objRecommendMusicList"};
  ObjectPart songPattern_{this, "RoadRecommendItem"};

  RewardRoad& road_;
  const Looks looks_;
  std::vector<std::shared_ptr<RoadRewardItem>> stages_;
};

class Reward_DebutRoad_Item : public RewardRoadPage {
 public:
  Reward_DebutRoad_Item();
};

class Reward_LimitPalace_Item : public RewardRoadPage {
 public:
  Reward_LimitPalace_Item();
};

}  // namespace Proj_Pvlo::UI
