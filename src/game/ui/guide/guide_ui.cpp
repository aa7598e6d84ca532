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
constexpr int kFollowsKey = 2, kRests = 1;

const Level::PlayModeBase* Field() {
  return Level::LevelControl::I().PlayModeInstance.get();
}

// "x;y" in units of the canvas.
Vec2 GetVector2(const std::string& text) {
  int x = 0, y = 0;
  return std::sscanf(text.c_str(), "%d;%d", &x, &y) == 2 ? Vec2(x, y) : Vec2(0);
}

}  // namespace

GuideUI::GuideUI() {
  UINode = EUINode::UITip;
  OpenAnim = CloseAnim = EUIAnim::None;
}

void GuideUI::Awake() {
  for (const ObjectPart* part : {&guidePat, &imgMask, &objLineText, &objFinger}) (*part)->SetActive(false);
  const LevelConfig& level = MusicTables::Instance().dicLevel.At(Field()->LevelId);
  textLevelName->SetKey(MusicTables::Instance().dicMusic.At(level.levelMusicId).title);
  OnTap(btnJump, AudioDefine::close, [this] { GuideJump_Click(); });
  Listen(Msg::GuideUI_ShowGuideConfig, [this](const GuideConfig* step) { ShowGuideConfig(*step); });
  Listen(Msg::GuideUI_StartShowTip, [this] { Guide_StartShowDetail(); });
  Keep(GameFrame::UpdateManager::EveryFrame([this] { FollowField(); }));
}

void GuideUI::GuideJump_Click() {
  GuideControl::I().Skip();
  Screens::Show("GameEnterUI", true);
}

void GuideUI::ShowGuideConfig(const GuideConfig& step) {
  LightKey(kUsual);
  step_ = &step;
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
    label->Object()->Parent()->Rect()->SetWidth(label->PreferredSize().x + kRim);
  }
  objFinger->SetActive(key && step.useFinger);
  fingerFrom_ = engine::Clock::SteadySeconds();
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
  const auto letters = std::count_if(textDetail->GetText().begin(), textDetail->GetText().end(),
                                     [](char c) { return (c & 0xC0) != 0x80; });
  textDetailTweener.Kill();
  textDetailTweener = engine::Animate(
      this, kSeconds,
      [text = textDetail.Get(), letters](float share) {
        text->shown = share < 1 ? static_cast<int>(static_cast<float>(letters) * share) : -1;
      },
      engine::Ease::Linear);
}

engine::Camera* GuideUI::GuideCamera() const {
  const engine::Camera* const scene = Field() ? Field()->SceneCamera() : nullptr;
  SceneObject* const object =
      scene ? scene->Object()->Child(Skin::SkinConst::Skin_Scene_GuideCamera) : nullptr;
  return object ? object->Get<engine::Camera>() : nullptr;
}

// The dark lies in the world, between the field and the key that shines.
void GuideUI::ShowImgMask(bool isShown) {
  imgMask->SetActive(isShown);
  if (std::exchange(isDark_, isShown) == isShown) return;
  if (!isShown) LightKey(kUsual);
  engine::Camera* const camera = GuideCamera();
  auto* const dark = camera ? camera->Object()->GetBelow<engine::SpriteRenderer>(true) : nullptr;
  if (!dark) return;
  constexpr float kDark = 0.78f, kSeconds = 0.6f;
  camera->layers = {kLit};
  camera->Object()->SetLayer(kLit, true);
  camera->Object()->SetActive(true);
  dark_.Kill();
  dark_ = engine::AnimateValue<float>(camera, dark->paint.tint.a, isShown ? kDark : 0, kSeconds,
                                      [dark](float alpha) { dark->paint.tint.a = alpha; });
  if (!isShown) dark_.OnDone([camera] { camera->Object()->SetActive(false); });
}

// With its track and what falls onto it.
void GuideUI::LightKey(const char* layer) {
  if (!key_) return;
  SceneObject* const holder = key_->Parent();
  const float track = key_->Position().x;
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
    LightKey(kLit);
    if (engine::Camera* const camera = GuideCamera()) {
      camera->orthographic = scene->orthographic;
      camera->orthographicSize = scene->orthographicSize;
      camera->fieldOfView = scene->fieldOfView;
    }
  }
  const engine::Vec3 pixels = scene->WorldToScreen(key_->Position());
  const Vec2 place = engine::Canvas::ScreenToCanvas({pixels.x, pixels.y});
  objLineText->Rect()->SetAnchoredPosition(place + GetVector2(step_->textOffset));
  objFinger->Rect()->SetAnchoredPosition(place + GetVector2(step_->fingerOffset));
  MoveFinger();
}

// It taps, or rests while rings go out from it.
void GuideUI::MoveFinger() {
  constexpr double kBeat = 1.1;
  const double beat = std::fmod(engine::Clock::SteadySeconds() - fingerFrom_, kBeat) / kBeat;
  const float wave = static_cast<float>(beat);
  const float lifted = step_->excuteId == kRests ? 0 : std::max(0.f, std::cos(wave * 6.2831853f));
  ImgFinger.Object()->SetLocalScale(1 + 0.14f * lifted);
  imgTouch.Object()->SetLocalScale(0.5f + 0.6f * wave);
  imgTouch->SetAlpha(1 - wave);
}

void GuideUI::CloseBefore() {
  ShowImgMask(false);
}

}  // namespace Proj_Pvlo::UI
