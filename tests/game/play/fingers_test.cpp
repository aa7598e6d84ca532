/*
 * Plays four notes, all due at 0, with raw touches and letters pushed into the engine's input, and
 * reads what is judged. The engine clock is taken over, so its time moves just when a test
 * advances it. A press is timed by that clock, and the next level frame turns it into a hit on the
 * key under it. Each test starts right before the notes are due.
 */
#include "engine/base/clock.h"
#include "engine/input/input.h"
#include "engine/render/drawable.h"
#include "engine/scene/collider.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "level_fixture.h"

namespace {

using engine::Input;
using engine::TouchPhase;
using engine::Vec3;

// Four keys side by side under a camera, 60 frames a second.
class FingersTest : public LevelTest {
 protected:
  class SeenLevel : public QuietLevel {
   public:
    explicit SeenLevel(const Notes& notes) : QuietLevel(notes, {}) {
      for (const auto& [index, key] : LevelToneKeys()) {
        key->Object()->SetPosition(At(index));
        key->Object()->Add<engine::BoxCollider>()->size = {1.8f, 0.4f, 3};
      }
      auto* const eye = engine::SceneObject::Create("eye");
      eye->SetPosition({0, 6.5f, -10.5f});
      eye->SetLocalEuler({25, 0, 0});
      camera_ = eye->Add<engine::Camera>();
      camera_->fieldOfView = 35;
    }
    engine::Camera* SceneCamera() const override { return camera_; }
    // Keys 1 to 4 stand at x -3, -1, 1 and 3; with boxes 1.8 wide, a gap of 0.2 parts them.
    static Vec3 At(int key) { return {2 * key - 5.f, 0, -1.5f}; }

   protected:
    void GiveTouches(double) override {}  // they come from the screen

   private:
    engine::Camera* camera_;
  };

  FingersTest() {
    engine::Clock::TakeOver(engine::DateTime(2024, 3, 9, 12, 0));
    seen_ = std::make_unique<SeenLevel>(Number({Tap(1, 0), Tap(2, 0), Tap(3, 0), Tap(4, 0)}));
    // Stops at the first frame at or past -1 ms, so a press in the next frame is still Perfect.
    Run(-1);
  }
  ~FingersTest() override { engine::Clock::Release(); }

  void Frame() {
    // Both clocks take the same step, the engine's first, as touches are timed by it.
    engine::Clock::Advance(1 / 60.0);
    seen_->Frame(1 / 60.0);
  }
  void Run(double clockMs) {
    while (seen_->ClockMs() < clockMs) Frame();
  }
  void Push(int finger, TouchPhase phase, int key) {
    const Vec3 screen = seen_->SceneCamera()->WorldToScreen(SeenLevel::At(key));
    Input::PushTouch(finger, phase, {screen.x, screen.y});
  }

  std::unique_ptr<SeenLevel> seen_;
};

TEST_F(FingersTest, FingersHitTheKeysTheyAreSeenOn) {
  Push(0, TouchPhase::Began, 2);
  Push(1, TouchPhase::Began, 4);
  Frame();
  ASSERT_EQ(Types(), "Perfect Perfect ");
  EXPECT_EQ(judged[0].note, 2);
  EXPECT_EQ(judged[1].note, 4);
  EXPECT_TRUE(seen_->FindKey(2)->IsTouched);
  EXPECT_FALSE(seen_->FindKey(3)->IsTouched);
  // The finger slides on: the next key is a new press, the old one comes up.
  Push(0, TouchPhase::Moved, 3);
  Frame();
  EXPECT_EQ(judged.back().note, 3);
  // Three frames let the key left behind come up, and none of them may judge anything more.
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_FALSE(seen_->FindKey(2)->IsTouched);
  EXPECT_TRUE(seen_->FindKey(3)->IsTouched);
  EXPECT_EQ(judged.size(), 3u);
}

TEST_F(FingersTest, LettersPlayTheTracksAboveThem) {
  Input::PushKey("D", true);
  Input::PushKey("K", true);
  // K goes up before any frame has run, and its press must count all the same.
  Input::PushKey("K", false);
  Frame();
  ASSERT_EQ(Types(), "Perfect Perfect ");
  EXPECT_EQ(judged[0].note, 1);
  EXPECT_EQ(judged[1].note, 4);
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_TRUE(seen_->FindKey(1)->IsTouched);
  EXPECT_FALSE(seen_->FindKey(4)->IsTouched);
  Input::PushKey("D", false);
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_FALSE(seen_->FindKey(1)->IsTouched);
}

TEST_F(FingersTest, TouchesCountFromTheirOwnTimeHoweverLongAFrameTakes) {
  for (const double fps : {30, 60, 144}) {
    for (const double share : {0.1, 0.5, 0.9}) {
      judged.clear();
      seen_.reset();
      seen_ = std::make_unique<SeenLevel>(Number({Tap(1, 0), Tap(2, 0), Tap(3, 0), Tap(4, 0)}));
      Run(-1);
      // At 30 frames a second and a share of 0.5, the touch comes 16.7 ms into a frame of 33.3 ms,
      // and must be judged there and not at the frame's end.
      const double touchMs = seen_->ClockMs() + share * 1000 / fps;
      engine::Clock::Advance(share / fps);
      Push(0, TouchPhase::Began, 1);
      Input::PushKey("F", true);
      engine::Clock::Advance((1 - share) / fps);
      seen_->Frame(1 / fps);
      ASSERT_EQ(judged.size(), 2u) << fps;
      for (const Judgement& judgement : judged)
        EXPECT_NEAR(judgement.clock, touchMs, 1) << fps << ' ' << share;
      // Input outlives the level, so what is pressed here must be let go before the next round.
      Push(0, TouchPhase::Ended, 1);
      Input::PushKey("F", false);
      Frame();
    }
  }
}

// Who pauses within a hold puts the finger back before the notes move again.
TEST_F(FingersTest, LettersPressedDuringAPauseCountWhenItEnds) {
  seen_->LevelPlayPause(false, false);
  Input::PushKey("F", true);
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_EQ(Types(), "");
  seen_->LevelPlayPause(true, false);
  // F is still down from the pause, and the first frame after it takes that as the press.
  Frame();
  EXPECT_EQ(Types(), "Perfect ");
  EXPECT_TRUE(seen_->FindKey(2)->IsTouched);
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_EQ(judged.size(), 1u);
}

}  // namespace
