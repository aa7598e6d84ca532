/*
 * Sorts its own copy of the measured values and stores mean, percentiles and maximum as counters
 * named after the given prefix.
 */
#pragma once

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

// Shows how measured values are spread, as counters of a benchmark.
inline void ReportSpread(benchmark::State& state, const std::string& name, std::vector<double> values) {
  if (values.empty()) return;
  std::sort(values.begin(), values.end());
  // The index is rounded down, without interpolation: of 20 values, 0.95 * 19 = 18.05 picks
  // values[18], the second largest.
  auto part = [&](double share) { return values[static_cast<std::size_t>(share * (values.size() - 1.0))]; };
  double sum = 0;
  for (double value : values) sum += value;
  state.counters[name + "_mean"] = sum / static_cast<double>(values.size());
  state.counters[name + "_p50"] = part(0.5);
  state.counters[name + "_p95"] = part(0.95);
  state.counters[name + "_p99"] = part(0.99);
  state.counters[name + "_max"] = values.back();
}
