#pragma once

#include <string>

#include "engine/base/handle.h"
#include "engine/tween/tween.h"
#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace engine {
class Camera;
}

namespace Proj_Pvlo {
struct GuideConfig;
}

namespace Proj_Pvlo::UI {

// What a guide says and shows over the play field: a line of text in the dark, out of which only one key
// shines, a label beside the key, and a finger on it.
class GuideUI : public GameFrame::BaseUI {
  GF_SCREEN(GuideUI, "MainMenu")
  GuideUI();
  void Awake() override;
  void CloseBefore() override;

 private:
  void ShowGuideConfig(const GuideConfig& step);
  void Guide_StartShowDetail();
  void ShowDetail(const std::string& detail);
  void ShowImgMask(bool isShown);
  void DimCounters(bool isDim);
  void FollowField();
  engine::Vec2 KeyPlace() const;
  void LightKey(const char* layer);
  void MoveFinger(engine::Vec2 place);
  void GuideJump_Click();
  engine::Camera* GuideCamera() const;

  ObjectPart guidePat{this, "guidePat"};
  ObjectPart imgMask{this, "imgMask"};
  ObjectPart objMusicInfo{this, "objMusicInfo"};
  ObjectPart objLineText{this, "objLineText"};
  ObjectPart objFinger{this, "objTIp_finger"};
  Part<engine::Image> ImgFinger{this, "ImgFinger"};
  Part<engine::Image> imgTouch{this, "imgTouch"};
  Part<engine::Button> btnJump{this, "btnJump"};
  Part<engine::Text> textDetail{this, "textDetail"};
  Part<engine::Text> textLevelName{this, "textLevelName"};

  const GuideConfig* step_ = nullptr;
  engine::Handle<engine::SceneObject> key_;  // what the step points at
  engine::Tween textDetailTweener, dark_, counters_;
  bool isDark_ = false;
  double shownAt_ = 0;
  engine::Vec2 fingerFrom_{0};  // it glides from the key before
};

}  // namespace Proj_Pvlo::UI
