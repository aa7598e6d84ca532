/*
 * Renders a tune to an ogg file at the songs' common loudness, unless the file already holds it.
 * The file's comment carries a hash of the MIDI data and the measured loudness, so a second run
 * can answer from the comment without playing anything.
 */
#include "pack/songs/recording.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "pack/program.h"
#include "pack/songs/score.h"
#include "pack/sounds/loudness.h"
#include "pack/sounds/tones.h"

namespace pack {
namespace {

constexpr const char* kVersion = "3";  // raise it when recordings of the same tune shall sound different
constexpr double kEndMs = 2500;        // after the last key is let go

std::vector<float> Play(const Score& score) {
  double endMs = 0;
  for (const ScoreNote& note : score.Notes()) endMs = std::max(endMs, note.endMs);
  const size_t lead = Frames(Score::kLeadMs);
  std::vector<float> sound = PlayMidi(score.Midi(), Frames(endMs + kEndMs) - lead);
  // Score times already include the lead, while the MIDI data starts without it; the silence lines
  // both up. Two samples make a frame.
  sound.insert(sound.begin(), 2 * lead, 0.0f);
  return sound;
}

// Bends only the few peaks above the knee.
double Soften(double value) {
  constexpr double kKnee = 0.6, kRoom = 0.32;
  const double over = std::abs(value) - kKnee;
  // The curve leaves the knee without a kink and stays below 0.6 + 0.32 = 0.92; a value of 1.0
  // becomes about 0.87.
  return over <= 0 ? value : std::copysign(kKnee + kRoom * std::tanh(over / kRoom), value);
}

void Master(std::vector<float>& sound) {
  const double gain = std::pow(10, (kSongLufs - Loudness(sound)) / 20);
  const size_t fade = 2 * Frames(1500);
  for (size_t i = 0; i < sound.size(); ++i) {
    const size_t left = sound.size() - i;
    sound[i] = static_cast<float>(Soften(sound[i] * gain) * (left < fade ? double(left) / fade : 1));
  }
}

std::string CommentOf(const std::filesystem::path& oggFile) {
  SF_INFO info{};
  SNDFILE* file = sf_open(oggFile.c_str(), SFM_READ, &info);
  if (!file) return "";
  const char* comment = sf_get_string(file, SF_STR_COMMENT);
  // The text belongs to the open file, so it is copied before closing.
  const std::string text = comment ? comment : "";
  sf_close(file);
  return text;
}

}  // namespace

double Record(const Score& score, const std::filesystem::path& oggFile) {
  const std::string tune = "tune " + ContentHash(score.Midi() + kVersion) + " ";
  const std::string comment = CommentOf(oggFile);
  if (comment.starts_with(tune)) return std::stod(comment.substr(tune.size()));
  std::vector<float> sound = Play(score);
  Master(sound);
  // Measured again, since softening and fading shift it from the target.
  const double loudness = Loudness(sound);
  WriteIfChanged(oggFile, EncodeOgg(sound, tune + std::to_string(loudness)));
  return loudness;
}

}  // namespace pack
