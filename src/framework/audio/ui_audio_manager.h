#pragma once

#include <cstdint>
#include <vector>

#include "framework/core/data/audio_data.h"

namespace GameFrame {

class AudioCompositeBase;
enum class AudioDefine : int32_t;  // rows of the table of sounds; the game names its own

// A sound of the interface; several may sound at once.
void PlaySound(AudioDefine sound);

// The players of the interface's sounds, one for each way of playing them.
class UIAudioManager {
 public:
  static UIAudioManager& Instance();

  // The GUIDs of sounds that play in parallel; else none.
  std::vector<int32_t> Play(AudioCompositeType type, const std::vector<int32_t>& audioIds);
  void StopAll();
  void PauseAll(bool isPause);
  void PauseParallerNode(bool isPause);
  void StopParallelNode(VoiceType voiceType);
  void StopParallelAudioByGUID(int32_t guid);
  void StopSingleNode(bool isStop);
  void Destroy();  // forgets its nodes, which the audio manager ends

 private:
  // Nodes by their ids, so that none outlives the audio manager's.
  struct Node {
    AudioCompositeType type;
    int32_t id = 0;
  };
  AudioCompositeBase* Find(AudioCompositeType type) const;

  Node nodes_[3] = {
      {AudioCompositeType::Parallel}, {AudioCompositeType::Sequence}, {AudioCompositeType::Single}};
};

}  // namespace GameFrame
