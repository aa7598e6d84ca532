/*
 * Checks which object gets a touch, a mouse move or a ray, and which events follow. Listeners
 * append words to one string, so comparing it shows who was told, how often and, except where it
 * is sorted, in what order. The string keeps growing during a test unless the test empties it, so
 * later expectations repeat the earlier words.
 */
#include "engine/render/drawable.h"
#include "engine/scene/collider.h"
#include "engine/ui/controls.h"
#include "engine/ui/pointer.h"
#include "ui_frames.h"

using namespace engine;

namespace {

struct UiPointer : UiTest {
  std::string heard;

  // The path must lead to an object with a Button, as neither is checked. The listener holds a
  // copy of the name, so it needs nothing from the button when it runs.
  Button* Hear(SceneObject* root, const char* path) {
    auto* button = root->Child(path)->Get<Button>();
    button->clicked.Add([this, name = button->Object()->Name()] { heard += name + " "; });
    return button;
  }
};

}  // namespace

TEST_F(UiPointer, OnlyTheTopmostOfOverlappingCanvasesIsClicked) {
  auto* root = Make(R"(<Canvas>
    <Node name="top" order="5"><Button name="a" box="0 0 200 200"/></Node>
    <Node name="under"><Button name="b" box="100 0 200 200"/></Node>
    <Node name="popup" layer="Top" active="false"><Image name="veil"/><Button name="c" box="100 0 100 100"/></Node>
  </Canvas>)");
  Hear(root, "top/a");
  Hear(root, "under/b");
  Hear(root, "popup/c");
  // Both a (0 to 200) and b (100 to 300) cover x = 150, and order 5 puts a on top. At 250 there is
  // only b.
  Tap(150, 50);
  Tap(250, 50);
  root->Child("popup")->SetActive(true);
  Tap(150, 50);
  Tap(50, 50);  // the veil takes it
  EXPECT_EQ(heard, "a b c ");

  // A collapsed popup lives on, but is not in the way; neither is one that lets touches pass.
  root->Child("popup")->SetLocalScale(0.f);
  Tap(50, 50);
  root->Child("popup")->SetLocalScale(1.f);
  root->Child("popup")->GetOrAdd<CanvasGroup>()->blocksTouches = false;
  // The point lies on c again, but the touch falls through the whole popup, veil included, down to
  // a.
  Tap(150, 50);
  EXPECT_EQ(heard, "a b c a a ");
}

TEST_F(UiPointer, DisabledAndClosingThingsTakeNoClick) {
  auto* root = Make(R"(<Canvas><Node name="window"><Button name="a" box="0 0 100 100"/>
    <Image name="row" box="0 200 100 100"><Add type="PointerRelay"/></Image></Node></Canvas>)");
  auto* button = Hear(root, "window/a");
  root->Child("window/row")->Get<PointerRelay>()->click.Add([this](const auto&) { heard += "row "; });
  button->SetInteractable(false);
  Tap(50, 50);
  // A click made by code is refused just like a tap while the button is disabled.
  button->Click();
  button->SetInteractable(true);
  auto* group = root->Child("window")->Add<CanvasGroup>();
  Press(50, 50);
  // Switching the group off between press and release must cancel the click, so the state at the
  // release counts too.
  group->interactable = false;
  Release(50, 50);
  // The row has no Button, yet its PointerRelay obeys the group above it as well.
  Tap(50, 250);
  EXPECT_EQ(heard, "");
  group->interactable = true;
  Tap(50, 50);
  Tap(50, 250);
  EXPECT_EQ(heard, "a row ");
}

