#pragma once

#include <cstdint>

// Rows of the tables of sounds and effects that code names. Packing checks that each of them is there.
namespace GameFrame {

enum class UiSound : int32_t {
  None = 0,
  Badge = 1001,
  Click = 1003,
  Close = 1004,
  Result = 1005,
  CountIn = 1006,
  Defeat = 1007,
  LevelStart = 1008,
  Grade = 1009,
  Counting = 1010,
  Change = 1011,
  Reward = 1013,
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

}  // namespace GameFrame
