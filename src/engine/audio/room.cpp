/*
 * Makes reverberation with a network of delay lines. The spreaders smear each input frame in time,
 * and the result goes into all eight lines. What leaves the lines is weakened and dulled, added to
 * the output and mixed back into them, so the echoes grow denser as they fade.
 */
#include "engine/audio/room.h"

#include <cmath>

namespace engine {
namespace {

constexpr float kLevel = 0.13f;
constexpr double kDecaySeconds = 1.3;  // to a thousandth
constexpr float kTreble = 0.65f;       // of 1: how bright the walls are
constexpr float kSpread = 0.6f;
// Without common divisors, so that echoes never fall together.
constexpr double kSpreaderMs[] = {4.77, 7.13, 10.91};
constexpr double kLineMs[] = {23.3, 27.1, 31.7, 36.1, 41.3, 46.9, 53.3, 59.7};

std::size_t Frames(double ms, int sampleRate) {
  return static_cast<std::size_t>(ms * sampleRate / 1000);
}

// Every line feeds all others, and no energy is won or lost on the way.
void Mix(std::array<float, 8>& values) {
  for (std::size_t half = 1; half < values.size(); half *= 2) {
    for (std::size_t i = 0; i < values.size(); ++i) {
      if (i & half) continue;
      float a = values[i], b = values[i + half];
      values[i] = a + b;
      values[i + half] = a - b;
    }
  }
  // One over the square root of 8: the three rounds of sums and differences have raised the energy
  // eightfold.
  for (float& value : values) value *= 0.35355339f;
}

}  // namespace

Room::Room(int sampleRate) {
  for (std::size_t i = 0; i < spreaders_.size(); ++i) {
    spreaders_[i].samples.resize(Frames(kSpreaderMs[i], sampleRate));
  }
  for (std::size_t i = 0; i < lines_.size(); ++i) {
    lines_[i].samples.resize(Frames(kLineMs[i], sampleRate));
    // Long and short lines must die away together, so a longer trip keeps less: 0.884 for 23.3 ms,
    // 0.728 for 59.7 ms.
    keep_[i] = static_cast<float>(std::pow(0.001, kLineMs[i] / 1000 / kDecaySeconds));
  }
}

float Room::Spread(float sample) {
  for (Delay& delay : spreaders_) {
    float old = delay.Oldest();
    // An all-pass: feeding back and forward by the same factor leaves the level of each pitch
    // alone and only blurs the timing.
    float in = sample - kSpread * old;
    delay.Write(in);
    sample = old + kSpread * in;
  }
  return sample;
}

void Room::Add(float* stereo, int frames) {
  for (int i = 0; i < frames; ++i) {
    float in = Spread(0.5f * (stereo[2 * i] + stereo[2 * i + 1]));
    std::array<float, kLines> values;
    for (std::size_t line = 0; line < lines_.size(); ++line) {
      dull_[line] += kTreble * (lines_[line].Oldest() * keep_[line] - dull_[line]);
      values[line] = dull_[line];
    }
    stereo[2 * i] += kLevel * (values[0] - values[2] + values[4] - values[6]);
    stereo[2 * i + 1] += kLevel * (values[1] - values[3] + values[5] - values[7]);
    Mix(values);
    // Overwrites the sample that Oldest() has given, so it must follow the reading loop.
    for (std::size_t line = 0; line < lines_.size(); ++line) lines_[line].Write(values[line] + in);
  }
}

}  // namespace engine
