#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/math.h"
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
// Values: alpha, scale, scaleX, scaleY, turn (degrees clockwise), x, y, z (added to the place where it first
// stood), fill, active, color. An empty target is the object itself.
class Animator : public ComponentOf<Animator> {
 public:
  enum class Value { Alpha, Scale, ScaleX, ScaleY, Turn, X, Y, Z, Fill, Active, Color };
  struct Track {
    std::string target;
    Value value = Value::Alpha;
    std::vector<float> times;
    std::vector<Vec4> values;  // colours use all four
    Ease ease = Ease::Linear;  // from each key to the next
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
  void LoadInner(const TemplateNode& element) override;
  void OnEnable() override;
  void OnFrame(float seconds) override;
  unsigned Steps() const override { return kFrame; }

  Animator() = default;
  // A copy begins anew, on its own objects.
  Animator(const Animator& other) : ComponentOf(other), speed(other.speed), clips_(other.clips_) {}

 private:
  struct Place {
    Handle<SceneObject> object;
    Vec3 position;
  };
  void FindTargets();
  void Apply(float time);
  void Set(SceneObject* object, Value value, const Vec4& now);

  std::shared_ptr<const std::vector<Clip>> clips_;
  const Clip* playing_ = nullptr;
  std::vector<Handle<SceneObject>> targets_;  // one a track
  std::vector<Place> places_;
  float time_ = 0;
};

}  // namespace engine
