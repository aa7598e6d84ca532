/*
 * Takes a new name through the checks that can be made here, then asks UserNetControl whether it
 * is free, and renames only when the answer arrives as a message. Between question and answer
 * newName holds the name and the confirm button is off. A refusal at either step ends in Reject,
 * which tells the reason and empties the field.
 */
#include "game/ui/profile/user_rename_ui.h"

#include <utility>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "framework/lang/ui_lang.h"
#include "game/config/tables/system_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/login/user_net_control.h"
#include "game/progress/player/player_control.h"
#include "game/progress/user/user_info_manager.h"
#include "sdk/core/sdk_tool_manager.h"

namespace Proj_Pvlo::UI {

using UserInfo::UserInfoConst;

namespace {

const SettingConfig& Setting() {
  return SystemTables::Instance().settingConfig;
}

template <class... Values>
std::string Say(const std::string& key, const Values&... values) {
  return GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>()->GetFormat(key, values...);
}

std::string SayLengths(const char* key) {
  return Say(key, Setting().UserInfo_NameMin, Setting().UserInfo_NameMax);
}

bool CanPayRename() {
  // While firstRename is false the change is free and the stones aren't looked at.
  return !Data<UserInfo::UserInfoManager>().userInfoData.firstRename ||
         Player::PlayerControl::I().CheckStone(Setting().UserInfo_RenameCost);
}

}  // namespace

void User_Rename_UI::Awake() {
  Listen(Msg::UserNet_CheckUniqueName_CallBack,
         [this](bool isFree) { UserNet_CheckUniqueName_CallBack(isFree); });
  Listen(GameFrame::Msg::LanguageSwitched, [this] { ShowHint(); });
  OnTap(btnClose, AudioDefine::close, [this] { CloseSelf(); });
  OnTap(btnCancel, AudioDefine::close, [this] { CloseSelf(); });
  OnTap(btnConfirm, [this] { btnConfirm_Click(); });
  InputNewName->submitted.Add(this, [this](const std::string&) { btnConfirm->Click(); });
  engine::PointerInput::Select(InputNewName.Object());
  InputNewName->OnClick({});
  ShowHint();
  const bool isFree = !Data<UserInfo::UserInfoManager>().userInfoData.firstRename;
  textCostNum->SetText(std::to_string(Setting().UserInfo_RenameCost));
  objCost->SetActive(!isFree);
  CostTitleFree->SetActive(isFree);
}

void User_Rename_UI::ShowHint() {
  textHint->SetText(SayLengths("UserRenameUI.Hint"));
  // A reason is kept only as finished text and can't follow a language switch, so it is cleared.
  textTip->SetText("");
}

void User_Rename_UI::btnConfirm_Click() {
  textTip->SetText("");
  std::string name = InputNewName->Value();
  // Spaces are dropped, not refused: "a b c" is checked and saved as "abc".
  std::erase(name, ' ');
  if (const auto fault = FaultOf(name)) return Reject(*fault);
  // Stored before the question is sent: an answer that comes within the call would otherwise find
  // no name and be dropped.
  newName = name;
  btnConfirm->SetInteractable(false);  // until the answer, which may come at once
  UserNetControl::I().CheckUniqueName(name);
}

std::optional<std::string> User_Rename_UI::FaultOf(const std::string& name) const {
  // The checks stop at the first fault, so the player is told one reason at a time.
  if (!UserInfoConst::HasOnlyNameLetters(name)) return Say("UserRenameUI.errorChar");
  const int length = UserInfoConst::GetUnicodeLength(name);
  // Both limits are themselves allowed: if they were 2 and 12, lengths 2 and 12 would pass, 1 and
  // 13 would not.
  if (length < Setting().UserInfo_NameMin || length > Setting().UserInfo_NameMax)
    return SayLengths("UserRenameUI.formatError");
  const auto& user = Data<UserInfo::UserInfoManager>().userInfoData;
  // The saved name goes through GetUnicodeToWords first, as it does for display, so that it
  // compares with what was typed.
  if (name == UserInfoConst::GetUnicodeToWords(user.UserName)) return Say("UserRenameUI.same");
  if (!CanPayRename()) return Say("UserRenameUI.lackCost");
  if (!KRMSDK::SDKToolManager::Instance().CheckSensitiveWord_M(name).empty())
    return Say("UserRenameUI.sensitiveWord");
  return std::nullopt;
}

void User_Rename_UI::UserNet_CheckUniqueName_CallBack(bool isFree) {
  // Takes the name and leaves newName empty, so one question is answered once. A message that
  // comes while nothing was asked ends at the next line.
  const std::string name = std::exchange(newName, "");
  if (name.empty()) return;
  btnConfirm->SetInteractable(true);
  if (!isFree) return Reject(Say("UserRenameUI.unique"));
  // Stones may have been spent since the question was sent, so the price is checked again just
  // before the rename.
  if (!CanPayRename()) return Reject(Say("UserRenameUI.lackCost"));
  Data<UserInfo::UserInfoManager>().Rename(name);
  CloseSelf();
}

void User_Rename_UI::Reject(const std::string& why) {
  textTip->SetText(why);
  InputNewName->SetValue("");
}

}  // namespace Proj_Pvlo::UI
