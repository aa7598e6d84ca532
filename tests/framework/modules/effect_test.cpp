/*
 * Stores small templates, fills a table of effect rows and checks how long effects live, where
 * they stand and how they are sorted. Templates arrive some frames after they are asked for, so
 * the tests run frames before they look at an object, or end the effect in between. Show answers
 * with a number for Get and Close, and Get gives null once the effect has ended; CreateEffect
 * hands the effect itself to the caller.
 */
#include "engine/scene/scenes.h"
#include "framework/effects/effect_module.h"
#include "framework/effects/scene_object_pool.h"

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
    // The type goes with the folder that the template was stored in: 0 with UI, 1 with Fly, 2 with
    // Line and 3 with Scene. A duration of 0 sets no end by time. "Nothing" is stored nowhere.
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
  // The row of 2 seconds is still alive after 64 frames and gone after 134. A second Close of the
  // same number is accepted, and an unknown row answers 0.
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
  // Three early ends: closed at once, parent destroyed while loading, and a template that cannot
  // be found.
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
  // Things within the effect start one above the canvas: 10 + 1 for the dust, and 11 + 2 for the
  // inner canvas, whose template says order 2.
  EXPECT_EQ(dust->sortingOrder, 11);
  EXPECT_EQ(inner->sortingOrder, 13);
  // Asked twice on purpose: the order counts from the template's value, so inner is 5 + 2 both
  // times. Adding to the current value would let it climb with each call.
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
  // The row says 0, so the 0.5 s passed here set the flight. From -100 to 300, an x above 200
  // means more than three quarters of the way.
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
  // From 100 to -412 is 512 units and the bar is 256 high, hence the scale of 2. Its pivot is at
  // the bottom middle, so the local point (0, 256) is the far end and must lie on the target.
  EXPECT_NEAR(bar->LocalScale().y, 2, 1e-4);
  const Vec3 end = bar->ToWorld({0, 256, 0});
  EXPECT_NEAR(end.x, -412, 0.01);
  EXPECT_NEAR(end.y, 0, 0.01);
}

TEST_F(EffectTest, OneMadeForACallerIsHisOwn) {
  SceneObject* panel = Panel();
  EXPECT_EQ(Effects().CreateEffect<GameFrame::FlyEffect>(kLasting, panel, -1), nullptr);
  const auto glow = Effects().CreateEffect<GameFrame::UIEffect>(kLasting, panel, 5);
  Frames(5);
  EXPECT_EQ(panel->ChildCount(), 1);
  EXPECT_EQ(glow->gameObject->Child("dust")->Get<engine::Drawable>()->sortingOrder, 5);
  // CloseAll passes over an effect made for a caller; it takes Stop to end this one.
  Effects().CloseAll();
  EXPECT_TRUE(glow->gameObject);
  glow->Stop();
  Frame();
  EXPECT_EQ(panel->ChildCount(), 0);
}

TEST_F(EffectTest, ThingsHandedBackAreUsedAgain) {
  auto& pool = GameFrame::SceneObjectPool::GetInstance();
  const auto first = pool.GetObj("Boom", {1, 0, 0}, "Effect/Scene/"),
             second = pool.GetObj("Boom", {2, 0, 0}, "Effect/Scene/");
  const auto missing = pool.GetObj("Gone", {}, "Effect/Scene/");
  Frames(5);
  SceneObject* const boom = first.Value().Get();
  ASSERT_TRUE(boom && second.Value() && missing.Arrived());
  EXPECT_NE(second.Value(), boom);
  EXPECT_FALSE(missing.Value());
  pool.RecycleObj(boom);
  EXPECT_FALSE(boom->IsActive());
  // A recycled object is handed out at once, without a frame in between, moved and switched on
  // again.
  const auto again = pool.GetObj("Boom", {3, 0, 0}, "Effect/Scene/");
  ASSERT_TRUE(again.Arrived());
  EXPECT_EQ(again.Value(), boom);
  EXPECT_TRUE(boom->IsActive());
  EXPECT_EQ(boom->Position(), Vec3(3, 0, 0));
  // An object can be destroyed while it lies in the pool; the next request must then load a live
  // one and not hand out the dead one.
  pool.RecycleObj(boom);
  SceneObject::Destroy(boom);
  const auto next = pool.GetObj("Boom", {}, "Effect/Scene/");
  Frames(5);
  EXPECT_TRUE(next.Value()->IsActive()) << "the one in the pool ended with its scene";
}

}  // namespace
