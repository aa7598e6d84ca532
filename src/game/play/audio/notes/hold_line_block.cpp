/*
 * Draws a hold note's line and tells SustainedBlock whether a finger is on it. The picture holds a
 * normal, a grey and a lit bar of equal length, of which ShowLine draws one and hides the others.
 * The effect at the line starts in ShowHeld and ends when the line turns grey, is completed or is
 * destroyed.
 */
#include "game/play/audio/notes/hold_line_block.h"

#include <utility>

#include "engine/scene/scene_object.h"
#include "game/config/tables/item_tables.h"
#include "game/play/audio/notes/block_disappear.h"
#include "game/play/audio/notes/tone_key_base.h"

namespace Proj_Pvlo::Audio {

void HoldLineBlock::Init(ToneKeyBase& view, const MusicPlayConfig& info,
                         const ToneBlockParams& initBlockParams) {
  ToneBlockBase::Init(view, info, initBlockParams);
  ShowBlock();
  ShowLines();
  StartBlock();
}

void HoldLineBlock::ShowLines() {
  engine::SceneObject* const lines = Picture() ? Picture()->Child("gameObjectLine") : nullptr;
  if (!lines) return;
  lineObject_Normal_ = lines->Child("normalBar");
  lineObject_Gray_ = lines->Child("grayBar");
  lineObject_Lit_ = lines->Child("litBar");
  // DropSpeed is distance per second and KeyParam the duration in ms: 10 a second for 500 ms gives
  // length 5.
  const float length = static_cast<float>(DropSpeed / 1000 * toneBlockInfo.KeyParam);
  for (const auto& bar : {lineObject_Normal_, lineObject_Gray_, lineObject_Lit_}) {
    if (!bar) continue;
    // All three bars stay active; ShowLine switches what is drawn, not the objects.
    bar->SetActive(true);
    if (auto* line = bar->Child("line")) {
      const engine::Vec3 scale = line->LocalScale();
      line->SetLocalScale({scale.x, scale.y, length});
    }
    if (auto* end = bar->Child("bar")) end->SetLocalPosition({0, 0, length});
  }
  ShowLine(lineObject_Normal_);
}

void HoldLineBlock::ShowLine(const engine::Handle<engine::SceneObject>& shown) {
  for (const auto& bar : {lineObject_Normal_, lineObject_Gray_, lineObject_Lit_})
    ShowDrawn(bar.Get(), bar == shown);
}

bool HoldLineBlock::IsHeldAt(double clockMs, double) const {
  const ToneKeyBase* const key = belongToneKey();
  // The key decides, so that a NoLineKeyToneKey can also count the finger of the neighbour that
  // passed its press on.
  return key && key->IsTouchedAt(clockMs);
}

void HoldLineBlock::ShowHeld() {
  // Without a lit bar the present line stays, since ShowLine with an empty handle would hide them
  // all.
  if (lineObject_Lit_) ShowLine(lineObject_Lit_);
  const SkinSceneConfig* const skin = Field().Skin();
  // The number check keeps repeated calls from starting a second effect over the running one.
  if (skin && effect_line_hit_id_ == 0 && belongToneKey())
    effect_line_hit_id_ = Field().ShowEffect(skin->holdLineHitEid, {belongToneKey()->TrackX(), 0, 0.1f});
}

void HoldLineBlock::ShowGray() {
  ShowLine(lineObject_Gray_);
  CloseHoldEffect();
}

void HoldLineBlock::ShowAllChecked() {
  CloseHoldEffect();
  const SkinSceneConfig* const skin = Field().Skin();
  if (skin && belongToneKey()) Field().ShowEffect(skin->blockHitEid, {belongToneKey()->TrackX(), 0, 0.1f});
}

void HoldLineBlock::CloseHoldEffect() {
  // The number is cleared as it is read, so a further call, such as Destroy after ShowGray, closes
  // nothing twice.
  if (const int number = std::exchange(effect_line_hit_id_, 0)) Field().CloseEffect(number);
}

void HoldLineBlock::Destroy() {
  CloseHoldEffect();
  SustainedBlock::Destroy();
}

}  // namespace Proj_Pvlo::Audio
