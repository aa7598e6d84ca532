/*
 * Gives each note of a score a time, tone, length and force, then scales the forces until the
 * piece, rendered on a piano, reaches the common loudness. The constructor sets all but the force
 * once; SetForces derives that afresh from the score's velocities, so Even can repeat it without
 * errors adding up.
 */
#include "pack/songs/level_sound.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>

#include "engine/audio/synth_core.h"
#include "pack/songs/score.h"
#include "pack/sounds/loudness.h"
#include "pack/sounds/tones.h"

namespace pack {
namespace {

constexpr double kRingMs = 1500;

// Loud tones bend towards the loudest that a level can sound.
double Bend(double force) {
  // Up to 60 nothing changes; above, the curve flattens towards 100, so 100 becomes about 90.5.
  constexpr double kKnee = 60, kRoom = 40;
  return force <= kKnee ? force : kKnee + kRoom * std::tanh((force - kKnee) / kRoom);
}

}  // namespace

LevelSound::LevelSound(const Score& score) : score_(score), tones_(score.Notes().size()) {
  for (size_t i = 0; i < tones_.size(); ++i) {
    const ScoreNote& note = score.Notes()[i];
    tones_[i].time = static_cast<int>(std::lround(note.ms));
    tones_[i].toneId = LevelTone::IdOf(note.pitch);
    tones_[i].lenth = std::max(80, static_cast<int>(note.quietMs - note.ms));
  }
  SetForces(1);
}

void LevelSound::SetForces(double gain) {
  int loudest = 1;
  for (const ScoreNote& note : score_.Notes()) loudest = std::max(loudest, note.velocity);
  for (size_t i = 0; i < tones_.size(); ++i) {
    // At gain 1, half the loudest velocity gives 100 * (0.5 / 1.1)^2, or force 21.
    const double strength = score_.Notes()[i].velocity / (1.1 * loudest);  // loudness goes with its square
    tones_[i].force = std::max(3, static_cast<int>(std::lround(Bend(100 * gain * strength * strength))));
  }
}

double LevelSound::Loudness(engine::SynthCore& piano) const {
  constexpr size_t kBlock = engine::SynthCore::kBlockFrames;
  std::vector<float> sound(2 * kBlock * (Frames(score_.LastMs() + kRingMs) / kBlock), 0.0f);
  auto next = tones_.begin();
  for (size_t frame = 0; 2 * frame < sound.size(); frame += kBlock) {
    // A tone starts with the first block that begins at or after its time, which relies on the
    // tones being in time order.
    for (; next != tones_.end() && Frames(next->time) <= frame; ++next) {
      // Undoes the square in SetForces: force 25 is struck with velocity 64.
      const int velocity = static_cast<int>(std::lround(127 * std::sqrt(next->force / 100.0)));
      piano.NoteOn(engine::ToneKind::Piano, next->toneId + LevelTone::kLowest - 1, velocity,
                   static_cast<std::int64_t>(Frames(next->lenth)));
    }
    piano.AddBlock(&sound[2 * frame]);
  }
  piano.AllOff();
  // Lets the tail fade into a buffer nobody reads, so that the next measurement on the same piano
  // starts without it.
  float ringing[2 * kBlock] = {};
  for (size_t frame = 0; frame < Frames(kRingMs); frame += kBlock) piano.AddBlock(ringing);
  return pack::Loudness(sound);
}

double LevelSound::Even() {
  PrepareSynthesiser();
  const std::shared_ptr<engine::SynthCore> piano = engine::SynthCore::Load(kSoundFont, kRate);
  if (!piano) throw std::runtime_error(std::string(kSoundFont) + ": can't be loaded");
  double gain = 1, loudness = Loudness(*piano);
  for (int i = 0; i < 4 && std::abs(loudness - kSongLufs) > 0.3; ++i) {  // again, since loud tones bend
    // The gain accumulates over the rounds; being 6 dB too quiet roughly doubles it.
    SetForces(gain *= std::pow(10, (kSongLufs - loudness) / 20));
    loudness = Loudness(*piano);
  }
  return loudness;
}

}  // namespace pack
