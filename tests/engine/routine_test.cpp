/*
 * Runs coroutines and tweens under a clock moved by hand and checks when they go on, when they end
 * and what they leave behind. Routines write numbers into a shared list, so its content shows how
 * far they came, and its use count shows whether their frames were freed. The tests pass an owner
 * to most routines and tweens, and destroying that owner has to end them.
 */
#include "scene_frames.h"

using namespace engine;

namespace {

using Order = std::shared_ptr<std::vector<int>>;

struct RoutineTest : SceneTest {
  Order order = std::make_shared<std::vector<int>>();
  SceneObject* owner = SceneObject::Create("owner");
};

// Has no end of its own, so it goes away only when it is stopped or its owner dies. The list comes
// by value: the coroutine frame holds a count on it until it is destroyed.
Routine CountFrames(Order order) {
  for (int i = 0;; ++i) {
    order->push_back(i);
    co_await NextFrame();
  }
}

// Throws either while it is being started or one frame later, which are two different ways for the
// error to reach a waiter.
Routine Fail(bool first) {
  if (!first) co_await NextFrame();
  throw std::runtime_error("no such song");
}

Routine CatchFrom(Mortal* owner, bool first, std::shared_ptr<std::string> caught) {
  try {
    co_await Run(owner, Fail(first));
  } catch (const std::exception& error) {
    *caught = error.what();
  }
}

}  // namespace

TEST_F(RoutineTest, RunsAtOnceAndThenOnceAFrame) {
  StartRoutine(owner, CountFrames(order));
  // The body runs up to its first wait inside StartRoutine, so 0 is there before any frame.
  EXPECT_EQ(*order, (std::vector<int>{0}));
  Frame();
  Frame();
  EXPECT_EQ(*order, (std::vector<int>{0, 1, 2}));
}

TEST_F(RoutineTest, EndsWithItsOwnerAndFreesItsObjects) {
  StartRoutine(owner, CountFrames(order));
  Frame();
  SceneObject::Destroy(owner);
  Frame();
  Frame();
  EXPECT_EQ(order->size(), 2u);
  // Back to the fixture's own pointer: the frame with its copy of the list is gone.
  EXPECT_EQ(order.use_count(), 1);
  StartRoutine(owner = SceneObject::Create("next"), CountFrames(order)).Stop();
  EXPECT_EQ(order.use_count(), 1);
}

TEST_F(RoutineTest, MayStopItselfAndItsOwner) {
  auto self = std::make_shared<RoutineRef>();
  const auto routine = [](Order order, std::shared_ptr<RoutineRef> self, SceneObject* owner) -> Routine {
    // Needed before self is used: StartRoutine runs the body up to here before it returns the
    // value that is stored in self.
    co_await NextFrame();
    // The running frame must outlive this call and the next. The body goes on to its next wait, so
    // 1 is written and 2 is not.
    self->Stop();
    SceneObject::DestroyNow(owner);
    order->push_back(1);
    co_await NextFrame();
    order->push_back(2);
  };
  *self = StartRoutine(owner, routine(order, self, owner));
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_EQ(*order, (std::vector<int>{1}));
  EXPECT_EQ(order.use_count(), 1);
}

TEST_F(RoutineTest, ErrorsReachTheWaiterOrTheLog) {
  for (bool first : {true, false}) {
    auto caught = std::make_shared<std::string>();
    StartRoutine(owner, CatchFrom(owner, first, caught));
    for (int i = 0; i < 4; ++i) Frame();
    EXPECT_EQ(*caught, "no such song");
    // Checked before the routine without a waiter runs, since the log keeps its lines for the
    // whole test.
    EXPECT_FALSE(Logged("no such song"));
  }
  StartRoutine(owner, Fail(false));
  for (int i = 0; i < 4; ++i) Frame();
  EXPECT_TRUE(Logged("no such song"));
}

