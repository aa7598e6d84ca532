/*
 * Looks up the icon and the frame that the user has chosen and puts their sprites into the two
 * given images.
 */
#include "game/ui/common/user_icon.h"

#include "framework/ui/ui_extension.h"
#include "game/config/tables/item_tables.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/user/user_info_manager.h"

namespace Proj_Pvlo::UI {

void ShowUserIcon(engine::Image* icon, engine::Image* frame) {
  const auto& user = Data<UserInfo::UserInfoManager>().userInfoData;
  const auto& tables = ItemTables::Instance();
  // An id without a row leaves its image as it was, and doesn't keep the other from being set.
  if (const auto* row = tables.dicUserIcon.Find(user.useIconId))
    GameFrame::UIExtension::SetSprite(icon, row->UserIcon, "PublicIcon");
  if (const auto* row = tables.dicUserIconFrame.Find(user.useIconFrameId))
    GameFrame::UIExtension::SetSprite(frame, row->UserIconFrame, "PublicIcon");
}

}  // namespace Proj_Pvlo::UI
