/*
 * Sets up what the app stands on, from one set of options: folders, clock, window, sound and the
 * engine's components, in that order. A command makes the run scripted, with a hidden window, a
 * clock and luck under control, and an offline sound device that offline_ points to. Missing
 * content, a user folder that can't be written or a window that doesn't open end the constructor
 * with a runtime_error.
 */
#include "app/device.h"

#include <unistd.h>

#include <filesystem>
#include <stdexcept>

#ifdef __GLIBC__
#include <malloc.h>
#endif

#include "engine/app/engine_components.h"
#include "engine/app/window.h"
#include "engine/assets/template.h"
#include "engine/audio/audio_device.h"
#include "engine/audio/offline_device.h"
#include "engine/base/clock.h"
#include "engine/files/files.h"
#include "engine/scene/scenes.h"
#include "framework/core/text/random_helper.h"

namespace app {

namespace {

// The game can't do without: songs that arrive are kept there, too.
void OpenUserFolder() {
  const std::string& folder = engine::files::UserFolder();
  // With an error code, create_directories reports trouble instead of throwing, and a folder that
  // already exists is no error. Hence the second question, whether files can be made in it.
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  if (error || ::access(folder.c_str(), W_OK | X_OK) != 0)
    throw std::runtime_error(folder +
                             " can't be written; name another folder for the player's data by --user DIR");
  engine::files::DeleteHalfWritten(folder);
}

constexpr const char* kInstead =
    "\nWithout a window the game is played by a text of commands, such as:"
    "\n  ./run script tests/play/first_song.txt --no-drawing"
    "\n./run --help tells more.";

// The heap would keep the room of pictures and recordings that are long gone, once for each thread.
void GiveMemoryBack() {
#ifdef __GLIBC__
  // Blocks from 256 KiB up get a mapping of their own, which goes back to the system when freed.
  // Setting the threshold also stops glibc from raising it by itself. Two arenas at most keep many
  // threads from each holding a heap.
  mallopt(M_MMAP_THRESHOLD, 256 << 10);
  mallopt(M_ARENA_MAX, 2);
#endif
}

}  // namespace

Device::Device(const Options& options) {
  GiveMemoryBack();
  engine::files::SetContentFolder(options.contentFolder.empty() ? KEYLIGHT_CONTENT : options.contentFolder);
  // The list stands for the whole content: without it the constructor stops before a folder is
  // made or a window opened.
  if (!engine::files::Exists(engine::files::ContentFolder() + "/ABFiles.txt"))
    throw std::runtime_error("There is no packed content in " + engine::files::ContentFolder());
  if (!options.userFolder.empty()) engine::files::SetUserFolder(options.userFolder);
  OpenUserFolder();

  const bool scripted = !options.command.empty();
  if (scripted) {
    // A date from the options makes a scripted run start at the same time whenever it is played;
    // without one it starts from now.
    engine::Clock::TakeOver(options.date.value_or(engine::Clock::LocalNow()));
    GameFrame::RandomHelper::Seed(1);  // the same luck each time
  }
  engine::WindowOptions window;
  window.width = options.width;
  window.height = options.height;
  window.fullscreen = options.fullscreen;
  window.hidden = scripted;
  window.drawing = options.drawing;
  std::string error;
  if (!engine::Window::Open(window, error)) throw std::runtime_error(error + kInstead);

  if (scripted) {
    auto sound = std::make_unique<engine::OfflineAudioDevice>();
    // The pointer is taken before the device is moved away. It owns nothing and holds only as long
    // as this device stays the main one.
    offline_ = sound.get();
    engine::AudioDevice::SetMain(std::move(sound));
  } else {
    engine::AudioDevice::SetMain(options.sound ? engine::AudioDevice::Open()
                                               : engine::AudioDevice::OpenNull());
  }
  engine::RegisterEngineComponents();
}

Device::~Device() {
  // Scenes go first, while the sound and the window that their objects may use still stand. If the
  // constructor throws, this destructor doesn't run.
  engine::Scenes::Clear();
  engine::AudioDevice::SetMain(nullptr);
  engine::Window::Close();
}

}  // namespace app
