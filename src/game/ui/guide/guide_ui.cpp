/*
 * Draws one guide step at a time over the running level: a text, a finger at a key, and a darkness
 * from which that key shines. ShowGuideConfig takes a step from GuideControl's message and finds
 * its key; FollowField then runs every frame to keep text, finger and light on that key. The
 * darkness is made in the world by a second camera that sees only the lit layer, so lighting means
 * moving objects to that layer and back. `key_`, `step_` and `isDark_` are what the frame update
 * goes by.
 */
#include "game/ui/guide/guide_ui.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <utility>

#include "engine/base/clock.h"
#include "engine/render/drawable.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas.h"
#include "framework/core/modules/update_manager.h"
#include "framework/lang/lang_module.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/notes/tone_key_base.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_mode_base.h"
#include "game/progress/skins/skin_const.h"
#include "game/ui/guide/guide_control.h"

namespace Proj_Pvlo::UI {

namespace {

using engine::SceneObject;
using engine::Vec2;

// What lies on this layer shines in the dark.
constexpr const char *kLit = "Enemy1", *kUsual = "Default";
// The first is compared with a step's textType, the second with its excuteId.
constexpr int kFollowsKey = 2, kRests = 1;

const Level::PlayModeBase* Field() {
  return Level::LevelControl::I().PlayModeInstance.get();
}

// "x;y" in units of the canvas.
Vec2 GetVector2(const std::string& text) {
  // Text that doesn't hold two whole numbers gives no offset.
  int x = 0, y = 0;
  return std::sscanf(text.c_str(), "%d;%d", &x, &y) == 2 ? Vec2(x, y) : Vec2(0);
}

struct Beat {
  double sinceMs, untilMs;  // the last one and the next one
};

// Of the notes that land on the key; before the song, of a calm pulse.
Beat BeatOf(const SceneObject& object) {
  constexpr double kPulseMs = 1100;
  const auto* const key = object.Get<Audio::ToneKeyBase>();
  if (!Level::LevelControl::I().ActiveUpdate()) {
    // 400 ms into the pulse gives 400 since the last beat and 700 until the next.
    const double sinceMs = std::fmod(engine::Clock::SteadySeconds() * 1000, kPulseMs);
    return {sinceMs, kPulseMs - sinceMs};
  }
  // 1e9 stands for no note on that side, far enough off to leave the finger lifted and the ring
  // faded.
  Beat beat{1e9, 1e9};
  // Relies on the notes coming in order of time: each past note overwrites the one before, and the
  // first one ahead ends the search. At 5000 ms, notes at 4600 and 5200 give 400 since and 200
  // until.
  for (const auto& [id, note] : Field()->NowLevelMusicInfo()) {
    if (note.playType == 0 || note.toneIndex != key->ToneKeyIndex) continue;
    const double untilMs = note.time - key->ClockMs();
    (untilMs > 0 ? beat.untilMs : beat.sinceMs) = std::abs(untilMs);
    if (untilMs > 0) break;
  }
  return beat;
}

}  // namespace

GuideUI::GuideUI() {
  UINode = EUINode::UITip;
  OpenAnim = CloseAnim = EUIAnim::None;
}

void GuideUI::Awake() {
  for (const ObjectPart* part : {&guidePat, &imgMask, &objLineText, &objFinger}) (*part)->SetActive(false);
  // The level must exist by the time the window wakes, as its id is read without a check.
  const LevelConfig& level = MusicTables::Instance().dicLevel.At(Field()->LevelId);
  textLevelName->SetKey(MusicTables::Instance().dicMusic.At(level.levelMusicId).title);
  OnTap(btnJump, AudioDefine::close, [this] { GuideJump_Click(); });
  Listen(Msg::GuideUI_ShowGuideConfig, [this](const GuideConfig* step) { ShowGuideConfig(*step); });
  Listen(Msg::GuideUI_StartShowTip, [this] { Guide_StartShowDetail(); });
  Keep(GameFrame::UpdateManager::EveryFrame([this] { FollowField(); }));
}

void GuideUI::GuideJump_Click() {
  // Skip closes this window as well, through GuideModuleOver, and the entry screen is shown after
  // that.
  GuideControl::I().Skip();
  Screens::Show("GameEnterUI", true);
}

void GuideUI::ShowGuideConfig(const GuideConfig& step) {
  // Must come before `key_` changes: it puts the former key back on its usual layer, which nothing
  // could find afterwards.
  LightKey(kUsual);
  // Only the pointer is kept, so the step must stay in place while the window uses it.
  step_ = &step;
  // textParam names a scene object, and the key is looked for below it. Without a key there is
  // neither line text nor finger.
  SceneObject* const holder = step.textType == kFollowsKey ? SceneObject::Find(step.textParam) : nullptr;
  const auto* const key = holder ? holder->GetBelow<Audio::ToneKeyBase>() : nullptr;
  key_ = key ? key->Object() : nullptr;
  guidePat->SetActive(true);
  objMusicInfo->SetActive(step.overFlag == 1);  // once the song runs, its own plate has the name
  ShowDetail(step.detail);
  objLineText->SetActive(key && !step.textShow.empty());
  if (objLineText->ActiveSelf()) {
    auto* const label = objLineText->GetBelow<engine::Text>(true);
    label->SetKey(step.textShow);
    constexpr float kRim = 64;
    // The plate around the text grows with it: a text 300 wide gets a plate of 364.
    label->Object()->Parent()->Rect()->SetWidth(label->PreferredSize().x + kRim);
  }
  const bool isThere = guidePat->ActiveSelf() && objFinger->ActiveSelf();
  fingerFrom_ = isThere ? objFinger->Rect()->AnchoredPosition() : KeyPlace();
  objFinger->SetActive(key && step.useFinger);
  // The glide is timed from here. FollowField runs at once, after all it reads has been set, so
  // text and finger don't spend a frame at the old place.
  shownAt_ = engine::Clock::SteadySeconds();
  FollowField();
}

void GuideUI::Guide_StartShowDetail() {
  ShowImgMask(false);
  guidePat->SetActive(false);
}

void GuideUI::ShowDetail(const std::string& detail) {
  ShowImgMask(!detail.empty());
  if (detail.empty()) return;
  constexpr float kSeconds = 1;
  textDetail->SetKey(detail);
  textDetail->shown = 0;
  // Counts letters, not bytes: in UTF-8 the bytes after a letter's first have 10 as their top bits
  // and are left out. With 40 letters, 20 are shown after half a second.
  const auto letters = std::count_if(textDetail->GetText().begin(), textDetail->GetText().end(),
                                     [](char c) { return (c & 0xC0) != 0x80; });
  // A former text may still be running in, and two animations would both write `shown`.
  textDetailTweener.Kill();
  textDetailTweener = engine::Animate(
      this, kSeconds,
      [text = textDetail.Get(), letters](float share) {
        text->shown = share < 1 ? static_cast<int>(static_cast<float>(letters) * share) : -1;
      },
      engine::Ease::Linear);
}

// Null when there is no level, no scene camera or no such child; the darkness is then left out.
engine::Camera* GuideUI::GuideCamera() const {
  const engine::Camera* const scene = Field() ? Field()->SceneCamera() : nullptr;
  SceneObject* const object =
      scene ? scene->Object()->Child(Skin::SkinConst::Skin_Scene_GuideCamera) : nullptr;
  return object ? object->Get<engine::Camera>() : nullptr;
}

// The dark lies in the world, between the field and the key that shines.
void GuideUI::ShowImgMask(bool isShown) {
  imgMask->SetActive(isShown);
  // Asking again for the present state stops here, so a step that follows another in the dark
  // doesn't restart the fades.
  if (std::exchange(isDark_, isShown) == isShown) return;
  if (!isShown) LightKey(kUsual);
  // Done before the camera is looked up, so the counters dim even in a scene without a guide
  // camera.
  DimCounters(isShown);
  engine::Camera* const camera = GuideCamera();
  auto* const dark = camera ? camera->Object()->GetBelow<engine::SpriteRenderer>(true) : nullptr;
  if (!dark) return;
  constexpr float kDark = 0.78f, kSeconds = 0.6f;
  camera->layers = {kLit};
  // The dark sprite hangs below the camera and must be on the lit layer too, or this camera
  // wouldn't draw it.
  camera->Object()->SetLayer(kLit, true);
  camera->Object()->SetActive(true);
  dark_.Kill();
  // Starts from the present alpha, so a fade turned round halfway doesn't jump.
  dark_ = engine::AnimateValue<float>(camera, dark->paint.tint.a, isShown ? kDark : 0, kSeconds,
                                      [dark](float alpha) { dark->paint.tint.a = alpha; });
  // The camera goes off only after the fade, or the darkness would vanish at once.
  if (!isShown) dark_.OnDone([camera] { camera->Object()->SetActive(false); });
}

void GuideUI::DimCounters(bool isDim) {
  constexpr float kDim = 0.25f, kSeconds = 0.7f;
  const auto* const window = GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>()->GetUI("MainUI");
  // The counters' window may not be open or not yet have its object; then there is nothing to dim.
  if (!window || !window->gameObject()) return;
  auto* const group = window->gameObject()->GetOrAdd<engine::CanvasGroup>();
  counters_.Kill();
  counters_ = engine::AnimateValue<float>(group, group->alpha, isDim ? kDim : 1, kSeconds,
                                          [group](float alpha) { group->alpha = alpha; });
}

// With its track and what falls onto it.
void GuideUI::LightKey(const char* layer) {
  if (!key_) return;
  SceneObject* const holder = key_->Parent();
  const float track = key_->Position().x;
  // Looks through the siblings of the key's holder. Those with a key of their own are other tracks
  // and stay as they are; the rest belong to this track if their x matches within 0.01.
  for (const auto& object : holder->Parent()->Children()) {
    const bool isNote = !object->GetBelow<Audio::ToneKeyBase>(true);
    if (object.get() == holder || (isNote && std::abs(object->Position().x - track) < 0.01f))
      object->SetLayer(layer, true);
  }
}

void GuideUI::FollowField() {
  const engine::Camera* const scene = Field() ? Field()->SceneCamera() : nullptr;
  if (!step_ || !scene || !key_) return;
  if (isDark_) {
    // Repeated every frame, since notes that join the track later would otherwise stay in the
    // dark.
    LightKey(kLit);
    if (engine::Camera* const camera = GuideCamera()) {
      // The guide camera takes over the scene camera's projection, so that the shining key lies
      // exactly over the one in the scene.
      camera->orthographic = scene->orthographic;
      camera->orthographicSize = scene->orthographicSize;
      camera->fieldOfView = scene->fieldOfView;
    }
  }
  const Vec2 place = KeyPlace();
  objLineText->Rect()->SetAnchoredPosition(place + GetVector2(step_->textOffset));
  MoveFinger(place + GetVector2(step_->fingerOffset));
}

// Goes from the world through screen pixels to canvas units; without a camera or key it gives the
// origin.
Vec2 GuideUI::KeyPlace() const {
  const engine::Camera* const scene = Field() ? Field()->SceneCamera() : nullptr;
  if (!scene || !key_) return Vec2(0);
  const engine::Vec3 pixels = scene->WorldToScreen(key_->Position());
  return engine::Canvas::ScreenToCanvas({pixels.x, pixels.y});
}

// It taps when a note lands on the key, or rests there. Rings go out from it.
void GuideUI::MoveFinger(Vec2 place) {
  constexpr double kGlideMs = 300, kRingMs = 700, kDownMs = 130, kLiftMs = 260;
  const double shownMs = (engine::Clock::SteadySeconds() - shownAt_) * 1000;
  // The finger reaches its place after 300 ms and from then on sticks to it, even if the key
  // moves.
  const auto way = static_cast<float>(std::min(shownMs / kGlideMs, 1.0));
  objFinger->Rect()->SetAnchoredPosition(fingerFrom_ + (place - fingerFrom_) * way);
  // A resting finger gets 0 ms until the next beat, which keeps it down, while its ring starts
  // anew every 700 ms.
  const Beat beat = step_->excuteId == kRests ? Beat{std::fmod(shownMs, kRingMs), 0} : BeatOf(*key_);
  // 0 is down, 1 fully lifted. It stays down for 130 ms after a note and is up at 390; 130 ms
  // before the next it is halfway down again, at scale 1.1.
  const double lifted = std::clamp(std::min(beat.untilMs, beat.sinceMs - kDownMs) / kLiftMs, 0.0, 1.0);
  ImgFinger.Object()->SetLocalScale(1 + 0.2f * static_cast<float>(lifted));
  // The ring grows from 0.5 to 1.1 while it fades, and stays invisible after 700 ms until the next
  // beat.
  const auto wave = static_cast<float>(std::min(beat.sinceMs / kRingMs, 1.0));
  imgTouch.Object()->SetLocalScale(0.5f + 0.6f * wave);
  imgTouch->SetAlpha(1 - wave);
}

void GuideUI::CloseBefore() {
  // Comes first, because it starts a fade of the counters itself, which the next line then stops.
  ShowImgMask(false);
  counters_.Kill();  // they leave with the level
}

}  // namespace Proj_Pvlo::UI
