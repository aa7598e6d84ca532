/*
 * Plays the sounds of scene objects through one shared parallel node, made on first use and owned
 * by the audio manager.
 */
#include "framework/audio/scene_audio_manager.h"

#include "framework/audio/audio_manager.h"

namespace GameFrame {

SceneAudioManager& SceneAudioManager::Instance() {
  static SceneAudioManager instance;
  return instance;
}

std::vector<int32_t> SceneAudioManager::Play(AudioCompositeType type, engine::SceneObject* owner,
                                             const std::vector<int32_t>& audioIds) {
  if (type != AudioCompositeType::Parallel) return {};
  if (node_.expired()) node_ = AudioManager::Instance().CreateNode(type)->weak_from_this();
  return node_.lock()->Play(owner, audioIds);
}

void SceneAudioManager::PauseAll(bool isPause) {
  if (const auto node = node_.lock()) node->Pause(isPause);
}

void SceneAudioManager::StopAll() {
  if (const auto node = node_.lock()) AudioManager::Instance().DestroyNode(node->GetNodeId());
  // A node with fading sounds lives on after DestroyNode; without the reset the next Play would
  // use it again.
  node_.reset();
}

}  // namespace GameFrame
