#pragma once

namespace engine {

// Keeps loud chords from clipping: turns the sound down quickly and back up slowly; peaks that slip through
// are rounded off. What stays below the threshold passes unchanged.
class Limiter {
 public:
  explicit Limiter(int sampleRate) : releasePerFrame_(1.0f / (0.25f * static_cast<float>(sampleRate))) {}

  void Process(float* stereo, int frames);

 private:
  float gain_ = 1;
  float releasePerFrame_;
};

}  // namespace engine
