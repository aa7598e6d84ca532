#include "app/device.h"

#include <stdexcept>

#include "engine/app/window.h"
#include "engine/assets/template.h"
#include "engine/audio/audio_device.h"
#include "engine/audio/offline_device.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/scene/scenes.h"

namespace app {

Device::Device(const Options& options) {
  engine::files::SetContentFolder(options.contentFolder.empty() ? KEYLIGHT_CONTENT : options.contentFolder);
  if (!options.userFolder.empty()) engine::files::SetUserFolder(options.userFolder);

  const bool scripted = !options.command.empty();
  if (scripted) engine::Clock::TakeOver(engine::Clock::LocalNow());
  engine::WindowOptions window;
  window.width = options.width;
  window.height = options.height;
  window.fullscreen = options.fullscreen;
  window.hidden = scripted;
  window.drawing = options.drawing;
  std::string error;
  if (!engine::Window::Open(window, error)) throw std::runtime_error(error);

  if (scripted) {
    auto sound = std::make_unique<engine::OfflineAudioDevice>();
    offline_ = sound.get();
    engine::AudioDevice::SetMain(std::move(sound));
  } else {
    engine::AudioDevice::SetMain(options.sound ? engine::AudioDevice::Open()
                                               : engine::AudioDevice::OpenNull());
  }
  engine::RegisterEngineComponents();
}

Device::~Device() {
  engine::Scenes::Clear();
  engine::AudioDevice::SetMain(nullptr);
  engine::Window::Close();
}

}  // namespace app
