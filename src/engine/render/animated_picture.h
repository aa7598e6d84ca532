#pragma once
#include <memory>
#include <span>
#include <vector>

#include "engine/render/texture.h"

namespace engine {

// A picture of several frames (GIF, WebP), ready to be shown one after another.
struct AnimatedPicture {
  struct Frame {
    Pixels pixels;
    float seconds = 0.1f;  // how long it stays
  };
  std::vector<Frame> frames;

  // One frame for pictures that stand still; none when it can't be read. Any thread.
  static AnimatedPicture Decode(std::span<const uint8_t> file);
  float Seconds() const;
  // The frame to show so long after the start; it runs in a circle.
  int FrameAt(float seconds) const;
};

}  // namespace engine
