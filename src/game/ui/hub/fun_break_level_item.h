/*
 * Declares the ladder page and the reward row that it repeats in its list. The page makes one row
 * for each entry of the reward table and refreshes them all together, while each row handles its
 * own claims. Two further reward items on the page only preview the next big reward.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/ui/controls.h"
#include "game/ui/common/activity_page.h"
#include "game/ui/common/song_cover.h"
#include "game/ui/common/state_reward_item.h"
#include "sdk/ads/ui_video_btn.h"

namespace Proj_Pvlo {
struct BreakLevelConfig;
struct BreakLevelRewardConfig;
}  // namespace Proj_Pvlo

namespace Proj_Pvlo::UI {

// A reward on the way up the ladder: a free part, and one for a video.
class Fun_BreakLevel_RewardItem : public GameFrame::BaseItem {
 public:
  // Must come before Refresh, which reads the row kept here.
  void SetData(const BreakLevelRewardConfig& reward);
  // Reads the claim states afresh, so it can be called whenever progress may have changed.
  void Refresh() override;
  void Awake() override;

 private:
  // Grants the extra part only when isOver is true.
  void GetExtraReward_CallBack(bool isOver);

  Part<engine::Text> textBreakLeveId{this, "textBreakLeveId"};
  ObjectPart objFreeReward{this, "objFreeReward"};
  ObjectPart objExtraReward{this, "objExtraReward"};
  ObjectPart objExtraAD{this, "objExtraAD"};
  Part<GameFrame::Tools::UIVideoBtn> btnGetExtraAD{this, "btnGetExtraAD"};
  Part<engine::Image> imgNormal{this, "imgNormal"};
  ObjectPart imgCanGet{this, "imgCanGet"};
  ObjectPart imgGetPro{this, "imgGetPro"};

  std::shared_ptr<StateRewardItem> freeReward, extraReward;
  // Points at the caller's row without owning it, so the row must outlive this item. Null until
  // SetData.
  const BreakLevelRewardConfig* row_ = nullptr;
};

// The ladder: the step that the player stands before, and the rewards along the way.
class Fun_BreakLevel_Item : public ActivityPage {
 public:
  void Awake() override;
  // Separate from Awake, because it runs each time the page is come to, not once.
  void Entered() override;

 private:
  void RefreshBrakeLevelInfo();
  void ShowStep(const BreakLevelConfig& step);
  void RefreshReward();
  void ShowNextBigReward();
  void ScrollToStep();
  void btnStart_Click();

  ObjectPart objInBreakLevel{this, "objInBreakLevel"};
  ObjectPart objOverBreakLevel{this, "objOverBreakLevel"};
  Part<engine::Image> imgMusicIcon{this, "imgMusicIcon"};
  Part<engine::Text> textLevelId{this, "textLevelId"};
  Part<engine::Image> imgDiffi{this, "imgDiffi"};
  Part<engine::Text> textDiffi{this, "textDiffi"};
  Part<engine::Text> textMusicTitle{this, "textMusicTitle"};
  Part<engine::Text> textMusicAuthor{this, "textMusicAuthor"};
  Part<engine::Text> textCondition{this, "textCondition"};
  Part<engine::Button> btnStart{this, "btnStart"};
  Part<engine::Text> textNextBreakLevelId{this, "textNextBreakLevelId"};
  ObjectPart objFreeReward{this, "objFreeReward"};
  ObjectPart objExtraReward{this, "objExtraReward"};
  Part<engine::ScrollView> scvRewardList{this, "scvRewardList"};
  ObjectPart rewardPattern_{this, "Fun_BreakLevel_RewardItem"};

  // In table order, the order in which ScrollToStep counts.
  std::vector<std::shared_ptr<Fun_BreakLevel_RewardItem>> breakLevelRewards;
  // Always given the state Show, so they never offer a claim.
  std::shared_ptr<StateRewardItem> freeNextBigReward, extraNextBigReward;
  SongCover cover_;
};

}  // namespace Proj_Pvlo::UI
