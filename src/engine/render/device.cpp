#include "engine/render/device.h"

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
  ++number;
}

std::shared_ptr<Texture> Device::MakeTexture(int width, int height, TextureFormat, const uint8_t*, bool,
                                             bool) {
  return std::make_shared<NullTexture>(width, height);
}

}  // namespace engine
