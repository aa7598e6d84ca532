#pragma once

#include <cstdint>

// Rows of the tables of sounds and effects that code names: AudioDefine::click, UiEffect::HomeLamp. Packing
// checks that each of them is there.
// clang-format off
#define GF_UI_SOUNDS(row) \
  row(badge, 1001) \
  row(click, 1003) \
  row(close, 1004) \
  row(result, 1005) \
  row(countIn, 1006) \
  row(defeat, 1007) \
  row(levelStart, 1008) \
  row(grade, 1009) \
  row(counting, 1010) \
  row(change, 1011) \
  row(ui_getReward, 1013) \
  row(lightOut, 1014)

#define GF_UI_EFFECTS(row) \
  row(HomeLamp, 1001) \
  row(LoadingMotes, 1101) \
  row(LoadingLamp, 1102) \
  row(LampSmoke, 1201) \
  row(UseItem, 1301) \
  row(GradeStamp, 1401) \
  row(PanelGlow, 1501) \
  row(HomeMotes, 1601) \
  row(PauseMotes, 1701) \
  row(SongTitleGlow, 1801) \
  row(CardGlow, 1802) \
  row(HallLight, 2000) \
  row(TabGlow, 2001) \
  row(RewardTitle, 2002) \
  row(WideRewardTitle, 2003) \
  row(DailyTitle, 2010) \
  row(ButtonBeam, 2011) \
  row(HandleGlow, 2012) \
  row(WeekStars, 2013) \
  row(UnlockedLight, 2020) \
  row(PlayingBars, 2021) \
  row(PlayButtonBeam, 2022) \
  row(AdvertGlow, 2023) \
  row(LampLost, 2041) \
  row(LampWon, 2042) \
  row(MarkBurst, 2043) \
  row(ActivityRing, 2044) \
  row(SkinButtonRing, 2045) \
  row(AwayTitle, 2051) \
  row(AwayButtonBeam, 2052) \
  row(RoadTitle, 2053) \
  row(RoadCount, 2054) \
  row(DayTitle, 2055) \
  row(DayReady, 2056) \
  row(SeventhDayReady, 2057) \
  row(DayMotes, 2058) \
  row(TourTitleFlare, 2059) \
  row(DebutRoadRing, 2060) \
  row(PalaceRing, 2061) \
  row(TourStopGlow, 2062) \
  row(PalaceTitle, 2063) \
  row(PalaceCount, 2064) \
  row(WeekTitle, 2065) \
  row(HubMotes, 2068)
// clang-format on

namespace GameFrame {

#define GF_NAMED_ID(name, id) name = id,
enum class AudioDefine : int32_t { none = 0, GF_UI_SOUNDS(GF_NAMED_ID) };
enum class UiEffect : int32_t { GF_UI_EFFECTS(GF_NAMED_ID) };
#undef GF_NAMED_ID

// All of them with their names.
struct UiId {
  const char* name;
  int32_t id;
};
#define GF_UI_ID(name, id) {#name, id},
inline constexpr UiId kUiSounds[] = {GF_UI_SOUNDS(GF_UI_ID)};
inline constexpr UiId kUiEffects[] = {GF_UI_EFFECTS(GF_UI_ID)};
#undef GF_UI_ID

// The video button that serves when a row names none.
inline constexpr int32_t kGeneralVideo = 11000;

}  // namespace GameFrame
