#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "engine/tween/tween.h"

namespace engine {

// Plays clips that a template describes. Without a word from code the first clip starts when it is enabled.
//
//   <Add type="Animator">
//     <Clip name="idle" seconds="2" loop="true">
//       <Track target="lamp/glow" value="alpha" keys="0 0.4  1 1  2 0.4" ease="InOutQuad"/>
//     </Clip>
//   </Add>
//
// Values: alpha, scale, scaleX, scaleY, turn, x, y (added to the place in the template), z, fill, active, color.
class Animator : public ComponentOf<Animator> {
 public:
  struct Track {
    std::string target, value;
    std::vector<float> times, values;
    Ease ease = Ease::Linear;
  };
  struct Clip {
    std::string name;
    float seconds = 1;
    bool loop = false;
    std::vector<Track> tracks;
  };
  bool Play(std::string_view clip);  // from the start; false for an unknown one
  bool IsPlaying() const { return playing_ != nullptr; }
  float speed = 1;

  void AddClip(Clip clip);
  void OnEnable() override;
  void OnFrame(float seconds) override;
  unsigned Steps() const override { return kFrame; }

 private:
  struct Place {
    Handle<SceneObject> object;
    float x = 0, y = 0, z = 0;
  };
  void Apply(float time);
  std::shared_ptr<const std::vector<Clip>> clips_;
  const Clip* playing_ = nullptr;
  std::vector<Place> places_;  // one a track
  float time_ = 0;
};

}  // namespace engine
