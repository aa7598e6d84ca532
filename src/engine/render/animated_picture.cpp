#include "engine/render/animated_picture.h"

#include <SDL2/SDL_image.h>

#include <algorithm>
#include <cmath>

#include "engine/render/surface.h"

namespace engine {
namespace {

constexpr float kShortest = 0.02f,
                kUsual = 0.1f;  // files that name no time, or next to none, mean the usual one

}  // namespace

AnimatedPicture AnimatedPicture::Decode(std::span<const uint8_t> file) {
  AnimatedPicture picture;
  SDL_RWops* source = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  IMG_Animation* animation = source ? IMG_LoadAnimation_RW(source, 1) : nullptr;
  if (!animation) {
    if (Pixels still = Pixels::Decode(file); !still.rgba.empty())
      picture.frames.push_back({std::move(still), kUsual});
    return picture;
  }
  for (int i = 0; i < animation->count; ++i) {
    const float seconds = animation->delays[i] / 1000.f;
    picture.frames.push_back({FromSurface(animation->frames[i]), seconds < kShortest ? kUsual : seconds});
  }
  IMG_FreeAnimation(animation);
  return picture;
}

float AnimatedPicture::Seconds() const {
  float sum = 0;
  for (const Frame& frame : frames) sum += frame.seconds;
  return sum;
}

int AnimatedPicture::FrameAt(float seconds) const {
  const float whole = Seconds();
  if (whole <= 0) return 0;
  float rest = std::fmod(std::max(seconds, 0.f), whole);
  for (size_t i = 0; i < frames.size(); ++i) {
    rest -= frames[i].seconds;
    if (rest < 0) return static_cast<int>(i);
  }
  return static_cast<int>(frames.size()) - 1;
}

}  // namespace engine
