#pragma once

#include <functional>
#include <vector>

#include "engine/routine/routine.h"
#include "engine/tween/tween.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/object_extensions.h"

namespace GameFrame {

class UIUtils {
 public:
  // Starts the usual fade or growth of an object and waits its seconds of game time.
  static engine::Routine ObjectAnim(engine::Handle<engine::SceneObject> target, EUIAnim anim, float seconds);

  // As a whole: what its pictures and texts look like meanwhile is their own affair. What leaves while it
  // still appears goes on from there. The hall behind a full window comes first and goes last, so that the
  // words of two such windows never stand over each other.
  static engine::Tween Fade(engine::SceneObject* target, bool appears, float seconds);
  // The same, for what may have been on its way out.
  static engine::Tween FadeOn(engine::SceneObject* target, bool appears, float seconds);

  // Shows one item for each datum: those that are there are refreshed, missing ones made, and those too many
  // hidden for the next time. `create` adds to the items.
  template <class Items, class Data>
  static void RefreshList(const Items& items, const std::vector<Data>& data,
                          const std::function<void(const typename Items::value_type&, const Data&)>& refresh,
                          const std::function<void(const Data&)>& create) {
    const size_t present = items.size();
    for (size_t i = 0; i < present; ++i) {
      if (i < data.size() && refresh) refresh(items[i], data[i]);
      ExtensionMethods::SetVisible(items[i]->gameObject(), i < data.size());
    }
    for (size_t i = present; i < data.size(); ++i)
      if (create) create(data[i]);
  }
};

}  // namespace GameFrame
