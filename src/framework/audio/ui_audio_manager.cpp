/*
 * Plays the interface's sounds through up to three nodes, one for each way of playing. Only their
 * ids are kept, and each use looks the node up in the audio manager. Play makes a node when the
 * lookup fails and notes its id; the other calls then do nothing.
 */
#include "framework/audio/ui_audio_manager.h"

#include "framework/audio/audio_manager.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"

namespace GameFrame {

void PlaySound(AudioDefine sound) {
  // 0 names no sound and is passed over.
  if (const auto id = static_cast<int32_t>(sound))
    UIAudioManager::Instance().Play(AudioCompositeType::Parallel, {id});
}

UIAudioManager& UIAudioManager::Instance() {
  static UIAudioManager instance;
  return instance;
}

AudioCompositeBase* UIAudioManager::Find(AudioCompositeType type) const {
  for (const Node& node : nodes_) {
    if (node.type != type) continue;
    AudioCompositeBase* found = AudioManager::Instance().GetNode(node.id);
    // Stopping a single or sequential node destroys its root while the manager still lists it, so
    // being found isn't enough.
    if (found && !found->IsDestroyed()) return found;
  }
  return nullptr;
}

std::vector<int32_t> UIAudioManager::Play(AudioCompositeType type, const std::vector<int32_t>& audioIds) {
  AudioCompositeBase* player = Find(type);
  if (!player) player = AudioManager::Instance().CreateNode(type);
  if (!player) return {};
  for (Node& node : nodes_)
    if (node.type == type) node.id = player->GetNodeId();
  return player->Play(audioIds);
}

void UIAudioManager::StopAll() {
  // An id of 0 matches no node, so DestroyNode returns at once for players that were never made.
  for (const Node& node : nodes_) AudioManager::Instance().DestroyNode(node.id);
  Destroy();
}

void UIAudioManager::PauseAll(bool isPause) {
  for (const Node& node : nodes_)
    if (AudioCompositeBase* player = Find(node.type)) player->Pause(isPause);
}

void UIAudioManager::PauseParallerNode(bool isPause) {
  if (AudioCompositeBase* player = Find(AudioCompositeType::Parallel)) player->Pause(isPause);
}

void UIAudioManager::StopParallelNode(VoiceType voiceType) {
  CLog::CodeLog(Utility::Text::Format("StopParallelNode==StopParallelNode[{0}]", voiceType));
  // The parallel node keeps its root through Stop, so the next Play uses the same one.
  if (AudioCompositeBase* player = Find(AudioCompositeType::Parallel)) player->Stop(voiceType);
}

void UIAudioManager::StopParallelAudioByGUID(int32_t guid) {
  if (AudioCompositeBase* player = Find(AudioCompositeType::Parallel)) player->StopByGUID(guid);
}

void UIAudioManager::StopSingleNode(bool isStop) {
  if (!isStop) return;
  if (AudioCompositeBase* player = Find(AudioCompositeType::Single))
    AudioManager::Instance().DestroyNode(player->GetNodeId());
}

void UIAudioManager::Destroy() {
  for (Node& node : nodes_) node.id = 0;
}

}  // namespace GameFrame