TEST_F(UiPointer, AButtonMayEndItsScreenInItsOwnClick) {
  auto* root = Make(R"(<Canvas><Node name="window"><Button name="a" box="0 0 100 100">
    <Add type="PointerRelay"/></Button></Node></Canvas>)");
  auto* button = Hear(root, "window/a");
  button->Object()->Get<PointerRelay>()->click.Add([this](const PointerEvent&) { heard += "relay "; });
  // Destroys the button while its own list of listeners is being called. The list must outlive its
  // owner, since the listener added after this one is still expected to run.
  button->clicked.Add([root] { SceneObject::DestroyNow(root->Child("window")); });
  button->clicked.Add([this] { heard += "second "; });
  Tap(50, 50);
  EXPECT_EQ(heard, "a second ") << "the rest of the destroyed object hears nothing";
  // The place is empty now, so this tap must add nothing and touch nothing that was destroyed.
  Tap(50, 50);
  EXPECT_EQ(root->ChildCount(), 0);
}

TEST_F(UiPointer, ASmallSlipIsAClickALargeOneIsNot) {
  auto* root = Make(R"(<Canvas><Button name="a" box="0 0 300 100"/>
    <Node name="b" box="400 0 300 100"><Add type="PointerRelay"/></Node></Canvas>)");
  Hear(root, "a");
  auto* relay = root->Child("b")->Get<PointerRelay>();
  relay->click.Add([this](const PointerEvent&) { heard += "click "; });
  relay->beginDrag.Add([this](const PointerEvent&) { heard += "begin "; });
  relay->endDrag.Add([this](const PointerEvent&) { heard += "end "; });
  Press(50, 50), MoveTo(60, 50), Release(60, 50);
  Press(50, 50), MoveTo(250, 50), Release(250, 50);  // nothing drags it: still on the button
  // The button ends at x = 300, so letting go at 350 is outside and gives no click.
  Press(50, 50), MoveTo(350, 50), Release(350, 50);
  EXPECT_EQ(heard, "a a ");
  heard = "";
  // Here something listens for drags, so distance matters even within the object: 10 pixels are
  // still a click, while 50 start a drag and the click is dropped.
  Press(450, 50), MoveTo(460, 50), Release(460, 50);
  Press(450, 50), MoveTo(500, 50), Release(500, 50);
  EXPECT_EQ(heard, "click begin end ");
}

TEST_F(UiPointer, FiveFingersPressOnTheirOwn) {
  std::string xml = "<Canvas>";
  for (int i = 0; i < 6; ++i)
    xml += "<Button name='" + std::to_string(i) + "' box='" + std::to_string(i * 100) + " 0 100 100'/>";
  auto* root = Make(xml + "</Canvas>");
  for (int i = 0; i < 6; ++i) Hear(root, std::to_string(i).c_str());
  // All six presses are queued before a single frame, so they arrive together. Touch would run a
  // frame after each.
  for (int i = 0; i < 6; ++i) Input::PushTouch(i, TouchPhase::Began, Pixels(i * 100.f + 50, 50));
  Frame();
  // The sixth finger is dropped, and its release further down must be ignored too.
  EXPECT_EQ(Input::Touches().size(), 5u);
  EXPECT_TRUE(Input::Touches()[3].overUi);
  for (int i = 5; i >= 0; --i) Input::PushTouch(i, TouchPhase::Ended, Pixels(i * 100.f + 50, 50));
  Frame();
  // The order of the clicks is not fixed here. Sorting puts the five spaces before the five
  // digits, because a space has the lower character code.
  std::sort(heard.begin(), heard.end());
  EXPECT_EQ(heard, "     01234");
}

