/*
 * Checks how a device's questions become windows of the game: a button or the back key gives the
 * answer, and the game stays paused while a sheet is open. The fixture stores a small template,
 * asks through DeviceWindows and gathers answers and GamePause messages in two lists for the tests
 * to compare. EnterGame is shared by the whole program, so the fixture sets it and takes it back.
 */
#include "game/ui/device/device_windows.h"

#include "../../framework/modules/windows.h"
#include "framework/core/events/msg_dispatcher.h"
#include "game/config/main/mine_game_main.h"
#include "sdk/core/krm_sdk_manager.h"
#include "sdk/standin/stand_in_device.h"

namespace {

using Proj_Pvlo::MineGameMain;

// A device whose questions are shown by the game's windows.
class DeviceWindowsTest : public WindowsTest {
 protected:
  DeviceWindowsTest() {
    Store("Device/DeviceQuestionUI",
          "<Node><Image part='imgMask'/><Node part='sheet' box='540 304 840 472'><Text part='textTag'/>"
          "<Column part='column' box='0 0 840 472'><Text part='textTitle'/><Text part='textInfo'/>"
          "<Button part='btnYes' box='0 0 360 104'/><Button part='btnNo' box='0 0 360 "
          "104'/></Column></Node></Node>");
    MineGameMain::EnterGame = true;
  }
  ~DeviceWindowsTest() override { MineGameMain::EnterGame = false; }

  void Ask() {
    windows.Ask({"Leave?", "", "Yes", "No"}, [this](bool yes) { answers.push_back(yes); });
  }
  // Does nothing if no object of that name is in the scene, so a press that comes too early shows
  // up as a missing answer.
  static void Press(const char* button) {
    if (auto* object = engine::SceneObject::Find(button)) object->Get<engine::Button>()->Click();
  }
  static bool GoBack() { return KRMSDK::KRMSDKManager::Host().takesBackKey(); }

  sdk::StandInDevice device{engine::files::UserFolder() + "/device"};
  Proj_Pvlo::DeviceWindows windows{device,
                                   [](bool covered) { MineGameMain::Instance().SetCovered(covered); }};
  std::vector<bool> answers, pauses;

 private:
  // Declared after the list it fills, so it is destroyed before that list.
  engine::Subscription listening_ = GameFrame::MsgDispatcher::Subscribe(
      "GamePause",
      [this](const GameFrame::MsgArgs& args) { pauses.push_back(GameFrame::MsgArg<bool>(args, 0)); });
};

TEST_F(DeviceWindowsTest, AnswersOnceHoweverManyKeysArePressed) {
  StartGame();
  Ask();
  Frames(4);
  Press("btnYes");
  Press("btnNo");
  // The question is already answered, so the back key finds nothing to close, even before the
  // frames in which the sheet goes away.
  EXPECT_FALSE(GoBack());
  Frames(30);
  EXPECT_EQ(answers, std::vector{true});
  EXPECT_EQ(engine::SceneObject::Find("DeviceQuestionUI"), nullptr);
}

TEST_F(DeviceWindowsTest, CanBeSentAwayBeforeItIsSeen) {
  StartGame();
  Ask();
  EXPECT_TRUE(GoBack());
  Frames(10);
  EXPECT_EQ(answers, std::vector{false});
  EXPECT_EQ(engine::SceneObject::Find("DeviceQuestionUI"), nullptr);
}

TEST_F(DeviceWindowsTest, AMissingTemplateLeavesNobodyWaiting) {
  StartGame();
  bool closed = false;
  // Only the template of the questions was stored, so this window cannot be built, yet its
  // callback must still come.
  windows.ShowInterstitial([&] { closed = true; });
  Frames(10);
  EXPECT_TRUE(closed);
}

// The song must not run on under a question.
TEST_F(DeviceWindowsTest, TheGameStandsStillUntilTheLastSheetIsGone) {
  StartGame();
  Ask();
  Ask();
  Frames(4);
  EXPECT_EQ(pauses, std::vector{true});
  GoBack();
  Frames(2);
  // One of the two sheets is still open, so no second message may come yet.
  EXPECT_EQ(pauses, std::vector{true});
  GoBack();
  Frames(2);
  EXPECT_EQ(pauses, (std::vector{true, false}));
}

}  // namespace
