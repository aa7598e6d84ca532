/*
 * Builds objects from XML templates and checks where they stand, which parts they know and how
 * faults are treated. Make parses a text and instantiates it, and gives null when the text cannot
 * be parsed. Lamp is the probe: it keeps its attributes and inner elements and notes at Awake
 * whether its children were there. Boxes are compared in canvas units after FromCorner has moved
 * them to the lower left corner.
 */
#include "engine/assets/template.h"
#include "engine/assets/parts.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/screen.h"
#include "scene_frames.h"

using namespace engine;

namespace {

class Lamp : public ComponentOf<Lamp> {
 public:
  float light = 1;
  std::string above;
  std::vector<std::string> inner;
  // Passes the present value as the fallback, so an attribute that is missing or no number leaves
  // light at 1.
  void Load(const Attributes& attributes) override { light = attributes.Number("light", light); }
  void LoadInner(const TemplateNode& element) override { inner.push_back(element.type); }
  void Awake() override { above = Object()->Child("later") ? "whole" : "torn"; }
};

struct TemplateTest : SceneTest {
  TemplateTest() { ComponentRegistry::Add<Lamp>("Lamp"); }
  SceneObject* Make(const char* xml, SceneObject* parent = nullptr) {
    auto made = Template::Parse("test", xml);
    return made ? made->Instantiate(parent) : nullptr;
  }
};

// Corners of a node counted from the window's lower left, in canvas units.
Box FromCorner(const SceneObject* object) {
  // The canvas box is counted from the middle of the canvas, so half its size is added: at 1920
  // across, -904 becomes 56.
  Box box = object->Rect()->CanvasBox();
  box.x += Screen::CanvasSize().x / 2;
  box.y += Screen::CanvasSize().y / 2;
  return box;
}

void ExpectBox(const SceneObject* object, Box expected) {
  const Box box = FromCorner(object);
  const bool same = std::abs(box.x - expected.x) < 0.01f && std::abs(box.y - expected.y) < 0.01f &&
                    std::abs(box.width - expected.width) < 0.01f &&
                    std::abs(box.height - expected.height) < 0.01f;
  EXPECT_TRUE(same) << object->Name() << " stands at " << box.x << " " << box.y << " " << box.width << " "
                    << box.height;
}

}  // namespace

TEST_F(TemplateTest, BoxesKeepToTheirAnchorsInEveryWindow) {
  auto* root = Make(R"(<Node>
    <Node name="back" box="56 24 96 96" anchor="left top"/>
    <Node name="more" box="1768 960 96 96" anchor="right bottom"/>
    <Node name="panel" box="480 329 960 422"><Node name="in" box="10 20 30 40" anchor="right top"/></Node>
    <Node name="bar" box="100 900 1720 80" anchor="stretch bottom"/>
    <Node name="side" box="0 100 200 880" anchor="left stretch" pivot="0 1"/>
  </Node>)");
  struct Case {
    Vec2 window, canvas;
  };
  // The canvas covers at least 1920 by 1080 and grows along the side that has room. A window of
  // 1024 by 768 is scaled by 1024 / 1920, which makes it 768 / 0.533 = 1440 high.
  for (const Case& c : {Case{{1920, 1080}, {1920, 1080}}, Case{{1280, 720}, {1920, 1080}},
                        Case{{2400, 1080}, {2400, 1080}}, Case{{1024, 768}, {1920, 1440}}}) {
    Screen::SetSize(c.window);
    const Vec2 more = c.canvas - Screen::kReference;
    ExpectBox(root, {0, 0, c.canvas.x, c.canvas.y});
    // Templates count from the upper edge and this check from the lower one: 24 down and 96 high
    // leave the bottom at 120 below the top.
    ExpectBox(root->Child("back"), {56, c.canvas.y - 120, 96, 96});
    ExpectBox(root->Child("more"), {1768 + more.x, 24, 96, 96});
    // Without an anchor a box keeps to the middle, so it moves by half of what the canvas has
    // more: 480 + 240 = 720 in the widest window.
    ExpectBox(root->Child("panel"), {480 + more.x / 2, 329 + more.y / 2, 960, 422});
    // Sits in the panel, whose top is at 329 + 422 = 751: 751 - 20 - 40 = 691.
    ExpectBox(root->Child("panel/in"), {490 + more.x / 2, 691 + more.y / 2, 30, 40});
    ExpectBox(root->Child("bar"), {100, 100, 1720 + more.x, 80});
    ExpectBox(root->Child("side"), {0, 100, 200, 880 + more.y});
  }
}

