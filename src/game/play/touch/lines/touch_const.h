#pragma once

#include <optional>

#include "game/play/audio/fall/audio_const.h"

namespace Proj_Pvlo::Touch {

// Where on the tracks a note must be for each judgement: z in scene units, 0 at the line, positive before it.
// The lines follow from times in ms and the fall of the notes.
class TouchConst {
 public:
  static constexpr int MaxFingerCount = 5;
  static constexpr int FirstLetterFinger = 100;  // of a computer's keyboard; touches have smaller numbers
  static inline std::optional<float> maxTouchPressure;  // what counts as full pressure
  static constexpr float useMaxTouchPercent = 0.7f;
  static constexpr float useMinTouchPercent = 0.05f;

  static inline double PerfectLine = 0;
  static inline double GreatLine = 0.5;      // Perfect lies within
  static inline double GoodLine = 1.1;       // Great lies within
  static inline double MissUpLine = 1.6;     // Good lies within; touched before it, the note is missed
  static inline double DetectLine = 2;       // notes before it can't be touched
  static inline double MissDownLine = -1.8;  // notes that reach it are missed

  // The player's own shift in ms, kept in the preferences.
  static int DetectAdaptTime();
  static void SetDetectAdaptTime(int value);

  // After AudioConst::InitAudioConst.
  static void InitTouchDetectLine(int adaptTime = DetectAdaptTime());
  // Both: how the notes of the present mode fall, and the lines that follow from it.
  static void InitFallAndLines(int playRate = Audio::AudioConst::LevelPlayRate(),
                               int adaptTime = DetectAdaptTime());
  // A place that is judged so; -999 for Count.
  static double GetTouchDetectPos(TouchDetectType touchDetectType);
};

}  // namespace Proj_Pvlo::Touch
