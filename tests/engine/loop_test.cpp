/*
 * Runs one loop frame with something hooked into each stage and compares the order in which they
 * report. Component, routine, tween, hooks and posted job append a word to one shared string. Time
 * comes from an offline audio device that the test plays forward, so the length of a frame is
 * exact.
 */
#include "engine/app/loop.h"

#include "engine/audio/offline_device.h"
#include "engine/base/posted_jobs.h"
#include "scene_frames.h"

using namespace engine;

namespace {

std::string order;

class Step : public ComponentOf<Step> {
 public:
  void OnFixedStep() override { order += "fixed "; }
  // 0.0625 is a sixteenth, which a float holds exactly, so == will do.
  void OnFrame(float seconds) override { order += seconds == 0.0625f ? "component " : "wrong time "; }
  void OnLateFrame() override { order += "late "; }
  void OnDestroy() override { order += "destroyed"; }
  unsigned Steps() const override { return kFixed | kFrame | kLate; }
};

Routine Tell() {
  co_await NextFrame();
  order += "routine ";
  co_await FrameEnd();
  order += "end ";
}

}  // namespace

TEST_F(SceneTest, AFrameRunsInItsFixedOrder) {
  auto owned = std::make_unique<OfflineAudioDevice>();
  // The device is handed over below; this pointer just borrows it.
  auto* device = owned.get();
  AudioDevice::SetMain(std::move(owned));
  Reset(ResetStep::Running);
  const auto frame = [&](double seconds) {
    device->PlayUntil(seconds);
    Loop::Frame();
  };
  // A frame beforehand, so that the next one measures 0.0625.
  frame(0.1);

  auto* object = SceneObject::Create("a");
  object->Add<Step>();
  StartRoutine(nullptr, Tell());
  Animate(nullptr, 1, [](float) { order += "tween "; });
  Loop::Hooks() = {.messages = [] { order += "messages "; },
                   .fixedStep = [] { order += "hook "; },
                   .modules =
                       [](float, float) {
                         order += "modules ";
                         // The stages after the modules must still run, and the error must be
                         // logged.
                         throw std::runtime_error("a module's error");
                       },
                   .handles = [](float, float) { order += "handles "; },
                   .late = [object] { SceneObject::Destroy(object); }};
  PostJob([] { order += "posted "; });
  const double start = device->PlayedSeconds();
  frame(start + 0.0625);
  // 0.0625 holds three fixed steps of 0.02.
  EXPECT_EQ(order,
            "posted messages fixed hook fixed hook fixed hook modules component handles routine tween late "
            "end destroyed");
  EXPECT_TRUE(Logged("a module's error"));
}