TEST_F(TemplateTest, PartsBelongToTheNearestScope) {
  auto* root = Make(R"(<Node part="self">
    <Lamp part="lamp" light="0.5" box="0 0 10 10"><Node name="later"/></Lamp>
    <Node part="item" scope="true"><Node><Lamp part="lamp" box="0 0 20 20"/></Node></Node>
  </Node>)");
  const auto* parts = root->Get<Parts>();
  // These are "lamp" and "item". The root is not a part of itself, and the second lamp belongs to
  // the scope of "item", so the two equal names do not clash.
  ASSERT_EQ(parts->All().size(), 2u);
  EXPECT_EQ(parts->Find("lamp")->type, "Lamp");
  EXPECT_EQ(parts->Find("lamp")->object->Get<Lamp>()->light, 0.5f);
  EXPECT_EQ(parts->Find("lamp")->object->Get<Lamp>()->above, "whole") << "woken before its tree was complete";
  EXPECT_EQ(parts->Find("Lamp"), nullptr);

  auto* item = parts->Find("item")->object.Get();
  auto* copy = SceneObject::Clone(item, root);
  ASSERT_NE(copy->Get<Parts>()->Find("lamp"), nullptr);
  // The copy's list must point to the copy's own lamp, while the source keeps its own.
  EXPECT_EQ(copy->Get<Parts>()->Find("lamp")->object, copy->Child(0)->Child("lamp"));
  EXPECT_EQ(item->Get<Parts>()->Find("lamp")->object, item->Child(0)->Child("lamp"));
}

TEST_F(TemplateTest, WorldAndCanvasNodesStandSideBySide) {
  auto* root = Make(R"(<Object position="1 2 3" rotation="0 90 0" scale="2" tag="field" layer="Notes">
    <Lamp position="0 0 1"/>
    <Node name="screen" turn="90"><Lamp box="0 0 100 100"/><Object name="model"/>
      <Add type="Lamp" light="3"><Clip/><Clip/></Add></Node>
  </Object>)");
  EXPECT_EQ(root->Child("Lamp")->Rect(), nullptr);
  // Scaled by 2 and turned from z into x, the place (0, 0, 1) adds 2 to the root's 1.
  EXPECT_NEAR(root->Child("Lamp")->Position().x, 3, 1e-5);
  EXPECT_EQ(SceneObject::FindWithTag("field"), root);
  EXPECT_EQ(root->Layer(), "Notes");
  auto* screen = root->Child("screen");
  // Add puts its component on the node itself and makes no child, so only Lamp and model count.
  EXPECT_EQ(screen->ChildCount(), 2);
  EXPECT_NE(screen->Child("Lamp")->Rect(), nullptr);
  EXPECT_EQ(screen->Child("model")->Rect(), nullptr);
  EXPECT_EQ(screen->Get<Lamp>()->light, 3);
  EXPECT_EQ(screen->Get<Lamp>()->inner.size(), 2u);
  // A positive turn goes clockwise: the x axis ends up pointing down.
  EXPECT_NEAR((screen->LocalRotation() * Vec3(1, 0, 0)).y, -1, 1e-5);
}

TEST_F(TemplateTest, FaultsAreNamedAndTheRestStands) {
  EXPECT_EQ(Make("<Node>\n  <Node name='a'>\n</Node>"), nullptr);
  EXPECT_TRUE(Logged("\"test\"")) << "names the template";
  EXPECT_TRUE(Logged("line 3")) << log.back();
  EXPECT_EQ(Make("<Node/><Node/>"), nullptr);
  EXPECT_EQ(Make(""), nullptr);

  auto* root = Make("<Node><Gizmo name='odd' box='1 2 x 4'/><Lamp light='bright'/></Node>");
  ASSERT_NE(root, nullptr);
  EXPECT_TRUE(Logged("Gizmo"));
  EXPECT_TRUE(Logged("1 2 x 4"));
  // A type that nobody knows and a box that cannot be read are logged, yet the node itself is
  // still made.
  EXPECT_NE(root->Child("odd"), nullptr);
  EXPECT_EQ(root->Child("Lamp")->Get<Lamp>()->light, 1);
}

TEST_F(TemplateTest, ScenesReplaceEachOtherButForWhatIsKept) {
  auto first = Template::Parse("one", "<Object name='world'><Node name='ui'/><Object name='rest'/></Object>");
  auto second = Template::Parse("two", "<Object name='other'/>");
  Scenes::Load(
      "one", [&] { first->Instantiate(nullptr); }, true);
  // Kept although its parent "world" goes away with the scene.
  SceneObject::Find("ui")->KeepAcrossScenes();
  auto* loose = SceneObject::Create("loose");
  Handle<SceneObject> handle = loose;
  Scenes::Load(
      "two", [&] { second->Instantiate(nullptr); }, true);
  EXPECT_EQ(Scenes::ActiveName(), "two");
  EXPECT_NE(SceneObject::Find("ui"), nullptr);
  EXPECT_NE(SceneObject::Find("other"), nullptr);
  EXPECT_EQ(SceneObject::Find("rest"), nullptr);
  // Objects made by code belong to the active scene too and go with it.
  EXPECT_FALSE(handle);

  // With false the scene is added beside the other, which stays the active one. Unload then takes
  // away just what came with "one".
  Scenes::Load(
      "one", [&] { first->Instantiate(nullptr); }, false);
  EXPECT_EQ(Scenes::Count(), 2);
  EXPECT_EQ(Scenes::ActiveName(), "two");
  Scenes::Unload("one");
  EXPECT_EQ(SceneObject::Find("rest"), nullptr);
  EXPECT_NE(SceneObject::Find("other"), nullptr);
}
