#pragma once

#include "engine/base/handle.h"
#include "engine/ui/graphic.h"

namespace Proj_Pvlo::UI {

// The cover of a song in an image. One that arrives after another song has been asked for is dropped.
class SongCover : public engine::Mortal {
 public:
  void Show(int musicId, engine::Image* image);

 private:
  int musicId_ = 0;
  engine::Handle<engine::Image> image_;
};

}  // namespace Proj_Pvlo::UI
