/*
 * Fills the profile from the user data, the level results and the tables, and leads on to the
 * screens for icon, name and offer. The record rows are built once on opening; a refresh message
 * then rewrites the basic info, the rows' numbers and the offer in place. A language switch redoes
 * only the basic info, whose texts are set as finished strings, while the row names are set by
 * key.
 */
#include "game/ui/profile/user_info_ui.h"

#include <algorithm>
#include <string>

#include "framework/core/text/text.h"
#include "framework/lang/lang_module.h"
#include "framework/lang/ui_lang.h"
#include "game/config/shared/level_const.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/login/user_net_control.h"
#include "game/progress/player/player_manager.h"
#include "game/ui/common/user_icon.h"
#include "sdk/core/sdk_tool_manager.h"
#include "sdk/user/idfa_helper.h"

namespace Proj_Pvlo::UI {

namespace {

// "34 levels"
std::string Levels(int count) {
  // Only 1 takes the singular key; 0 and 2 take the plural. No space is added after the number, so
  // the translated text has to bring its own.
  const GameFrame::Lang levels{count == 1 ? "base.level.levelsub.One" : "base.level.levelsub"};
  return std::to_string(count) + levels.Value();
}

int TopLevelCount() {
  const auto& results = Data<Player::PlayerManager>().playerLevelDatas;
  return static_cast<int>(std::count_if(results.begin(), results.end(), [](const auto& result) {
    // A level counts once, however many S its grade is worth, and only with a score above zero.
    return result.second.BestScore > 0 && Level::LevelConst::GetSettleSCount(result.second.SettleScoreId) > 0;
  }));
}

}  // namespace

void RecordItem::SetData(UserInfo::UserRecordType recordType) {
  // Must be stored before Refresh, which uses it to fetch the number.
  recordType_ = recordType;
  RecordName->SetKey(ItemTables::Instance().dicUserRecord.At(static_cast<int>(recordType)).userTypeName);
  Refresh();
  gameObject()->SetActive(true);
}

void RecordItem::Refresh() {
  RecordNum->SetText(std::to_string(Data<UserInfo::UserInfoManager>().GetRecordItemData(recordType_)));
}

void UserInfoUI::Awake() {
  OnTap(btnBack, AudioDefine::close, [this] { CloseUserInfoUI(); });
  OnTap(UserIcon, [] { Screens::Open("UserIconUI"); });
  OnTap(UserName, [] { Screens::Open("User_Rename_UI"); });
  OnTap(objUserId, [this] { CopyId(); });
  OnTap(btnIDFA, [] { Screens::Open("IDFAUI"); });
  InitUserBasicInfo();
  InitUserRecordInfo();
  ShowOffer();
  Listen(Msg::UserInfo_RefreshUserInfo, [this] { UserInfo_RefreshUserInfo(); });
  Listen(GameFrame::Msg::LanguageSwitched, [this] { InitUserBasicInfo(); });
}

void UserInfoUI::InitUserBasicInfo() {
  const auto& user = Data<UserInfo::UserInfoManager>().userInfoData;
  UserName->SetText(UserInfo::UserInfoConst::GetUnicodeToWords(user.UserName));
  UserId->SetText(UserNetControl::I().UID());
  objUserId->SetActive(!UserId->GetText().empty());  // only who has signed in has one
  LevelGrade->SetText(GameFrame::Utility::Text::Format("LV.{0}", user.UserLevel));
  ShowUserIcon(UserIcon.Get(), UserIconFrame.Get());
  const int upgradeExp = ItemTables::Instance().dicUserLevel.At(user.UserLevel).upgradeExp;
  LevelProcess->SetText(GameFrame::Utility::Text::Format("{0}/{1}", user.UserCurLvExp, upgradeExp));
  // The casts keep the fraction: 30 of 120 fills 0.25, where whole numbers would give 0. The
  // divisor is at least 1, so a level with an upgradeExp of 0 doesn't divide by zero.
  imgLevelPro->fill = static_cast<float>(user.UserCurLvExp) / static_cast<float>(std::max(upgradeExp, 1));
  StarCount->SetText(Levels(Data<Player::PlayerManager>().FinishedLevelCount()));
  SCount->SetText(Levels(TopLevelCount()));
}

void UserInfoUI::InitUserRecordInfo() {
  // Rows are added without removing earlier ones, so a second call would show each record twice.
  for (const auto& [id, row] : ItemTables::Instance().dicUserRecord) {
    if (!row.isShowUserInfoUI) continue;
    recordItems.push_back(MakeItem<RecordItem>(recordPattern_.Get(), BasicRecordView->Content()));
    recordItems.back()->SetData(static_cast<UserInfo::UserRecordType>(id));
  }
}

void UserInfoUI::UserInfo_RefreshUserInfo() {
  InitUserBasicInfo();
  for (const auto& item : recordItems) item->Refresh();
  ShowOffer();
}

// Gold for those who let adverts recognise their device, until they have it.
void UserInfoUI::ShowOffer() {
  btnIDFA.Object()->SetActive(KRMSDK::IDFA::IDFAHelper::RefreshIDFAEnterState());
}

void UserInfoUI::CopyId() {
  // Taken from the label and not fetched again, so the player gets exactly the id on the screen.
  KRMSDK::SDKToolManager::Instance().CopyMsgToClipboard(UserId->GetText());
  Screens::Tell("UserInfoUI.Copied");
}

void UserInfoUI::CloseUserInfoUI() {
  // A further button that leaves the profile should come through here too; CloseSelf alone
  // wouldn't bring up MusicInfoUI.
  Screens::Show("MusicInfoUI", true);
  CloseSelf();
}

}  // namespace Proj_Pvlo::UI
