/*
 * Turns script commands into touches, typed text and keys, which are pushed into the engine's
 * input as if a player had made them. Since the game reads input in its frames, the commands let
 * frames pass between pushes, so that a start and an end are seen apart. Fingers put down by press
 * stay in a shared list until release lifts them all.
 */
#include <algorithm>
#include <vector>

#include "app/script/commands.h"
#include "app/script/parts.h"
#include "app/script/script.h"
#include "engine/input/input.h"

namespace app {

using engine::TouchPhase;
using engine::Vec2;

namespace {

// The place in the list is the finger's number: the first press is finger 0, the next 1.
std::vector<Vec2> fingers;  // that lie on the screen

void Touch(TouchPhase phase, Vec2 point, int finger = 0) {
  engine::Input::PushTouch(finger, phase, point);
}

void Tap(Script& script, const Words& words) {
  // Found once, so the finger lifts where it came down even if the part moves meanwhile.
  const Vec2 point = PointAt(words, 1);
  Touch(TouchPhase::Began, point);
  script.Wait(0.05);
  Touch(TouchPhase::Ended, point);
  script.Frames(2);
}

void Press(Script& script, const Words& words) {
  // The size before the push is the number of the new finger, so this must come ahead of
  // push_back.
  Touch(TouchPhase::Began, PointAt(words, 1), static_cast<int>(fingers.size()));
  fingers.push_back(PointAt(words, 1));
  script.Frames();
}

void Release(Script& script, const Words&) {
  for (size_t i = 0; i < fingers.size(); ++i) Touch(TouchPhase::Ended, fingers[i], static_cast<int>(i));
  fingers.clear();
  script.Frames(2);
}

void Drag(Script& script, const Words& words) {
  const Vec2 from = PointAt(words, 1), to = PointAt(words, 3);
  // At least two moves, however short the time: 0.01 seconds at 60 frames a second come to 0 steps
  // and are raised to 2.
  const int steps = std::max(2, static_cast<int>(words.Number(5, 0.3) / script.FrameSeconds()));
  Touch(TouchPhase::Began, from);
  for (int i = 1; i <= steps; ++i) {
    script.Frames();
    // The share runs from 1/steps to exactly 1, so the last move lies on the end point.
    Touch(TouchPhase::Moved, from + (to - from) * (float(i) / steps));
  }
  script.Frames();
  Touch(TouchPhase::Ended, to);
  script.Frames();
}

void Type(Script& script, const Words& words) {
  engine::Input::PushTyped(words.Text(1));
  script.Frames();
}

void Compose(Script& script, const Words& words) {
  engine::Input::PushComposed(words.Text(1, ""));
  script.Frames();
}

void Key(Script& script, const Words& words) {
  // Without a state the key goes down for one frame and up again; "down" leaves it held until a
  // later "up".
  const std::string state = words.Text(2, "");
  if (state != "up") engine::Input::PushKey(words.Text(1), true);
  script.Frames();
  if (state != "down") engine::Input::PushKey(words.Text(1), false);
  script.Frames();
}

}  // namespace

void AddTouchCommands() {
  Script::AddCommand(
      "tap",
      "tap SCREEN.PART | tap X Y  pixels from the upper left; PART[2]: the second of that name,\n"
      "  PART/0: its first child; further parts below it after another dot",
      Tap);
  Script::AddCommand(
      "press", "press SCREEN.PART | press X Y  like tap, but the finger stays down; the next one is another",
      Press);
  Script::AddCommand("release", "release  lift them again where they were pressed", Release);
  Script::AddCommand("drag", "drag X1 Y1 X2 Y2 [SECONDS]", Drag);
  Script::AddCommand("type", "type TEXT", Type);
  Script::AddCommand("compose", "compose [TEXT]  what an input method is still putting together", Compose);
  Script::AddCommand("key", "key NAME [down|up]", Key);
}

}  // namespace app
