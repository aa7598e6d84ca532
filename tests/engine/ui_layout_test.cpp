/*
 * Checks where layout groups and fitters put children, in which order canvases are drawn, and how
 * screen points become local ones. The layout tests build a tree from markup, run a frame so that
 * the layout settles, and compare the text that Places makes of it. After changing a size or a
 * child they run another frame before reading again. The drawing test hands DrawCanvases a Sketch
 * instead, which records images as lines of text.
 */
#include <cmath>

#include "engine/scene/screen.h"
#include "engine/ui/canvas_draw.h"
#include "engine/ui/controls.h"
#include "engine/ui/layout.h"
#include "ui_frames.h"

using namespace engine;

namespace {

struct UiLayout : UiTest {};

// Lists the active, living children as left, top, width and height, measured from the parent's
// upper left corner with y pointing down. Boxes are relative to their object's own pivot, hence
// the sums. With central pivots, a 300 x 200 parent and a 100 x 50 child at (-95, 69) give left
// -95 - 50 + 150 = 5 and top 100 - 69 - 25 = 6.
std::string Places(const SceneObject* parent) {
  std::string text;
  const Box room = parent->Rect()->LocalBox();
  for (const auto& child : parent->Children()) {
    if (!child->ActiveSelf() || child->IsDestroyed()) continue;
    const Box box = child->Rect()->LocalBox();
    const Vec3 place = child->LocalPosition();
    for (float value : {place.x + box.x - room.x, room.Top() - place.y - box.Top(), box.width, box.height})
      text += std::to_string(std::lround(value)) + " ";
    text += "| ";
  }
  return text;
}

// Writes down what would be drawn.
class Sketch : public Painter {
 public:
  std::vector<std::string> lines;
  // Keeps only x and y of the translation, so turn and scale leave no trace in the lines.
  void SetMatrix(const Mat4& world) override { place_ = Vec2(world[3]); }
  // Replaces the former group alpha instead of multiplying it, so the caller has to pass the
  // product of nested groups.
  void SetGroupAlpha(float alpha) override { alpha_ = alpha; }
  void PushClip(const Box& box) override { clips_.push_back(box.width); }
  void PopClip() override { clips_.pop_back(); }
  void Image(const Sprite&, const Box& box, const Paint& paint, const Box&) override {
    std::string line =
        std::to_string(std::lround(box.width)) + " at " + std::to_string(std::lround(place_.x));
    // A group at 0.5 holding an image at 0.5 gives 0.25, written as "alpha 25". Full alpha is left
    // out of the line.
    const float alpha = alpha_ * paint.tint.a;
    if (alpha != 1) line += " alpha " + std::to_string(std::lround(alpha * 100));
    // The outermost clip comes first, so "in 90 in 80" is a mask of 80 inside one of 90.
    for (float clip : clips_) line += " in " + std::to_string(std::lround(clip));
    lines.push_back(line);
  }
  void Triangles(const Sprite&, std::span<const Vertex>, std::span<const uint16_t>, const Paint&) override {}
  void Text(const TextLayout&, Vec2, const Paint&, int) override { lines.push_back("text"); }
  // True once each PushClip has had its PopClip. A clip left open would cut whatever is drawn
  // afterwards.
  bool ClipsClosed() const { return clips_.empty(); }

 private:
  Vec2 place_{0};
  float alpha_ = 1;
  std::vector<float> clips_;
};

}  // namespace

TEST_F(UiLayout, GroupsPlaceTheirChildren) {
  struct Case {
    const char *group, *places;
  };
  for (const Case& c : {
           // Padding starts with left and top, so the first child is at 5, 6 and the second at 5 +
           // 100 + 10 = 115. Centred, the row is 100 + 10 + 60 = 170 wide and starts at (300 -
           // 170) / 2 = 65. In the grids, two cells of 150 just fill 300, while 140 + 30 + 140 =
           // 310 is too wide and the second cell wraps to 40 + 30 = 70.
           Case{"type='Row' spacing='10' padding='5 6 7 8'", "5 6 100 50 | 115 6 60 80 | "},
           Case{"type='Row' spacing='10' align='center middle'", "65 75 100 50 | 175 60 60 80 | "},
           Case{"type='Row' align='right bottom' stretch='true'", "140 0 100 200 | 240 0 60 200 | "},
           Case{"type='Column' spacing='10'", "0 0 100 50 | 0 60 60 80 | "},
           Case{"type='Column' align='center bottom'", "100 70 100 50 | 120 120 60 80 | "},
           Case{"type='Grid' cell='90 40' spacing='10 20' columns='1'", "0 0 90 40 | 0 60 90 40 | "},
           Case{"type='Grid' cell='150 40'", "0 0 150 40 | 150 0 150 40 | "},
           Case{"type='Grid' cell='140 40' spacing='30'", "0 0 140 40 | 0 70 140 40 | "},
       }) {
    // The inactive child stands between the other two and must take neither room nor spacing, or
    // the last child would be pushed further on.
    auto* root =
        Make(std::string("<Node box='0 0 300 200'><Add ") + c.group +
             "/><Node box='0 0 100 50'/><Node active='false' box='0 0 9 9'/><Node box='9 9 60 80'/></Node>");
    Frame();
    EXPECT_EQ(Places(root), c.places) << c.group;
    SceneObject::DestroyNow(root);
  }
}

