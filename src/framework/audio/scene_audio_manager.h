#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/core/data/audio_data.h"

namespace engine {
class SceneObject;
}

namespace GameFrame {

class AudioCompositeBase;

// The sounds of things in a scene. Each belongs to the thing that makes it: it is heard from there, if its
// row says so, and ends with it.
class SceneAudioManager {
 public:
  static SceneAudioManager& Instance();

  // The GUIDs of the sounds. Things sound in parallel; other ways of playing give none.
  std::vector<int32_t> Play(AudioCompositeType type, engine::SceneObject* owner,
                            const std::vector<int32_t>& audioIds);
  void PauseAll(bool isPause);
  void StopAll();

 private:
  std::weak_ptr<AudioCompositeBase> node_;  // the audio manager's
};

}  // namespace GameFrame
