/*
 * Lets scripts change the window's size, safe area and focus, and keep its picture and sound in
 * files; changes to the window are followed by frames in which the game can react.
 */
#include "engine/app/window.h"
#include "app/script/commands.h"
#include "app/script/script.h"
#include "engine/audio/offline_device.h"

namespace app {

using engine::Window;

namespace {

void Resize(Script& script, const Words& words) {
  Window::Resize(words.Whole(1), words.Whole(2));
  script.Frames(2);
}

void CutNotch(Script& script, const Words& words) {
  const engine::Vec2 size = Window::Size();
  const auto width = static_cast<float>(words.Number(1));
  // The area is worked out from the present size: 40 pixels in a window of 1280 by 720 leave 1240
  // by 720, beginning at x 40.
  Window::SetSafeArea({width, 0, size.x - width, size.y});
  script.Frames(2);
}

void Focus(Script& script, const Words& words) {
  // Any word but "back" counts as lost; with no listener set, only the frame passes.
  if (Window::onFocus) Window::onFocus(words.Text(1) == "back");
  script.Frames();
}

void TakePicture(Script&, const Words& words) {
  if (!Window::Screenshot().SavePng(words.Text(1))) Fail("the picture can't be written");
}

void RecordSound(Script& script, const Words& words) {
  if (!script.Sound().RecordTo(words.Text(1))) Fail("the recording can't be written");
}

}  // namespace

void AddWindowCommands() {
  Script::AddCommand("size", "size WIDTH HEIGHT", Resize);
  Script::AddCommand("notch", "notch PIXELS  that the left edge of the screen loses to it; after every size",
                     CutNotch);
  Script::AddCommand("focus", "focus lost|back", Focus);
  Script::AddCommand("shot", "shot FILE.png  take a picture of the window", TakePicture);
  Script::AddCommand("sound", "sound FILE.wav  the sound goes to the file from here on", RecordSound);
}

}  // namespace app
