#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "engine/base/subscription.h"
#include "engine/scene/scene_object.h"
#include "framework/audio/sound_source.h"
#include "framework/core/data/audio_data.h"
#include "resources/loading/asset.h"

namespace GameFrame {

// One playing of one sound. Its node makes it and learns of its start and end by its GUID. Every action that
// was told to play reports an end, whatever goes wrong.
class AudioActionBase : public std::enable_shared_from_this<AudioActionBase> {
 public:
  using Call = std::function<void(int32_t guid)>;

  // None for an unknown type.
  static std::shared_ptr<AudioActionBase> Make(AudioActionType type, engine::SceneObject* root,
                                               int32_t audioId, Call startCall, Call endCall);
  AudioActionBase(engine::SceneObject* root, int32_t audioId, Call startCall, Call endCall);
  virtual ~AudioActionBase() = default;
  AudioActionBase(const AudioActionBase&) = delete;
  AudioActionBase& operator=(const AudioActionBase&) = delete;

  void Play();  // heard once the recording is loaded
  void Pause(bool isPause);
  void Stop();     // in the way of its kind: those that fade take a second
  void Finish();   // at once, with the end call
  void Dispose();  // at once, without a call

  int32_t GetAudioGuid() const { return guid_; }
  GameFrame::VoiceType S_VoiceType() const { return data_.VoiceType; }
  SoundSource* GetAudioSource() const { return source_.Get(); }

 protected:
  virtual const char* NamePrefix() const = 0;
  virtual bool Loops() const = 0;
  virtual void OnPlay() { OnVolume(); }  // the source is ready, but silent
  virtual void OnUpdate() {}             // every frame
  virtual void OnStop() { Finish(); }
  virtual void OnVolume();  // the player's volume for this voice is another
  virtual void OnDispose() {}

  engine::AudioSource& Source() const { return source_->audio; }
  float FullVolume() const;  // the sound's own by the player's
  // Where the sound ends, in seconds of the recording.
  double EndSeconds() const;

  AudioData data_;

 private:
  void OnLoaded(const AssetRef<engine::AudioClip>& clip);
  void Update();

  const engine::Handle<engine::SceneObject> root_;
  const int32_t audioId_, guid_;
  Call startCall_, endCall_;
  engine::Handle<SoundSource> source_;
  engine::Subscription everyFrame_, volumeChange_;
  bool isDisposed_ = false;
};

// Plays to its end. Short sounds go to the device's own player, if it has one.
class AudioOnceAction : public AudioActionBase {
 public:
  using AudioActionBase::AudioActionBase;

 protected:
  const char* NamePrefix() const override { return "once_"; }
  bool Loops() const override { return false; }
  void OnPlay() override;
  void OnUpdate() override;
  void OnVolume() override;
  void OnDispose() override;

 private:
  int32_t androidSoundId_ = 0;
};

class AudioLoopAction : public AudioActionBase {
 public:
  using AudioActionBase::AudioActionBase;

 protected:
  const char* NamePrefix() const override { return "loop_"; }
  bool Loops() const override { return true; }
};

// Rises within a second and falls within its last one, or when it is stopped.
class AudioFadeAction : public AudioActionBase {
 public:
  using AudioActionBase::AudioActionBase;

 protected:
  const char* NamePrefix() const override { return "fade_"; }
  bool Loops() const override { return false; }
  void OnPlay() override;
  void OnUpdate() override;
  void OnStop() override;
  void OnVolume() override;
  virtual void OnNearEnd() { Stop(); }
  virtual void OnFadedOut() { Finish(); }

  void StartFade(bool out);

 private:
  float Progress() const;  // of the fade, 0 to 1
  void ApplyFade();

  double fadeStart_ = 0;
  float target_ = 0;  // what a fade in reaches and a fade out starts from
  bool fadesOut_ = false;
};

// Falls and rises at each turn.
class AudioLoopFadeAction : public AudioFadeAction {
 public:
  using AudioFadeAction::AudioFadeAction;

 protected:
  const char* NamePrefix() const override { return "loopFade_"; }
  bool Loops() const override { return true; }
  void OnStop() override;
  void OnNearEnd() override { StartFade(true); }
  void OnFadedOut() override;

 private:
  bool isStopping_ = false;
};

}  // namespace GameFrame
