/*
 * Drives the UI controls with pointer, keys and typed text as a user would and checks what they
 * show and what they tell. Each test builds a canvas from XML, steps frames and then reads values,
 * signals or boxes. BoxIn and Show turn a place on the canvas into the form that templates use, so
 * that the expected text can be compared with the box attribute. Several tests also clone a
 * control and make sure that the copy moves its own parts.
 */
#include "engine/animation/animator.h"
#include "engine/app/window.h"
#include "engine/ui/controls.h"
#include "engine/ui/recycle_list.h"
#include "ui_frames.h"

using namespace engine;

namespace {
struct UiControls : UiTest {};

// Gives the box within its parent, counted from the upper left with y downwards, while the rects
// count upwards; hence the top is taken from the parent's top. Scale is left out. The object needs
// a parent, and both need a Rect.
Box BoxIn(const SceneObject* object) {
  const Box box = object->Rect()->LocalBox(), room = object->Parent()->Rect()->LocalBox();
  const Vec3 place = object->LocalPosition();
  return {std::round(place.x + box.x - room.x), std::round(room.Top() - place.y - box.Top()),
          std::round(box.width), std::round(box.height)};
}

std::string Show(const Box& box) {
  return std::to_string(int(box.x)) + " " + std::to_string(int(box.y)) + " " +
         std::to_string(int(box.width)) + " " + std::to_string(int(box.height));
}
}  // namespace

TEST_F(UiControls, PressedButtonsShrinkAndRecoverTheirOwnSize) {
  auto* root = Make("<Canvas><Button name='a' box='0 0 200 200' scale='0.5'/></Canvas>");
  auto* a = root->Child("a");
  Press(100, 100);
  Frames(10);
  // Pressing takes 5 percent off the size the button has: 0.5 * 0.95 = 0.475.
  EXPECT_NEAR(a->LocalScale().x, 0.475f, 1e-4);
  a->SetLocalScale(a->LocalScale() * 2.f);  // code may scale it meanwhile
  Release(100, 100);
  Frames(10);
  // Release divides by the same factor instead of bringing back a stored size: 0.475 doubled is
  // 0.95, and that recovers to 1.
  EXPECT_NEAR(a->LocalScale().x, 1.f, 1e-4);
  Press(100, 100);
  Frames(10);
  a->SetLocalScale(0.f);
  Release(100, 100);
  Frames(10);
  EXPECT_TRUE(a->IsCollapsed()) << "hidden things must not come back";
}

TEST_F(UiControls, TogglesAndSlidersShowAndTellTheirValue) {
  auto* root = Make(R"(<Canvas>
    <Toggle name="t" box="0 0 100 100" mark="on"><Image name="on"/></Toggle>
    <Slider name="s" box="100 200 400 40" fill="fill" handle="knob" value="0.5">
      <Image name="fill" box="10 5 380 30" anchor="stretch stretch"/><Image name="knob" box="0 0 40 40"/></Slider>
  </Canvas>)");
  std::vector<float> heard;
  auto* toggle = root->Child("t")->Get<Toggle>();
  toggle->changed.Add([&](bool on) { heard.push_back(on); });
  EXPECT_FALSE(root->Child("t/on")->IsActive());
  Tap(50, 50);
  EXPECT_TRUE(root->Child("t/on")->IsActive());
  // The second false keeps the change silent, so only the tap was heard.
  toggle->SetOn(false, false);
  EXPECT_EQ(heard, (std::vector<float>{1}));

  auto* slider = root->Child("s")->Get<Slider>();
  slider->changed.Add([&](float value) { heard.push_back(value); });
  // Half of the fill's full 380 is 190. The knob's middle stands at 200 of 400, so its left edge
  // is at 200 - 20 = 180.
  EXPECT_EQ(Show(BoxIn(slider->FillObject())), "10 5 190 30");
  EXPECT_EQ(Show(BoxIn(slider->HandleObject())), "180 0 40 40");
  Press(200, 220);
  // The slider starts at 100 and is 400 wide: (200 - 100) / 400 = 0.25.
  EXPECT_FLOAT_EQ(slider->Value(), 0.25f);
  // Far beyond the right end at 500, so the value stops at 1, and the release there tells nothing
  // new.
  MoveTo(900, 220);
  Release(900, 220);
  EXPECT_EQ(heard, (std::vector<float>{1, 0.25f, 1}));
  EXPECT_EQ(Show(BoxIn(slider->FillObject())), "10 5 380 30");

  auto* copy = SceneObject::Clone(slider->Object(), root)->Get<Slider>();
  // The copy must move its own fill; the source still shows its full width.
  copy->SetValue(0.5f);
  EXPECT_EQ(Show(BoxIn(copy->FillObject())), "10 5 190 30");
  EXPECT_EQ(Show(BoxIn(slider->FillObject())), "10 5 380 30");
}

