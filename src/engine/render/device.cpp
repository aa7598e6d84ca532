/*
 * Keeps the current device behind Get and Set and supplies the null device's textures, which
 * remember their size but take no pixels and also serve other devices as a fallback.
 */
#include "engine/render/device.h"

#include "engine/render/texture_levels.h"

namespace engine {
namespace {

class NullTexture final : public Texture {
 public:
  NullTexture(int width, int height) { width_ = width, height_ = height; }
  void Write(int, int, const Pixels&) override {}
};

std::unique_ptr<Device>& Current() {
  static std::unique_ptr<Device> device = std::make_unique<Device>();
  return device;
}

int number = 1;

}  // namespace

int Device::Number() {
  return number;
}

Device& Device::Get() {
  return *Current();
}

void Device::Set(std::unique_ptr<Device> device) {
  Current() = device ? std::move(device) : std::make_unique<Device>();
  // Counts even when the null device comes back. It starts at 1, so a holder that begins at 0
  // finds itself outdated at its first comparison.
  ++number;
}

std::shared_ptr<Texture> Device::MakeTexture(TextureLevels picture, bool, std::function<TextureLevels()>) {
  return std::make_shared<NullTexture>(picture.levels[0].width, picture.levels[0].height);
}

std::shared_ptr<Texture> Device::Keep(int width, int height) {
  return std::make_shared<NullTexture>(width, height);
}

std::shared_ptr<Texture> Device::MakeCoverage(int width, int height) {
  return std::make_shared<NullTexture>(width, height);
}

}  // namespace engine
