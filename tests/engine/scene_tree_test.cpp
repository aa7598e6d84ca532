/*
 * Checks the life of scene objects: the order in which their components are called, destruction in
 * the middle of a step, copying, places in the world and the order of siblings. Diary is the
 * probe: it writes its calls under its object's name into one global list, which the fixture
 * clears before each test. Tests build a tree, step frames and compare the list or ask the tree
 * itself. Errors thrown in a step are looked for in the log that SceneTest gathers.
 */
#include <glm/geometric.hpp>

#include "engine/base/signal.h"
#include "scene_frames.h"

using namespace engine;

namespace {

std::vector<std::string> calls;

// Writes down its life, and points to another part of its tree.
class Diary : public ComponentOf<Diary> {
 public:
  // Turns empty once its target is destroyed. A clone has to move it over to its own tree, which
  // Relink does.
  Handle<SceneObject> friendObject;
  Signal<> heard;
  std::function<void()> onFrame;

  void Write(const char* what) { calls.push_back(Object()->Name() + " " + what); }
  void Awake() override { Write("awake"); }
  void OnEnable() override { Write("enable"); }
  void Start() override { Write("start"); }
  // Writes before it calls onFrame, so the entry stands even if onFrame throws or destroys this
  // object.
  void OnFrame(float) override {
    Write("frame");
    if (onFrame) onFrame();
  }
  void OnDisable() override { Write("disable"); }
  void OnDestroy() override { Write("destroy"); }
  unsigned Steps() const override { return kFrame; }
  // Of gives the copy's counterpart for an object inside the cloned tree and leaves an object
  // outside as it is.
  void Relink(const CloneMap& map) override { friendObject = map.Of(friendObject); }
};

class SceneTree : public SceneTest {
 protected:
  SceneTree() { calls.clear(); }
};

void ExpectNear(Vec3 actual, Vec3 expected) {
  EXPECT_LT(glm::distance(actual, expected), 1e-4f)
      << actual.x << " " << actual.y << " " << actual.z << " instead of " << expected.x << " " << expected.y
      << " " << expected.z;
}

}  // namespace

TEST_F(SceneTree, ComponentsLiveThroughTheirOrderOfCalls) {
  auto* hidden = SceneObject::Create("hidden");
  hidden->SetActive(false);
  // Awake comes even below an inactive parent; enable and start wait until the tree is active.
  SceneObject::Create("a", hidden)->Add<Diary>();
  Frame();
  EXPECT_EQ(calls, (std::vector<std::string>{"a awake"}));
  hidden->SetActive(true);
  // Switching off and on again between two frames tells both changes, but start comes once, in the
  // next frame.
  hidden->SetActive(false);
  hidden->SetActive(true);
  Frame();
  SceneObject::Destroy(hidden);
  Frame();
  EXPECT_EQ(calls, (std::vector<std::string>{"a awake", "a enable", "a disable", "a enable", "a start",
                                             "a frame", "a disable", "a destroy"}));
}

TEST_F(SceneTree, DestroyedObjectsAreGoneForEveryoneAtOnce) {
  auto* parent = SceneObject::Create("parent");
  auto* child = SceneObject::Create("child", parent);
  Handle<Diary> diary = child->Add<Diary>();
  Handle<SceneObject> handle = child;
  SceneObject::Destroy(child);
  EXPECT_FALSE(handle);
  EXPECT_FALSE(diary);
  EXPECT_EQ(SceneObject::Find("child"), nullptr);
  EXPECT_EQ(parent->Child("child"), nullptr);
  EXPECT_EQ(parent->FindBelow("child"), nullptr);
  EXPECT_EQ(parent->GetBelow<Diary>(true), nullptr);
  // The child keeps its slot until the frame is stepped, though handles and searches have already
  // stopped finding it. Code that counts children right after Destroy still counts it.
  EXPECT_EQ(parent->ChildCount(), 1);
  Frame();
  EXPECT_EQ(parent->ChildCount(), 0);
  SceneObject::Destroy(nullptr);
}

