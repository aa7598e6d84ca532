/*
 * Builds a small page for trying out input, sound, drawing and controls. OpenDemo loads the scene,
 * puts DemoField on it and then shows DemoUI. DemoField moves the notes each frame and turns keys
 * and pointers into lit keys and tones, while DemoUI counts presses and fills a list. They meet at
 * one point: the slider finds the scene by its name and sets the speed of its DemoField.
 */
#include "app/demo.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/audio/audio_device.h"
#include "engine/audio/synth.h"
#include "engine/input/input.h"
#include "engine/render/drawable.h"
#include "engine/render/particles.h"
#include "engine/scene/collider.h"
#include "engine/scene/screen.h"
#include "engine/time/game_time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "engine/ui/pointer.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/ui/long_press.h"
#include "framework/ui/ui_module.h"
#include "resources/loading/res_load_helper.h"

namespace app {

using engine::SceneObject;

namespace {

constexpr const char* kSoundFont = "/usr/share/sounds/sf3/default-GM.sf3";
constexpr int kKeys = 4;
// Letter and tone of a key share an index, and the object's name is one higher: J has index 2,
// sounds 67 and belongs to "Key3".
constexpr std::array<const char*, kKeys> kLetters{"D", "F", "J", "K"};
constexpr std::array<int, kKeys> kTones{60, 64, 67, 72};
constexpr std::array<const char*, 8> kRows{"Largo",   "Adagio", "Andante", "Moderato",
                                           "Allegro", "Vivace", "Presto",  "Prestissimo"};

// The keys and the notes of the demo's scene.
class DemoField : public engine::ComponentOf<DemoField> {
 public:
  void Awake() override {
    SceneObject* notes = Object()->Child("notes");
    const SceneObject* note = Object()->Child("Note");
    for (int i = 0; i < 12; ++i) {
      SceneObject* copy = SceneObject::Clone(note, notes);
      copy->SetActive(true);
      // The remainder picks one of four lanes at -3, -1, 1 and 3: note 3 has 15 % 4 = 3, so x = 3
      // and z = 6. Twelve notes 2 apart fill a length of 24, the same by which OnFrame sets them
      // back.
      copy->SetLocalPosition({-3 + 2 * (i * 5 % kKeys), 0, 2 * i});
    }
    for (int i = 0; i < kKeys; ++i) {
      SceneObject* key = Object()->Child("Key" + std::to_string(i + 1));
      auto* relay = key->Add<engine::PointerRelay>();
      // The index is captured by value, so each key keeps its own after the loop has gone on.
      relay->down.Add(this, [this, i](const engine::PointerEvent&) { Press(i, true); });
      relay->up.Add(this, [this, i](const engine::PointerEvent&) { Press(i, false); });
    }
    engine::AudioDevice::Main().Tones().LoadFont(kSoundFont);
  }
  unsigned Steps() const override { return kFrame; }
  void OnFrame(float seconds) override {
    PlaceCamera();
    // A held key sends repeats; let through, each would strike the tone again.
    for (const engine::KeyEvent& event : engine::Input::Keys())
      for (int i = 0; i < kKeys; ++i)
        if (event.key == kLetters[i] && !event.repeat) Press(i, event.down);
    for (const auto& note : Object()->Child("notes")->Children()) {
      engine::Vec3 place = note->LocalPosition();
      place.z -= 8.333f * speed * seconds;
      // Adding 24 rather than setting it keeps the overshoot, and so the gaps between notes: -0.1
      // becomes 23.9. At speed 1 a round takes about 24 / 8.333 = 2.88 seconds.
      if (place.z < 0) place.z += 24;
      note->SetLocalPosition(place);
    }
  }
  float speed = 1;

