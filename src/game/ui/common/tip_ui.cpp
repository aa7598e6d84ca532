/*
 * Fills and shows two panels of one screen, a text tip and an item card. Each request stops the
 * routine of the same panel and starts a new one, which waits until the screen has its object and
 * only then touches the controls. Closing stops the routine as well as hiding the panel, so a
 * request that still waits can't bring it up afterwards. The panels have a routine each and don't
 * disturb one another.
 */
#include "game/ui/common/tip_ui.h"

#include <algorithm>

#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/ui_ids.h"

namespace Proj_Pvlo::UI {

using engine::Vec2;

void TipUI::Awake() {
  objShowTip->SetActive(false);
  objShowItem->SetActive(false);
  OnTap(btnOK, AudioDefine::none, [this] { CloseTip(); });
  OnTap(imgMask, AudioDefine::none, [this] { CloseTip(); });
  Reopened();
}

void TipUI::Reopened() {
  if (const auto tip = GetArg<std::string>(); !tip.empty()) ShowTip(tip);
}

void TipUI::ShowTip(const std::string& tip) {
  tip_.Stop();
  tip_ = engine::StartRoutine(this, ShowTipLater(this, tip));
}

// Takes the text by value, because the routine may still wait when the caller's string is gone.
engine::Routine TipUI::ShowTipLater(TipUI* self, std::string tip) {
  if (!self->gameObject()) co_await self->Await();
  if (!self->objShowTip) co_return;
  self->textDetail->SetText(tip);
  self->objShowTip->SetActive(true);
}

void TipUI::CloseTip() {
  tip_.Stop();
  if (objShowTip) objShowTip->SetActive(false);
}

void TipUI::ShowItemInfo(const GameRewardData& rewardData, Vec2 itemPos) {
  item_.Stop();
  item_ = engine::StartRoutine(this, ShowItemInfoLater(this, rewardData, itemPos));
}

engine::Routine TipUI::ShowItemInfoLater(TipUI* self, GameRewardData rewardData, Vec2 itemPos) {
  if (!self->gameObject()) co_await self->Await();
  const GameItemConfig* row = ItemTables::Instance().dicGameItem.Find(rewardData.itemId);
  if (!row || !self->objShowItem) co_return;
  const auto* lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  GameFrame::UIExtension::SetSprite(self->imgItemIcon.Get(), row->icon, "PublicIcon");
  self->textItemName->SetKey(row->name);
  std::vector<engine::Text*> details;
  self->textItemDetail->CollectBelow(details);
  for (engine::Text* detail : details) detail->SetKey(row->detail);
  self->textItemCount->SetText(lang->GetFormat("NormalUI.ItemNum", rewardData.itemCount));
  // The texts have just changed, so the size that depends on them is read only after the end of
  // the frame.
  co_await engine::FrameEnd();
  const engine::SceneObject* center = self->textItemDetail->Child(0);
  const Vec2 panel = center && center->Rect() ? center->Rect()->Size() : self->objItemInfo->Rect()->Size();
  self->objItemInfo->Rect()->SetAnchoredPosition(PanelPlace(itemPos, panel, engine::Screen::CanvasSize()));
  self->objShowItem->SetActive(true);
}

void TipUI::CloseItemInfo() {
  item_.Stop();
  if (objShowItem) objShowItem->SetActive(false);
}

Vec2 TipUI::PanelPlace(Vec2 itemPos, Vec2 panel, Vec2 screen) {
  constexpr float kGap = 50;
  // On a screen 1000 wide the left edge is at -500. For an item at -200 a panel of 300 would reach
  // -550, so it goes to the right, with its right edge at 150.
  const bool fitsLeft = itemPos.x - panel.x - kGap >= -screen.x / 2;
  // How far the panel would hang over the lower edge. Screen 600 high, item at -100, panel 400: it
  // would end at -500 instead of -300, so it goes up by 200.
  const float below = -screen.y / 2 - (itemPos.y - panel.y);
  return {fitsLeft ? itemPos.x - kGap : itemPos.x + panel.x + kGap, itemPos.y + std::max(below, 0.f)};
}

}  // namespace Proj_Pvlo::UI
