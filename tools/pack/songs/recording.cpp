#include "pack/songs/recording.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "pack/program.h"
#include "pack/songs/score.h"
#include "pack/sounds/tones.h"

namespace pack {
namespace {

constexpr const char* kVersion = "1";  // raise it when recordings of the same tune shall sound different
constexpr double kEndMs = 2500;        // after the last key is let go
constexpr double kLoudness = 0.1;

std::vector<float> Play(const Score& score) {
  double endMs = 0;
  for (const ScoreNote& note : score.Notes()) endMs = std::max(endMs, note.endMs);
  const size_t lead = Frames(Score::kLeadMs);
  std::vector<float> sound = PlayMidi(score.Midi(), Frames(endMs + kEndMs) - lead);
  sound.insert(sound.begin(), 2 * lead, 0.0f);
  return sound;
}

// Loudness of the parts that are not quiet: pauses and soft endings don't count.
double Loudness(const std::vector<float>& sound) {
  const size_t part = 2 * Frames(400);
  std::vector<double> powers;
  for (size_t at = 0; at + part <= sound.size(); at += part) {
    double power = 0;
    for (size_t i = at; i < at + part; ++i) power += double{sound[i]} * sound[i];
    powers.push_back(power / part);
  }
  const double loudest = *std::max_element(powers.begin(), powers.end());
  double sum = 0;
  int count = 0;
  for (const double power : powers) {
    if (power < loudest / 30) continue;
    sum += power;
    ++count;
  }
  return std::sqrt(sum / count);
}

// Bends only the few peaks above the knee.
double Soften(double value) {
  constexpr double kKnee = 0.6, kRoom = 0.32;
  const double over = std::abs(value) - kKnee;
  return over <= 0 ? value : std::copysign(kKnee + kRoom * std::tanh(over / kRoom), value);
}

void Master(std::vector<float>& sound) {
  const double gain = kLoudness / Loudness(sound);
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
  const std::string text = comment ? comment : "";
  sf_close(file);
  return text;
}

}  // namespace

void Record(const Score& score, const std::filesystem::path& oggFile) {
  const std::string tune = "tune " + ContentHash(score.Midi() + kVersion);
  if (CommentOf(oggFile) == tune) return;
  std::vector<float> sound = Play(score);
  Master(sound);
  WriteIfChanged(oggFile, EncodeOgg(sound, tune));
}

}  // namespace pack