TEST_F(SceneTree, AnObjectMayEndItselfAndItsParentInItsOwnStep) {
  auto* parent = SceneObject::Create("parent");
  auto* a = SceneObject::Create("a", parent)->Add<Diary>();
  SceneObject::Create("b", parent)->Add<Diary>();
  // The function destroys the component that holds it. Both must stay in memory until the step is
  // over, as the last Write still reads the object's name. The missing "b frame" shows that b,
  // destroyed before its turn, is passed over.
  a->onFrame = [a, parent] {
    SceneObject::DestroyNow(a->Object());
    SceneObject::DestroyNow(parent);
    a->Write("still there");
  };
  Frame();
  Frame();
  EXPECT_EQ(calls, (std::vector<std::string>{"a awake", "a enable", "b awake", "b enable", "a start",
                                             "b start", "a frame", "a disable", "a destroy", "b disable",
                                             "b destroy", "a still there"}));
  EXPECT_TRUE(Scenes::Roots().empty());
}

TEST_F(SceneTree, AnErrorInOneStepLeavesTheOthersRunning) {
  auto* bad = SceneObject::Create("bad")->Add<Diary>();
  SceneObject::Create("good")->Add<Diary>();
  // The failing object is made first, so "good frame" as the last call shows that the step went on
  // after the error.
  bad->onFrame = [] { throw std::runtime_error("broken string"); };
  Frame();
  EXPECT_EQ(calls.back(), "good frame");
  EXPECT_TRUE(Logged("broken string"));
  EXPECT_TRUE(Logged("bad"));
}

TEST_F(SceneTree, AListenerThatFailsStopsNobodyElse) {
  Signal<int> signal;
  int heard = 0;
  // Added first, so its error would keep the second listener from both values; 3 + 4 make 7.
  signal.Add([](int) { throw std::runtime_error("expected"); });
  signal.Add([&heard](int value) { heard += value; });
  signal.Raise(3);
  signal.Raise(4);
  EXPECT_EQ(heard, 7);
}

TEST_F(SceneTree, ACopyPointsIntoItself) {
  auto* outside = SceneObject::Create("outside");
  auto* line = SceneObject::Create("line");
  // Builds line, hidden, bar from the top down, with bar two levels deep so that links and paths
  // cross more than one level.
  auto* bar = SceneObject::Create("bar", SceneObject::Create("hidden", line));
  line->Child(0)->SetActive(false);
  auto* inner = line->Add<Diary>();
  inner->friendObject = bar;
  inner->heard.Add([] { FAIL() << "listeners are not copied"; });
  bar->Add<Diary>()->friendObject = outside;
  bar->SetLocalPosition({1, 2, 3});
  line->SetTag("note");

  auto* parent = SceneObject::Create("parent");
  parent->SetLocalPosition({10, 0, 0});
  auto* copy = SceneObject::Clone(line, parent);
  auto* copiedBar = copy->Child("hidden/bar");
  ASSERT_NE(copiedBar, nullptr);
  EXPECT_EQ(copy->Name(), "line");
  EXPECT_EQ(copy->Tag(), "note");
  EXPECT_EQ(copy->Get<Diary>()->friendObject, copiedBar);
  EXPECT_EQ(copiedBar->Get<Diary>()->friendObject, outside);
  EXPECT_FALSE(copiedBar->IsActive());
  copy->Get<Diary>()->heard.Raise();
  // Local places are copied and then counted from the new parent: 10 + 1 is 11, while line and
  // hidden add nothing.
  ExpectNear(copiedBar->Position(), {11, 2, 3});

  // The copy must not lean on its source, so its link has to hold after the source is gone.
  SceneObject::DestroyNow(line);
  EXPECT_EQ(copy->Get<Diary>()->friendObject, copiedBar);
}

