#pragma once

#include <algorithm>
#include <cstdint>
#include <numeric>
#include <optional>
#include <utility>
#include <vector>

#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {

// Base of the entries of a weighted draw.
struct RandomObject {
  int32_t Weight = 0;
};

// The game's one source of chance. Main thread.
class RandomHelper {
 public:
  // Tests repeat a run by its seed.
  static void Seed(uint64_t seed);
  static int64_t Range(int64_t least,
                       int64_t end);  // from least up to, not including, end; least when there is none
  static float Range(float least, float most);
  static double Value();  // from 0 up to, not including, 1

  // Raises for an empty list.
  template <class List>
  static auto& Random(List& list) {
    if (list.size() == 0) throw GameFrameException("A random element of an empty list was asked for.");
    return *std::next(list.begin(), Range(int64_t{0}, static_cast<int64_t>(list.size())));
  }

  // Draws `count` different entries, those of more weight more often; Weight is a member of the entry or of
  // what it points to. None when the list has fewer.
  template <class T>
  static std::optional<std::vector<T>> GetRandomWeight(const std::vector<T>& list, int32_t count) {
    if (count <= 0 || std::cmp_less(list.size(), count)) return std::nullopt;
    if (std::cmp_equal(list.size(), count)) return list;
    std::vector<int64_t> weights;
    for (const T& entry : list) weights.push_back(WeightOf(entry));
    std::vector<T> drawn;
    for (const size_t i : DrawByWeight(weights, static_cast<size_t>(count))) drawn.push_back(list[i]);
    return drawn;
  }

  // Up to `maxNum` different entries, all of them when there are no more.
  template <class T>
  static std::vector<T> RandomGetNum(std::vector<T> list, int32_t maxNum) {
    std::vector<T> drawn;
    while (!list.empty() && std::cmp_less(drawn.size(), maxNum)) {
      auto& entry = Random(list);
      drawn.push_back(std::exchange(entry, list.back()));
      list.pop_back();
    }
    return drawn;
  }

  // A number from min to max - 1 that is not among the used ones; raises when none is free.
  static int32_t RandomId(int32_t min, int32_t max, const std::vector<int32_t>& usedIds);

 private:
  template <class T>
  static int64_t WeightOf(const T& entry) {
    if constexpr (requires { entry.Weight; }) {
      return entry.Weight;
    } else {
      return entry->Weight;
    }
  }
  static std::vector<size_t> DrawByWeight(const std::vector<int64_t>& weights, size_t count);
};

}  // namespace GameFrame
