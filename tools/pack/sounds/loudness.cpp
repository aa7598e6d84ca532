/*
 * Measures the loudness of stereo sound whose samples alternate between the sides. Powers filters
 * each side and adds up its mean square per tenth of a second; Loudness averages these over longer
 * blocks, leaves out the soft ones and turns the mean of the rest into LUFS.
 */
#include "pack/sounds/loudness.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

#include "pack/sounds/tones.h"

namespace pack {
namespace {

constexpr double kSilence = -70;  // LUFS

// One second-order filter, for one side.
class Filter {
 public:
  // A shelf that lifts high tones, as a head does; gainDb 0: a high-pass.
  Filter(double hz, double gainDb, double quality) {
    const double k = std::tan(std::numbers::pi * hz / kRate), over = 1 + k / quality + k * k;
    const double high = std::pow(10, gainDb / 20), middle = std::pow(high, 0.4996667741545416);
    if (gainDb > 0) {
      b_[0] = (high + middle * k / quality + k * k) / over;
      b_[1] = 2 * (k * k - high) / over;
      b_[2] = (high - middle * k / quality + k * k) / over;
    }
    a_[0] = 2 * (k * k - 1) / over;
    a_[1] = (1 - k / quality + k * k) / over;
  }

  // The order matters: state_[0] needs the old state_[1], which the next line replaces.
  double Next(double value) {
    const double out = b_[0] * value + state_[0];
    state_[0] = b_[1] * value - a_[0] * out + state_[1];
    state_[1] = b_[2] * value - a_[1] * out;
    return out;
  }

 private:
  // With gainDb 0 the b_ values stay 1, -2, 1. Their sum is 0, so a constant offset is filtered
  // out.
  double b_[3] = {1, -2, 1}, a_[2] = {}, state_[2] = {};
};

// The logarithm needs a power above 0. A power of 0.01 gives -20 - 0.691 = -20.691.
double Lufs(double power) {
  return power > 0 ? 10 * std::log10(power) - 0.691 : kSilence;
}

double Mean(const std::vector<double>& values) {
  return values.empty() ? 0 : std::accumulate(values.begin(), values.end(), 0.0) / values.size();
}

// Of both sides, a value for every tenth of a second.
std::vector<double> Powers(const std::vector<float>& sound) {
  // Counts samples of both sides; what is left over at the end, less than a tenth of a second, is
  // dropped.
  const size_t part = 2 * Frames(100);
  std::vector<double> powers(sound.size() / part, 0);
  for (size_t side = 0; side < 2; ++side) {
    // Made anew for each side, since a filter remembers the samples before.
    Filter head(1681.974450955533, 3.999843853973347, 0.7071752369554196);
    Filter lows(38.13547087602444, 0, 0.5003270373238773);
    for (size_t i = side; i < powers.size() * part; i += 2) {
      const double heard = lows.Next(head.Next(sound[i]));
      powers[i / part] += heard * heard / (part / 2);
    }
  }
  return powers;
}

}  // namespace

double Loudness(const std::vector<float>& sound) {
  constexpr size_t kBlock = 4;  // tenths of a second
  const std::vector<double> powers = Powers(sound);
  std::vector<double> blocks;
  // Blocks overlap: each starts a tenth after the one before. Sound shorter than four tenths gives
  // no block and so kSilence.
  for (size_t i = 0; i + kBlock <= powers.size(); ++i) {
    blocks.push_back(std::accumulate(&powers[i], &powers[i] + kBlock, 0.0) / kBlock);
  }
  std::erase_if(blocks, [](double power) { return Lufs(power) < kSilence; });
  // Relative to the sound itself: with a mean of -20, blocks below -30 are left out.
  const double soft = Lufs(Mean(blocks)) - 10;
  std::erase_if(blocks, [&](double power) { return Lufs(power) < soft; });
  return Lufs(Mean(blocks));
}

}  // namespace pack
