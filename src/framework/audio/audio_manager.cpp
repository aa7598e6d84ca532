/*
 * Turns the table of sounds into lookups by id and owns the nodes that play them. InitAudioManager
 * fills the table, then derives from it the device paths and the recordings to keep loaded. A
 * destroyed node whose sounds still fade moves to a second list until they end. ClearNode drops
 * nodes and table, after which initialising works again; Destroy also ends the device's player and
 * the lasting scene objects.
 */
#include "framework/audio/audio_manager.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "engine/audio/audio_clip.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/core/data/config_read.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/storage/keyword_encryption.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/random_helper.h"
#include "framework/core/text/text.h"
#include "resources/loading/load_helper.h"

namespace GameFrame {

using engine::SceneObject;

namespace {

constexpr std::string_view kShortSounds = "Audio/Once";
// Ids start at 1, so 0 can stand for no node, as it does in UIAudioManager.
constexpr int32_t kMinNodeId = 1, kMaxNodeId = 10000;

SceneObject* Lasting(engine::Handle<SceneObject>& object, const char* name) {
  // The handle is empty before the first use and after the object was destroyed; either way a new
  // one is made.
  if (!object) {
    object = SceneObject::Create(name);
    object->KeepAcrossScenes();
  }
  return object.Get();
}

}  // namespace

AudioManager& AudioManager::Instance() {
  static AudioManager& instance = *new AudioManager;  // sounds may end after everything else
  return instance;
}

AudioHost& AudioManager::Host() {
  static AudioHost host;
  return host;
}

void AudioManager::InitAudioManager() {
  if (isInit_) return;
  // Returns before isInit_ is set, so a later call can try again once configRes is there.
  if (!ConfigRead::configRes) return CLog::Error("Audio:配置文件AB资源为null");
  CLog::Log("Audio:设置音频数据");
  InitAudioManager(ConfigRead::readConfigList<AudioData>("AudioConfig").value_or(std::vector<AudioData>()));
}

void AudioManager::InitAudioManager(const std::vector<AudioData>& audioDatas) {
  if (std::exchange(isInit_, true)) return;
  audioDatas_.Clear();
  for (const AudioData& row : audioDatas)
    if (!audioDatas_.Add(row.id, row))
      CLog::Error(Utility::Text::Format("表[音效表]中有相同键({0})", row.id));
  BuildAndroidAudioIds();
  KeepShortSounds();
}

// "Audio/Once/Tap.ogg" → "Linux/Game/audio/once/Tap.ogg"
void AudioManager::BuildAndroidAudioIds() {
  const std::string game = KeywordEncryption::GetValue(AppSetting::MineGameName());
  std::string preloadPaths;
  for (const auto& [id, row] : audioDatas_) {
    const size_t folder = row.ResPath.rfind(kShortSounds);
    if (folder == std::string::npos) continue;
    std::string path = row.ResPath;
    // For "Audio/Once/Tap.ogg" folder is 0 and file is 0 + 10 + 1 = 11, so "Audio/Once/" is
    // lowered and "Tap.ogg" keeps its case. The minimum covers a path that ends with "Audio/Once",
    // where 11 would lie past its 10 letters.
    const size_t file = std::min(folder + kShortSounds.size() + 1, path.size());
    std::transform(path.begin(), path.begin() + file, path.begin(),
                   [](unsigned char letter) { return static_cast<char>(std::tolower(letter)); });
    path = AppSetting::PlatformName + "/" + game + "/" + path;
    androidAudioIds_[id] = path;
    preloadPaths += path + ",";
  }
  if (Host().preload) Host().preload(preloadPaths);
}

void AudioManager::KeepShortSounds() {
  shortSounds_.clear();
  for (const auto& [id, row] : audioDatas_)
    if (row.ResPath.find(kShortSounds) != std::string::npos)
      LoadHelper::LoadSound(row.ResPath).Then([this](const AssetRef<engine::AudioClip>& clip) {
        if (clip) shortSounds_.push_back(clip);
      });
}

const AudioData* AudioManager::GetAudioData(int32_t audioId) const {
  return audioDatas_.Find(audioId);
}

std::string AudioManager::GetAndroidAudioID(int32_t audioId) const {
  const std::string* path = androidAudioIds_.Find(audioId);
  return path ? *path : "";
}

AudioCompositeBase* AudioManager::CreateNode(AudioCompositeType type, SceneObject* parent) {
  std::vector<int32_t> usedIds;
  for (const auto& [id, node] : nodes_) usedIds.push_back(id);
  const int32_t id = RandomHelper::RandomId(kMinNodeId, kMaxNodeId, usedIds);
  if (!parent) parent = Root();
  const std::string number = std::to_string(id);
  std::shared_ptr<AudioCompositeBase> node;
  switch (type) {
    case AudioCompositeType::Parallel:
      node = std::make_shared<AudioParallel>(parent, id, "parallel_" + number);
      break;
    case AudioCompositeType::Sequence:
      node = std::make_shared<AudioSequence>(parent, id, "sequence_" + number);
      break;
    case AudioCompositeType::Single:
      node = std::make_shared<AudioSingle>(parent, id, "single_" + number);
      break;
    default:
      return nullptr;
  }
  nodes_[id] = node;
  return node.get();
}

AudioCompositeBase* AudioManager::GetNode(int32_t nodeId) const {
  const auto* found = nodes_.Find(nodeId);
  return found ? found->get() : nullptr;
}

void AudioManager::DestroyNode(int32_t nodeId) {
  const auto* found = nodes_.Find(nodeId);
  if (!found) return;
  // The copy keeps the node alive past Remove. As the id goes first, listeners told of the ends no
  // longer find the node by it.
  const std::shared_ptr<AudioCompositeBase> node = *found;
  nodes_.Remove(nodeId);
  StopForGood(node);
}

void AudioManager::StopForGood(const std::shared_ptr<AudioCompositeBase>& node) {
  node->Stop();
  // Single and sequential nodes finish their sound at once, but a parallel one may still have
  // fading sounds. Without this reference the node would be destroyed and its destructor would cut
  // them off.
  if (node->IsPlaying()) fading_.push_back(node);
}

void AudioManager::ForgetSilent() {
  std::erase_if(fading_, [](const auto& node) { return !node->IsPlaying(); });
}

void AudioManager::ClearNode() {
  // The map is emptied before the loop, so a listener that makes or destroys nodes during a Stop
  // doesn't change what is being walked.
  const auto nodes = std::exchange(nodes_, {});
  for (const auto& [id, node] : nodes) StopForGood(node);
  audioDatas_.Clear();
  shortSounds_.clear();
  isInit_ = false;
}

SceneObject* AudioManager::Listener() {
  return Lasting(listener_, "AudioListener");
}

SceneObject* AudioManager::Root() {
  return Lasting(root_, "AudioRoot");
}

void AudioManager::SetMusicGameVolume(VoiceType voiceType, float volume) {
  if (voiceType == VoiceType::Sound) GlobalData::SoundGameVolume = volume;
  if (voiceType == VoiceType::Music) GlobalData::MusicGameVolume = volume;
  // Sent after the value is stored, so listeners that read GlobalData get the new volume.
  // VoiceType::All would store neither, which is why SetGameVolume makes two calls.
  Msg::GlobalVolumeChange.Send(voiceType, volume);
}

void AudioManager::SetGameVolume(float volume) {
  SetMusicGameVolume(VoiceType::Music, volume);
  SetMusicGameVolume(VoiceType::Sound, volume);
}

void AudioManager::Destroy() {
  if (Host().end) Host().end();
  ClearNode();
  // Comes after ClearNode, which may have added nodes here. Their destructors dispose of the
  // sounds without an end call, so ForgetSilent isn't entered while the list is cleared.
  fading_.clear();
  SceneObject::Destroy(root_.Get());
  SceneObject::Destroy(listener_.Get());
  UIAudioManager::Instance().Destroy();
}

}  // namespace GameFrame
