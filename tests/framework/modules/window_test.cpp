/*
 * Plays windows through their whole life on a stepped clock: the fixture stores their templates as
 * bundles, starts the game and gathers what the host is told about openings and closings. Show
 * hands out the window at once, while its game object comes some frames later, so the tests step
 * frames before they touch parts or canvases. What follows is then read from sorting orders,
 * children of the window node, the reports and the loaded bundles. The classes at the top differ
 * in how they open, close or fail.
 */
#include <gmock/gmock.h>
#include <malloc.h>

#include "engine/routine/routine.h"
#include "resources/loading/asset_bundle_manager.h"
#include "windows.h"

namespace GameFrame {
namespace {

using testing::ElementsAre;

// Comes and goes at once.
class WindowBase : public BaseUI {
 public:
  // Without animations a few frames are enough to open or close, and the small frame counts in the
  // tests rely on it.
  WindowBase() { OpenAnim = CloseAnim = EUIAnim::None; }
  // Needs the game object, so call it on a window that Opened has returned.
  int SortingOrder() const { return gameObject()->Get<engine::Canvas>()->sortingOrder; }
};
class FirstUI : public WindowBase {
  GF_SCREEN(FirstUI, "Test")
};
class SecondUI : public WindowBase {
  GF_SCREEN(SecondUI, "Test")
};
class ThirdUI : public WindowBase {
  GF_SCREEN(ThirdUI, "Test")
};
class FourthUI : public WindowBase {
  GF_SCREEN(FourthUI, "Test")
};

// A pop-up with one button that acts and closes it.
class PopupUI : public BaseUI {
  GF_SCREEN(PopupUI, "Test")
  PopupUI() { UINode = EUINode::UIPopup; }
  void Awake() override {
    // Counts before it closes, so each tap that still gets through while the window goes is seen
    // in the number.
    OnTap(btnOK, [this] {
      ++acted;
      CloseSelf();
    });
  }
  Part<engine::Button> btnOK{this, "btnOK"};
  // Outlives the windows and the tests, so whoever counts sets it to 0 first.
  static inline int acted = 0;
};

class WindowTest : public WindowsTest {
 protected:
  // Templates come before StartGame, because it writes the list of bundles as it stands at that
  // moment.
  WindowTest() {
    // The button covers the whole screen, so a tap that nothing above takes lands on it.
    for (const char* name : {"FirstUI", "SecondUI", "ThirdUI", "FourthUI"})
      Store(std::string("Test/") + name,
            "<Node><Button part='btnBehind' box='0 0 1920 1080'/><Text text='A'/></Node>");
    for (const char* name : {"FaultyUI", "PreparedUI"}) Store(std::string("Test/") + name, "<Node/>");
    Store("Test/MovingUI", "<Node><Node part='panel'/></Node>");
    Store("Test/PopupUI", "<Node><Button part='btnOK' box='800 500 320 80'/></Node>");
    StartGame();
    // The first window has no predecessor, which leaves "Test/FirstUI after " with nothing behind
    // the blank.
    UIModule::Host().reportOpen = [this](const std::string& name, const std::string&, const std::string& last,
                                         const std::string&) { reports.push_back(name + " after " + last); };
    UIModule::Host().reportClose = [this](const std::string& name, int32_t milliseconds, const std::string&) {
      reports.push_back(name + " " + std::to_string(milliseconds));
    };
  }
  // Four frames bring a window without animation to its game object. A failed check is only noted,
  // and the window is returned all the same.
  template <class T>
  T* Opened() {
    T* window = Windows().Show<T>();
    Frames(4);
    EXPECT_TRUE(window->gameObject());
    return window;
  }
  std::vector<std::string> reports;
};

// Each window stands 3 above the highest one: 10, 13, 16. Closing the one at 13 leaves a gap that
// is not filled, so the next gets 19. Once all are closed the numbers begin anew, and with the
// switch set they are 100 and 300.
TEST_F(WindowTest, WindowsStandOneAboveTheOther) {
  EXPECT_EQ(Opened<FirstUI>()->SortingOrder(), 10);
  EXPECT_EQ(Opened<SecondUI>()->SortingOrder(), 13);
  EXPECT_EQ(Opened<ThirdUI>()->SortingOrder(), 16);
  Windows().Close<SecondUI>();
  Frames(4);
  EXPECT_EQ(Opened<FourthUI>()->SortingOrder(), 19);

  Windows().CloseAll();
  Frames(4);
  Windows().UIWindowCanvasSortingOrderBy300 = true;
  EXPECT_EQ(Opened<FirstUI>()->SortingOrder(), 100);
  EXPECT_EQ(Opened<SecondUI>()->SortingOrder(), 300);
}

TEST_F(WindowTest, TheTimeThatAWindowWasOpenIsReported) {
  Opened<FirstUI>();
  Windows().Show<SecondUI>();
  while (reports.size() < 2) Frame();
  // The time adds up to 1.5 s: this long frame and the one of 1/64 s after Close. Both are exact
  // as binary fractions, so the report says 1500 without rounding trouble.
  Frame(1.5 - 1.0 / 64);
  Windows().Close<SecondUI>();  // its routine waits for the end of the next frame
  Frame();
  Frames(3);
  EXPECT_THAT(reports,
              ElementsAre("Test/FirstUI after ", "Test/SecondUI after Test/FirstUI", "Test/SecondUI 1500"));
  EXPECT_EQ(Windows().GetUI("SecondUI"), nullptr);
}

// Closing comes before the first frame, so there is nothing to show yet. Neither an opening nor a
// closing may be reported then.
TEST_F(WindowTest, AWindowClosedWhileItLoadsNeverAppears) {
  Windows().Show<FirstUI>();
  Windows().Close<FirstUI>();
  Frames(10);
  EXPECT_TRUE(reports.empty());
  EXPECT_EQ(Windows()._GetUINode("UIWindow")->ChildCount(), 0);
  // Opened again at once it is a new one, which stays.
  Windows().Show<FirstUI>();
  // The pending close belongs to the first window alone: the second Show must bring one child and
  // one report.
  Windows().Close<FirstUI>();
  Windows().Show<FirstUI>();
  Frames(10);
  EXPECT_EQ(Windows()._GetUINode("UIWindow")->ChildCount(), 1);
  EXPECT_EQ(reports.size(), 1u);
}

class MissingUI : public WindowBase {
  GF_SCREEN(MissingUI, "Test")
};

// The fixture stores no template of this name. The window must leave the module's list by itself,
// or GetUI would still find it.
TEST_F(WindowTest, AWindowWithoutTemplateEndsInsteadOfKeepingOthersWaiting) {
  Windows().Show<MissingUI>();
  Frames(6);
  EXPECT_EQ(Windows().GetUI<MissingUI>(), nullptr);
}

// Its ways out need its parts, and one of them fails.
class FaultyUI : public WindowBase {
  GF_SCREEN(FaultyUI, "Test")
  FaultyUI() { CloseAnim = EUIAnim::Customize; }
  void CloseBefore() override { throw std::runtime_error("expected"); }
};
// Its way out lasts 0.2 s, which is 12.8 frames of 1/64 s, and touches a part that exists only
// after the template has loaded.
class MovingUI : public WindowBase {
  GF_SCREEN(MovingUI, "Test")
  MovingUI() { CloseAnim = EUIAnim::Customize; }
  engine::Routine CloseAnimCustomize() override {
    panel->SetLocalScale(0.5f);
    co_await engine::Seconds(0.2);
  }
  ObjectPart panel{this, "panel"};
};

TEST_F(WindowTest, AWindowGoesEvenWhenItsWayOutFails) {
  Opened<FaultyUI>();
  Windows().Close<FaultyUI>();
  Windows().Show<MovingUI>();
  // Both windows must be gone after the six frames, the one whose CloseBefore throws and the one
  // whose panel is not there yet.
  Windows().Close<MovingUI>();  // before it has its parts
  Frames(6);
  EXPECT_EQ(Windows()._GetUINode("UIWindow")->ChildCount(), 0);
  Opened<MovingUI>();
  Windows().Close<MovingUI>();
  // Six frames are about 0.09 s, so the window is still on its way out. The twelve after them
  // bring it to 18 frames, past the 12.8 it needs.
  Frames(6);
  EXPECT_EQ(Windows()._GetUINode("UIWindow")->ChildCount(), 1);
  Frames(12);
  EXPECT_EQ(Windows()._GetUINode("UIWindow")->ChildCount(), 0);
}

TEST_F(WindowTest, ADoubleClickOnAClosingPopUpActsOnce) {
  int behind = 0;
  // The first tap proves that the button below can be reached, otherwise the later count of 1
  // would mean nothing.
  Opened<FirstUI>()->Get<engine::Button>("btnBehind")->clicked.Add([&behind] { ++behind; });
  Tap(960, 540);
  EXPECT_EQ(behind, 1);
  Opened<PopupUI>();
  // 40 frames are 0.625 s, time for the pop-up to finish its opening.
  Frames(40);
  PopupUI::acted = 0;
  // The point lies inside btnOK, which spans 800 to 1120 across and 500 to 580 down. The second
  // tap follows at once, while the pop-up closes: it must neither act again nor reach the window
  // below.
  Tap(960, 540);
  Tap(960, 540);
  EXPECT_EQ(PopupUI::acted, 1);
  EXPECT_EQ(behind, 1) << "the second tap falls through to the window below";
  Frames(40);
  Tap(960, 540);
  EXPECT_EQ(behind, 2) << "the closed pop-up still takes touches";
}

TEST_F(WindowTest, ArgumentsAreFoundByTypeAndPlace) {
  auto* window = Windows().Show<FirstUI>(std::string("level"), 7, 9);
  // Showing an open window gives the same one, and the argument 1 does not push out the 7 given
  // first.
  EXPECT_EQ(Windows().Show<FirstUI>(1), window);
  EXPECT_EQ(window->GetArg<int>(), 7);
  // Places count from 0 over all arguments: "level" is 0, 7 is 1 and 9 is 2. A place past the end
  // gives 0.
  EXPECT_EQ(window->GetArg<int>(2), 9);
  EXPECT_EQ(window->GetArg<int>(5), 0);
  EXPECT_EQ(window->GetArg<std::string>(), "level");

  // Written texts are texts, and things are found by what they are.
  auto* other = Windows().Show<SecondUI>("text", &Windows(), window);
  EXPECT_EQ(other->GetArg<std::string>(), "text");
  // A pointer is found by its base classes too, but not as an unrelated class: asking for a
  // SecondUI gives null.
  EXPECT_EQ(other->GetArg<GameFrameModule*>(), &Windows());
  EXPECT_EQ(other->GetArg<BaseUI*>(), window);
  EXPECT_EQ(other->GetArg<FirstUI*>(2), window);
  EXPECT_EQ(other->GetArg<SecondUI*>(), nullptr);
}

class ImpossibleUI : public WindowBase {
  GF_SCREEN(ImpossibleUI, "Test")
  ImpossibleUI() { throw std::runtime_error("expected"); }
};

TEST_F(WindowTest, AWindowThatCannotBeMadeIsNone) {
  EXPECT_EQ(Windows().Show<ImpossibleUI>(), nullptr);
  // Opening by name needs the class in the registry. Both ways must turn the exception of the
  // constructor into null and leave no name behind.
  ScreenRegistry::Add<ImpossibleUI>("ImpossibleUI");
  EXPECT_EQ(Windows().Open("", "ImpossibleUI"), nullptr);
  EXPECT_TRUE(Windows().OpenNames().empty());
}

// OpenLater notes whether the preparation had been done by the time it ran.
class PreparedUI : public WindowBase {
  GF_SCREEN(PreparedUI, "Test")
  void OpenLater() override { foundPrepared = prepared; }
  bool prepared = false, foundPrepared = false;
};

TEST_F(WindowTest, WhoeverWaitsForAWindowCanPrepareItBeforeItIsOpen) {
  auto* window = Windows().Show<PreparedUI>();
  const auto prepare = [](PreparedUI* opened) -> engine::Routine {
    co_await opened->Await();
    opened->prepared = true;
  };
  // The routine resumes from Await before OpenLater is called. In the other order foundPrepared
  // would stay false.
  engine::StartRoutine(window, prepare(window));
  Frames(6);
  EXPECT_TRUE(window->foundPrepared);
}

TEST_F(WindowTest, OneOpenedAgainWhileItFadesKeepsItsBundle) {
  Windows().Show<PopupUI>();
  Frames(40);
  Windows().Close<PopupUI>();
  // Two frames into the closing the same window is asked for again, so the old one's release meets
  // the new one's use of the bundle.
  Frames(2);
  Opened<PopupUI>();
  Frames(40);
  // One long frame carries the clock past the unload delay, and the next gives what is due by then
  // its turn. The bundle must survive here, and go only after the last close below.
  Frame(AssetBundleManager::kUnloadDelay + 1);
  Frame();
  const std::string bundle = bundles::BundleNames::Prefab("UI/Test/PopupUI");
  EXPECT_TRUE(AssetBundleManager::GetLoadedAssetBundle(bundle));
  Windows().Close<PopupUI>();
  Frames(40);
  Frame(AssetBundleManager::kUnloadDelay + 1);
  Frame();
  EXPECT_FALSE(AssetBundleManager::GetLoadedAssetBundle(bundle));
}

TEST_F(WindowTest, OpeningAThousandTimesLeavesMemoryWhereItWas) {
  const auto openAndClose = [this](int times) {
    for (int i = 0; i < times; ++i) {
      Windows().Show<FirstUI>();
      Frames(3);
      Windows().Close<FirstUI>();
      Frames(3);
    }
    // Reports would otherwise pile up on the heap and be counted as lost memory.
    reports = {};
    return mallinfo2().uordblks;
  };
  // The first thousand fills whatever is kept for reuse. The second may add less than 2,000 bytes,
  // under 2 for each opening, so even one small block lost per window would show.
  const size_t before = openAndClose(1000);  // bundles close a minute later
  const size_t after = openAndClose(1000);
  EXPECT_LT(after, before + 2'000);
}

}  // namespace
}  // namespace GameFrame
