/*
 * Keeps placed sounds positioned relative to the listener, and makes and removes the objects that
 * carry them.
 */
#include "framework/audio/sound_source.h"

#include "framework/audio/audio_manager.h"

namespace GameFrame {

void SoundSource::OnLateFrame() {
  if (!isPlaced) return;
  const engine::Vec3 place = AudioManager::Instance().Listener()->ToLocal(Object()->Position());
  audio.SetPlace(place.x, place.y, place.z);
}

SoundSource* AudioSourceHelper::CreateAudioSource(engine::SceneObject* parent, const std::string& name) {
  return parent ? engine::SceneObject::Create(name, parent)->Add<SoundSource>() : nullptr;
}

void AudioSourceHelper::DestroyAudioSource(SoundSource* source) {
  // The whole object goes, not just the component; OnDestroy stops the recording.
  if (source) engine::SceneObject::Destroy(source->Object());
}

}  // namespace GameFrame
