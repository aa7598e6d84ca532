/*
 * Ends an item in four ways and checks that neither taps nor messages reach it afterwards and that
 * its effect is gone. Two of the ways end it from within its own callback, so Dispose runs while
 * the button or the message is still calling.
 */
#include "framework/ui/ui_object.h"

#include "framework/effects/effect_module.h"
#include "framework/ui/base_item.h"
#include "windows.h"

namespace GameFrame {
namespace {

constexpr Message<> kPing{"Test_Ping"};

// Hears taps and messages, shows an effect, and may end on the first word.
class Listener : public BaseItem {
 public:
  void Awake() override {
    OnTap(btnAct, [this] { Hear(); });
    Listen(kPing, [this] { Hear(); });
    effect = ShowEffect(UiEffect{1}, gameObject())->UID;
  }
  int heard = 0, effect = 0;
  bool endsWhenHeard = false;

 private:
  void Hear() {
    ++heard;
    if (endsWhenHeard) Dispose();
  }
  Part<engine::Button> btnAct{this, "btnAct"};
};

class UIObjectTest : public WindowsTest {
 protected:
  UIObjectTest() {
    StartGame();
    OrderedMap<int32_t, EffectData> effects;
    // No such template is stored, yet the effect's number stays valid until the item ends, which
    // is all the test needs.
    effects[1].res = "Missing";
    Effects().SetEffectData(effects);
  }
  static EffectModule& Effects() { return *GameFrameEntry::GetModule<EffectModule>(); }
};

TEST_F(UIObjectTest, NothingReachesWhatHasEnded) {
  const struct {
    const char* how;
    void (*end)(Listener& listener, BaseItem& screen, engine::Button& button);
    int heard;
  } cases[] = {
      {"from outside", [](auto& listener, auto&, auto&) { listener.Dispose(); }, 0},
      {"with its screen", [](auto&, auto& screen, auto&) { screen.Dispose(); }, 0},
      {"by its own tap", [](auto&, auto&, auto& button) { button.Click(); }, 1},
      {"by a message", [](auto&, auto&, auto&) { kPing.Send(); }, 1},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.how);
    // It stays, as the cells of a list do.
    engine::SceneObject* object =
        engine::Template::Parse("test", "<Node><Button part='btnAct' box='0 0 400 400'/></Node>")
            ->Instantiate(Windows()._GetUINode("UIWindow"));
    BaseItem screen;
    // The test holds its own reference, so heard and effect can still be read once the screen has
    // ended.
    const auto listener = std::make_shared<Listener>();
    screen.Keep(listener);
    listener->InstantiateNoNewItem(object);
    ASSERT_TRUE(Effects().Get(listener->effect));
    listener->endsWhenHeard = true;

    auto& button = *object->Child(0)->Get<engine::Button>();
    // The click and the message after this call must leave heard as it was: 0 when ended from
    // outside, 1 when ended by an event.
    one.end(*listener, screen, button);
    button.Click();
    kPing.Send();
    EXPECT_EQ(listener->heard, one.heard);
    EXPECT_FALSE(Effects().Get(listener->effect));
    EXPECT_TRUE(object->ActiveSelf());
  }
}

}  // namespace
}  // namespace GameFrame
