#pragma once

#include <optional>
#include <string>

#include "framework/core/events/message.h"

// What changes in the player's account, for everybody who shows it.
namespace Proj_Pvlo::Msg {

using GameFrame::Message;

// What the player owns and has reached was worth saving at once.
inline constexpr Message<> PlayerSaved{"PlayerSaved"};
inline constexpr Message<> UI_RefreshPlayerCurrency{"UI_RefreshPlayerCurrency"};
// How many purchases are left of limited products.
inline constexpr Message<> UI_RefreshStoneAdCount{"UI_RefreshStoneAdCount"};
inline constexpr Message<int> PlayerExpGained{"PlayerExpGained"};
// The time of an item that was held for some time has run out.
inline constexpr Message<int> Item_HoldOver{"Item_HoldOver"};

// The list of songs shows those of a tag, or the present ones anew.
inline constexpr Message<std::optional<int>> ChapterUI_RefreshLevelMusics{"ChapterUI_RefreshLevelMusics"};
// The preview of a song, 0: none.
inline constexpr Message<int> ChapterUI_PlayMusicByLevelId{"ChapterUI_PlayMusicByLevelId"};
// A song has become the player's own.
inline constexpr Message<int> MusicUnlocked{"MusicUnlocked"};
inline constexpr Message<> Iap_LockAllMusic{"Iap_LockAllMusic"};
inline constexpr Message<> VIP_Refresh{"VIP_Refresh"};
inline constexpr Message<> Subscribe_AdvanceVerUI_RefreshSubInfo{"Subscribe_AdvanceVerUI_RefreshSubInfo"};

inline constexpr Message<> SkinSceneUI_RefreshLimitInfo{"SkinSceneUI_RefreshLimitInfo"};
inline constexpr Message<> SkinSceneUI_RefreshSkinSceneLockInfo{"SkinSceneUI_RefreshSkinSceneLockInfo"};
inline constexpr Message<> SkinSceneUI_RefreshSkinSceneUseInfo{"SkinSceneUI_RefreshSkinSceneUseInfo"};

inline constexpr Message<> UserInfo_RefreshUserInfo{"UserInfo_RefreshUserInfo"};
inline constexpr Message<> UserInfo_RefreshHoldTime{"UserInfo_RefreshHoldTime"};
inline constexpr Message<bool> UserNet_CheckUniqueName_CallBack{"UserNet_CheckUniqueName_CallBack"};

// The player stands before another step of the ladder.
inline constexpr Message<> GameInfoUI_RefreshBreakLevelInfo{"GameInfoUI_RefreshBreakLevelInfo"};
// The condition of the running level as a text, and whether it holds.
inline constexpr Message<std::string, bool> UI_RefreshBreakLevelCondition{"UI_RefreshBreakLevelCondition"};
inline constexpr Message<std::string, bool> UI_RefreshDailyTaskCondition{"UI_RefreshDailyTaskCondition"};

// Tasks were drawn, changed, completed or paid; a new week of them has begun.
inline constexpr Message<> DailyTaskUI_Refresh_Task{"DailyTaskUI_Refresh_Task"};
inline constexpr Message<> DailyTaskUI_Refresh_Week{"DailyTaskUI_Refresh_Week"};
inline constexpr Message<> WeekSTaskUI_Refresh{"WeekSTaskUI_Refresh"};

}  // namespace Proj_Pvlo::Msg
