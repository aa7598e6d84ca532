#pragma once
#include <memory>
#include <string>

#include "engine/render/texture.h"

struct WebPDemuxer;

namespace engine {

// A moving picture (WebP, each frame whole) that is unpacked while it runs, however long it is.
class AnimatedPicture {
 public:
  struct Frame {
    Pixels pixels;
    float seconds = 0;  // how long it stays
  };

  explicit AnimatedPicture(std::string file) : file_(std::move(file)) {}
  // Unpacks the next one into the memory of an old one; the first one comes again after the last. False: it
  // can't be read. Any thread, but one at a time.
  bool Next(Frame& frame);

 private:
  std::string file_;
  std::shared_ptr<WebPDemuxer> frames_;
  int number_ = 0;
};

}  // namespace engine