TEST_F(RoutineTest, WaitsForTimeConditionsAndValues) {
  Later<std::string> answer;
  auto open = std::make_shared<bool>(false);
  const auto routine = [](Order order, std::shared_ptr<bool> open, Later<std::string> answer) -> Routine {
    co_await Seconds(0.5);
    order->push_back(1);
    co_await RealSeconds(0.5);
    order->push_back(2);
    const auto isOpen = [open] { return *open; };
    co_await Until(isOpen);
    order->push_back(3);
    const std::string text = co_await answer;
    order->push_back(static_cast<int>(text.size()));
  };
  StartRoutine(nullptr, routine(order, open, answer));
  GameTime().SetTimeScale(0.5);
  // At half speed a frame of 0.25 counts 0.125, so three give 0.375 and the fourth reaches 0.5.
  // The wait in real seconds then needs just two such frames.
  for (int i = 0; i < 3; ++i) Frame(0.25);
  EXPECT_EQ(order->size(), 0u);
  Frame(0.25);
  EXPECT_EQ(order->size(), 1u);
  Frame(0.25);
  Frame(0.25);
  EXPECT_EQ(order->size(), 2u);
  Frame(5);
  *open = true;
  Frame();
  EXPECT_EQ(order->size(), 3u);
  answer.Set("tone");
  Frame();
  EXPECT_EQ(*order, (std::vector<int>{1, 2, 3, 4}));
  EXPECT_EQ(open.use_count(), 1) << "conditions must be destroyed exactly once";
}

TEST_F(RoutineTest, TweensEndExactlyAndBelongToTheirOwner) {
  std::vector<float> seen;
  int done = 0;
  auto tween = AnimateValue<float>(
      owner, 0, 300, 0.5f, [&](float value) { seen.push_back(value); }, Ease::Linear);
  tween.OnDone([&] { ++done; });
  EXPECT_TRUE(seen.empty());
  for (int i = 0; i < 4; ++i) Frame(0.25);
  // Half of 0.5 seconds gives 150, the second frame gives 300, and the two frames after the end
  // add nothing.
  EXPECT_EQ(seen, (std::vector<float>{150, 300}));
  EXPECT_EQ(done, 1);

  tween = Animate(owner, 0.5f, [&](float) { seen.push_back(0); }).OnDone([&] { ++done; });
  Frame(0.25);
  SceneObject::Destroy(owner);
  Frame(1);
  EXPECT_EQ(seen.size(), 3u);
  EXPECT_EQ(done, 1);
}

TEST_F(RoutineTest, TweensAreKilledRestartedAndRepeated) {
  int done = 0, killed = 0;
  float value = 0;
  const auto set = [&](float t) { value = t; };
  auto tween =
      Animate(owner, 1, set, Ease::Linear).SetKept().OnDone([&] { ++done; }).OnKilled([&] { ++killed; });
  Frame(0.5);
  tween.Restart();
  Frame(0.5);
  // Counted from the restart; without it the tween would stand at 1 by now.
  EXPECT_FLOAT_EQ(value, 0.5f);
  Frame(0.5);
  EXPECT_EQ(done, 1);
  EXPECT_FALSE(tween.Running());
  tween.Restart();
  Frame(2);
  EXPECT_EQ(done, 2);
  tween.Restart();
  Frame(0.25);
  tween.Kill();
  Frame(2);
  EXPECT_FLOAT_EQ(value, 0.25f);
  EXPECT_EQ(done, 2);
  EXPECT_EQ(killed, 1);

  // Every second round runs backwards: 1.5 seconds is the middle of the way back, 0.5; 2.25 is
  // 0.25 on the way forth again; 3 ends at 1 and stays there.
  Animate(owner, 1, set, Ease::Linear).SetLoops(3, true);
  for (float expected : {0.75f, 0.5f, 0.25f, 1.f, 1.f}) {
    Frame(0.75);
    EXPECT_FLOAT_EQ(value, expected);
  }
}
