/*
 * Three ways of playing a group of sounds: one that replaces, many at once, and one after the
 * other. Play makes actions through NewAudio, which wires their start and end back to the node's
 * OnStart and OnEnd. Each OnEnd first updates the node's own record of what plays, then sends the
 * message. An end can arrive while Play or Stop is still running, so actions are recorded before
 * they start and held by a copy while they are called.
 */
#include "framework/audio/audio_node.h"

#include <utility>

#include "framework/audio/audio_action.h"
#include "framework/audio/audio_manager.h"

namespace GameFrame {

AudioCompositeBase::AudioCompositeBase(engine::SceneObject* parent, int32_t nodeId, const std::string& name)
    : root_(engine::SceneObject::Create(name, parent)), nodeId_(nodeId) {}

AudioCompositeBase::~AudioCompositeBase() {
  DestroyRoot();
}

void AudioCompositeBase::DestroyRoot() {
  engine::SceneObject::Destroy(root_.Get());
}

AudioActionType AudioCompositeBase::getAudioType(int32_t audioId) const {
  const AudioData* row = AudioManager::Instance().GetAudioData(audioId);
  // An id without a row plays as Once. The cast isn't checked here: for an unknown Ptype Make
  // answers none, and the callers skip it.
  return row ? static_cast<AudioActionType>(row->Ptype) : AudioActionType::Once;
}

AudioCompositeBase::Action AudioCompositeBase::NewAudio(engine::SceneObject* root, AudioActionType type,
                                                        int32_t audioId) {
  // A listener of the end may end the node.
  const auto report = [node = weak_from_this()](void (AudioCompositeBase::*call)(int32_t)) {
    // The weak pointer lets an action outlive its node without calling into it, and the locked one
    // keeps the node alive until the call returns. It needs a node held by a shared_ptr, as
    // CreateNode makes them.
    return [node, call](int32_t guid) {
      if (const auto self = node.lock()) (self.get()->*call)(guid);
    };
  };
  return AudioActionBase::Make(type, root, audioId, report(&AudioCompositeBase::OnStart),
                               report(&AudioCompositeBase::OnEnd));
}

void AudioCompositeBase::OnStart(int32_t guid) {
  Msg::AudioPlayStart.Send(guid);
}

void AudioCompositeBase::OnEnd(int32_t guid) {
  Msg::AudioPlayEnd.Send(guid);
}

AudioSingle::~AudioSingle() {
  if (current_) current_->Dispose();
}

std::vector<int32_t> AudioSingle::Play(const std::vector<int32_t>& audioIds) {
  // An empty list counts as id 0, so it too asks the current sound to stop.
  const int32_t audioId = audioIds.empty() ? 0 : audioIds.front();
  Action action = NewAudio(root_.Get(), getAudioType(audioId), audioId);
  if (!action) return {};
  if (!current_) {
    PlayNow(std::move(action));
  } else {
    // Set before Stop, because a sound without a fade ends inside that call and OnEnd then starts
    // next_. A sound that was already waiting is replaced and never heard.
    next_ = std::move(action);
    Action(current_)->Stop();
  }
  return {};
}

void AudioSingle::PlayNow(Action action) {
  current_ = action;
  action->Play();
}

void AudioSingle::OnEnd(int32_t guid) {
  current_ = nullptr;
  AudioCompositeBase::OnEnd(guid);
  // A listener of the end may have started a sound of its own; then next_ waits for that one's
  // end.
  if (next_ && !current_) PlayNow(std::exchange(next_, nullptr));
}

void AudioSingle::Stop(VoiceType) {
  // Cleared first, or the end call from Finish would start the waiting sound.
  next_ = nullptr;
  if (const Action current = current_) current->Finish();
  DestroyRoot();
}

void AudioSingle::Pause(bool isPause) {
  if (current_) current_->Pause(isPause);
}

AudioParallel::~AudioParallel() {
  for (const auto& [guid, action] : actions_) action->Dispose();
}

std::vector<int32_t> AudioParallel::Play(const std::vector<int32_t>& audioIds) {
  return Play(root_.Get(), audioIds);
}

std::vector<int32_t> AudioParallel::Play(engine::SceneObject* root, const std::vector<int32_t>& audioIds) {
  std::vector<int32_t> guids;
  if (!root) return guids;
  for (const int32_t audioId : audioIds) {
    const Action action = NewAudio(root, getAudioType(audioId), audioId);
    if (!action) continue;
    guids.push_back(action->GetAudioGuid());
    // Stored before Play: if the sound ended during that call, storing it afterwards would leave
    // an entry that no end removes, and IsPlaying would stay true.
    actions_[action->GetAudioGuid()] = action;
    action->Play();
  }
  return guids;
}

void AudioParallel::OnEnd(int32_t guid) {
  actions_.Remove(guid);
  AudioCompositeBase::OnEnd(guid);
  AudioManager::Instance().ForgetSilent();
}

void AudioParallel::StopByGUID(int32_t guid) {
  if (const Action* found = actions_.Find(guid)) Action(*found)->Stop();
}

void AudioParallel::Stop(VoiceType voiceType) {
  // A copy, since sounds that end at once are removed from actions_ by OnEnd during the loop. The
  // root stays, so the node can play again.
  const auto actions = actions_;
  for (const auto& [guid, action] : actions)
    if (voiceType == VoiceType::All || action->S_VoiceType() == voiceType) action->Stop();
}

void AudioParallel::Pause(bool isPause) {
  for (const auto& [guid, action] : actions_) action->Pause(isPause);
}

AudioSequence::~AudioSequence() {
  for (const Action& action : queue_) action->Dispose();
}

std::vector<int32_t> AudioSequence::Play(const std::vector<int32_t>& audioIds) {
  for (const int32_t audioId : audioIds) {
    const AudioActionType type = getAudioType(audioId);
    const Action action =
        NewAudio(root_.Get(), type == AudioActionType::Loop ? AudioActionType::Once : type, audioId);
    if (!action) continue;
    queue_.push_back(action);
    // Size 1 means nothing else was playing. With an empty queue and ids 5 and 6, 5 starts and 6
    // makes the size 2 and waits; had 5 ended within Play, 6 would be the first and start.
    if (queue_.size() == 1) action->Play();
  }
  return {};
}

void AudioSequence::OnEnd(int32_t guid) {
  if (!queue_.empty()) queue_.pop_front();
  AudioCompositeBase::OnEnd(guid);
  if (!queue_.empty()) Action(queue_.front())->Play();
}

void AudioSequence::Stop(VoiceType) {
  if (!queue_.empty()) {
    // Only the playing sound is left, so when Finish makes OnEnd remove it, there is no next one
    // to start.
    queue_.erase(queue_.begin() + 1, queue_.end());
    Action(queue_.front())->Finish();
  }
  DestroyRoot();
}

void AudioSequence::Pause(bool isPause) {
  if (!queue_.empty()) queue_.front()->Pause(isPause);
}

}  // namespace GameFrame