TEST_F(UiLayout, ChangesReachEveryGroupAboveWithinTheFrame) {
  // The fitters depend on each other from the inside out: inner sets the height of first, 30, and
  // list becomes 30 + 10 + 40 = 80. The pivot at its top edge lets list grow downwards, so its top
  // stays at 0.
  auto* root =
      Make(R"(<Node box="0 0 500 500"><Node name="list" box="0 0 300 10" pivot="0.5 1" anchor="left top">
      <Add type="Column" spacing="10" stretch="true"/><Add type="ContentFitter"/>
      <Node name="first" box="0 0 100 10"><Add type="Row" align="right top"/><Add type="ContentFitter"/>
        <Node name="inner" box="0 0 20 30"/></Node>
      <Node name="second" box="0 0 100 40"/></Node></Node>)");
  auto* list = root->Child("list");
  Frame();
  EXPECT_EQ(Places(list), "0 0 300 30 | 0 40 300 40 | ");
  EXPECT_EQ(Places(root), "0 0 300 80 | ");
  // The column stretches first to 300, and only then can its row align inner to the right: 300 -
  // 20 = 280.
  EXPECT_EQ(Places(list->Child("first")), "280 0 20 30 | ");

  root->SetActive(false);  // sizes are final below hidden panels too
  list->Child("first/inner")->Rect()->SetHeight(100);
  // With inner at 100 and a second child of 40, list needs 100 + 10 + 40 + 10 + 40 = 200.
  SceneObject::Clone(list->Child("second"), list);
  Frame();
  EXPECT_EQ(Places(root), "0 0 300 200 | ");
  // The destroyed child must give up its spacing as well: 40 + 10 + 40 = 90 remain.
  SceneObject::Destroy(list->Child("first"));
  Frame();
  EXPECT_EQ(Places(list), "0 0 300 40 | 0 50 300 40 | ");
  EXPECT_EQ(Places(root), "0 0 300 90 | ");
}

TEST_F(UiLayout, TheFirstTextOfARowLeavesRoomForTheOthers) {
  auto* root = Make(R"(<Node box="0 0 900 50"><Add type="Row" spacing="10" fitFirst="true"/>
      <Text box="0 0 20 50" text="A rather long name" size="40"/><Node box="0 0 100 50"/></Node>)");
  Frame();
  const float wanted = root->Child(0)->Rect()->Size().x;
  // Makes sure that the 140 expected below is really a cut and not the text's natural width.
  EXPECT_GT(wanted, 200);
  root->Rect()->SetWidth(250);
  Frame();
  // The first child gets what the others leave: 250 - 10 - 100 = 140.
  EXPECT_EQ(Places(root), "0 0 140 50 | 150 0 100 50 | ");
  root->Rect()->SetWidth(900);
  Frame();
  // The wanted width comes from the text and not from the last size, so a squeezed child grows
  // back.
  EXPECT_EQ(root->Child(0)->Rect()->Size().x, wanted);
  root->Get<LayoutGroup>()->fillFirst = true;
  root->Rect()->SetWidth(800);
  Frame();
  // With fillFirst the child takes all spare room even beyond its wanted width: 800 - 10 - 100 =
  // 690.
  EXPECT_EQ(Places(root), "0 0 690 50 | 700 0 100 50 | ");
}

