#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"
#include "framework/audio/audio_node.h"
#include "framework/core/data/audio_data.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/events/message.h"
#include "resources/loading/asset.h"

namespace GameFrame {

namespace Msg {
inline constexpr Message<VoiceType, float> GlobalVolumeChange{"GlobalVolumeChange"};
// One playing of a sound, by its GUID.
inline constexpr Message<int32_t> AudioPlayStart{"AudioPlayStart"}, AudioPlayEnd{"AudioPlayEnd"};
}  // namespace Msg

// The device's own player of short sounds, filled in by its bridge. Where there is none, or it answers 0, the
// engine plays them.
struct AudioHost {
  std::function<void(const std::string& paths)> preload;  // each path ends with ","
  std::function<int32_t(const std::string& path, float volume)> play;
  std::function<void(int32_t id)> stop;
  std::function<void(float volume)> setVolume;
  std::function<void()> end;
};

// Music, effects and sounds of the interface: the table of sounds, the nodes that play them, the player's two
// volumes. Every change of a volume is sent as "GlobalVolumeChange" (VoiceType, float).
class AudioManager {
 public:
  static AudioManager& Instance();
  static AudioHost& Host();

  // Both do nothing once there is a table. Without a list the table "AudioConfig" is read.
  void InitAudioManager();
  void InitAudioManager(const std::vector<AudioData>& audioDatas);
  const AudioData* GetAudioData(int32_t audioId) const;
  // The path that the device's player knows the sound by; "" for all but short sounds.
  std::string GetAndroidAudioID(int32_t audioId) const;

  // Without a parent below the root of all sounds. The manager owns the node: keep its id, or look it up.
  AudioCompositeBase* CreateNode(AudioCompositeType type, engine::SceneObject* parent = nullptr);
  AudioCompositeBase* GetNode(int32_t nodeId) const;
  // Its sounds end their own way: those that fade are heard a second longer.
  void DestroyNode(int32_t nodeId);
  void ClearNode();     // all of them, and the table
  void ForgetSilent();  // called by nodes whose sounds have ended
  // The ears of positional sounds; move it to where the player is.
  engine::SceneObject* Listener();

  void SetMusicGameVolume(VoiceType voiceType, float volume);
  void SetGameVolume(float volume);

  void Destroy();

 private:
  void BuildAndroidAudioIds();
  void KeepShortSounds();
  void StopForGood(const std::shared_ptr<AudioCompositeBase>& node);
  engine::SceneObject* Root();

  engine::Handle<engine::SceneObject> listener_, root_;
  OrderedMap<int32_t, std::shared_ptr<AudioCompositeBase>> nodes_;
  std::vector<std::shared_ptr<AudioCompositeBase>> fading_;  // destroyed, but still heard
  OrderedMap<int32_t, AudioData> audioDatas_;
  OrderedMap<int32_t, std::string> androidAudioIds_;
  std::vector<AssetRef<engine::AudioClip>> shortSounds_;  // kept, so that they answer at once
  bool isInit_ = false;
};

}  // namespace GameFrame
