#pragma once

#include <array>
#include <cstddef>
#include <vector>

namespace engine {

// The room that the piano stands in: a little reverberation. It is our own because the synthesiser's
// allocates memory for every block.
class Room {
 public:
  explicit Room(int sampleRate);

  // Adds the room's answer to interleaved stereo.
  void Add(float* stereo, int frames);

 private:
  static constexpr int kLines = 8;

  struct Delay {
    std::vector<float> samples;
    std::size_t at = 0;

    float Oldest() const { return samples[at]; }
    void Write(float sample) {
      samples[at] = sample;
      if (++at == samples.size()) at = 0;
    }
  };

  float Spread(float sample);

  std::array<Delay, 3> spreaders_;
  std::array<Delay, kLines> lines_;
  std::array<float, kLines> keep_;    // what a line keeps each time round
  std::array<float, kLines> dull_{};  // walls swallow the treble first
};

}  // namespace engine
