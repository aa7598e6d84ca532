#pragma once

#include <memory>
#include <string_view>

#include "engine/base/math.h"

namespace debugger {

// The layer over the game that the debugger is drawn on, with its letters, and the touches and keys that are
// meant for it. Lengths are pixels divided by the scale; y points down.
class Gui {
 public:
  Gui();
  ~Gui();
  Gui(const Gui&) = delete;
  Gui& operator=(const Gui&) = delete;

  // Between them the windows are described; pictures of the game show them from then on. Letters of new texts
  // wait until `showsTexts`.
  void Begin(float scale, float realSeconds, bool showsTexts);
  void End();

  // Letters beyond ASCII are made when a text that is to be shown first has them.
  static void NeedLetters(std::string_view text);

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace debugger