TEST_F(UiControls, DropdownsOpenChooseAndClose) {
  auto* root = Make(R"(<Canvas><Dropdown name="d" box="0 0 200 50" options="one|two|three">
    <Text name="text"/></Dropdown></Canvas>)");
  auto* dropdown = root->Child("d")->Get<Dropdown>();
  int told = -1;
  dropdown->changed.Add([&](int index) { told = index; });
  Tap(50, 25);
  EXPECT_TRUE(dropdown->IsOpen());
  // The rows lie below the field, 50 high each, so 125 falls into the second, which has index 1.
  Tap(50, 125);  // second row
  EXPECT_EQ(told, 1);
  EXPECT_FALSE(dropdown->IsOpen());
  EXPECT_EQ(root->Child("d/text")->Get<Text>()->GetText(), "two");
  Tap(50, 25);
  Tap(50, 25);
  EXPECT_FALSE(dropdown->IsOpen());
  Tap(50, 25);
  Tap(900, 900);
  EXPECT_FALSE(dropdown->IsOpen()) << "a press elsewhere closes it";
}

TEST_F(UiControls, InputFieldsTakeWhatIsTypedWhileTheyAreSelected) {
  auto* root = Make(R"(<Canvas><InputField name="i" box="0 0 300 80" most="4"><Text name="text"/>
    <Text name="hint" text="Search"/></InputField><Button name="b" box="400 0 100 100"/></Canvas>)");
  auto* field = root->Child("i")->Get<InputField>();
  std::string told, submitted;
  field->changed.Add([&](const std::string& value) { told = value; });
  field->submitted.Add([&](const std::string& value) { submitted = value; });
  // Typed before the field is selected, so it is dropped and must not turn up after the tap.
  Input::PushTyped("x");
  Frame();
  EXPECT_EQ(field->Value(), "");
  Tap(50, 50);
  Input::PushTyped("né\n夜曲 long");
  Frame();
  // The line break is left out and the rest is cut at four letters. Letters are counted, not
  // bytes, and Backspace below takes away a whole sign.
  EXPECT_EQ(field->Value(), "né夜曲");
  Input::PushKey("Backspace", true);
  Frame();
  EXPECT_EQ(told, "né夜");
  EXPECT_FALSE(root->Child("i/hint")->Get<Text>()->Enabled());
  Input::PushKey("Return", true);
  Frame();
  EXPECT_EQ(submitted, "né夜");
  Tap(50, 50);
  EXPECT_TRUE(field->IsWriting());
  Tap(450, 50);
  EXPECT_FALSE(field->IsWriting());
  field->SetValue("by code");
  // Values set by code are cut to the same length and are told as well.
  EXPECT_EQ(told, "by c");
}

