/*
 * Builds UI trees from template text and feeds them simulated touches. Touch queues one event and
 * runs one frame, so a test can check the outcome as soon as the call returns.
 */
#pragma once
#include "engine/app/engine_components.h"
#include "engine/assets/template.h"
#include "engine/scene/rect_transform.h"
#include "scene_frames.h"

// Screens from templates, touched at places as templates count them: from the upper left corner of 1920 x
// 1080.
class UiTest : public SceneTest {
 protected:
  UiTest() { engine::RegisterEngineComponents(); }

  // Text that doesn't parse gives null. Callers here use the result unchecked, so their markup has
  // to be valid.
  static engine::SceneObject* Make(const std::string& xml, engine::SceneObject* parent = nullptr) {
    auto made = engine::Template::Parse("test", xml);
    return made ? made->Instantiate(parent) : nullptr;
  }
  // Input counts y upwards from the bottom edge: (50, 50) in a template becomes (50, 1030).
  static engine::Vec2 Pixels(float x, float y) { return {x, 1080 - y}; }
  void Touch(engine::TouchPhase phase, float x, float y, int id = 0) {
    engine::Input::PushTouch(id, phase, Pixels(x, y));
    Frame();
  }
  void Press(float x, float y, int id = 0) { Touch(engine::TouchPhase::Began, x, y, id); }
  void MoveTo(float x, float y, int id = 0) { Touch(engine::TouchPhase::Moved, x, y, id); }
  void Release(float x, float y, int id = 0) { Touch(engine::TouchPhase::Ended, x, y, id); }
  void Tap(float x, float y) {
    Press(x, y);
    Release(x, y);
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) Frame();
  }
};
