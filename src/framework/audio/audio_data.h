#pragma once

#include <cstdint>
#include <string>

#include "framework/core/data/config_read.h"
#include "framework/core/events/message.h"

namespace GameFrame {

enum class AudioMode : int32_t { A2D = 1, A3D = 2 };
enum class AudioActionType : int32_t { Once = 1, Loop = 2, Fade = 3, LoopFade = 4 };
enum class VoiceType : int32_t { All = 0, Music = 1, Sound = 2 };  // which of the player's two volumes counts
enum class AudioCompositeType : int32_t { Parallel = 1, Sequence = 2, Single = 3 };

namespace Msg {
inline constexpr Message<VoiceType, float> GlobalVolumeChange{"GlobalVolumeChange"};
// One playing of a sound, by its GUID.
inline constexpr Message<int32_t> AudioPlayStart{"AudioPlayStart"}, AudioPlayEnd{"AudioPlayEnd"};
}  // namespace Msg

// A row of the table of sounds.
struct AudioData : BaseConfig {
  int32_t id = 0;
  GameFrame::VoiceType VoiceType = GameFrame::VoiceType::Sound;
  int32_t Atype = 1;                   // an AudioMode
  int32_t Ptype = 1;                   // an AudioActionType
  int32_t StartTime = 0, EndTime = 0;  // seconds into the recording; end 0: its own end
  float Vol = 1;                       // 0 counts as 1
  std::string ResPath;
  GF_RECORD(id, VoiceType, Atype, Ptype, StartTime, EndTime, Vol, ResPath)
  int32_t UniqueID() const { return id; }
};

}  // namespace GameFrame
