#pragma once

#include <list>
#include <map>
#include <string>

#include "engine/routine/routine.h"
#include "engine/scene/scene_object.h"

namespace GameFrame {

// Things that come and go all the time: who is done with one hands it back, and the next who wants one of
// that name gets it instead of a new one.
//
//   const auto stone = co_await SceneObjectPool::GetInstance().GetObj("Stone", place, "Prefabs/Garden/");
class SceneObjectPool {
 public:
  using ObjectRef = engine::Handle<engine::SceneObject>;
  static SceneObjectPool& GetInstance();

  // At a place in the world. A new one is made from the template `pathPrefix` + `name` and may arrive on a
  // later frame; none when there is no such template.
  engine::Later<ObjectRef> GetObj(const std::string& name, engine::Vec3 position,
                                  const std::string& pathPrefix);
  // Hidden until somebody wants one of its present name.
  void RecycleObj(engine::SceneObject* object);

 private:
  ObjectRef TakePooled(const std::string& name);

  std::map<std::string, std::list<ObjectRef>> pooled_;
};

}  // namespace GameFrame
