/*
 * Turns judgement times in ms into places along the track, using the distance that notes fall per
 * ms. The results are static and shared, so they hold only for the mode, fall and player's shift
 * they were worked out from. When one of these changes, the lines must be worked out again.
 */
#include "game/play/touch/lines/touch_const.h"

#include "engine/prefs/prefs.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/system_tables.h"

namespace Proj_Pvlo::Touch {

namespace {

// The stored shift is found by this text alone; under another key it would read as 0.
constexpr const char* kAdaptKey = "Proj_Pvlo.Touch.DetectAdaptTime";

struct Times {
  int great, good, detect, missUp, missDown;
};

template <class Row>
Times TimesOf(const Row& row) {
  return {row.Touch_GreatTime, row.Touch_GoodTime, row.Touch_DetectTime, row.Touch_MissUpTime,
          row.Touch_MissDownTime};
}

}  // namespace

int TouchConst::DetectAdaptTime() {
  return engine::Prefs().GetInt(kAdaptKey, 0);
}

void TouchConst::SetDetectAdaptTime(int value) {
  // Stored first, because InitTouchDetectLine is called without an argument and its default reads
  // the shift back from the preferences.
  engine::Prefs().SetInt(kAdaptKey, value);
  engine::Prefs().Save();
  InitTouchDetectLine();
}

void TouchConst::InitTouchDetectLine(int adaptTime) {
  const auto* mode = MusicTables::Instance().dicGameMode.Find(static_cast<int>(GameDefine::PlayMode()));
  // A mode without a row of its own takes the times of the general settings.
  const Times times = mode ? TimesOf(*mode) : TimesOf(SystemTables::Instance().settingConfig);
  const double perMs = Audio::AudioConst::ToneBlockDropPosZ / Audio::AudioConst::ToneBlockDropTime;
  // The shift moves all lines alike: with 10 ms and a great time of 50, the lines lie at -10 and
  // 40 ms, still 50 apart.
  PerfectLine = perMs * -adaptTime;
  // One product each, as notes work out their places: a touch on the very edge is judged as the tables say.
  GreatLine = perMs * (times.great - adaptTime);
  GoodLine = perMs * (times.good - adaptTime);
  DetectLine = perMs * (times.detect - adaptTime);
  MissUpLine = perMs * (times.missUp - adaptTime);
  MissDownLine = perMs * (-times.missDown - adaptTime);
}

void TouchConst::InitFallAndLines(int playRate, int adaptTime) {
  // First, since the lines divide by the fall time that this sets.
  Audio::AudioConst::InitAudioConst(playRate);
  InitTouchDetectLine(adaptTime);
}

double TouchConst::GetTouchDetectPos(TouchDetectType touchDetectType) {
  switch (touchDetectType) {
    case TouchDetectType::Perfect:
      // A hair beyond a line falls into the next judgement outward, so GreatLine, the edge of
      // Perfect, gives a Great.
      return PerfectLine + 0.01;
    case TouchDetectType::Great:
      return GreatLine + 0.01;
    case TouchDetectType::Good:
      return GoodLine + 0.01;
    case TouchDetectType::Miss:
      return MissUpLine + 0.01;
    default:
      return -999;
  }
}

}  // namespace Proj_Pvlo::Touch
