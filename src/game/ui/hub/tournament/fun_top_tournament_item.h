#pragma once

#include "engine/ui/controls.h"
#include "game/ui/common/activity_page.h"
#include "sdk/ads/ui_video_btn.h"

namespace Proj_Pvlo::UI {

// A song of the tournament, and the player's best score in it.
class ChallengeMusicItem : public GameFrame::BaseItem {
 private:
  Part<engine::Image> MusicImg{this, "MusicImg"};
  Part<engine::Text> MusicName{this, "MusicName"};
  Part<engine::Text> NetBestScore{this, "NetBestScore"};
  Part<engine::Button> btnStartMusic{this, "btnStartMusic"};
  Part<GameFrame::Tools::UIVideoBtn> btnAdStartMusic{this, "btnAdStartMusic"};
};

// A place in the ranking.
class ChallengeInfoItem : public GameFrame::BaseItem {
 private:
  Part<engine::Text> orderText{this, "orderText"};
  Part<engine::Text> userName{this, "userName"};
  Part<engine::Text> score{this, "score"};
};

// The tournament: its songs, the ranking of its players, and what a place in it earns. The hub doesn't offer
// it yet.
class Fun_TopTournament_Item : public ActivityPage {
 private:
  Part<engine::Text> ReleaseTime{this, "ReleaseTime"};
  ObjectPart infoPattern_{this, "ChallengeInfoItem"};
  ObjectPart RankingListContent{this, "RankingListContent"};
  ObjectPart MyInfo{this, "MyInfo"};
  ObjectPart MusicContent{this, "MusicContent"};
  ObjectPart musicPattern_{this, "ChallengeMusicItem"};
  Part<engine::Text> ChallengeCount{this, "ChallengeCount"};
  Part<engine::Text> WeekRewardText{this, "WeekRewardText"};
  Part<engine::Text> WeekRewardCount{this, "WeekRewardCount"};
  Part<engine::Image> RankRewardDetailImg{this, "RankRewardDetailImg"};
  Part<engine::Image> WeekRewardDetailImg{this, "WeekRewardDetailImg"};
  Part<GameFrame::Tools::UIVideoBtn> AddChallengeCount{this, "AddChallengeCount"};
  ObjectPart detailPattern_{this, "DetailPanelItem"};
  Part<engine::Text> CurRankRewardCount{this, "CurRankRewardCount"};
  Part<engine::Text> NextRankRewardCount{this, "NextRankRewardCount"};
};

}  // namespace Proj_Pvlo::UI
