#pragma once

#include <functional>
#include <string>

#include "engine/ui/graphic.h"
#include "framework/ui/base_item.h"
#include "game/config/tables/game_define.h"
#include "game/progress/player/reward_data.h"
#include "game/ui/common/song_cover.h"

namespace Proj_Pvlo::UI {

// One reward in a list: what it is, how many, and whether it can be taken. Held, it tells more. Its template
// is the fragment "stateReward".
//
//   auto item = MakeItem<StateRewardItem>(pattern.Object(), list.Object());
//   item->getRewardCallBack = [this] { manager.Take(id); };
//   item->SetData(reward, ladder.StateOf(id));
class StateRewardItem : public GameFrame::BaseItem {
 public:
  std::function<void()> getRewardCallBack;  // the player takes it; grants it

  void SetData(const GameRewardData& reward, RewardState state);
  using BaseItem::Refresh;
  void Refresh(RewardState state);
  void GetReward();  // as if tapped
  // Grows out of nothing with sparks while its number counts up, after so many seconds.
  void Appear(float delay);

  const GameRewardData& RewardData() const { return rewardData_; }
  RewardState State() const { return state_; }
  engine::SceneObject* Icon() const { return imgIcon.Object(); }
  void Awake() override;

 private:
  void ShowSong(int musicId);
  void ShowItem(const std::string& name);
  void Burst();

  Part<engine::Image> imgIcon{this, "imgIcon"};
  Part<engine::Text> textCount{this, "textCount"};
  ObjectPart objCanGet{this, "objCanGet"};
  ObjectPart objHadGet{this, "objHadGet"};
  ObjectPart objEffect{this, "objEffect"};
  Part<engine::Image> imgGetClick{this, "imgGetClick"};
  ObjectPart objLock{this, "objLock"};
  ObjectPart objNormal{this, "objNormal"};
  ObjectPart objUnlock{this, "objUnlock"};
  Part<engine::Text> textName{this, "textName"};
  Part<engine::Image> imgUnlockIcon{this, "imgUnlockIcon"};
  ObjectPart objCanGet_Unlock{this, "objCanGet_Unlock"};
  ObjectPart objHadGet_Unlock{this, "objHadGet_Unlock"};
  ObjectPart objLock_Unlock{this, "objLock_Unlock"};

  GameRewardData rewardData_;
  RewardState state_ = RewardState::Lock;
  engine::Vec2 iconPlace_{0};  // above the number
  SongCover cover_;
};

}  // namespace Proj_Pvlo::UI
