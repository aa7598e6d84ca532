#pragma once
#include "engine/base/math.h"
#include "engine/base/signal.h"
#include "engine/scene/component.h"

namespace engine {

struct PointerEvent {
  int touch = 0;
  Vec2 position{0};  // pixels
  Vec2 delta{0};     // pixels since the last event
  Vec2 press{0};     // where it began
  SceneObject* target = nullptr;
  bool dragging = false;
};

// What a component may hear of the pointer. The topmost graphic that takes touches is hit, or the rectangle
// of a control without a graphic; where there is none, the nearest collider before the cameras. The event
// goes to that object or to the nearest one above it that has a handler for the kind. A press that becomes a
// drag is no click.
class PointerHandler {
 public:
  virtual ~PointerHandler() = default;
  virtual void OnPointerEnter(const PointerEvent&) {}
  virtual void OnPointerExit(const PointerEvent&) {}
  virtual void OnPointerDown(const PointerEvent&) {}
  virtual void OnPointerUp(const PointerEvent&) {}
  virtual void OnClick(const PointerEvent&) {}
  virtual void OnBeginDrag(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent&) {}
  virtual void OnEndDrag(const PointerEvent&) {}
  virtual void OnDrop(const PointerEvent&) {}
  virtual void OnScroll(float lines) {}
  // What was pressed last is selected, until something else is.
  virtual void OnSelect() {}
  virtual void OnUpdateSelected() {}  // once a frame
  virtual void OnMove(Vec2 way) {}    // an arrow key
  // A handler that only wants clicks lets drags go on to a scroll view above it.
  virtual bool WantsDrag() const { return false; }
  virtual bool WantsClick() const { return true; }
  virtual bool WantsScroll() const { return false; }  // the mouse wheel
};

// Makes any object hear the pointer, by listeners.
class PointerRelay : public ComponentOf<PointerRelay>, public PointerHandler {
 public:
  PointerRelay() { role_ = Role::Touch; }
  Signal<const PointerEvent&> enter, exit, down, up, click, beginDrag, drag, endDrag, drop;
  Signal<> select, updateSelected;
  Signal<Vec2> move;

  void OnPointerEnter(const PointerEvent& e) override { enter.Raise(e); }
  void OnPointerExit(const PointerEvent& e) override { exit.Raise(e); }
  void OnPointerDown(const PointerEvent& e) override { down.Raise(e); }
  void OnPointerUp(const PointerEvent& e) override { up.Raise(e); }
  void OnClick(const PointerEvent& e) override { click.Raise(e); }
  void OnBeginDrag(const PointerEvent& e) override { beginDrag.Raise(e); }
  void OnDrag(const PointerEvent& e) override { drag.Raise(e); }
  void OnEndDrag(const PointerEvent& e) override { endDrag.Raise(e); }
  void OnDrop(const PointerEvent& e) override { drop.Raise(e); }
  void OnSelect() override { select.Raise(); }
  void OnUpdateSelected() override { updateSelected.Raise(); }
  void OnMove(Vec2 way) override { move.Raise(way); }
  bool WantsDrag() const override { return !beginDrag.Empty() || !drag.Empty() || !endDrag.Empty(); }
  bool WantsClick() const override { return !click.Empty() || !down.Empty() || !up.Empty(); }
};

// Called by the frame loop, and by whoever asks what lies under a point.
class PointerInput {
 public:
  static void Frame();
  static SceneObject* Topmost(Vec2 pixels);  // none: nothing of a canvas takes touches there
  static SceneObject* InWorld(Vec2 pixels);  // the nearest collider before the cameras
  static SceneObject* Selected();
  static void Select(SceneObject* object);
  // Forgets presses and hovering without telling anyone.
  static void Clear();
};

}  // namespace engine
