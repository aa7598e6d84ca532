#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"
#include "framework/core/data/audio_data.h"
#include "framework/core/data/ordered_map.h"

namespace GameFrame {

class AudioActionBase;

// A group of sounds with one way of playing them. Each playing of a sound has a GUID; when it is heard first
// and when it has ended, "AudioPlayStart" and "AudioPlayEnd" carry it as an int32_t.
class AudioCompositeBase : public std::enable_shared_from_this<AudioCompositeBase> {
 public:
  AudioCompositeBase(engine::SceneObject* parent, int32_t nodeId, const std::string& name);
  virtual ~AudioCompositeBase();
  AudioCompositeBase(const AudioCompositeBase&) = delete;
  AudioCompositeBase& operator=(const AudioCompositeBase&) = delete;

  // GUIDs in the order of the ids; nodes that play one sound at a time answer none.
  virtual std::vector<int32_t> Play(const std::vector<int32_t>& audioIds) = 0;
  // These sounds belong to another object and end with it; only nodes that play in parallel do that.
  virtual std::vector<int32_t> Play(engine::SceneObject* root, const std::vector<int32_t>& audioIds) {
    return {};
  }
  virtual void StopByGUID(int32_t guid) {}
  virtual void Stop(VoiceType voiceType = VoiceType::All) = 0;
  virtual void Pause(bool isPause) = 0;
  virtual bool IsPlaying() const = 0;  // also while its sounds fade away

  int32_t GetNodeId() const { return nodeId_; }
  // A node whose sounds were stopped for good; its owner makes a new one.
  bool IsDestroyed() const { return !root_; }

 protected:
  using Action = std::shared_ptr<AudioActionBase>;

  AudioActionType getAudioType(int32_t audioId) const;
  // Not playing yet.
  Action NewAudio(engine::SceneObject* root, AudioActionType type, int32_t audioId);
  virtual void OnStart(int32_t guid);
  virtual void OnEnd(int32_t guid);
  void DestroyRoot();

  engine::Handle<engine::SceneObject> root_;

 private:
  const int32_t nodeId_;
};

// One sound at a time: a new one takes the place of the last, after its fade if it has one.
class AudioSingle : public AudioCompositeBase {
 public:
  using AudioCompositeBase::AudioCompositeBase;
  ~AudioSingle() override;
  std::vector<int32_t> Play(const std::vector<int32_t>& audioIds) override;
  void Stop(VoiceType voiceType) override;
  void Pause(bool isPause) override;
  bool IsPlaying() const override { return current_ != nullptr; }

 private:
  void OnEnd(int32_t guid) override;
  void PlayNow(Action action);

  Action current_, next_;
};

// Any number at once.
class AudioParallel : public AudioCompositeBase {
 public:
  using AudioCompositeBase::AudioCompositeBase;
  ~AudioParallel() override;
  std::vector<int32_t> Play(const std::vector<int32_t>& audioIds) override;
  std::vector<int32_t> Play(engine::SceneObject* root, const std::vector<int32_t>& audioIds) override;
  void StopByGUID(int32_t guid) override;
  void Stop(VoiceType voiceType) override;
  void Pause(bool isPause) override;
  bool IsPlaying() const override { return !actions_.empty(); }

 private:
  void OnEnd(int32_t guid) override;

  OrderedMap<int32_t, Action> actions_;
};

// One after the other. Looping sounds play once, so that each comes to its end.
class AudioSequence : public AudioCompositeBase {
 public:
  using AudioCompositeBase::AudioCompositeBase;
  ~AudioSequence() override;
  std::vector<int32_t> Play(const std::vector<int32_t>& audioIds) override;
  void Stop(VoiceType voiceType) override;
  void Pause(bool isPause) override;
  bool IsPlaying() const override { return !queue_.empty(); }

 private:
  void OnEnd(int32_t guid) override;

  std::deque<Action> queue_;  // the first one plays
};

}  // namespace GameFrame
