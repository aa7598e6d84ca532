#pragma once

#include <atomic>
#include <cstdint>
#include <memory>

namespace engine {

// What the callback reads of a recording. Written once, from the front; frames below `ready` never change
// again.
struct ClipSamples {
  std::unique_ptr<std::int16_t[]> samples;  // interleaved
  int channels = 1;
  int sampleRate = 48000;
  std::atomic<std::int64_t> frames{0};  // an estimate until the file is decoded to its end
  std::atomic<std::int64_t> ready{0};
};

}  // namespace engine
