/*
 * Draws numbers, weighted picks and free ids from one Mersenne Twister, seeded by the system's
 * random device or by Seed. The functions share its state without a lock, and one more draw
 * anywhere shifts the results of those after it.
 */
#include "framework/core/text/random_helper.h"

#include <random>

namespace GameFrame {
namespace {

std::mt19937_64& Generator() {
  static std::mt19937_64 generator{std::random_device{}()};
  return generator;
}

}  // namespace

void RandomHelper::Seed(uint64_t seed) {
  Generator().seed(seed);
}

int64_t RandomHelper::Range(int64_t least, int64_t end) {
  if (end <= least) return least;
  return std::uniform_int_distribution<int64_t>(least, end - 1)(Generator());
}
double RandomHelper::Value() {
  // The top 53 bits fill a double's precision exactly, so the largest result is 1 - 2^-53 and
  // never rounds up to 1.
  return static_cast<double>(Generator()() >> 11) * 0x1p-53;
}
float RandomHelper::Range(float least, float most) {
  return static_cast<float>(least + (static_cast<double>(most) - least) * Value());
}

// Keys are the weight plus a random number from 1 to sum, and the highest win. Weights 1 and 3
// give sum 6, so keys 2 to 7 and 4 to 9. The count must not exceed the number of weights.
std::vector<size_t> RandomHelper::DrawByWeight(const std::vector<int64_t>& weights, size_t count) {
  int64_t sum = 0;
  for (const int64_t weight : weights) sum += weight + 1;
  std::vector<std::pair<int64_t, size_t>> keys;
  for (size_t i = 0; i < weights.size(); ++i) keys.emplace_back(weights[i] + Range(int64_t{0}, sum) + 1, i);
  std::stable_sort(keys.begin(), keys.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
  std::vector<size_t> drawn;
  for (size_t i = 0; i < count; ++i) drawn.push_back(keys[i].second);
  return drawn;
}

int32_t RandomHelper::RandomId(int32_t min, int32_t max, const std::vector<int32_t>& usedIds) {
  std::vector<int32_t> free;
  for (int32_t id = min; id < max; ++id) {
    if (std::find(usedIds.begin(), usedIds.end(), id) == usedIds.end()) free.push_back(id);
  }
  if (free.empty()) throw GameFrameException("All ids are in use.");
  return Random(free);
}

}  // namespace GameFrame