TEST_F(UiControls, InputFieldsShowWhatAnInputMethodPutsTogether) {
  auto* root =
      Make(R"(<Canvas><InputField name="i" box="0 0 300 80" value="a"><Text name="text"/></InputField>
    <Button name="b" box="400 0 100 100"/></Canvas>)");
  auto* field = root->Child("i")->Get<InputField>();
  const auto* text = root->Child("i/text")->Get<Text>();
  Tap(50, 50);
  Input::PushComposed("ni");
  Frame();
  // Unfinished text is shown behind the value but does not belong to it, so Value stays "a" until
  // the text is typed for good.
  EXPECT_EQ(text->GetText(), "ani");
  Input::PushKey("Backspace", true);
  Input::PushKey("Return", true);
  Frame();
  EXPECT_EQ(field->Value(), "a") << "the keys are the input method's";
  EXPECT_TRUE(field->IsWriting());
  // The method hands over its result as typed text and then clears what it was composing.
  Input::PushTyped("你");
  Input::PushComposed("");
  Frame();
  EXPECT_EQ(text->GetText(), "a你");
  Input::PushComposed("ha");
  Frame();
  Tap(450, 50);
  EXPECT_EQ(text->GetText(), "a你") << "given up with the field";
}

TEST_F(UiControls, ScrollViewsGlideAndComeBackToTheirEnds) {
  auto* root = Make(R"(<Canvas><ScrollView name="v" box="0 0 400 400">
    <Node name="content" box="0 0 400 2000"><Button name="a" box="0 100 400 200"/></Node></ScrollView></Canvas>)");
  auto* view = root->Child("v")->Get<ScrollView>();
  auto* content = view->Content();
  int clicks = 0;
  content->Child("a")->Get<Button>()->clicked.Add([&] { ++clicks; });
  EXPECT_EQ(view->NormalizedPosition().y, 1);
  Press(100, 300);
  // The first step stays at 300, the rest add up to 100, and the content follows the pointer one
  // to one.
  for (float y = 300; y >= 200; y -= 20) MoveTo(100, y);
  EXPECT_EQ(BoxIn(content).y, -100);
  Release(100, 200);
  EXPECT_EQ(clicks, 0) << "a button that is dragged away is not clicked";
  EXPECT_GT(view->Velocity().y, 500);
  Frames(10);
  const float after = BoxIn(content).y;
  EXPECT_LT(after, -250);
  Tap(100, 350);
  // Taken after the tap, so any movement left over would show in the next 20 frames.
  const float held = BoxIn(content).y;
  Frames(20);
  EXPECT_EQ(BoxIn(content).y, held) << "a tap stops it";

  view->SetNormalizedPosition({0, 1});
  Press(100, 100);
  MoveTo(100, 200), MoveTo(100, 300);
  // Pulled 200 beyond its beginning, the content gives way by less than that, and after the
  // release it returns to 0.
  EXPECT_GT(BoxIn(content).y, 20);
  EXPECT_LT(BoxIn(content).y, 150);
  Release(100, 300);
  Frames(60);
  EXPECT_EQ(BoxIn(content).y, 0);

  // New rows below leave the beginning where it is.
  content->Rect()->SetHeight(3000);
  Frames(2);
  EXPECT_EQ(BoxIn(content).y, 0);
  // Content lower than its view has nowhere to scroll and rests at the top.
  content->Rect()->SetHeight(100);
  Frames(60);
  EXPECT_EQ(BoxIn(content).y, 0);
}

