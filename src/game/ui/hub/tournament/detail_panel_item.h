/*
 * A panel whose owner picks the text with SetData and may react to taps through onClick.
 */
#pragma once

#include <functional>

#include "engine/ui/controls.h"
#include "framework/ui/base_item.h"

namespace Proj_Pvlo::UI {

enum class DetailType { RankingDetail, ChallengeDetail };

// Explains a part of the tournament.
class DetailPanelItem : public GameFrame::BaseItem {
 public:
  std::function<void(DetailPanelItem&)> onClick;  // beside the cross
  void SetData(DetailType detail);
  void Awake() override;

 private:
  void self_Click();
  // Only deactivates the object, and SetData doesn't activate it again, so showing the panel is up
  // to its owner.
  void CloseWindow() { gameObject()->SetActive(false); }

  Part<engine::Text> Title{this, "Title"};
  Part<engine::Text> Content{this, "Content"};
  ObjectPart btnClose{this, "btnClose"};
};

}  // namespace Proj_Pvlo::UI
