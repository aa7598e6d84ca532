/*
 * Plays one entry of the audio table as an object of its own, from loading the clip to the end
 * call. Play looks up the row and loads, OnLoaded creates the source and starts the frame updates,
 * and the subclasses decide in OnPlay, OnUpdate and OnStop how the sound begins, goes on and ends.
 * Endings run through Finish, which disposes first and then tells the owner. The source can vanish
 * with its node at any time, so it is checked before use in Update, Pause and Stop.
 */
#include "framework/audio/audio_action.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/audio/audio_clip.h"
#include "engine/base/clock.h"
#include "framework/audio/audio_manager.h"
#include "framework/core/modules/update_manager.h"
#include "framework/core/storage/global_data.h"
#include "resources/loading/load_helper.h"

namespace GameFrame {

namespace {

// Length of a fade in either direction, and also how long before the end a fading sound is told
// that the end is near.
constexpr double kFadeSeconds = 1;
int32_t lastGuid = 0;

float SettingVolume(VoiceType voiceType) {
  if (voiceType == VoiceType::Sound) return GlobalData::SoundGameVolume;
  if (voiceType == VoiceType::Music) return GlobalData::MusicGameVolume;
  return 1;
}

}  // namespace

std::shared_ptr<AudioActionBase> AudioActionBase::Make(AudioActionType type, engine::SceneObject* root,
                                                       int32_t audioId, Call startCall, Call endCall) {
  // Moving the calls is fine, because only one case of the switch runs. The result has to be owned
  // by a shared_ptr, since Play and Finish call shared_from_this.
  const auto make = [&]<class T>(std::type_identity<T>) {
    return std::make_shared<T>(root, audioId, std::move(startCall), std::move(endCall));
  };
  switch (type) {
    case AudioActionType::Once:
      return make(std::type_identity<AudioOnceAction>());
    case AudioActionType::Loop:
      return make(std::type_identity<AudioLoopAction>());
    case AudioActionType::Fade:
      return make(std::type_identity<AudioFadeAction>());
    case AudioActionType::LoopFade:
      return make(std::type_identity<AudioLoopFadeAction>());
  }
  return nullptr;
}

AudioActionBase::AudioActionBase(engine::SceneObject* root, int32_t audioId, Call startCall, Call endCall)
    : root_(root),
      audioId_(audioId),
      guid_(++lastGuid),
      startCall_(std::move(startCall)),
      endCall_(std::move(endCall)) {}

void AudioActionBase::Play() {
  const AudioData* row = AudioManager::Instance().GetAudioData(audioId_);
  // The end call also comes for an unknown id or a failed load, without a start call before it.
  if (!row) return Finish();
  data_ = *row;
  // Changes this action's own copy, not the table: a row without a volume plays at 1.
  if (data_.Vol <= 0) data_.Vol = 1;
  LoadHelper::LoadSound(data_.ResPath)
      .Then([self = shared_from_this()](const AssetRef<engine::AudioClip>& clip) { self->OnLoaded(clip); });
}

void AudioActionBase::OnLoaded(const AssetRef<engine::AudioClip>& clip) {
  // A Stop during loading has already finished the action, so no source may be created any more.
  if (isDisposed_) return;
  if (clip) source_ = AudioSourceHelper::CreateAudioSource(root_.Get(), NamePrefix() + std::to_string(guid_));
  if (!source_) return Finish();
  source_->isPlaced = data_.Atype != static_cast<int32_t>(AudioMode::A2D);
  Source().SetSpatialBlend(source_->isPlaced ? 1 : 0);
  Source().SetClip(clip);
  Source().SetLoop(Loops());
  Source().SetPosition(data_.StartTime);
  // Sets the starting volume, so it has to come before Play; a fade would otherwise begin with an
  // audible burst.
  OnPlay();
  Source().Play();
  everyFrame_ = UpdateManager::EveryFrame([this] { Update(); });
  volumeChange_ = Msg::GlobalVolumeChange.Listen([this](VoiceType voiceType, float) {
    if (voiceType == data_.VoiceType && source_) OnVolume();
  });
  if (startCall_) startCall_(guid_);
}

void AudioActionBase::Update() {
  const auto self = shared_from_this();  // its node may let go of it meanwhile
  if (!source_) return Finish();
  // A paused source is not examined, so the subclasses do not judge its end during a pause.
  if (!Source().IsPaused()) OnUpdate();
}

void AudioActionBase::Pause(bool isPause) {
  if (!source_) return;
  if (isPause)
    Source().Pause();
  else
    Source().Resume();
}

void AudioActionBase::Stop() {
  if (source_)
    OnStop();
  else
    Finish();
}

void AudioActionBase::Finish() {
  // Disposal sets this flag before the end call, so a Stop from inside that call does nothing and
  // the owner is told once.
  if (isDisposed_) return;
  const auto self = shared_from_this();
  Dispose();
  if (endCall_) endCall_(guid_);
}

void AudioActionBase::Dispose() {
  isDisposed_ = true;
  everyFrame_ = {};
  volumeChange_ = {};
  OnDispose();
  AudioSourceHelper::DestroyAudioSource(source_.Get());
}

float AudioActionBase::FullVolume() const {
  // A row volume of 0.8 and a setting of 0.5 give 0.4.
  return data_.Vol * SettingVolume(data_.VoiceType);
}

double AudioActionBase::EndSeconds() const {
  const double length = Source().Clip()->LengthSeconds();
  // An EndTime of 0 means the clip's own end, and one beyond the clip is cut: 12 in a clip of 10
  // seconds gives 10.
  return data_.EndTime > 0 ? std::min<double>(data_.EndTime, length) : length;
}

void AudioActionBase::OnVolume() {
  Source().SetVolume(FullVolume());
}

void AudioOnceAction::OnPlay() {
  const std::string path = AudioManager::Instance().GetAndroidAudioID(data_.id);
  const AudioHost& host = AudioManager::Host();
  if (!path.empty() && host.play) androidSoundId_ = host.play(path, FullVolume());
  // The engine's source then plays along in silence and tells the end.
  if (androidSoundId_)
    Source().SetVolume(0);
  else
    OnVolume();
}

void AudioOnceAction::OnUpdate() {
  if (!Source().IsPlaying() || (data_.EndTime > 0 && Source().Position() >= EndSeconds())) Finish();
}

void AudioOnceAction::OnVolume() {
  if (!androidSoundId_) return AudioActionBase::OnVolume();
  // The host takes no sound id here; the engine's source stays silent.
  if (AudioManager::Host().setVolume) AudioManager::Host().setVolume(FullVolume());
}

void AudioOnceAction::OnDispose() {
  // Clearing the id first means that the host is asked to stop the sound only once.
  const int32_t id = std::exchange(androidSoundId_, 0);
  if (id && AudioManager::Host().stop) AudioManager::Host().stop(id);
}

void AudioFadeAction::OnPlay() {
  StartFade(false);
}

void AudioFadeAction::StartFade(bool out) {
  fadesOut_ = out;
  fadeStart_ = engine::Clock::SteadySeconds();
  // Fading out starts from the volume reached so far. Stopped halfway into a fade to 0.8, the
  // sound goes down from 0.4 instead of jumping up first.
  target_ = out ? Source().Volume() : FullVolume();
  ApplyFade();
}

float AudioFadeAction::Progress() const {
  return static_cast<float>(std::min(1.0, (engine::Clock::SteadySeconds() - fadeStart_) / kFadeSeconds));
}

void AudioFadeAction::ApplyFade() {
  Source().SetVolume(target_ * (fadesOut_ ? 1 - Progress() : Progress()));
}

void AudioFadeAction::OnUpdate() {
  ApplyFade();
  if (!Source().IsPlaying()) return Finish();
  // A running fade is completed before the end is looked at. With an end at 10 seconds, OnNearEnd
  // is due from 9 on.
  if (Progress() < 1) return;
  if (fadesOut_)
    OnFadedOut();
  else if (Source().Position() >= EndSeconds() - kFadeSeconds)
    OnNearEnd();
}

// The first Stop fades the sound out, a second one during that fade ends it at once.
void AudioFadeAction::OnStop() {
  if (fadesOut_)
    Finish();
  else
    StartFade(true);
}

void AudioFadeAction::OnVolume() {
  // Only the target changes, so the fade keeps its progress: halfway through, a new full volume of
  // 0.6 gives 0.3.
  target_ = FullVolume();
  ApplyFade();
}

void AudioLoopFadeAction::OnStop() {
  // fadesOut_ cannot decide here, because this sound also fades out at the end of each round. A
  // first Stop during such a fade starts a new one from the present volume.
  if (std::exchange(isStopping_, true)) return Finish();
  StartFade(true);
}

void AudioLoopFadeAction::OnFadedOut() {
  if (isStopping_) return Finish();
  // With an EndTime the round ends before the source reaches its own loop point, so the jump back
  // is made here, while the sound is silent.
  if (data_.EndTime > 0) Source().SetPosition(data_.StartTime);
  StartFade(false);
}

}  // namespace GameFrame
