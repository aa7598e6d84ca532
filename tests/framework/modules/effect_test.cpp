#include "engine/scene/scenes.h"
#include "framework/effects/effect_module.h"

#include "engine/render/drawable.h"
#include "windows.h"

namespace {

using engine::SceneObject;
using engine::Vec3;
using GameFrame::EffectModule;

class EffectTest : public WindowsTest {
 protected:
  static constexpr int kLasting = 1, kShort = 2, kWorld = 3, kFly = 4, kLine = 5, kMissing = 6;

  EffectTest() {
    StoreEffect("UI/Glow",
                "<Node name='Glow' box='860 490 200 100'><Node layer='Top' order='2' name='inner'/>"
                "<ParticleSystem name='dust'/></Node>");
    StoreEffect("Scene/Boom", "<Object name='Boom'><SpriteRenderer name='ring' order='7'/></Object>");
    StoreEffect("Fly/Coin", "<Node name='Coin' box='950 530 20 20'/>");
    StoreEffect("Line/Bar", "<Image name='Bar' box='955 284 10 256' pivot='0.5 0'/>");
    StartGame();
    GameFrame::OrderedMap<int32_t, GameFrame::EffectData> table;
    const auto add = [&table](int32_t id, int32_t type, const char* res, double duration) {
      GameFrame::EffectData& row = table[id];
      row.id = id, row.type = type, row.res = res, row.duration = duration;
    };
    add(kLasting, 0, "Glow", 0);
    add(kShort, 0, "Glow", 2);
    add(kWorld, 3, "Boom", 0);
    add(kFly, 1, "Coin", 0);
    add(kLine, 2, "Bar", 0);
    add(kMissing, 0, "Nothing", 0);
    Effects().SetEffectData(table);
  }
  void StoreEffect(const std::string& path, const std::string& xml) {
    bundles::BundleWriter writer;
    writer.Add(std::string(bundles::BundleNames::Last(path)), bundles::AssetType::Template, xml);
    Add(bundles::BundleNames::Prefab("Effect/" + path), writer);
  }
  static EffectModule& Effects() { return *GameFrame::GameFrameEntry::GetModule<EffectModule>(); }
  static SceneObject* Panel(int order = 0) {
    SceneObject* panel = SceneObject::Create("panel", Windows().CanvasObject());
    panel->AddRect();
    auto* canvas = panel->Add<engine::Canvas>();
    canvas->overrideSorting = true;
    canvas->sortingLayer = "UIWindow";
    canvas->sortingOrder = order;
    return panel;
  }
};

TEST_F(EffectTest, LivesAsLongAsItsRowSaysOrUntilItIsClosed) {
  SceneObject* panel = Panel();
  const int lasting = Effects().Show(kLasting, panel), brief = Effects().Show(kShort, panel);
  EXPECT_GT(brief, lasting);
  Frames(64);
  EXPECT_EQ(panel->ChildCount(), 2);
  Frames(70);
  EXPECT_EQ(Effects().Get(brief), nullptr);
  ASSERT_NE(Effects().Get(lasting), nullptr);
  EXPECT_EQ(panel->ChildCount(), 1);
  Effects().Close(lasting);
  Effects().Close(lasting);
  Frame();
  EXPECT_EQ(panel->ChildCount(), 0);
  EXPECT_EQ(Effects().Show(99, panel), 0);
}

TEST_F(EffectTest, LeavesNothingBehindWhenItsEndComesBeforeItsTemplate) {
  SceneObject* panel = Panel();
  Effects().Close(Effects().Show(kLasting, panel));
  const int orphan = Effects().Show(kWorld, panel), missing = Effects().Show(kMissing, panel);
  SceneObject::Destroy(panel);
  Frames(10);
  EXPECT_EQ(SceneObject::Find("Glow"), nullptr);
  EXPECT_EQ(SceneObject::Find("Boom"), nullptr);
  EXPECT_EQ(Effects().Get(orphan), nullptr);
  EXPECT_EQ(Effects().Get(missing), nullptr);
}

TEST_F(EffectTest, LiesAboveTheCanvasThatItStandsOn) {
  const int handle = Effects().Show(kLasting, Panel(10));
  Frames(5);
  SceneObject* glow = Effects().Get(handle)->gameObject.Get();
  const auto* dust = glow->Child("dust")->Get<engine::Drawable>();
  const auto* inner = glow->Child("inner")->Get<engine::Canvas>();
  EXPECT_EQ(dust->sortingLayer, "UIWindow");
  EXPECT_EQ(dust->sortingOrder, 11);
  EXPECT_EQ(inner->sortingOrder, 13);
  Effects().Get(handle)->SetOrder("Top", 5);
  Effects().Get(handle)->SetOrder("Top", 5);
  EXPECT_EQ(dust->sortingOrder, 5);
  EXPECT_EQ(inner->sortingOrder, 7);
}

TEST_F(EffectTest, StandsInTheWorldAcrossScenesWithItsOwnOrder) {
  const int handle = Effects().Show(kWorld, {3, 0, 0.5f}, nullptr, -1, -1);
  Frames(5);
  const auto scene = engine::Template::Parse("next", "<Object name='next'/>");
  engine::Scenes::Load(
      "next", [&] { scene->Instantiate(nullptr); }, true);
  const SceneObject* boom = Effects().Get(handle)->gameObject.Get();
  ASSERT_NE(boom, nullptr);
  EXPECT_EQ(boom->Position(), Vec3(3, 0, 0.5f));
  EXPECT_EQ(boom->Child("ring")->Get<engine::Drawable>()->sortingOrder, 7);
}

TEST_F(EffectTest, FliesToItsTargetAndEndsThere) {
  const int handle = Effects().Show(kFly, {-100, 0, 0}, {0, 0, 0}, {300, 200, 0}, 0.5f, nullptr, -1, -1);
  Frames(30);
  ASSERT_NE(Effects().Get(handle), nullptr);
  EXPECT_GT(Effects().Get(handle)->gameObject->Position().x, 200);
  Frames(10);
  EXPECT_EQ(Effects().Get(handle), nullptr);
}

TEST_F(EffectTest, StretchesALineBetweenTwoPoints) {
  SceneObject* start = Panel();
  start->SetPosition({100, 0, 0});
  const int handle = Effects().Show(kLine, {}, {}, {-412, 0, 0}, 0, start, -1, -1);
  Frames(5);
  const SceneObject* bar = Effects().Get(handle)->gameObject.Get();
  EXPECT_NEAR(bar->LocalScale().y, 2, 1e-4);
  const Vec3 end = bar->ToWorld({0, 256, 0});
  EXPECT_NEAR(end.x, -412, 0.01);
  EXPECT_NEAR(end.y, 0, 0.01);
}

}  // namespace
