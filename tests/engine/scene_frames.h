#pragma once
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/input/input.h"
#include "engine/routine/routine.h"
#include "engine/scene/scenes.h"
#include "engine/time/game_time.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointer.h"

// A test that owns time and starts and ends with an empty scene.
class SceneTest : public testing::Test {
 protected:
  SceneTest() {
    engine::ResetGameTime();
    engine::GameTime().Begin(0);
    listening_ = engine::Log::Listen([this](const engine::LogLine& line) { log.push_back(line.text); });
  }
  ~SceneTest() override {
    engine::RoutineScheduler::Clear();
    engine::Tweens::Clear();
    engine::Scenes::Clear();
    engine::Screen::SetSize(engine::Screen::kReference);
    engine::PointerInput::Clear();
    engine::Input::Clear();
  }

  void Frame(double seconds = 1.0 / 64) {
    auto& time = engine::GameTime();
    time.Begin(clock_ += seconds);
    engine::Input::BeginFrame();
    engine::PointerInput::Frame();
    engine::Scenes::StartNewComponents();
    while (time.NextFixedStep()) {
      engine::Scenes::FixedStep();
      engine::RoutineScheduler::Step(engine::RoutineState::When::FixedStep);
    }
    engine::Scenes::Frame(time.Delta());
    engine::RoutineScheduler::Step(engine::RoutineState::When::Frame);
    engine::Tweens::Step(time.Delta(), time.UnscaledDelta());
    engine::Layout::Frame();
    engine::Scenes::LateFrame();
    engine::RoutineScheduler::Step(engine::RoutineState::When::FrameEnd);
    engine::Scenes::DestroyMarked();
  }

  bool Logged(std::string_view part) const {
    for (const auto& line : log)
      if (line.find(part) != line.npos) return true;
    return false;
  }

  std::vector<std::string> log;

 private:
  double clock_ = 0;
  engine::Subscription listening_;
};
