/*
 * Tries the ready-made parts of screens one by one: dialogs, screen fades, pictures, press and
 * drag handlers, notch margins and lists. A test builds its template with Make or stores it before
 * StartGame, moves on with taps and frames, and reads positions, texts or a log of callbacks. Make
 * needs the game to be running, since it hangs its objects below the UIWindow node. Boxes in the
 * templates and the points given to Tap both count from the top left, so a tap can be placed by
 * reading the box.
 */
#include <gmock/gmock.h>

#include "engine/app/window.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/screen.h"
#include "engine/ui/pointer.h"
#include "framework/ui/base_item.h"
#include "framework/ui/confirm_tips.h"
#include "framework/ui/dynamic_list.h"
#include "framework/ui/image_slider_handler.h"
#include "framework/ui/limit_scroll.h"
#include "framework/ui/long_press.h"
#include "framework/ui/model_components.h"
#include "framework/ui/transition_anima.h"
#include "framework/ui/ui_extension.h"
#include "framework/ui/ui_utils.h"
#include "windows.h"

namespace GameFrame {
namespace {

using testing::ElementsAre;

// The buttons stand side by side: a tap at x 200 meets btnTrue, 700 btnFalse and 1200
// btnReconnect.
constexpr const char* kQuestion =
    "<Node><Text part='content'/><Button part='btnTrue' box='0 0 400 400'><Text/></Button>"
    "<Button part='btnFalse' box='500 0 400 400'><Text/></Button>"
    "<Button part='btnReconnect' box='1000 0 400 400'><Text/></Button></Node>";

class PartsTest : public WindowsTest {
 protected:
  engine::SceneObject* Make(const std::string& xml) {
    return engine::Template::Parse("test", xml)->Instantiate(Windows()._GetUINode("UIWindow"));
  }
};

TEST_F(PartsTest, AQuestionAskedFromAnAnswerStays) {
  Store("ConfirmUI", kQuestion);
  StartGame();
  std::vector<std::string> answers;
  ConfirmTips::ShowConfirm(
      "First?",
      [&answers] {
        // The second question is asked while the first is still being answered, and in the same
        // dialog; closing it after this callback would take the new question away.
        answers.push_back("yes");
        ConfirmTips::ShowConfirm("Second?", std::string("Again"), [&answers] { answers.push_back("again"); });
      },
      [&answers] { answers.push_back("no"); });
  Frames(30);
  auto* dialog = Windows()._GetUINode("UIAlert")->Child(0);
  ASSERT_TRUE(dialog && dialog->IsActive());
  EXPECT_EQ(dialog->Child("btnTrue")->GetBelow<engine::Text>()->GetText(), "确认");
  EXPECT_FALSE(dialog->Child("btnReconnect")->IsActive());
  Tap(200, 200);
  EXPECT_EQ(dialog->Child("content")->Get<engine::Text>()->GetText(), "Second?");
  EXPECT_FALSE(dialog->Child("btnTrue")->IsActive());
  // btnTrue is hidden now, so this tap does nothing. Of the two on btnReconnect the first closes
  // the dialog and the second finds nothing, so "again" is told once.
  Tap(200, 200);
  Tap(1200, 200);
  Tap(1200, 200);
  EXPECT_THAT(answers, ElementsAre("yes", "again"));
  EXPECT_FALSE(dialog->IsActive());
}

TEST_F(PartsTest, AQuestionIsSeenWhileTheGameStandsStill) {
  Store("ConfirmUI", kQuestion);
  StartGame();
  engine::GameTime().SetTimeScale(0);
  ConfirmTips::ShowConfirm(
      "Leave?", [] {}, [] {});
  // At a time scale of 0 the alpha would never reach 1 if the fade ran on game time.
  Frames(30);
  EXPECT_EQ(Windows()._GetUINode("UIAlert")->Child(0)->Get<engine::CanvasGroup>()->alpha, 1);
}

TEST_F(PartsTest, TheScreenDarkensInRealTimeAndTellsEveryCaller) {
  StartGame();
  std::vector<std::string> told;
  engine::GameTime().SetTimeScale(0);
  TransitionAnima::I().Hide([&told] { told.push_back("dark"); });
  TransitionAnima::I().Hide([&told] { told.push_back("dark already"); });
  // Twenty frames do not finish the first request, so its caller still waits while the second has
  // been answered ahead of it. Show then comes before "dark" was told and must not swallow it.
  Frames(20);
  EXPECT_THAT(told, ElementsAre("dark already"));
  EXPECT_TRUE(engine::PointerInput::Topmost({900, 500}));
  TransitionAnima::I().Show([&told] { told.push_back("light"); });
  Frames(40);
  EXPECT_THAT(told, ElementsAre("dark already", "dark", "light"));
  EXPECT_FALSE(engine::PointerInput::Topmost({900, 500}));
  engine::GameTime().SetTimeScale(1);
}

TEST_F(PartsTest, APictureShowsWhatWasAskedForLast) {
  StoreAtlas("PublicIcon", {"Default", "star"});
  StoreAtlas("Other", {"sun"});
  StartGame();
  auto* image = Make("<Image box='0 0 40 40'/>")->Get<engine::Image>();
  const auto shown = [&] {
    Frames(4);
    return image->sprite ? image->sprite->name : "none";
  };
  UIExtension::SetSprite(image, "star", "PublicIcon", true);
  EXPECT_EQ(shown(), "PublicIcon/star");
  EXPECT_EQ(image->Size(), engine::Vec2(20, 10));
  // The second is there at once, the first still has to be read.
  UIExtension::SetSprite(image, "sun", "Other");
  UIExtension::SetSprite(image, "nobody", "PublicIcon");
  EXPECT_EQ(shown(), "PublicIcon/Default");
  // PublicIcon has a Default to fall back on, Other has none, so the picture ends up empty.
  UIExtension::SetSprite(image, "nobody", "Other");
  EXPECT_EQ(shown(), "none");
  UIExtension::SetSprite(image, "sun", "Other");
  // The image is destroyed straight after the request; an answer that comes in the frames below
  // must not touch it.
  engine::SceneObject::DestroyNow(image->Object());
  Frames(4);
}

TEST_F(PartsTest, HoldingTellsOnceAndATapIsAClick) {
  StartGame();
  auto* button =
      Make("<Button box='0 0 400 400'><Add type='LongPressOrClickEventTrigger' seconds='0.5'/></Button>");
  auto* hold = button->Get<LongPressOrClickEventTrigger>();
  std::string told;
  hold->onLongPress.Add([&told](engine::Vec2) { told += "held "; });
  hold->released.Add([&told] { told += "released "; });
  hold->onClick.Add([&told] { told += "click "; });
  // Raw touches count y from the bottom: 1080 - 200 = 880 is the place that Tap calls 200.
  const auto touch = [](engine::TouchPhase phase) { engine::Input::PushTouch(0, phase, {200, 880}); };
  Tap(200, 200);
  Frames(60);
  EXPECT_EQ(told, "click ");
  touch(engine::TouchPhase::Began);
  Frame(2);  // a frame that took long, as when something loads, is no long press
  touch(engine::TouchPhase::Ended);
  Frames(2);
  EXPECT_EQ(told, "click click ");
  // Sixty frames are past the 0.5 s: the hold is told once although the finger stays down, and
  // lifting it then tells released and no click.
  touch(engine::TouchPhase::Began);
  Frames(60);
  EXPECT_EQ(told, "click click held ");
  touch(engine::TouchPhase::Ended);
  Frames(2);
  EXPECT_EQ(told, "click click held released ");
}

TEST_F(PartsTest, AFrameOverASmallPictureStaysOnIt) {
  StartGame();
  auto* picture = Make(
      "<Image box='100 0 1000 100'><Add type='ImageSliderHandler'/>"
      "<Image name='frame' box='0 0 200 100' touch='false'/></Image>");
  auto* slider = picture->Get<ImageSliderHandler>();
  float shown = -1;
  slider->moved.Add([&shown](float place) { shown = place; });
  Tap(300, 50);
  EXPECT_EQ(shown, -1);
  engine::SceneObject* const frame = picture->Child("frame");
  slider->Init(frame);
  // Where it is tapped (in the picture) → where the frame's middle goes, and what it tells.
  for (const auto& [tap, middle, place] :
       {std::tuple{20, -400, 0.f}, {400, -100, 0.375f}, {500, 0, 0.5f}, {990, 400, 1.f}}) {
    // The frame is 200 wide in a picture of 1000, so its middle stays between -400 and 400, and
    // the place is (middle + 400) / 800. A tap at 400 lies 100 left of the middle: 300 / 800 =
    // 0.375. A tap at 20 asks for -480 and is held at -400, which is 0.
    Tap(100.f + tap, 50);
    EXPECT_NEAR(frame->Rect()->AnchoredPosition().x, middle, 0.01f);
    EXPECT_NEAR(shown, place, 1e-4f);
  }
  // A frame as wide as the picture leaves no room to move, so the share would be 0 / 0; 0.5 is
  // told instead.
  frame->Rect()->SetWidth(1000);
  slider->MoveFrame(77);
  EXPECT_EQ(shown, 0.5f);
}

TEST_F(PartsTest, AModelIsPressedThroughTheInterfaceOnlyWhenItSaysSo) {
  StartGame();
  auto* world = engine::Template::Parse(
                    "test", R"(<Object><Object name="eye" position="0 0 -10"><Add type="Camera"/></Object>
    <Object name="model"><Add type="BoxCollider" size="4 4 1"/><Add type="ModelClick"/></Object></Object>)")
                    ->Instantiate(nullptr);
  auto* model = world->Child("model")->Get<ModelClick>();
  int clicks = 0;
  model->clickEvent.Add([&clicks] { ++clicks; });
  Tap(960, 540);
  EXPECT_EQ(clicks, 1);
  // The button lies over the model and keeps the tap from it as long as needCheck is true. Without
  // the check the model hears the tap through the interface, but still only where it is hit: x 20
  // misses it.
  Make("<Button box='860 440 200 200'/>");
  Tap(960, 540);
  EXPECT_EQ(clicks, 1);
  model->needCheck = false;
  Tap(960, 540);
  Tap(20, 540);
  EXPECT_EQ(clicks, 2);
}

TEST_F(PartsTest, WindowsKeepClearOfANotchAndBackgroundsFillIt) {
  Store("UIRoot", "<Node><Add type='AutoFringe'/><Node name='UIWindow'/></Node>");
  StartGame();
  auto* back = Make("<Image><Add type='AutoIgnoreFringe' ratio='2'/></Image>");
  auto* shade = Make("<Image><Add type='AutoIgnoreFringe'/></Image>");
  auto* bar = Make("<Image box='460 100 1000 100'><Add type='AutoIgnoreFringe'/></Image>");
  auto* window = Make("<Node/>");
  const engine::Vec2 pixels = engine::Window::Size(), screen = engine::Screen::CanvasSize();
  const float notch = 90 / engine::Screen::PixelsPerUnit();
  engine::Window::SetSafeArea({90, 0, pixels.x - 90, pixels.y});
  Frames(2);
  EXPECT_FLOAT_EQ(window->Rect()->Size().x, screen.x - 2 * notch);
  EXPECT_FLOAT_EQ(AppSetting::BangsPixel, notch);
  EXPECT_EQ(shade->Rect()->Size(), screen);
  EXPECT_EQ(bar->Rect()->Size(), engine::Vec2(1000 + 2 * notch, 100));
  // With a ratio the height of the screen decides: the picture is twice as wide as high and
  // centred, so its left edge lies one full height left of the middle.
  EXPECT_EQ(back->Rect()->Size(), engine::Vec2(screen.y * 2, screen.y));
  EXPECT_FLOAT_EQ(back->Rect()->CanvasBox().x, -screen.y);
  engine::Window::SetSafeArea({0, 0, pixels.x, pixels.y});
  Frames(2);
  // The bar is back at 1000, so the margins of the notch are not gathered from one change to the
  // next.
  EXPECT_EQ(window->Rect()->Size(), screen);
  EXPECT_EQ(bar->Rect()->Size(), engine::Vec2(1000, 100));
}

class Row : public BaseItem {
 public:
  void OnRenderer(const std::string& row) { text->SetText(row); }
  void OnHidden() { text->SetText("hidden"); }
  Part<engine::Text> text{this, "text"};
};

TEST_F(PartsTest, ALongListShowsItsRowsWithFewItems) {
  StartGame();
  auto* view = Make(
      "<ScrollView box='0 0 400 500'><Add type='RecycleList'/><Node name='content' box='0 0 400 500'>"
      "<Node name='row' scope='true' box='0 0 400 100'><Text part='text'/></Node></Node></ScrollView>");
  BaseItem screen;
  DynamicList<Row, std::string> list(&screen);
  int made = 0;
  list.InitRendererList(view->Get<engine::RecycleList>(), [&made] {
    ++made;
    return std::make_shared<Row>();
  });
  std::vector<std::string> rows;
  for (int i = 0; i < 300; ++i) rows.push_back("row " + std::to_string(i));
  list.SetDataProvider(rows);
  Frames(2);
  const auto textOf = [view](int position) {
    auto* cell = view->Get<engine::RecycleList>()->CellOf(position);
    return cell ? cell->GetBelow<engine::Text>()->GetText() : "none";
  };
  // CellOf counts from 1 and LocateRenderItemAtIndex from 0: index 199 is position 200 and shows
  // "row 199".
  EXPECT_EQ(textOf(1), "row 0");
  EXPECT_EQ(textOf(200), "none");
  list.LocateRenderItemAtIndex(199);
  Frames(40);
  EXPECT_EQ(textOf(200), "row 199");
  // Five rows of 100 fit into the height of 500; the bound leaves a few spare items and rules out
  // one item for each of the 300 rows.
  EXPECT_LE(made, 8);
  list.SetDataProvider({"only"});
  Frames(60);  // it glides back
  EXPECT_EQ(textOf(1), "only");
  std::vector<engine::Text*> texts;
  view->FindBelow("content")->CollectBelow(texts, true);
  EXPECT_EQ(std::count_if(texts.begin(), texts.end(), [](auto* text) { return text->GetText() == "hidden"; }),
            made - 1);
}

TEST_F(PartsTest, CardsGoRoundOneByOne) {
  StartGame();
  for (size_t count : {0, 1, 2, 4}) {
    auto* view = Make("<Node><Add type='LimitScroll' step='300' scale='1.5'/></Node>");
    auto* scroll = view->Get<LimitScroll>();
    std::vector<engine::SceneObject*> cards;
    for (size_t i = 0; i < count; ++i) cards.push_back(engine::SceneObject::Create(std::to_string(i), view));
    scroll->Init(cards);
    // The card must stand at exactly 0, so a move has to end on its place and not near it; with
    // two or more cards it must also have the larger scale.
    const auto middle = [&cards] {
      std::string found = "none";
      for (auto* card : cards)
        if (card->Rect()->AnchoredPosition().x == 0 && (cards.size() < 2 || card->LocalScale().x == 1.5f))
          found = card->Name();
      return found;
    };
    const std::string first = middle();
    EXPECT_EQ(first, count == 0 ? "none" : count == 1 ? "0" : "1");
    // The cards wrap around. If the second call were not ignored, 4 cards would go on to "3" and 2
    // cards back to "1".
    scroll->OnLeft();
    scroll->OnLeft();  // ignored: it moves
    Frames(30);
    EXPECT_EQ(middle(), count == 0 ? "none" : count < 3 ? "0" : "2");
    scroll->OnRight();
    Frames(30);
    EXPECT_EQ(middle(), first);

    // They follow the finger; a swipe to the left brings the next one, however short it is.
    engine::PointerEvent finger;
    scroll->OnBeginDrag(finger);
    // 60 of a step of 300 is enough to go on to the next card; a lone card does not follow the
    // finger at all.
    finger.delta = {-60, 0};
    scroll->OnDrag(finger);
    EXPECT_EQ(middle(), count < 2 ? first : "none");
    scroll->OnEndDrag(finger);
    Frames(30);
    EXPECT_EQ(middle(), count < 2 ? first : count == 2 ? "0" : "2");
  }
}

TEST_F(PartsTest, SurplusItemsAreHiddenAndUsedAgain) {
  StartGame();
  auto* view = Make("<Node><Node name='row' scope='true' active='false'><Text part='text'/></Node></Node>");
  BaseItem screen;
  std::vector<std::shared_ptr<Row>> items;
  const auto show = [&](const std::vector<std::string>& data) {
    // The first callback refills an item that is there; the second has to make one, store it and
    // fill it itself. Going from three rows to one leaves two items collapsed, and four rows then
    // reuse all three and make one more.
    UIUtils::RefreshList<decltype(items), std::string>(
        items, data, [](const auto& item, const std::string& row) { item->OnRenderer(row); },
        [&](const std::string& row) {
          items.push_back(screen.MakeItem<Row>(view->Child("row"), view));
          items.back()->OnRenderer(row);
        });
    std::vector<std::string> seen;
    for (const auto& item : items)
      if (!item->gameObject()->IsCollapsed()) seen.push_back(item->text->GetText());
    return seen;
  };
  EXPECT_THAT(show({"a", "b", "c"}), ElementsAre("a", "b", "c"));
  EXPECT_THAT(show({"d"}), ElementsAre("d"));
  EXPECT_THAT(show({"e", "f", "g", "h"}), ElementsAre("e", "f", "g", "h"));
  EXPECT_EQ(items.size(), 4u);
}

// As a screen uses its parts.
class Offer : public BaseItem {
 public:
  // Uses every part without asking whether it exists; isReady is set last, so it shows that none
  // of these calls broke off.
  void Awake() override {
    btnBuy->SetInteractable(true);
    btnBuy.Object()->GetBelow<engine::Text>(true)->SetText("Buy");
    textPrice->SetText("3");
    objNew->SetActive(true);
    imgIcon->SetAlpha(1);
    isReady = true;
  }
  bool isReady = false;
  Part<engine::Button> btnBuy{this, "btnBuy"};
  Part<engine::Text> textPrice{this, "textPrice"};
  ObjectPart objNew{this, "objNew"};
  Part<engine::Image> imgIcon{this, "imgIcon"};
};

TEST_F(PartsTest, WhatATemplateOfAnotherVersionLacksIsOnlyNotSeen) {
  StartGame();
  Offer offer;
  // The template has no btnBuy and no objNew, and its imgIcon carries no image. The two missing
  // parts still give objects that can be called, but these are inactive.
  offer.initGameObject(Make("<Node><Text part='textPrice'/><Node part='imgIcon'/></Node>"));
  EXPECT_TRUE(offer.isReady);
  EXPECT_TRUE(offer.textPrice->Object()->IsActive());
  EXPECT_FALSE(offer.btnBuy.Object()->IsActive());
  EXPECT_FALSE(offer.objNew->IsActive());
}

}  // namespace
}  // namespace GameFrame
