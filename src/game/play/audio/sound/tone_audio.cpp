/*
 * Turns a note row into a key number, a kind of instrument and a volume, and hands them to the
 * synth of the main audio device. Playing and stopping find the key through the same lookup, so a
 * stop reaches the key that the row struck.
 */
#include "game/play/audio/sound/tone_audio.h"

#include <algorithm>
#include <array>
#include <optional>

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

// An id without a row takes the count of the table's first row. An empty table gives 0, with which
// KeyOf refuses every tone.
int ToneCount(int audioSourceId) {
  const auto& sources = MusicTables::Instance().dicAudioSource;
  const AudioSourceConfig* const row = sources.Find(audioSourceId);
  if (row) return row->audioCount;
  return sources.empty() ? 0 : sources.begin()->second.audioCount;
}

// Tones count from 1: tone 1 is key 21 on the piano and key 49 on the drums, where tone 8 is key
// 36.
std::optional<int> KeyOf(int audioSourceId, int toneId) {
  if (toneId < 1 || toneId > ToneCount(audioSourceId)) return std::nullopt;
  if (audioSourceId != kDrums) return toneId + kKeyBeforeFirst;
  // The table's count may be larger than the drum list, so the index needs its own limit.
  if (toneId > static_cast<int>(kDrumKeys.size())) return std::nullopt;
  return kDrumKeys[toneId - 1];
}

engine::ToneKind KindOf(int audioSourceId) {
  return audioSourceId == kDrums ? engine::ToneKind::Drums : engine::ToneKind::Piano;
}

engine::Synth& Tones() {
  return engine::AudioDevice::Main().Tones();
}

}  // namespace

float ToneAudio::VolumeOf(int force, float forcePercent) {
  // A force of 80 at 0.5 gives 0.4.
  const float volume = std::clamp(forcePercent, 0.f, 1.f) * static_cast<float>(force) / 100;
  return volume > 1 ? 0.95f : volume;
}

bool ToneAudio::PlayTone(const MusicPlayConfig& row, float forcePercent, double inMs) const {
  const auto key = KeyOf(audioSourceId_, row.toneId);
  const float volume = VolumeOf(row.force, forcePercent);
  if (!key || volume < kSofterThanAudible) return false;
  return Tones().PlayTone(KindOf(audioSourceId_), *key, volume, row.lenth, inMs);
}

void ToneAudio::StopTone(const MusicPlayConfig& row) const {
  if (const auto key = KeyOf(audioSourceId_, row.toneId)) Tones().StopTone(KindOf(audioSourceId_), *key);
}

}  // namespace Proj_Pvlo::Audio
