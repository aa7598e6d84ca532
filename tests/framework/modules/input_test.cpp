/*
 * Turns whatever the input manager reports into words in one string, so that a test compares both
 * what was told and in which order. Input is pushed first; Heard then runs one frame and takes the
 * string out, while a bare Frame lets the words of several frames pile up.
 */
#include <gmock/gmock.h>

#include "engine/scene/scenes.h"
#include "framework/input/input_manager.h"
#include "windows.h"

namespace GameFrame {
namespace {

using engine::Input;
using engine::TouchPhase;
using engine::Vec2;

class InputTest : public WindowsTest {
 protected:
  InputTest() {
    StartGame();
    auto& input = InputManager::Instance();
    // One finger writes its x and several write their number, so "hold100" is one finger at 100
    // and "hold2" is two fingers.
    const auto writeFingers = [this](const char* what) {
      return [this, what](const InputManager::Touches& all) { Write(what, static_cast<float>(all.size())); };
    };
    const auto writePlace = [this](const char* what) {
      return [this, what](Vec2 place) { Write(what, place.x); };
    };
    input.onTouchBegin.Add(writePlace("begin"));
    input.onTouchHold.Add(writePlace("hold"));
    input.onTouchMove.Add(writePlace("move"));
    input.onTouchEnd.Add(writePlace("end"));
    input.onClick.Add(writePlace("click"));
    input.onMulTouchBegin.Add(writeFingers("several"));
    input.onMulTouchHold.Add(writeFingers("hold"));
    input.onMulTouchMove.Add(writeFingers("move"));
    input.onMulTouchEnd.Add([this] { heard += "none "; });
    input.onScale.Add([this](float scale) { Write("scale", scale); });
    input.onKeyDown.Add([this](const std::string& key) { heard += "+" + key + " "; });
    input.onKeyUp.Add([this](const std::string& key) { heard += "-" + key + " "; });
    input.onKeyHold.Add([this](const std::vector<std::string>& keys) {
      for (const auto& key : keys) heard += key;
      heard += " ";
    });
  }
  void Write(const std::string& what, float value) {
    heard += what + std::to_string(std::lround(value)) + " ";
  }
  void Finger(int id, TouchPhase phase, float x) { Input::PushTouch(id, phase, {x, 300}); }
  std::string Heard() {
    Frame();
    return std::exchange(heard, {});
  }
  std::string heard;
};

TEST_F(InputTest, OneFingerTouchesMovesAndClicks) {
  Finger(0, TouchPhase::Began, 100);
  EXPECT_EQ(Heard(), "begin100 ");
  EXPECT_EQ(Heard(), "hold100 ");
  // A finger that has not moved clicks when it lifts, and "none" follows once, a frame later.
  Finger(0, TouchPhase::Ended, 100);
  EXPECT_EQ(Heard(), "end100 click100 ");
  EXPECT_EQ(Heard(), "none ");
  EXPECT_EQ(Heard(), "");
  Finger(0, TouchPhase::Began, 100);
  Frame();
  Finger(0, TouchPhase::Moved, 130);
  Frame();
  Finger(0, TouchPhase::Ended, 130);
  EXPECT_EQ(Heard(), "begin100 move130 end130 ");
}

TEST_F(InputTest, TwoFingersPinchAndTheWheelDoesTheSame) {
  Finger(0, TouchPhase::Began, 100);
  Frame();
  Finger(1, TouchPhase::Began, 200);
  EXPECT_EQ(Heard(), "begin100 several2 hold2 ");
  // The gap grows from 100 to 200 and gives 2, then shrinks from 200 to 50 and gives -3: one for
  // every 50 units, negative when closing.
  Finger(1, TouchPhase::Moved, 300);
  EXPECT_EQ(Heard(), "move2 scale2 ");
  Finger(0, TouchPhase::Moved, 250);
  EXPECT_EQ(Heard(), "move2 scale-3 ");
  Finger(1, TouchPhase::Ended, 300);
  Frame();
  Finger(0, TouchPhase::Moved, 100);
  Frame();
  Finger(0, TouchPhase::Ended, 100);
  EXPECT_EQ(Heard(), "move100 end100 ") << "what is left of a pinch is no click";
  EXPECT_EQ(Heard(), "none ");
  Input::PushWheel(2);
  EXPECT_EQ(Heard(), "scale2 ");
}

TEST_F(InputTest, KeysAreHeldInTheOrderInWhichTheyWerePressed) {
  Input::PushKey("S", true);
  Input::PushKey("A", true);
  // A repeat counts as no new press: it brings no "+A", only another list of the held keys.
  Input::PushKey("A", true, true);
  EXPECT_EQ(Heard(), "+S S +A SA SA ");
  Input::PushKey("S", false);
  EXPECT_EQ(Heard(), "-S A ");
  // With no key left there is no list, or one more blank would follow.
  Input::PushKey("A", false);
  EXPECT_EQ(Heard(), "-A ");
}

TEST_F(InputTest, ItOutlivesScenesButNotTheGame) {
  engine::Scenes::Load(
      "Next", [] {}, true);
  Finger(0, TouchPhase::Began, 100);
  EXPECT_EQ(Heard(), "begin100 ");
  // The finger is still down, so a living manager would write "hold100" here.
  GameFrameEntry::Shutdown();
  EXPECT_EQ(Heard(), "");
}

}  // namespace
}  // namespace GameFrame
