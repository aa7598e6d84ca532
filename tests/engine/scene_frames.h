/*
 * Lets tests step the engine by hand under a clock of their own, while what it logs is gathered
 * for later questions. Resetting the engine at the end keeps one test's scene out of the next.
 */
#pragma once
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/app/loop.h"
#include "engine/base/log.h"
#include "engine/base/reset.h"
#include "engine/input/input.h"
#include "engine/routine/routine.h"
#include "engine/scene/scenes.h"
#include "engine/time/game_time.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"

// A test that owns time and starts and ends with an empty scene.
class SceneTest : public testing::Test {
 protected:
  SceneTest() {
    engine::GameTime().Begin(0);
    listening_ = engine::Log::Listen([this](const engine::LogLine& line) { log.push_back(line.text); });
  }
  ~SceneTest() override { engine::Reset(); }

  // Step takes the time reached, not the time passed, so clock_ adds up the frames.
  void Frame(double seconds = 1.0 / 64) { engine::Loop::Step(clock_ += seconds); }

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
