/*
 * Tests the video button from its creation in a screen template to the result of the video. The
 * fixture sets up two rows of button data, and Make builds a button for an id and notes its clicks
 * and results. A click first tells whether a video will play; the result follows only after the
 * test has closed the video and time has passed. Whether an ad is ready is switched through the
 * device's script.
 */
#include "engine/assets/template.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "fixture.h"
#include "framework/core/storage/global_data.h"
#include "noted_screens.h"
#include "sdk/ads/ads_manager.h"
#include "sdk/ads/ui_video_btn.h"
#include "sdk/core/sdk_extension.h"
#include "sdk/report/report_manager.h"

using GameFrame::SDK::BtnShowType;
using GameFrame::Tools::UIVideoBtn;
using KRMSDK::SDKOpenFunction;
using KRMSDK::VideFlag;

namespace {

class VideoButtonTest : public DeviceTest {
 protected:
  VideoButtonTest() {
    device->SetScreens(&screens);
    KRMSDK::KRMSDKManager::InitSDK();
    KRMSDK::ReportManager::useReportType = KRMSDK::UseReportType::ALL;
    // Returns the key as the text, so a toast can be compared with its key in any language.
    KRMSDK::KRMSDKManager::Host().text = [](const std::string& key) { return key; };
    KRMSDK::KRMSDKManager::Host().playSound = [this](int32_t id) { sounds.push_back(id); };
    // Row 1 shows its button at once, with sound 12 and the label "revive" found in the reports.
    // Row 2 waits for a condition. There is no row 99, which the last test relies on.
    GameFrame::SDK::VideoBtnManager::SetVideoBtnData({
        {1, {{}, 1, VideFlag::Flag2, BtnShowType::SingleShow, 12, "", "", "revive"}},
        {2, {{}, 2, VideFlag::Flag1, BtnShowType::Condition, -1, "", "", "gift"}},
    });
    Frame();
  }

  UIVideoBtn* Make(int id) {
    auto* parent = engine::SceneObject::Create("screen");
    const std::string xml = "<UIVideoBtn videoID=\"" + std::to_string(id) + "\"/>";
    auto* button = engine::Template::Parse("screen", xml)->Instantiate(parent)->Get<UIVideoBtn>();
    button->AddVideoPlayCallBack([this](bool watched) { results.push_back(watched); });
    button->AddVideoBtnEvent([this](bool plays) { clicks.push_back(plays); });
    Frame();
    return button;
  }

  NotedScreens screens;
  std::vector<int32_t> sounds;
  std::vector<bool> results, clicks;
};

}  // namespace

TEST_F(VideoButtonTest, AClickPlaysAVideoAndPaysOutOnce) {
  UIVideoBtn* button = Make(1);
  ASSERT_TRUE(button->Object()->IsActive());
  Play(2);
  EXPECT_EQ(Reported("trackVideoStatic").size(), 2u);  // made, ready
  button->OnClick({});
  EXPECT_EQ(clicks, std::vector<bool>{true});
  EXPECT_EQ(sounds, std::vector<int32_t>{12});
  Play(1);
  screens.video(true);
  // Closing the video is not yet the result; it is paid out during the next second, and once.
  EXPECT_TRUE(results.empty());
  Play(1);
  EXPECT_EQ(results, std::vector<bool>{true});
  EXPECT_EQ(Reported("\"video_success\"").size(), 1u);
  EXPECT_NE(Reported("videoalive_TestGame").at(0).find("\"label\":\"revive\""), std::string::npos);

  button->OnClick({});
  Play(1);
  // The button goes while its video is still running. The late result must not reach the callbacks
  // of the destroyed button, so results stays at one entry.
  engine::SceneObject::DestroyNow(button->Object());  // the screen closed meanwhile
  screens.video(true);
  Play(1);
  EXPECT_EQ(results.size(), 1u);
}

TEST_F(VideoButtonTest, WithoutAVideoTheButtonIsGreyAndSaysSo) {
  UIVideoBtn* button = Make(1);
  EXPECT_TRUE(button->Interactable());
  device->script.ads.ready = false;
  Frame();
  Frame();
  EXPECT_FALSE(button->Interactable());
  EXPECT_FALSE(KRMSDK::SDKExtension::IsOpen(SDKOpenFunction::VideoIsReady));
  // A grey button still takes the click: it tells false and shows a toast instead of starting a
  // video.
  button->OnClick({});
  EXPECT_EQ(clicks, std::vector<bool>{false});
  EXPECT_EQ(screens.toasts.back(), "Sdk_NoAdsTips");
  Play(1);
  // The callback is still empty, so no video was ever shown.
  EXPECT_FALSE(screens.video);
  EXPECT_FALSE(button->Interactable());
  device->script.ads.ready = true;
  Frame();
  Frame();
  EXPECT_TRUE(button->Interactable());
}

TEST_F(VideoButtonTest, ButtonsWithoutARowOrAQuestionStayHidden) {
  EXPECT_FALSE(Make(99)->Object()->ActiveSelf());
  UIVideoBtn* asked = Make(2);
  // Stays hidden until CheckCanShowVideo is called with an ad ready. That call both returns the
  // answer and shows or hides the button.
  EXPECT_FALSE(asked->Object()->ActiveSelf());
  device->script.ads.ready = false;
  EXPECT_FALSE(asked->CheckCanShowVideo());
  EXPECT_FALSE(asked->Object()->ActiveSelf());
  device->script.ads.ready = true;
  EXPECT_TRUE(asked->CheckCanShowVideo());
  EXPECT_TRUE(asked->Object()->ActiveSelf());
  // Changing to an id without a row hides a button that was visible.
  asked->ResetVideoBtnData(99);
  EXPECT_FALSE(asked->Object()->ActiveSelf());
}
