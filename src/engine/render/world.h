#pragma once
namespace engine {

class BatchPainter;

// Clears the picture and draws what the scene's cameras see, by their depth.
class World {
 public:
  static void Draw(BatchPainter& painter);
};

}  // namespace engine
