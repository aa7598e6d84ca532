#include "game/play/level/scene/judgement_popup.h"

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/world_text.h"
#include "resources/loading/res_load_helper.h"

namespace Proj_Pvlo::Level {

using engine::SceneObject;
using Touch::TouchDetectType;

namespace {

constexpr engine::Vec3 kPlace{0, 3.7f, 0.5f};
constexpr float kScale = 0.66f;     // of a text over the field to one of the screens
constexpr float kRestAlpha = 0.7f;  // when it has been noticed
constexpr float kGrown = 1.25f, kLandSeconds = 0.08f, kHoldSeconds = 0.35f, kFadeSeconds = 0.15f;
constexpr float kAllSeconds = kLandSeconds + kHoldSeconds + kFadeSeconds;
constexpr TouchDetectType kTypes[] = {TouchDetectType::Perfect, TouchDetectType::Great, TouchDetectType::Good,
                                      TouchDetectType::Miss};

}  // namespace

JudgementPopup::~JudgementPopup() {
  SceneObject::Destroy(holder_.Get());
}

void JudgementPopup::Load(std::function<void()> loaded) {
  holder_ = SceneObject::CreateInWorld("showDetectPat", nullptr);
  holder_->SetPosition(kPlace);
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

void JudgementPopup::Show(TouchDetectType type, int combo) {
  SceneObject* const holder = holder_.Get();
  if (!holder) return;
  for (const auto& [other, word] : words_)
    if (word) word->SetActive(other == type);
  const auto word = words_.find(type);
  if (word == words_.end() || !word->second) return;
  std::vector<engine::WorldText*> labels;
  word->second->CollectBelow(labels, true);
  for (engine::WorldText* label : labels)
    if (label->Object()->Name() == "textHitCount") label->SetText(combo > 1 ? std::to_string(combo) : "");
  motion_.Kill();
  motion_ = engine::Animate(
      holder, kAllSeconds,
      [holder, labels](float share) {
        const float at = share * kAllSeconds, grown = std::max(1 - at / kLandSeconds, 0.f);
        holder->SetLocalScale(kScale * (1 + (kGrown - 1) * grown));
        const float noticed = std::clamp((at - kLandSeconds) / kLandSeconds, 0.f, 1.f);
        const float alpha = std::min(1 - (1 - kRestAlpha) * noticed, (kAllSeconds - at) / kFadeSeconds);
        for (engine::WorldText* label : labels) label->paint.tint.a = std::max(alpha, 0.f);
      },
      engine::Ease::Linear);
}

}  // namespace Proj_Pvlo::Level
