#include "game/play/audio/sound/tone_audio.h"

#include <algorithm>
#include <array>

#include "engine/audio/audio_device.h"
#include "engine/audio/synth.h"
#include "game/config/tables/music_play_config.h"
#include "game/config/tables/music_tables.h"

namespace Proj_Pvlo::Audio {

namespace {

constexpr int kDrums = 100;
constexpr int kKeyBeforeFirst = 20;  // tone 1 is the lowest A of a piano, key 21
constexpr float kSofterThanAudible = 0.01f;
// Crash, closed and open hi-hat, three toms from high to low, floor tom, bass drum.
constexpr std::array<int, 8> kDrumKeys{49, 42, 46, 50, 47, 45, 41, 36};

int ToneCount(int audioSourceId) {
  const auto& sources = MusicTables::Instance().dicAudioSource;
  const AudioSourceConfig* const row = sources.Find(audioSourceId);
  if (row) return row->audioCount;
  return sources.empty() ? 0 : sources.begin()->second.audioCount;
}

}  // namespace

float ToneAudio::VolumeOf(int force, float forcePercent) {
  const float volume = std::clamp(forcePercent, 0.f, 1.f) * static_cast<float>(force) / 100;
  return volume > 1 ? 0.95f : volume;
}

bool ToneAudio::PlayTone(const MusicPlayConfig& row, float forcePercent, double inMs) const {
  if (row.toneId < 1 || row.toneId > ToneCount(audioSourceId_)) return false;
  const float volume = VolumeOf(row.force, forcePercent);
  if (volume < kSofterThanAudible) return false;
  engine::Synth& tones = engine::AudioDevice::Main().Tones();
  if (audioSourceId_ != kDrums)
    return tones.PlayTone(engine::ToneKind::Piano, row.toneId + kKeyBeforeFirst, volume, row.lenth, inMs);
  if (row.toneId > static_cast<int>(kDrumKeys.size())) return false;
  return tones.PlayTone(engine::ToneKind::Drums, kDrumKeys[row.toneId - 1], volume, row.lenth, inMs);
}

}  // namespace Proj_Pvlo::Audio
