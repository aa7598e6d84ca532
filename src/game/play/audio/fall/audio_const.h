#pragma once

#include <memory>

#include "framework/core/events/message.h"
#include "framework/core/modules/registry.h"
#include "game/config/tables/game_define.h"
#include "game/play/audio/fall/note_types.h"

namespace Proj_Pvlo::Audio {

class ToneBlockBase;

// The kinds of notes. Their classes lie above this room, which adds them in RegisterNotes.
using ToneBlockRegistry = GameFrame::Registry<Touch::TouchToneType, ToneBlockBase>;

enum class DrumSetType { Hat = 0, HiHat = 1, TomDrum = 2, BassDrum = 3 };

// How notes fall and which instrument a mode plays.
class AudioConst {
 public:
  static inline double LevelStartTime = 3000;     // ms from the start or a resume until the clock runs
  static inline double ToneBlockDropTime = 3000;  // ms from a note's appearance to the line
  static inline double ToneBlockDropPosZ = 25;    // where notes appear
  static constexpr float MissAudioForcePercent = 0.65f;

  static constexpr const char* ToneKey_Name = "ToneKey_";
  static constexpr const char* ToneBlock_Name = "ToneBlock_";
  static constexpr float ToneKey_TouchDown_MoveTime = 0.05f;
  static constexpr float ToneKey_TouchDown_MoveLengthPercent = 0.3f;

  // Percent of the usual fall speed, kept in the preferences. Writing sends "Setting_RefreshLevelPlayRate".
  static int LevelPlayRate();
  static void SetLevelPlayRate(int value);
  static void InitAudioConst(int playRate = LevelPlayRate());

  static float GetPlayMode_AudioShowRate();
  static int GetPlayMode_AudioSourceId();
  static int GetPlayMode_AudioSourceId(GamePlayMode mode);

  // A new block, or none for a kind that nobody has registered, which is logged.
  static std::shared_ptr<ToneBlockBase> GetPlayToneBlock(Touch::TouchToneType touchToneType);

  // Shows the song in the list of songs.
  static void OpenMusicInfoUIWithMusicId(int musicId);
};

}  // namespace Proj_Pvlo::Audio

namespace Proj_Pvlo::Msg {
inline constexpr GameFrame::Message<> Setting_RefreshLevelPlayRate{"Setting_RefreshLevelPlayRate"};
}
