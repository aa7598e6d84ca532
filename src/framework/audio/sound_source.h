#pragma once

#include <string>

#include "engine/audio/audio_source.h"
#include "engine/scene/scene_object.h"

namespace GameFrame {

// A player of recordings at a place in the scene; the sound ends with the object.
class SoundSource : public engine::ComponentOf<SoundSource> {
 public:
  SoundSource() = default;
  SoundSource(const SoundSource&) {}  // a copy begins silent

  engine::AudioSource audio;
  bool isPlaced = false;  // heard from where it is, as seen by the listener

  unsigned Steps() const override { return kLate; }
  void OnLateFrame() override;
  void OnDestroy() override { audio.Stop(); }
};

class AudioSourceHelper {
 public:
  // On a new child; none without a parent.
  static SoundSource* CreateAudioSource(engine::SceneObject* parent, const std::string& name);
  static void DestroyAudioSource(SoundSource* source);
};

}  // namespace GameFrame
