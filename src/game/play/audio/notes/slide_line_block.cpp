/*
 * Runs slides and the tap that may end them. A slide builds its picture from a template, sums its
 * step times and enters the schedule; after the head, each check works out the step that is due
 * and whether its key is held. The tap is a block of its own on the last key, due one hold length
 * after the head and locked until the head has been touched. Pausing the slide pauses its tap, and
 * losing or destroying the slide destroys it.
 */
#include "game/play/audio/notes/slide_line_block.h"

#include <algorithm>
#include <numeric>
#include <string>
#include <utility>

#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/note_rows.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/notes/block_disappear.h"
#include "game/play/audio/notes/slide_path.h"
#include "game/play/audio/notes/tone_track_key.h"

namespace Proj_Pvlo::Audio {

using engine::SceneObject;
using engine::Vec3;
using Touch::TouchConst;

namespace {
constexpr float kHitZ = 0.1f;
constexpr float kHitMoveSeconds = 0.1f;
}  // namespace

void SlideLineBlock_Click::Init(ToneKeyBase& view, const MusicPlayConfig& info,
                                const ToneBlockParams& initBlockParams) {
  ToneBlockBase::Init(view, info, initBlockParams);
  StartBlock();
}

// The time is set before CanTouch, which measures the note's place at that time. The place is
// stored because ToneBlockStop judges by it.
bool SlideLineBlock_Click::Touch() {
  const ToneKeyBase* const key = belongToneKey();
  if (!key || !isSlideLineBlockStart) return false;
  SetNow(key->TouchMs());
  if (!CanTouch()) return false;
  firstDetextPosZ_ = PosZ();
  ToneBlockStop();
  return true;
}

void SlideLineBlock_Click::ToneBlockStop() {
  isInLine = false;
  if (auto* key = belongToneKey()) key->ToneBlockTouch(*this, 1);
  Judge(firstDetextPosZ_, false);
  Destroy();
}

double SlideLineBlock_Click::NextMs() const {
  if (!isInLine) return kNever;
  return isAddToneKeyLine_ ? MissMs() : ReachMs(TouchConst::DetectLine);
}

// Comes twice for an untouched tap: at DetectLine it makes itself known to its key, and at MissMs
// it is missed.
void SlideLineBlock_Click::Happen() {
  if (!isAddToneKeyLine_) {
    isAddToneKeyLine_ = true;
    if (auto* key = dynamic_cast<ToneTrackKey*>(belongToneKey())) key->AddSlideClickBlock(shared_from_this());
    return;
  }
  const bool isSaved = Judges().CheckLevelItemTrigger(LevelItemType::SlideLineBlock_Click_Polish);
  // An item moves the judged place to that of a Great. Without one, std::min keeps the place from
  // lying above the miss line, even if rounding leaves PosZ a hair over it.
  firstDetextPosZ_ = isSaved ? TouchConst::GetTouchDetectPos(Touch::TouchDetectType::Great)
                             : std::min(PosZ(), TouchConst::MissDownLine);
  ToneBlockStop();
}

// May run twice, from the tap's own end and from DropEndTap; std::exchange makes the key forget it
// just once.
void SlideLineBlock_Click::Destroy() {
  auto* const key = dynamic_cast<ToneTrackKey*>(belongToneKey());
  if (std::exchange(isAddToneKeyLine_, false) && key) key->RemoveSlideClickBlock(*this);
  ToneBlockBase::Destroy();
}

void SlideLineBlock::Init(ToneKeyBase& view, const MusicPlayConfig& info,
                          const ToneBlockParams& initBlockParams) {
  ToneBlockBase::Init(view, info, initBlockParams);
  toneStepTimes_.resize(info.slideTimes.size());
  // Running sums: steps of 300, 0 and 200 ms end at 300, 300 and 500.
  std::partial_sum(info.slideTimes.begin(), info.slideTimes.end(), toneStepTimes_.begin());
  InitSlideLine();
  StartBlock();
  MakeEndTap();
}

void SlideLineBlock::MakeEndTap() {
  ToneKeyBase* const key =
      HasEndTap(toneBlockInfo) ? Field().FindKey(toneBlockInfo.slideTones.back()) : nullptr;
  if (!key) return;
  MusicPlayConfig tap = toneBlockInfo;
  // The copy keeps the note's id, so the tap is judged under the same id as its slide.
  tap.time += HoldLength(toneBlockInfo);
  lastSlideClickBlock_ = std::make_shared<SlideLineBlock_Click>();
  lastSlideClickBlock_->Init(*key, tap, {Touch::TouchToneType::SlideLine_Click, key->IsWhiteKey});
}

void SlideLineBlock::InitSlideLine() {
  const SceneObject* const parts = Field().GetToneBlock(InitBlockParams);
  const SceneObject* const normal = parts ? parts->Child("Slide_Normal") : nullptr;
  const SceneObject* const gray = parts ? parts->Child("Slide_Gray") : nullptr;
  // Without both looks there is no picture, yet the slide is still scheduled and judged.
  if (!normal || !gray) return;
  ToneKeyBase& key = *belongToneKey();
  SceneObject* const block =
      SceneObject::CreateInWorld(AudioConst::ToneBlock_Name + std::to_string(toneBlockInfo.id),
                                 key.LineTonePat ? key.LineTonePat.Get() : key.Object());
  block->SetAsFirstSibling();  // drawn behind those that are nearer
  blockObject = block;
  block->SetPosition({key.TrackX(), 0, static_cast<float>(PosZ())});
  SlidePath path(toneBlockInfo, Field().KeySpacing(), static_cast<float>(DropSpeed / 1000));
  slideObject_Normal_ = path.Build(*normal, "gameObjectSlide_Normal", block);
  slideObject_Gray_ = path.Build(*gray, "gameObjectSlide_Gray", block);
  ShowDrawn(slideObject_Normal_.Get(), true);
  ShowDrawn(slideObject_Gray_.Get(), false);
  BlockDisappearBase::InitAll(*block);
  LoadHitEffect();
}

void SlideLineBlock::LoadHitEffect() {
  const SkinSceneConfig* const skin = Field().Skin();
  if (!skin || HoldLength(toneBlockInfo) == 0) return;
  // The effect may come after the slide has ended, so the callback holds the slide weakly and
  // destroys a late effect itself.
  const std::weak_ptr<ToneBlockBase> self = weak_from_this();
  Field().MakeEffect(skin->holdLineHitEid, belongToneKey()->LineTonePat.Get(), [self](SceneObject* effect) {
    const auto block = std::static_pointer_cast<SlideLineBlock>(self.lock());
    if (!block || block->IsOver() || !block->belongToneKey()) return SceneObject::Destroy(effect);
    block->effect_line_hit_ = effect;
    effect->SetPosition({block->belongToneKey()->TrackX(), 0, kHitZ});
    effect->SetActive(false);
  });
}

// The step whose track the finger should be on; the last one stays when the way is over.
int SlideLineBlock::StepAt(double afterMs) const {
  // With ends at 300, 300 and 500, 299 ms gives step 0 and 300 ms gives step 2, since a step
  // without length is passed over. 700 ms is cut to 499 and stays at step 2.
  const double withinMs = std::min<double>(afterMs, toneStepTimes_.back() - 1);
  const auto step = std::upper_bound(toneStepTimes_.begin(), toneStepTimes_.end(), withinMs,
                                     [](double ms, int endMs) { return ms < endMs; });
  return static_cast<int>(std::min(step, toneStepTimes_.end() - 1) - toneStepTimes_.begin());
}

// With ends at 300 and 800 and an interval of 100, a check at 200 needs the first key, one at 250
// or 350 passes without a finger, and one at 400 needs the second key. A key that isn't found
// counts as not held.
bool SlideLineBlock::IsHeldAt(double clockMs, double afterMs) const {
  const int step = StepAt(afterMs);
  const int last = static_cast<int>(toneStepTimes_.size()) - 1;
  // Around a turn the finger may be anywhere.
  const bool isTurningPoint = (step < last && afterMs + IntervalMs() > toneStepTimes_[step]) ||
                              (step > 0 && afterMs - IntervalMs() < toneStepTimes_[step - 1]);
  if (isTurningPoint) return true;
  const ToneKeyBase* const key = Field().FindKey(toneBlockInfo.slideTones[step]);
  return key && key->IsTouchedAt(clockMs);
}

void SlideLineBlock::UpdateTone() {
  SustainedBlock::UpdateTone();
  if (isInLine || !effect_line_hit_) return;
  // Before the head is due the time is negative, which counts as step 0.
  const int step = StepAt(std::max(NowMs() - toneBlockInfo.time, 0.0));
  // Stores the new step while comparing the old one, so the glide starts once per change of step.
  if (step == std::exchange(lastToneIndex_, step)) return;
  const ToneKeyBase* const key = Field().FindKey(toneBlockInfo.slideTones[step]);
  if (!key) return;
  SceneObject* const effect = effect_line_hit_.Get();
  effect->SetActive(true);
  engine::AnimateValue<Vec3>(effect, effect->Position(), {key->TrackX(), 0, kHitZ}, kHitMoveSeconds,
                             [effect](Vec3 place) { effect->SetPosition(place); });
}

void SlideLineBlock::StartPauseBlock(bool isStart) {
  SustainedBlock::StartPauseBlock(isStart);
  // A tap that is over must not be resumed, as that would set its ActiveUpdate again.
  if (lastSlideClickBlock_ && !lastSlideClickBlock_->IsOver()) lastSlideClickBlock_->StartPauseBlock(isStart);
}

void SlideLineBlock::OnHeadTouched() {
  // A touch that loses the slide has already dropped the tap through ShowGray, hence the check.
  if (lastSlideClickBlock_) lastSlideClickBlock_->isSlideLineBlockStart = true;
}

void SlideLineBlock::ShowHeld() {
  if (effect_line_hit_) effect_line_hit_->SetActive(true);
}

void SlideLineBlock::ShowGray() {
  ShowDrawn(slideObject_Normal_.Get(), false);
  ShowDrawn(slideObject_Gray_.Get(), true);
  DropEndTap();
  EndHitEffect();
}

void SlideLineBlock::ShowAllChecked() {
  EndHitEffect();
  const SkinSceneConfig* const skin = Field().Skin();
  const ToneKeyBase* const key = Field().FindKey(toneBlockInfo.slideTones.back());
  if (skin && key) Field().ShowEffect(skin->blockHitEid, {key->TrackX(), 0, kHitZ});
}

void SlideLineBlock::EndHitEffect() {
  SceneObject::Destroy(effect_line_hit_.Get());
  effect_line_hit_ = nullptr;
}

void SlideLineBlock::DropEndTap() {
  if (const auto tap = std::exchange(lastSlideClickBlock_, nullptr)) tap->Destroy();
}

// blockObject is emptied before the base runs, so the base finds no picture and hands nothing back
// to the field.
void SlideLineBlock::Destroy() {
  EndHitEffect();
  DropEndTap();
  SceneObject::Destroy(std::exchange(blockObject, nullptr).Get());  // its way is its own: no pool takes it
  SustainedBlock::Destroy();
}

}  // namespace Proj_Pvlo::Audio
