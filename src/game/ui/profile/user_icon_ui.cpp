/*
 * Lets the player try an icon and a frame, and keeps both ids in the screen until OK hands them
 * over together and saves. A tab sets type_, and Chosen() then refers to the id of that kind, so
 * list, default, random pick and time left share one path for icons and frames. Taps, the default
 * and the random pick all go through SelectIcon, which redraws marks, preview and time.
 */
#include "game/ui/profile/user_icon_ui.h"

#include <algorithm>
#include <string>

#include "framework/audio/ui_audio_manager.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/text/random_helper.h"
#include "framework/lang/lang_module.h"
#include "framework/lang/ui_lang.h"
#include "framework/ui/ui_extension.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/ui/common/time_left.h"

namespace Proj_Pvlo::UI {

using UserInfo::UserRecordType;

namespace {

UserInfo::UserInfoManager& Profile() {
  return Data<UserInfo::UserInfoManager>();
}

// Calls it with the player's icons or frames.
template <class Do>
auto With(UserRecordType type, Do with) {
  // The callable is compiled for both maps, whatever the type is at run time, and has to return
  // the same type for both. A type other than UserIcon gets the frames.
  return type == UserRecordType::UserIcon ? with(Profile().UserIconDatas)
                                          : with(Profile().UserIconFrameDatas);
}

// The flag has a different name in each kind of data; these overloads let the generic lambda in
// SetData ask for it in one way.
bool IsNew(const UserInfo::UserIconData& icon) {
  return icon.isGetNewIcon;
}
bool IsNew(const UserInfo::UserIconFrameData& frame) {
  return frame.isGetNewIconFrame;
}

void ShowPicture(engine::Image* image, UserRecordType type, int id) {
  const auto& tables = ItemTables::Instance();
  GameFrame::UIExtension::SetSprite(image,
                                    type == UserRecordType::UserIcon
                                        ? tables.dicUserIcon.At(id).UserIcon
                                        : tables.dicUserIconFrame.At(id).UserIconFrame,
                                    "PublicIcon");
}

const std::string& NameOf(UserRecordType type) {
  return ItemTables::Instance().dicUserRecord.At(static_cast<int>(type)).userTypeName;
}

}  // namespace

void UserIcon_TypeItem::Awake() {
  OnTap(gameObject(), [this] {
    // Calling an empty std::function throws, so a tap does nothing until the owner has set chosen.
    if (chosen) chosen(type_);
  });
}

void UserIcon_TypeItem::SetData(UserRecordType type) {
  type_ = type;
  textName->SetKey(NameOf(type));
  redDot->SetType(type == UserRecordType::UserIcon ? "User_Icon_IsGetNew" : "User_IconFrame_IsGetNew");
  gameObject()->SetActive(true);
}

void UserIcon_TypeItem::IsSelect(bool isSelect) {
  imgSelect->SetActive(isSelect);
  textName->SetColor(engine::Color::Hex(isSelect ? "FFFFFF" : "879FE3"));
}

void UserIconSelectItem::Awake() {
  // The tap has no sound of its own because a locked picture stays silent; the click is played by
  // hand once the check has passed.
  OnTap(gameObject(), AudioDefine::none, [this] {
    if (!Profile().CheckIconUnlock(type_, iconId_)) return;
    GameFrame::PlaySound(AudioDefine::click);
    if (chosen) chosen(iconId_);
  });
}

void UserIconSelectItem::SetData(UserRecordType type, int iconId) {
  type_ = type;
  iconId_ = iconId;
  objNew->SetActive(With(type, [iconId](const auto& pictures) { return IsNew(pictures.At(iconId)); }));
  ShowPicture(imgIcon.Get(), type, iconId);
  Refresh();
  gameObject()->SetActive(true);
}

void UserIconSelectItem::Refresh() {
  const bool isUsable = Profile().CheckIconUnlock(type_, iconId_);
  // White leaves the sprite's colours as they are; a locked one is tinted and drawn at 42 percent
  // opacity.
  imgIcon->SetColor(isUsable ? engine::Color{1, 1, 1, 1} : engine::Color::Hex("A4AEDC").WithAlpha(0.42f));
}

void UserIconSelectItem::IsSelect(int iconId) {
  imgSelect->SetActive(iconId == iconId_);
}

void UserIconUI::Awake() {
  BindButtons();
  // Both ids must be set before InitType, because opening the first tab already draws the preview
  // from them.
  iconId_ = Profile().userInfoData.useIconId;
  frameId_ = Profile().userInfoData.useIconFrameId;
  InitType();
  Listen(Msg::UserInfo_Icon_HoldTimeOver, [this] { UserInfo_Icon_HoldTimeOver(); });
  Listen(Msg::UserInfo_RefreshHoldTime, [this] { UserInfo_Icon_RefreshHoldTime(); });
  Listen(GameFrame::Msg::LanguageSwitched, [this] { ShowTitle(); });
}

void UserIconUI::BindButtons() {
  OnTap(btnBack, AudioDefine::close, [this] { CloseSelf(); });
  OnTap(btnDefault, [this] { SelectIcon(UserInfo::UserInfoManager::DefaultIcon(type_)); });
  OnTap(btnRange, [this] { SelectAny(); });
  OnTap(btnOK, [this] {
    Profile().SelectUserIcon(iconId_, frameId_);
    SavePlayer();
    CloseSelf();
  });
}

void UserIconUI::InitType() {
  for (const auto& [id, row] : ItemTables::Instance().dicUserRecord) {
    const auto type = static_cast<UserRecordType>(id);
    // A record of another kind is left out even if its row asks to be shown, since With would
    // treat it as a frame.
    if (!row.isShowInIconUI || (type != UserRecordType::UserIcon && type != UserRecordType::UserIconFrame))
      continue;
    auto tab = MakeItem<UserIcon_TypeItem>(typePattern_.Get(), scvTypeList->Content());
    tab->SetData(type);
    tab->chosen = [this](UserRecordType chosen) { SelectType(chosen); };
    userRecordTypes.Add(type, std::move(tab));
  }
  if (!userRecordTypes.empty()) SelectType(userRecordTypes.begin()->first);
}

void UserIconUI::SelectType(UserRecordType type) {
  // Tapping the open tab again doesn't rebuild the list, so the scroll position stays.
  if (type == type_) return;
  // Has to change before the calls below: the list, the title and Chosen() all read it.
  type_ = type;
  for (const auto& [tabType, tab] : userRecordTypes) tab->IsSelect(tabType == type);
  InitIcons();
  ShowTitle();
  // The marks of this visit stay.
  if (type == UserRecordType::UserIcon)
    Profile().CheckedUserIcon();
  else
    Profile().CheckedUserIconFrame();
}

void UserIconUI::ShowTitle() {
  const auto* const lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  // The title is put together from two translated texts and set as a finished string, so a
  // language switch has to build it again. The same goes for the time below it.
  textIconTitle->SetText(lang->GetFormat("UserInfoUI.ReIcon", lang->Get(NameOf(type_))));
  RefreshUserIconTime();
}

void UserIconUI::InitIcons() {
  // The former tab's items have to go first, or SelectIcon would compare its id with ids of the
  // other kind.
  GameFrame::Dispose(userIconSelectItems);
  With(type_, [this](const auto& pictures) {
    for (const auto& [id, picture] : pictures) {
      auto item = MakeItem<UserIconSelectItem>(iconPattern_.Get(), scvSelectList->Content());
      item->SetData(type_, id);
      item->chosen = [this](int chosen) { SelectIcon(chosen); };
      userIconSelectItems.push_back(std::move(item));
    }
  });
  scvSelectList->SetNormalizedPosition({0, 1});
  // Picks what is already picked: no id changes, but the new items get their mark and the preview
  // is drawn.
  SelectIcon(Chosen());
}

void UserIconUI::SelectIcon(int iconId) {
  // Chosen() returns a reference, so this writes iconId_ on the icon tab and frameId_ on the
  // other. The preview below needs both, as the frame is shown with the icon.
  Chosen() = iconId;
  for (const auto& item : userIconSelectItems) item->IsSelect(iconId);
  ShowPicture(imgUserIcon.Get(), UserRecordType::UserIcon, iconId_);
  ShowPicture(imgUserFrameIcon.Get(), UserRecordType::UserIconFrame, frameId_);
  RefreshUserIconTime();
}

// Any other one that the player may use.
void UserIconUI::SelectAny() {
  std::vector<int> usable;
  With(type_, [&](const auto& pictures) {
    for (const auto& [id, picture] : pictures)
      if (Profile().CheckIconUnlock(type_, id)) usable.push_back(id);
  });
  // With 1, 4 and 7 usable and 4 chosen, the pick is 1 or 7. A single usable one is kept, so that
  // there is still something to pick; with none the choice stays as it is.
  if (usable.size() > 1) std::erase(usable, Chosen());
  if (!usable.empty()) SelectIcon(GameFrame::RandomHelper::Random(usable));
}

void UserIconUI::RefreshUserIconTime() {
  // An id that isn't in the map and a picture with isUnlock set both give 0, which empties the
  // text. Only a picture held for a time shows what is left.
  const int seconds = With(type_, [this](const auto& pictures) {
    const auto* const picture = pictures.Find(Chosen());
    return picture && !picture->isUnlock ? picture->lastUseTime : 0;
  });
  textLastTime->SetText(seconds > 0 ? GameFrame::Lang{NameOf(type_)}.Value() + "\n" + TimeLeft(seconds) : "");
}

// What was lent has gone: the player's own takes its place, unless something else is chosen.
void UserIconUI::UserInfo_Icon_HoldTimeOver() {
  const auto& used = Profile().userInfoData;
  // Both picks are tested, not just that of the open tab, because OK hands over both. One that may
  // still be used is kept, even if it isn't confirmed yet.
  if (!Profile().CheckIconUnlock(UserRecordType::UserIcon, iconId_)) iconId_ = used.useIconId;
  if (!Profile().CheckIconUnlock(UserRecordType::UserIconFrame, frameId_)) frameId_ = used.useIconFrameId;
  SelectIcon(Chosen());
}

void UserIconUI::UserInfo_Icon_RefreshHoldTime() {
  for (const auto& item : userIconSelectItems) item->Refresh();
  RefreshUserIconTime();
}

}  // namespace Proj_Pvlo::UI