TEST_F(SceneTree, WorldPlacesFollowEveryObjectAbove) {
  auto* a = SceneObject::Create("a");
  auto* b = SceneObject::Create("b", a);
  auto* c = SceneObject::Create("c", b);
  c->SetLocalPosition({0, 0, 1});
  ExpectNear(c->Position(), {0, 0, 1});
  // A quarter turn about y leads z into x, so (0, 0, 1) becomes (1, 0, 0). Scaling b by 2 and
  // lifting a by 5 then make it (2, 5, 0), though c itself was not touched.
  a->SetLocalEuler({0, 90, 0});
  ExpectNear(c->Position(), {1, 0, 0});
  b->SetLocalScale(2);
  a->SetLocalPosition({0, 5, 0});
  ExpectNear(c->Position(), {2, 5, 0});
  ExpectNear(c->ToLocal(c->ToWorld({1, 2, 3})), {1, 2, 3});

  auto* d = SceneObject::Create("d");
  d->SetLocalPosition({7, 7, 7});
  d->SetLocalEuler({0, 0, 30});
  // With true the object stays where it is in the world, and its local values are worked out anew
  // below the turned d. Without it, as further down, the local place is kept and the world place
  // follows from the parent.
  c->SetParent(d, true);
  ExpectNear(c->Position(), {2, 5, 0});
  ExpectNear(c->WorldScale(), {2, 2, 2});
  c->SetLocalPosition({0, 0, 1});
  c->SetParent(b);
  ExpectNear(c->Position(), {2, 5, 0});
  // A scale of zero cannot be undone by division, so ToLocal answers zero for any point here
  // instead of infinite numbers.
  b->SetLocalScale(0.f);
  EXPECT_TRUE(c->IsCollapsed());
  ExpectNear(c->ToLocal({1, 2, 3}), {0, 0, 0});
}

TEST_F(SceneTree, NewObjectsAreSeenByTheCamerasOfTheirParent) {
  SceneObject* parent = SceneObject::Create("parent");
  parent->SetLayer("Notes");
  // The layer is taken over from the parent at creation; without a parent it is "Default".
  EXPECT_EQ(SceneObject::Create("child", parent)->Layer(), "Notes");
  EXPECT_EQ(SceneObject::Create("other")->Layer(), "Default");
}

TEST_F(SceneTree, EulerAnglesTurnTheFixedWay) {
  ExpectNear(FromEuler({0, 90, 0}) * Vec3(0, 0, 1), {1, 0, 0});
  ExpectNear(FromEuler({30, 0, 0}) * Vec3(0, 0, 1), {0, -0.5f, std::sqrt(0.75f)});
  // At 90 and -90 about x the other two angles turn about the same line and cannot be told apart.
  // The whole turn is then given to y, which is why z is 0 in these cases.
  for (Vec3 angles : {Vec3(20, 130, -70), Vec3(-80, -10, 170), Vec3(90, 40, 0), Vec3(-90, -40, 0)})
    ExpectNear(ToEuler(FromEuler(angles)), angles);
}

TEST_F(SceneTree, TurnsLeadFromOneDirectionToAnother) {
  // Opposite directions have a zero cross product and so give no axis, and equal ones need no
  // turn. Lengths differ from 1 on purpose: they must not matter.
  for (auto [from, to] :
       {std::pair(Vec3(0, 2, 0), Vec3(1, 0, 0)), std::pair(Vec3(0, 1, 0), Vec3(0, -3, 0)),
        std::pair(Vec3(1, 2, 3), Vec3(-1, -2, -3)), std::pair(Vec3(5, 1, 0), Vec3(5, 1, 0))})
    ExpectNear(Turn(from, to) * glm::normalize(from), glm::normalize(to));
}

TEST_F(SceneTree, SiblingsKeepAndChangeTheirOrder) {
  auto* parent = SceneObject::Create("parent");
  for (auto name : {"a", "b", "c", "d"}) SceneObject::Create(name, parent);
  const auto order = [&] {
    std::string names;
    for (auto& child : parent->Children()) names += child->Name();
    return names;
  };
  parent->Child("d")->SetAsFirstSibling();
  EXPECT_EQ(order(), "dabc");
  parent->Child("a")->SetAsLastSibling();
  EXPECT_EQ(order(), "dbca");
  // The index counts after b is taken out: "dca" with b put in at 2 is "dcba".
  parent->Child("b")->SetSiblingIndex(2);
  EXPECT_EQ(order(), "dcba");
  EXPECT_EQ(parent->Child("b")->SiblingIndex(), 2);
  // A parent below its own child would close a ring, so the call is refused and logged, and the
  // tree stays as it was.
  parent->SetParent(parent->Child("b"));
  EXPECT_EQ(parent->Parent(), nullptr);
  EXPECT_TRUE(Logged("below itself"));
}
