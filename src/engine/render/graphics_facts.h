#pragma once

#include <string>

namespace engine {

// What the graphics driver said about itself when the window was opened.
struct GraphicsFacts {
  std::string renderer, vendor, version, shaders;
  int mostPixels = 0, mostCubePixels = 0, targets = 0, samples = 0;

  static GraphicsFacts& Get() {
    static GraphicsFacts facts;
    return facts;
  }
};

}  // namespace engine