TEST_F(UiControls, ListsShowManyRowsWithFewCells) {
  auto* root = Make(R"(<Canvas><ScrollView name="v" box="0 0 400 500"><Add type="RecycleList"/>
    <Node name="content" box="0 0 400 100"><Add type="Column" spacing="20" padding="0 10 0 30"/>
      <Node name="row" box="0 0 400 80"><Text name="number"/></Node></Node></ScrollView></Canvas>)");
  auto* list = root->Child("v")->Get<RecycleList>();
  auto* content = root->Child("v/content");
  std::vector<int> filled;
  list->Init([&](SceneObject*, int position) { filled.push_back(position); });
  list->ShowList(1000);
  // ShowList only notes the number; the cells are filled in the next frame.
  EXPECT_FALSE(list->IsFilled());
  Frame();
  EXPECT_TRUE(list->IsFilled());
  // Positions start at 1. The sixth row begins at 510, just below the view of 500, and is filled
  // in advance.
  EXPECT_EQ(filled, (std::vector<int>{1, 2, 3, 4, 5, 6}));
  // A row takes 80 + 20; the last has no spacing after it, and the padding adds 10 above and 30
  // below.
  EXPECT_EQ(content->Rect()->Size().y, 1000 * 100 - 20 + 40);
  EXPECT_EQ(Show(BoxIn(list->CellOf(2))), "0 110 400 80");

  filled.clear();
  for (const auto& [width, box] : {std::pair{300.f, "0 110 300 80"}, {400.f, "0 110 400 80"}}) {
    // The cells follow the width of the row they were made from, and without being filled again.
    content->Child("row")->Rect()->SetWidth(width);  // as in a window of another size
    Frame();
    EXPECT_EQ(Show(BoxIn(list->CellOf(2))), box);
  }
  EXPECT_TRUE(filled.empty());
  list->ScrollTo(500, 0);
  Frame();
  EXPECT_TRUE(list->IsFilled());
  // Row 500 has 499 rows above it: 10 + 499 * 100 = 49910.
  EXPECT_EQ(Show(BoxIn(list->CellOf(500))), "0 49910 400 80");
  EXPECT_LE(content->ChildCount(), 10);
  const size_t before = filled.size();
  Frames(5);
  EXPECT_EQ(filled.size(), before) << "nothing changed, nothing to fill";

  int gone = 0;
  list->hidden = [&](SceneObject*) { ++gone; };
  // The view stands far below the end of so short a list. It has to come back, hide the cells left
  // over and keep just two active.
  list->ShowList(2);
  Frames(60);
  EXPECT_EQ(list->CellOf(500), nullptr);
  ASSERT_NE(list->CellOf(2), nullptr);
  EXPECT_GT(gone, 0);
  int active = 0;
  for (auto& child : content->Children()) active += child->ActiveSelf();
  EXPECT_EQ(active, 2);
  list->ScrollTo(3);
  EXPECT_TRUE(Logged("no row 3"));
}

TEST_F(UiControls, AnimatorsMoveTheirPartsByThemselves) {
  auto* root = Make(R"(<Canvas><Node name="a" box="100 100 100 100"><Image name="glow" color="112233"/>
    <Add type="Animator"><Clip name="idle" seconds="2" loop="true">
      <Track target="glow" value="alpha" keys="0 0  1 1  2 0"/><Track target="" value="x" keys="0 0 2 100"/>
      <Track target="glow" value="color" keys="0 000000 2 FFFFFF"/></Clip>
      <Clip name="closed" seconds="1"><Track target="glow" value="active" keys="0 1 1 0"/>
      <Track target="glow" value="wobble" keys="0 1"/></Clip></Add></Node></Canvas>)");
  // The value "wobble" is unknown: that track is reported, and the others still play.
  EXPECT_TRUE(Logged("track of \"glow\""));
  auto* node = root->Child("a");
  auto* copy = SceneObject::Clone(node, root);
  // The source goes away first, so the movement below can only come from the copy's own tracks.
  SceneObject::DestroyNow(node);
  auto* animator = copy->Get<Animator>();
  Frame(0.5);
  // The empty target is the node itself. Its x runs from 0 to 100 in 2 seconds on top of its
  // place: 100 + 25. At 2.5 seconds the loop is back at 0.5 and gives the same.
  EXPECT_EQ(BoxIn(copy).x, 125);
  Frame(2);
  EXPECT_EQ(BoxIn(copy).x, 125);
  EXPECT_TRUE(animator->Play("closed"));
  Frame(0.5);
  // Being active has no values in between, so it holds until the key at 1 second. The clip does
  // not loop and ends there.
  EXPECT_TRUE(copy->Child("glow")->ActiveSelf());
  Frame(1);
  EXPECT_FALSE(copy->Child("glow")->ActiveSelf());
  EXPECT_FALSE(animator->IsPlaying());
  EXPECT_FALSE(animator->Play("nothing"));
}