TEST_F(UiLayout, ALabelTakesNoMoreRoomThanItMay) {
  auto* root = Make(R"(<Node box="0 0 900 50"><Add type="Row" spacing="10"/>
      <Text box="0 0 20 50" text="A rather long name" size="40" shrink="0.6">
        <Add type="ContentFitter" width="true" height="false" most="150 0"/></Text><Node box="0 0 100 50"/></Node>)");
  Frame();
  // The text would be wider than 150, so the limit in "most" decides, and the next child starts at
  // 150 + 10 = 160.
  EXPECT_EQ(Places(root), "0 0 150 50 | 160 0 100 50 | ");
}

TEST_F(UiLayout, PicturesKeepTheirProportions) {
  auto* root = Make(R"(<Node box="0 0 400 100"><Node><Add type="AspectFitter" ratio="2"/></Node>
    <Node><Add type="AspectFitter" ratio="2" mode="cover"/></Node></Node>)");
  Frame();
  // At ratio 2 in 400 x 100, the first picture fits inside as 200 x 100, centred at (400 - 200) /
  // 2 = 100. The covering one fills the width as 400 x 200 and sticks out by 50 above and below.
  EXPECT_EQ(Places(root), "100 0 200 100 | 0 -50 400 200 | ");
  root->Rect()->SetSize({100, 100});
  Frame();
  EXPECT_EQ(Places(root), "0 25 100 50 | -50 0 200 100 | ");
}

TEST_F(UiLayout, CanvasesAreDrawnBackToFront) {
  // Each image has its own width, which serves as its name in the recorded lines. Images 5, 6 and
  // 8 must not appear: one is inactive, one has scale 0 and one has alpha 0.
  Make(R"(<Canvas>
    <Image box="0 0 1 1" layer="UIWindow" order="2"><Image box="0 0 2 1"/></Image>
    <Image box="0 0 3 1" layer="UIWindow" order="-1"/>
    <Image box="0 0 4 1"/><Image box="0 0 5 1" active="false"/><Node scale="0"><Image box="0 0 6 1"/></Node>
    <Node alpha="0.5"><Image box="0 0 7 1" alpha="0.5"/><Node alpha="0"><Image box="0 0 8 1"/></Node></Node>
    <Node box="0 0 90 90"><Add type="Mask"/><Image box="0 0 9 1"/>
      <Node box="0 0 80 80"><Add type="Mask"/><Image box="0 0 10 1"/></Node><Image box="0 0 11 1"/></Node>
    <Image box="0 0 12 1"/><Button sprite="x/y" interactable="false" box="0 0 13 1"/>
  </Canvas>)");
  Sketch sketch;
  DrawCanvases(sketch);
  for (std::string& line : sketch.lines) {
    // Cuts the position out, so "7 at 12 alpha 25" becomes "7 alpha 25". When nothing follows the
    // number, erase runs to the end of the line. The markup must hold no Text, whose line has no "
    // at " and would make erase throw.
    const size_t at = line.find(" at ");
    line.erase(at, line.find(' ', at + 4) - at);
  }
  // The UIWindow layer comes after everything in the default one, and within it order -1 goes
  // before 2. Image 2 has no order of its own and follows its parent, 1.
  EXPECT_EQ(sketch.lines, (std::vector<std::string>{"4", "7 alpha 25", "9 in 90", "10 in 90 in 80",
                                                    "11 in 90", "12", "13 alpha 42", "3", "1", "2"}));
  EXPECT_TRUE(sketch.ClipsClosed());
}

TEST_F(UiLayout, ScreenPointsFallIntoTurnedAndScaledObjects) {
  Screen::SetSize({960, 720});
  auto* root = Make("<Canvas><Node name='a' box='860 440 200 200' turn='90' scale='2'/></Canvas>");
  const auto* a = root->Child("a");
  // The object's middle is at 860 + 100 = 960 and 440 + 100 = 540, the middle of the canvas, and
  // so it should be found at the middle of the screen.
  const Vec2 middle = Canvas::ScreenToLocal(a, {480, 360});
  EXPECT_NEAR(middle.x, 0, 1e-3);
  // 100 pixels to the right are 200 units; the object is twice as large and turned clockwise.
  const Vec2 right = Canvas::ScreenToLocal(a, {580, 360});
  EXPECT_NEAR(right.x, 0, 1e-3);
  // 200 canvas units divided by scale 2 are 100. After a clockwise quarter turn the object's own
  // up points right on the screen, so the distance shows in y.
  EXPECT_NEAR(right.y, 100, 1e-3);
  EXPECT_EQ(Canvas::CanvasToScreen(Canvas::ScreenToCanvas({7, 9})), Vec2(7, 9));
}