 private:
  // Whatever the window's shape, the whole field stays in the picture and the background fills it.
  void PlaceCamera() {
    constexpr float kReach = 0.412f, kUsualShape = 16 / 9.f, kBackgroundShape = 444.5f / 200;
    const engine::Vec2 window = engine::Screen::Size();
    const float shape = window.x / std::max(window.y, 1.f);
    // The reach is the tangent of half the view angle. At 16:9 or wider it stays 0.412, about 45
    // degrees. At 4:3 it grows by 1.333 to about 0.549, which keeps the width of the view the same
    // and shows more above and below.
    const float reach = kReach * std::max(kUsualShape / shape, 1.f);
    SceneObject* camera = Object()->Child("SceneCamera");
    camera->Get<engine::Camera>()->fieldOfView = glm::degrees(2 * std::atan(reach));
    // The background grows with the reach, and further once the window is wider than the
    // background itself: a shape of 2.333 against 2.2225 adds about 5 percent.
    camera->Child("background")->SetLocalScale(reach * std::max(shape / kBackgroundShape, 1.f));
  }
  // Pointers and keyboard both end here. Letting go only puts out the light and raises the key;
  // the tone is struck on the way down and its end isn't tied to the release.
  void Press(int key, bool down) {
    SceneObject* object = Object()->Child("Key" + std::to_string(key + 1));
    object->Child("lit")->SetActive(down);
    engine::Vec3 place = object->LocalPosition();
    place.y = down ? -0.14f : 0;
    object->SetLocalPosition(place);
    if (down) engine::AudioDevice::Main().Tones().PlayTone(engine::ToneKind::Piano, kTones[key], 0.8f, 600);
  }
};

class DemoUI : public GameFrame::BaseUI {
  GF_SCREEN(DemoUI, "Demo")
  GameFrame::Part<engine::Button> btnTap{this, "btnTap"}, btnGlass{this, "btnGlass"};
  GameFrame::Part<engine::Button> btnHold{this, "btnHold"};
  GameFrame::ObjectPart objRoof{this, "objRoof"};
  GameFrame::Part<engine::Text> textCount{this, "textCount"};
  GameFrame::Part<engine::Slider> sliderSpeed{this, "sliderSpeed"};
  GameFrame::Part<engine::ScrollView> scroll{this, "scroll"};

  void Awake() override {
    btnTap->clicked.Add(this, [this] { Count(1); });
    btnGlass->clicked.Add(this, [this] { Count(10); });
    objRoof->Get<engine::PointerRelay>()->click.Add(this, [this](const auto&) { Count(100); });
    auto* const hold = btnHold->Object()->Get<GameFrame::LongPressOrClickEventTrigger>();
    hold->onClick.Add(this, [this] { Count(1); });
    // A long press starts the routine and letting go stops it, so the handle is kept in a member
    // that both handlers reach.
    hold->onLongPress.Add(this, [this](engine::Vec2) { counting_ = StartRoutine(this, CountOn(this)); });
    hold->released.Add(this, [this] { counting_.Stop(); });
    sliderSpeed->changed.Add(this, [](float value) {
      // Half of the slider's way gives the usual speed of 1. Without the scene, moving it does
      // nothing.
      if (SceneObject* scene = SceneObject::Find("Demo")) scene->Get<DemoField>()->speed = 2 * value;
    });
    SceneObject* content = scroll->Content();
    // Row 0 is the pattern that is already in the list and keeps its own text; seven copies get
    // the names from 1 on.
    for (size_t i = 1; i < kRows.size(); ++i)
      SceneObject::Clone(content->Child(0), content)->GetBelow<engine::Text>()->SetText(kRows[i]);
  }

 private:
  // Has no end of its own and runs until it is stopped. It counts at once and then about every
  // 0.15 seconds, so half a second of holding after the long press adds 4.
  static engine::Routine CountOn(DemoUI* self) {
    while (true) {
      self->Count(1);
      self->btnHold->OnHold();
      co_await engine::Seconds(0.15);
    }
  }
  void Count(int more) { textCount->SetText(std::to_string(count_ += more)); }
  int count_ = 0;
  engine::RoutineRef counting_;
};

}  // namespace

void OpenDemo() {
  GameFrame::ResLoadHelper::LoadScene("Demo", [](const GameFrame::ResourcesInfoRef&) {
    // The field has to be on the scene before the page is shown, since the slider uses it without
    // asking whether it is there.
    if (SceneObject* scene = SceneObject::Find("Demo")) scene->Add<DemoField>();
    GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>()->Show<DemoUI>();
  });
}

}  // namespace app
