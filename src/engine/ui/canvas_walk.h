#pragma once
#include <vector>

#include "engine/scene/component.h"

namespace engine {

class SceneObject;
class Selectable;

// Everything that canvases show or that takes touches on them, in drawing order. Valid until anything in the
// tree changes; drawing and touches walk anew each time.
class CanvasWalk {
 public:
  struct Item {
    SceneObject* object;
    Component* component;       // a Graphic, a Drawable, or a control without a graphic
    float alpha;                // of all groups above
    int mask;                   // innermost mask, -1: none
    bool touchable;             // no group above lets touches pass
    const Selectable* control;  // the innermost that it belongs to; it shades its parts
  };
  struct MaskEntry {
    SceneObject* object;
    int above;
  };

  // The result of the last call is overwritten.
  static const CanvasWalk& Take();

  // Calls `use` back to front, or front to back, until it answers false.
  template <class Use>
  void BackToFront(Use use) const {
    for (const Run& run : runs_)
      for (int i = run.first; i < run.end; ++i)
        if (!use(items_[i])) return;
  }
  template <class Use>
  void FrontToBack(Use use) const {
    for (auto run = runs_.rbegin(); run != runs_.rend(); ++run)
      for (int i = run->end - 1; i >= run->first; --i)
        if (!use(items_[i])) return;
  }
  const MaskEntry& Mask(int index) const { return masks_[index]; }

 private:
  // Neighbours in the tree that are sorted alike.
  struct Run {
    int layer, order, first, end;
  };
  struct Above {
    int layer = 0, order = 0;
    float alpha = 1;
    int mask = -1;
    bool touchable = true;
    const Selectable* control = nullptr;
  };
  void Visit(SceneObject* object, Above above);
  void VisitCanvas(SceneObject* object, Above above);
  void Open(const Above& above);
  void Close();

  std::vector<Item> items_;
  std::vector<Run> runs_;
  std::vector<MaskEntry> masks_;
};

}  // namespace engine
