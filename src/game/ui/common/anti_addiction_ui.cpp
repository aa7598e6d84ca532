/*
 * Runs a line of text from right to left over the screen, without end. InitAntiAddiction only
 * stores the place, so it has to come before ShowAntiAddiction, which chooses text, height and
 * colour and passes them as arguments to the screen. Awake picks each argument by its type.
 */
#include "game/ui/common/anti_addiction_ui.h"

#include <utility>

#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/screen.h"
#include "engine/tween/tween.h"
#include "framework/core/text/clog.h"
#include "framework/lang/lang_module.h"
#include "game/config/shared/screens.h"
#include "sdk/user/app_user_manager.h"

namespace Proj_Pvlo::UI {

namespace {

constexpr float kSeconds = 20, kLineHeight = 50;

// Prescribed words; a rating of the device's own stands for the last sentence.
constexpr const char* kTips =
    "抵制不良游戏,拒绝盗版游戏.注意自我保护,谨防受骗上当.适度游戏益脑,沉迷游戏伤身.合理安排时间,"
    "享受健康生活。";
constexpr const char* kTipsFrom8 = "本游戏适合8周岁(含)以上的用户使用，为了您的健康，请合理控制游戏时间。";

}  // namespace

void AntiAddictionUI::Awake() {
  AntiAddictionTxt->SetText(GetArg<std::string>());
  engine::TextStyle style = AntiAddictionTxt->Style();
  style.color = GetArg<engine::Color>();
  AntiAddictionTxt->SetStyle(style);
  engine::RectTransform* const line = AntiAddictionTxt->Object()->Rect();
  // Measured after text and style are set, since the way to run depends on the width.
  const float width = AntiAddictionTxt->PreferredSize().x, y = GetArg<float>();
  line->SetSize({width, kLineHeight});
  const auto move = [line = engine::Handle<engine::SceneObject>(AntiAddictionTxt->Object()), y](float x) {
    if (line) line->Rect()->SetAnchoredPosition({x, y});
  };
  move(engine::Screen::CanvasSize().x);
  // With a canvas 1920 wide and a text of 800, x goes from 1920 to -800: 2720 units in 20 seconds.
  // A longer text runs faster.
  engine::AnimateValue<float>(this, engine::Screen::CanvasSize().x, -width, kSeconds, move,
                              engine::Ease::Linear)
      .SetLoops(-1);
}

void AntiAddiction::InitAntiAddiction(bool isTop, float OffsetY) {
  isTop_ = isTop;
  offsetY_ = OffsetY;
}

void AntiAddiction::ShowAntiAddiction(const std::string& ContentCorlor, const std::string& txtContent) {
  if (!GameFrame::LangModule::CheckIsChinaPhone()) return;
  // CloseAntiAddiction does not reset the flag, so a closed line does not come back.
  if (std::exchange(isShown_, true)) return GameFrame::CLog::Log("已经显示过防沉迷提示了");
  const bool isRated = KRMSDK::AppUserManager::Instance().GetUnderAgeLimitLevelStatic() != 0;
  const std::string own = std::string(kTips) + (isRated ? "" : kTipsFrom8);
  // At the bottom, a canvas 1080 high without an offset gives -1030, which leaves room for one
  // line.
  const float y = isTop_ ? offsetY_ : -(engine::Screen::CanvasSize().y - kLineHeight + offsetY_);
  const bool isHex = ContentCorlor.starts_with('#');
  Screens::Open(AntiAddictionUI::kName,
                {txtContent.empty() ? own : txtContent, y,
                 isHex ? engine::Color::Hex(ContentCorlor.substr(1)) : engine::Color()});
}

void AntiAddiction::CloseAntiAddiction() {
  Screens::Close(AntiAddictionUI::kName);
}

}  // namespace Proj_Pvlo::UI
