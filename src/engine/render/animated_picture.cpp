#include "engine/render/animated_picture.h"

#include <webp/demux.h>

#include <utility>

namespace engine {

bool AnimatedPicture::Open() {
  if (decoder_) return true;
  const WebPData data{reinterpret_cast<const uint8_t*>(file_.data()), file_.size()};
  decoder_ = {WebPAnimDecoderNew(&data, nullptr), WebPAnimDecoderDelete};
  WebPAnimInfo info;
  if (!decoder_ || !WebPAnimDecoderGetInfo(decoder_.get(), &info)) return false;
  width_ = static_cast<int>(info.canvas_width);
  height_ = static_cast<int>(info.canvas_height);
  return true;
}

AnimatedPicture::Frame AnimatedPicture::Next(Pixels used) {
  if (!Open()) return {};
  if (!WebPAnimDecoderHasMoreFrames(decoder_.get())) {
    WebPAnimDecoderReset(decoder_.get());
    shownUntil_ = 0;
  }
  uint8_t* rgba = nullptr;
  int until = 0;
  if (!WebPAnimDecoderGetNext(decoder_.get(), &rgba, &until)) return {};
  const float seconds = static_cast<float>(until - std::exchange(shownUntil_, until)) / 1000;
  used.rgba.assign(rgba, rgba + size_t{4} * width_ * height_);
  return {{width_, height_, std::move(used.rgba)}, seconds};
}

}  // namespace engine
