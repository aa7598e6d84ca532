#pragma once

#include <string>

namespace debugger {

// What the graphics driver says about itself. Read once, where its context is at hand.
struct GraphicsFacts {
  std::string renderer, vendor, version, shaders;
  int mostPixels = 0, mostCubePixels = 0, targets = 0, samples = 0;

  static void Read();
  static const GraphicsFacts& Get();
};

}  // namespace debugger
