#pragma once

namespace Proj_Pvlo::Touch {

// Kinds of notes, as note files name them.
enum class TouchToneType {
  Background = 0,  // sounds by itself
  Click = 1,
  HoldLine = 2,
  SlideLine = 3,
  PauseClick = 11,
  SlideLine_Click = 1000,  // the tap at the end of a slide
};

// Count also stands for no judgement yet.
enum class TouchDetectType { Perfect, Great, Good, Miss, Count };

constexpr const char* NameOf(TouchDetectType type) {
  constexpr const char* kNames[] = {"Perfect", "Great", "Good", "Miss", ""};
  return kNames[static_cast<int>(type)];
}

enum class ReliveType { Gold, AD, Stone };

}  // namespace Proj_Pvlo::Touch
