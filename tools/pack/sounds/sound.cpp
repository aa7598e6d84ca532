/*
 * Renders a tune in ABC as one sound and encodes it as ogg. MakeSound reads the wishes, plays the
 * tune's MIDI into one stereo buffer and changes that buffer step by step: centring, softening,
 * noise, then a closed circle or a fade, and at last the gain. The order counts: noise is measured
 * against the tones alone, and the gain comes after all that can move the peak.
 */
#include "pack/sounds/sound.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>
#include <regex>
#include <sstream>
#include <stdexcept>
#include <utility>
#include <vector>

#include "pack/program.h"
#include "pack/songs/score.h"
#include "pack/sounds/tones.h"

namespace pack {
namespace {

using Sound = std::vector<float>;

struct Air {
  double atMs = 0, lengthMs = 0, fromHz = 0, toHz = 0, share = 0, loudest = 0.5;
};

struct Wishes {
  double lengthMs = 0, peakDb = -18, feltHz = 0;
  bool loops = false;
  std::vector<Air> airs;
};

Wishes ReadWishes(const std::filesystem::path& abcFile) {
  // In ABC a line starting with % is a comment, so the tune isn't touched by these. A line with
  // another name is passed over without an error.
  static const std::regex kLine(R"(^% *(length|loop|peak|felt|air): *(.*)$)");
  Wishes wishes;
  std::istringstream text(ReadFile(abcFile));
  std::smatch found;
  int number = 0;
  for (std::string line; std::getline(text, line);) {
    ++number;
    if (!std::regex_match(line, found, kLine)) continue;
    const std::string name = found[1];
    std::istringstream values(found[2]);
    Air air;
    if (name == "length") values >> wishes.lengthMs;
    if (name == "peak") values >> wishes.peakDb;
    if (name == "felt") values >> wishes.feltHz;
    if (name == "loop") wishes.loops = true;
    if (name == "air") {
      values >> air.atMs >> air.lengthMs >> air.fromHz >> air.toHz >> air.share >> air.loudest;
      wishes.airs.push_back(air);
    }
    // Catches a missing or unreadable number; an air line needs all six. loop reads no value, so
    // whatever follows it switches the loop on.
    if (!values)
      throw std::runtime_error(abcFile.string() + ":" + std::to_string(number) + ": a number is missing");
  }
  return wishes;
}

double Peak(const Sound& sound) {
  // Not 0, because callers divide by the peak and a sound may be silent.
  double peak = 1e-9;
  for (const float value : sound) peak = std::max<double>(peak, std::abs(value));
  return peak;
}

// Some samples of the font are off the middle; nobody hears what lies below 20 Hz, but it takes room.
void Centre(Sound& sound) {
  constexpr double kKeep = 0.997;
  double before[2] = {}, after[2] = {};
  for (size_t i = 0; i < sound.size(); ++i) {
    double& last = after[i % 2];
    // Passes on changes and lets the rest die away: a constant 0.1 comes out as 0.1, then 0.0997,
    // and so on towards 0. exchange stores the incoming sample before it is overwritten below.
    last = sound[i] - std::exchange(before[i % 2], sound[i]) + kKeep * last;
    sound[i] = static_cast<float>(last);
  }
}

// Felt between hammer and string.
void Soften(Sound& sound, double hz) {
  const double keep = std::exp(-2 * std::numbers::pi * hz / kRate);
  double state[2][2] = {};
  for (size_t i = 0; i < sound.size(); ++i) {
    double value = sound[i];
    // Two equal low-passes in a row, with a state for each side. The higher hz, the smaller keep,
    // and the more treble gets through.
    for (double& stage : state[i % 2]) value = stage = value + (stage - value) * keep;
    sound[i] = static_cast<float>(value);
  }
}

// Noise through a narrow band that wanders.
void AddAir(Sound& sound, const Air& air, double peak) {
  // The fixed seed makes the same noise for the same text.
  std::minstd_rand chance(7);
  const size_t frames = Frames(air.lengthMs);
  Sound noise(2 * frames);
  double low[2] = {}, band[2] = {};
  for (size_t i = 0; i < noise.size(); ++i) {
    const double t = double(i / 2) / frames;
    // Glides by equal ratios, as pitch is heard: from 900 to 3000 Hz it passes about 1643 Hz half
    // way. Both frequencies must be above 0.
    const double hz = air.fromHz * std::pow(air.toHz / air.fromHz, t);
    const double pull = 2 * std::sin(std::numbers::pi * hz / kRate);
    const double value = double(chance()) / chance.max() * 2 - 1;
    const int side = i % 2;
    low[side] += pull * band[side];
    band[side] += pull * (value - low[side] - 1.1 * band[side]);
    // Rises to 1 at loudest and falls again. t starts at 0 and stays below 1, so with loudest 0 or
    // 1 the branch that would divide by zero isn't taken.
    const double swell = t < air.loudest ? t / air.loudest : (1 - t) / (1 - air.loudest);
    noise[i] = static_cast<float>(band[side] * swell * swell);
  }
  const double gain = peak * air.share / Peak(noise);
  const size_t start = 2 * Frames(air.atMs);
  if (sound.size() < start + noise.size()) sound.resize(start + noise.size());
  for (size_t i = 0; i < noise.size(); ++i) sound[start + i] += static_cast<float>(noise[i] * gain);
}

// What rings on after the end is heard at the beginning.
void Close(Sound& sound, size_t frames) {
  // With a circle of 8 samples, sample 9 is added to sample 1. Even indexes land on even ones, so
  // the sides stay apart.
  for (size_t i = 2 * frames; i < sound.size(); ++i) sound[i % (2 * frames)] += sound[i];
  sound.resize(2 * frames);
}

void FadeEnd(Sound& sound, double lengthMs) {
  sound.resize(2 * Frames(lengthMs));
  // The last two fifths fade: a sound of 600 ms starts to fade at 360 ms. i runs backwards from
  // the end, where the factor is 0.
  const size_t fade = sound.size() * 2 / 5;
  for (size_t i = 0; i < fade; ++i) {
    const double left = double(i) / fade;
    sound[sound.size() - 1 - i] *= static_cast<float>(left * left * (3 - 2 * left));
  }
}

}  // namespace

std::string MakeSound(const std::filesystem::path& abcFile) {
  const Wishes wishes = ReadWishes(abcFile);
  const Score score(abcFile);
  constexpr double kRingMs = 4000;
  double endMs = 0;
  int endTick = 0;
  for (const ScoreNote& note : score.Notes()) {
    // Notes lie on the level clock, while the sound begins with the tune, so the lead is taken
    // off.
    endMs = std::max(endMs, note.endMs - Score::kLeadMs);
    endTick = std::max(endTick, note.tick + note.ticks);
  }
  Sound sound = PlayMidi(score.Midi(), Frames(endMs + kRingMs));
  Centre(sound);
  if (wishes.feltHz > 0) Soften(sound, wishes.feltHz);
  // Taken before any noise is added, so that one air doesn't raise the level of the next.
  const double tones = Peak(sound);
  for (const Air& air : wishes.airs) AddAir(sound, air, tones);
  if (wishes.loops)
    Close(sound, Frames(score.MsAt(score.BarStart(score.BarOf(endTick - 1) + 1)) - Score::kLeadMs));
  else
    FadeEnd(sound, wishes.lengthMs > 0 ? wishes.lengthMs : endMs + 2000);
  // A peak of -18 dB becomes a factor of about 0.126 of full scale.
  const double gain = std::pow(10, wishes.peakDb / 20) / Peak(sound);
  for (float& value : sound) value *= static_cast<float>(gain);
  return EncodeOgg(sound, abcFile.stem().string());
}

}  // namespace pack
