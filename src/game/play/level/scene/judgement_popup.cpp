#include "game/play/level/scene/judgement_popup.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>

#include "engine/render/drawable.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/ui/ui_module.h"
#include "resources/loading/res_load_helper.h"

namespace Proj_Pvlo::Level {

using engine::SceneObject;
using Touch::TouchDetectType;

namespace {

constexpr engine::Vec3 kPlace{0, 3.7f, 0.5f};
constexpr float kGrown = 1.25f, kLandSeconds = 0.08f, kHoldSeconds = 0.35f, kFadeSeconds = 0.15f;
constexpr float kAllSeconds = kLandSeconds + kHoldSeconds + kFadeSeconds;
constexpr TouchDetectType kTypes[] = {TouchDetectType::Perfect, TouchDetectType::Great, TouchDetectType::Good,
                                      TouchDetectType::Miss};

}  // namespace

JudgementPopup::~JudgementPopup() {
  SceneObject::Destroy(holder_.Get());
}

void JudgementPopup::Load(std::function<void()> loaded) {
  auto* const windows = GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>();
  // Behind the windows that lie over the field.
  holder_ = SceneObject::Create("showDetectPat", windows->_GetUINode("UIMain"));
  holder_->SetAsFirstSibling();
  if (!holder_->Rect()) holder_->AddRect();
  holder_->GetOrAdd<engine::CanvasGroup>();
  const auto missing = std::make_shared<int>(std::size(kTypes));
  for (const TouchDetectType type : kTypes) {
    GameFrame::ResLoadHelper::LoadPrefab(std::string("TouchDetect/") + Touch::NameOf(type),
                                         [self = engine::Handle<JudgementPopup>(this), type, missing,
                                          loaded](const GameFrame::ResourcesInfoRef& record) {
                                           if (!self) return;
                                           if (record && self->holder_)
                                             self->words_[type] =
                                                 record->Instantiate(false, self->holder_.Get());
                                           if (--*missing == 0 && loaded) loaded();
                                         });
  }
}

void JudgementPopup::Show(TouchDetectType type, int combo, const engine::Camera& camera) {
  SceneObject* const holder = holder_.Get();
  if (!holder) return;
  for (const auto& [other, word] : words_)
    if (word) word->SetActive(other == type);
  const auto word = words_.find(type);
  if (word == words_.end() || !word->second) return;
  std::vector<engine::Text*> labels;
  word->second->CollectBelow(labels, true);
  for (engine::Text* label : labels)
    if (label->Object()->Name() == "textHitCount") label->SetText(combo > 1 ? std::to_string(combo) : "");

  const engine::Vec3 screen = camera.WorldToScreen(kPlace);
  holder->Rect()->SetAnchoredPosition(engine::Canvas::ScreenToCanvas({screen.x, screen.y}));
  auto* const group = holder->Get<engine::CanvasGroup>();
  group->alpha = 1;
  holder->SetLocalScale(kGrown);
  motion_.Kill();
  motion_ = engine::Animate(
      holder, kAllSeconds,
      [holder, group](float share) {
        const float at = share * kAllSeconds;
        holder->SetLocalScale(1 + (kGrown - 1) * std::max(1 - at / kLandSeconds, 0.f));
        group->alpha = std::clamp((kAllSeconds - at) / kFadeSeconds, 0.f, 1.f);
      },
      engine::Ease::Linear);
}

}  // namespace Proj_Pvlo::Level
