#pragma once

#include <deque>
#include <functional>
#include <map>
#include <vector>

#include "engine/base/subscription.h"
#include "engine/scene/scene_object.h"
#include "resources/loading/resources_info.h"

namespace Proj_Pvlo::Level {

// The short lights of the play field. Several a second come and go, so each is made once and shown again and
// again; the templates are loaded before the level begins.
class SceneEffects : public engine::Mortal {
 public:
  // Answers when all of them are there or known to be missing.
  void Load(const std::vector<int>& effectIds, std::function<void()> loaded);
  void Clear();

  // A number for Close, or 0 for an effect that is not there. `variant`: of the parts of this kind (children
  // of "variants") only the one with this name is shown.
  int Show(int effectId, engine::Vec3 place, const char* variant = nullptr, float width = 1);
  void Close(int number);
  // One of its own below the parent, for somebody who looks after it.
  engine::SceneObject* Make(int effectId, engine::SceneObject* parent) const;

 private:
  struct Kind {
    GameFrame::ResourcesInfoRef record;
    double seconds = 0;  // 0: until it is closed
    std::vector<engine::Handle<engine::SceneObject>> idle;
  };
  struct Shown {
    int number, effectId;
    engine::Handle<engine::SceneObject> object;
    double secondsLeft;  // below 0: until it is closed
  };
  void Update();
  void Hide(const Shown& shown);

  std::map<int, Kind> kinds_;
  std::deque<Shown> shown_;
  engine::Handle<engine::SceneObject> root_;
  int lastNumber_ = 0;
  engine::Subscription everyFrame_;
};

}  // namespace Proj_Pvlo::Level