TEST_F(UiPointer, ATapWithinOneFrameIsSeenAndSoIsTheNext) {
  auto* root = Make("<Canvas><Button name='a' box='0 0 100 100'/></Canvas>");
  Hear(root, "a");
  // Queues two whole taps with the same finger. They must be spread over frames, or code that
  // looks once per frame would miss a press or a release.
  for (int i = 0; i < 2; ++i) {
    Input::PushTouch(0, TouchPhase::Began, Pixels(50, 50));
    Input::PushTouch(0, TouchPhase::Moved, Pixels(52, 50));
    Input::PushTouch(0, TouchPhase::Ended, Pixels(52, 50));
  }
  Frame();
  ASSERT_EQ(Input::Touches().size(), 1u);
  EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Began);
  // The first frame shows the press where it happened, at 50, although the finger has already
  // moved to 52 and gone.
  EXPECT_EQ(Input::Touches()[0].position, Pixels(50, 50));
  Frame();
  EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Ended);
  // One tap has used two frames, so the second needs two more. Only the frame after those finds no
  // touch.
  Frames(2);
  EXPECT_EQ(heard, "a a ");
  Frame();
  EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(UiPointer, TheMouseHoversAndStaysWhileItPresses) {
  auto* root = Make("<Canvas><Node name='a' box='0 0 100 100'><Add type='PointerRelay'/></Node></Canvas>");
  auto* relay = root->Child("a")->Get<PointerRelay>();
  relay->enter.Add([this](const PointerEvent&) { heard += "in "; });
  relay->exit.Add([this](const PointerEvent&) { heard += "out "; });
  relay->down.Add([this](const PointerEvent&) { heard += "down "; });
  const auto hover = [this](float x) {
    Input::PushPointerMove(Pixels(x, 50));
    Frame();
  };
  // Moving from 50 to 60 stays inside and must not enter a second time.
  hover(500), hover(50), hover(60);
  // A press and its release at the same place must cause neither an exit nor another enter.
  Tap(60, 50);
  hover(65), hover(500);
  EXPECT_EQ(heard, "in down out ");
}

TEST_F(UiPointer, MasksCutTouchesToo) {
  auto* root = Make(R"(<Canvas><Node name="view" box="0 0 200 200"><Add type="Mask"/>
    <Button name="a" box="100 0 200 100"/></Node></Canvas>)");
  Hear(root, "view/a");
  // The button reaches from 100 to 300 but the mask ends at 200, so 250 is on the button and still
  // cut off.
  Tap(250, 50);
  EXPECT_EQ(heard, "");
  Tap(150, 50);
  EXPECT_EQ(heard, "a ");
}

TEST_F(UiPointer, WhereNoCanvasIsHitCollidersAre) {
  auto* root = Make(R"(<Object>
    <Camera position="0 0 -10" fov="60"/>
    <Object name="far" position="0 0 5"><Add type="BoxCollider" size="4 4 1"/><Add type="PointerRelay"/></Object>
    <Object name="near" position="0 0 0"><Add type="BoxCollider" size="1 1 1"/><Add type="PointerRelay"/></Object>
    <Canvas><Button name="a" box="0 0 100 100"/></Canvas>
  </Object>)");
  for (auto name : {"far", "near"})
    root->Child(name)->Get<PointerRelay>()->click.Add([this, name](const PointerEvent&) { heard += name; });
  // The middle of the screen looks straight along z, where both colliders lie, and the nearer one
  // wins. The press is held so that the touch can be examined before its release.
  Press(960, 540);
  EXPECT_FALSE(Input::Touches()[0].overUi);
  Release(960, 540);
  EXPECT_EQ(heard, "near");
  // With 60 degrees from top to bottom, 80 pixels are 80 / 540 * 0.577 = 0.086 units per unit of
  // depth. At the front of near, 9.5 away, that is 0.81 and misses its half width of 0.5. At the
  // front of far, 14.5 away, it is 1.24 and within 2.
  Tap(1040, 540);
  EXPECT_EQ(heard, "nearfar");
  root->Child("near")->SetActive(false);
  const auto hit = CastRay({0, 0, -10}, {0, 0, 2});
  ASSERT_TRUE(hit);
  EXPECT_EQ(hit->object, root->Child("far"));
  // From z = -10 to the front face at 4.5. The direction has length 2, so the distance counts in
  // world units and not in multiples of the direction.
  EXPECT_FLOAT_EQ(hit->distance, 14.5f);
  // Starts behind far and points away from it: a ray finds nothing at its back.
  EXPECT_FALSE(CastRay({0, 0, 10}, {0, 0, 1}));
}
