#pragma once

#include <memory>

#include "engine/base/subscription.h"
#include "engine/routine/routine.h"
#include "framework/core/events/message.h"
#include "framework/core/modules/control.h"
#include "game/play/audio/fall/note_types.h"

namespace Proj_Pvlo {

struct GuideConfig;

namespace Level {
class PlayModeBase;
}

namespace Msg {
inline constexpr GameFrame::Message<const GuideConfig*> GuideUI_ShowGuideConfig{"GuideUI_ShowGuideConfig"};
// The player has found out: takes the present step off the screen.
inline constexpr GameFrame::Message<> GuideUI_StartShowTip{"GuideUI_StartShowTip"};
}  // namespace Msg

// Leads a new player through the first song, step by step as the table of guides has them.
class GuideControl : public GameFrame::ControlBase<GuideControl> {
 public:
  // Whoever enters for the first time begins with the first song. Off for scripts, which mostly want others.
  static inline bool isGreeting = false;

  void OnInit() override;
  void OnDispose() override;

  // False when the player knows it already.
  bool StartLearningLevelGuide();
  // Ends the lesson and its level, which is neither won nor lost.
  void Skip();

 private:
  static engine::Routine Lead(GuideControl* self, std::shared_ptr<Level::PlayModeBase> level);
  void GuideLearningLevelBreak(Touch::TouchDetectType type);
  void GuideModuleOver();

  engine::RoutineRef leading_;
  engine::Subscription judged_;
  int missCount_ = 0;
};

}  // namespace Proj_Pvlo
