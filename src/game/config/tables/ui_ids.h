#pragma once

#include <cstdint>

// Rows of the tables of sounds and effects that code names. Packing checks that each of them is there.
namespace GameFrame {

enum class AudioDefine : int32_t {
  none = 0,
  badge = 1001,
  click = 1003,
  close = 1004,
  result = 1005,
  countIn = 1006,
  defeat = 1007,
  levelStart = 1008,
  grade = 1009,
  counting = 1010,
  change = 1011,
  ui_getReward = 1013,
};

enum class UiEffect : int32_t {
  HomeLamp = 1001,
  LoadingMotes = 1101,
  LoadingLamp = 1102,
  LampSmoke = 1201,
  UseItem = 1301,
  GradeStamp = 1401,
  PanelGlow = 1501,
  HomeMotes = 1601,
  PauseMotes = 1701,
  SongTitleGlow = 1801,
  CardGlow = 1802,
  HallLight = 2000,
  TabGlow = 2001,
  RewardTitle = 2002,
  UnlockedLight = 2020,
  PlayingBars = 2021,
  PlayButtonBeam = 2022,
  AdvertGlow = 2023,
  MarkBurst = 2043,
  ActivityRing = 2044,
  SkinButtonRing = 2045,
};

// The video button that serves when a row names none.
inline constexpr int32_t kGeneralVideo = 11000;

}  // namespace GameFrame
