/*
 * Both components share the notch's width through AppSetting::BangsPixel: one measures it and
 * draws its object in, the other reads it and pushes its object out by as much. They look again
 * each frame and leave the rect alone when nothing has changed.
 */
#include "framework/ui/screen_adaptation.h"

#include <algorithm>
#include <utility>

#include "engine/app/window.h"
#include "engine/assets/template.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/screen.h"
#include "engine/ui/canvas.h"
#include "framework/core/storage/app_setting.h"

namespace GameFrame {

void AutoFringe::Adapt() {
  const engine::Box safe = engine::Window::SafeArea();
  const float right = engine::Window::Size().x - safe.x - safe.width;
  // The wider side counts for both: 0 and 90 pixels at 1.5 pixels per unit give 60.
  const float fringe = std::max({safe.x, right, 0.f}) / engine::Screen::PixelsPerUnit();
  // The offset is compared too, since a new object may still lack it when the shared value is
  // already right.
  if (fringe == AppSetting::BangsPixel && Object()->Rect()->OffsetMin().x == fringe) return;
  AppSetting::BangsPixel = fringe;
  AppSetting::IsBangs = fringe > 0;
  Object()->Rect()->SetOffsets({fringe, 0}, {-fringe, 0});
}

void AutoIgnoreFringe::Load(const engine::Attributes& attributes) {
  ratio_ = attributes.Number("ratio", ratio_);
}

void AutoIgnoreFringe::Adapt() {
  if (ratio_ > 0) return Cover();
  // Applies only the change, which keeps the template's own offsets: from 40 to 60, each side
  // grows by 20.
  const engine::Vec2 more(AppSetting::BangsPixel - std::exchange(fringe_, AppSetting::BangsPixel), 0);
  engine::RectTransform* const rect = Object()->Rect();
  if (more.x != 0) rect->SetOffsets(rect->OffsetMin() - more, rect->OffsetMax() + more);
}

void AutoIgnoreFringe::Cover() {
  const engine::Vec2 screen = engine::Screen::CanvasSize();
  if (screen == screen_ && AppSetting::BangsPixel == fringe_) return;
  screen_ = screen;
  fringe_ = AppSetting::BangsPixel;
  // Only one side grows: ratio 2 on 1500 by 1000 gives 2000 by 1000, so 250 beyond the left and
  // right edges, plus the fringe.
  const engine::Vec2 size{std::max(screen.x, screen.y * ratio_), std::max(screen.y, screen.x / ratio_)};
  const engine::Vec2 beyond = (size - screen) * 0.5f + engine::Vec2(fringe_, 0);
  Object()->Rect()->SetAnchors({0, 0}, {1, 1});
  Object()->Rect()->SetOffsets(-beyond, beyond);
}

}  // namespace GameFrame
