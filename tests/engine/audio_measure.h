#pragma once

#include <cmath>
#include <cstddef>
#include <numbers>
#include <vector>

// What an ear would find out about interleaved stereo at 48 kHz. Times are in seconds.
namespace measure {

constexpr double kRate = 48000;
constexpr const char* kSoundFont = "/usr/share/sounds/sf3/FluidR3Mono_GM.sf3";

using Sound = std::vector<float>;

inline Sound Part(const Sound& sound, double from, double to) {
  auto at = [&](double seconds) { return sound.begin() + 2 * std::lround(seconds * kRate); };
  return Sound(at(from), at(to));
}

inline double Peak(const Sound& sound) {
  double peak = 0;
  for (float sample : sound) peak = std::fmax(peak, std::fabs(sample));
  return peak;
}

inline double Loudness(const Sound& sound) {
  double sum = 0;
  for (float sample : sound) sum += double{sample} * sample;
  return std::sqrt(sum / static_cast<double>(sound.size()));
}

// The share of one pitch in the left channel.
inline double Strength(const Sound& sound, double hertz) {
  double re = 0, im = 0;
  std::size_t frames = sound.size() / 2;
  for (std::size_t i = 0; i < frames; ++i) {
    double angle = 2 * std::numbers::pi * hertz * static_cast<double>(i) / kRate;
    double window =
        0.5 - 0.5 * std::cos(2 * std::numbers::pi * static_cast<double>(i) / static_cast<double>(frames));
    re += window * sound[2 * i] * std::cos(angle);
    im += window * sound[2 * i] * std::sin(angle);
  }
  return 4 * std::hypot(re, im) / static_cast<double>(frames);
}

inline double KeyHertz(double key) {
  return 440 * std::pow(2.0, (key - 69) / 12);
}

// The key whose fundamental is strongest, in steps of 5 cents.
inline double Key(const Sound& sound, double lowest, double highest) {
  double best = 0, bestKey = 0;
  for (double key = lowest; key <= highest; key += 0.05) {
    double strength = Strength(sound, KeyHertz(key));
    if (strength > best) best = strength, bestKey = key;
  }
  return bestKey;
}

// When the sound first gets louder than a tenth of its peak.
inline double Onset(const Sound& sound) {
  double threshold = Peak(sound) / 10;
  for (std::size_t i = 0; i < sound.size(); ++i) {
    if (std::fabs(sound[i]) > threshold) return static_cast<double>(i / 2) / kRate;
  }
  return -1;
}

}  // namespace measure
