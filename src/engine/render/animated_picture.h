#pragma once
#include <memory>
#include <string>

#include "engine/render/texture.h"

struct WebPAnimDecoder;

namespace engine {

// A moving picture (WebP) that is unpacked while it runs: one frame of it lies in memory, however long it is.
class AnimatedPicture {
 public:
  struct Frame {
    Pixels pixels;
    float seconds = 0;  // how long it stays
  };

  explicit AnimatedPicture(std::string file) : file_(std::move(file)) {}
  // The first one comes again after the last. Without pixels: it can't be read. Pixels that are no longer
  // needed give their memory to the next. Any thread, but one at a time.
  Frame Next(Pixels used = {});

 private:
  bool Open();

  std::string file_;
  std::shared_ptr<WebPAnimDecoder> decoder_;
  int width_ = 0, height_ = 0, shownUntil_ = 0;  // milliseconds
};

}  // namespace engine
