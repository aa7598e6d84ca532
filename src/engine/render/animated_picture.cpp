/*
 * Decodes a WebP animation one frame per call, starting over after the last, and keeps the opened
 * file and the position between calls.
 */
#include "engine/render/animated_picture.h"

#include <webp/decode.h>
#include <webp/demux.h>

namespace engine {

bool AnimatedPicture::Next(Frame& frame) {
  if (!frames_) {
    // The demuxer doesn't copy the bytes, so file_ must stay unchanged while frames_ is in use.
    const WebPData data{reinterpret_cast<const uint8_t*>(file_.data()), file_.size()};
    frames_ = {WebPDemux(&data), WebPDemuxDelete};
  }
  const uint32_t count = frames_ ? WebPDemuxGetI(frames_.get(), WEBP_FF_FRAME_COUNT) : 0;
  WebPIterator packed;
  if (count == 0 || !WebPDemuxGetFrame(frames_.get(), number_ + 1, &packed)) return false;
  // With three frames number_ goes 0, 1, 2, 0. It moves on before the decoding, so the next call
  // passes over an unreadable frame.
  number_ = (number_ + 1) % static_cast<int>(count);
  Pixels& pixels = frame.pixels;
  pixels.width = packed.width;
  pixels.height = packed.height;
  pixels.rgba.resize(size_t{4} * pixels.width * pixels.height);
  frame.seconds = static_cast<float>(packed.duration) / 1000;
  const bool isRead = WebPDecodeRGBAInto(packed.fragment.bytes, packed.fragment.size, pixels.rgba.data(),
                                         pixels.rgba.size(), 4 * pixels.width) != nullptr;
  WebPDemuxReleaseIterator(&packed);
  return isRead;
}

}  // namespace engine
