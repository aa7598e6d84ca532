/*
 * Moves a note along its track and carries it from scheduling to removal. Its place is computed
 * from the time last set, so whoever handles a touch or an event sets that time before asking for
 * PosZ or judging. Init ties the note to its key, field and judge, StartBlock opens it for
 * touches, and Destroy closes it and gives the picture back.
 */
#include "game/play/audio/notes/tone_block_base.h"

#include <algorithm>
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/notes/block_disappear.h"
#include "game/play/audio/notes/block_schedule.h"
#include "game/play/audio/notes/tone_key_base.h"
#include "game/play/touch/lines/level_messages.h"

namespace Proj_Pvlo::Audio {

using Touch::TouchConst;

namespace {
constexpr double kGuideZ = 10;
}

void ToneBlockBase::Init(ToneKeyBase& view, const MusicPlayConfig& info,
                         const ToneBlockParams& initBlockParams) {
  key_ = &view;
  field_ = &view.Field();
  judge_ = &view.Judge();
  toneBlockInfo = info;
  toneType = initBlockParams.type;
  InitBlockParams = initBlockParams;
  dropPerMs_ = AudioConst::ToneBlockDropPosZ / AudioConst::ToneBlockDropTime;
  DropSpeed = dropPerMs_ * 1000;
  nowMs_ = view.ClockMs();
}

void ToneBlockBase::StartBlock() {
  ActiveUpdate = isInLine = true;
  // shared_from_this needs the block to be owned by a shared pointer already, so StartBlock can't
  // be called from a constructor.
  BlockSchedule::Add(shared_from_this());
}

double ToneBlockBase::PosZAt(double clockMs) const {
  // At 0.02 units per ms, a note due at 1000 is at 2 when the clock shows 900 and at -2 when it
  // shows 1100.
  return dropPerMs_ * (toneBlockInfo.time - clockMs);
}

double ToneBlockBase::MissMs() const {
  // PosZAt solved for the time at which the place is MissDownLine.
  return toneBlockInfo.time - TouchConst::MissDownLine / dropPerMs_;
}

double ToneBlockBase::ReachMs(double posZ) const {
  return toneBlockInfo.time - posZ / dropPerMs_;
}

bool ToneBlockBase::CanTouch() const {
  // The place has no lower bound here: a late note is shut out by isInLine once its miss has been
  // handled.
  return ActiveUpdate && isInLine && PosZ() <= TouchConst::DetectLine;
}

bool ToneBlockBase::Touch() {
  if (!key_) return false;
  nowMs_ = key_->TouchMs();
  if (!CanTouch()) return false;
  // Cleared before the calls below, so the note can't be touched again from within them.
  isInLine = false;
  key_->ToneBlockTouch(*this, 1);
  ToneBlockStop();
  return true;
}

void ToneBlockBase::Judge(double posZ, bool isUseItem) {
  judge_->TouchBlock(posZ, isUseItem, {toneBlockInfo.id, nowMs_});
}

void ToneBlockBase::ShowBlock() {
  engine::SceneObject* const key = key_->Object();
  engine::SceneObject* const picture = field_->GetToneBlock(InitBlockParams);
  blockObject = picture;
  if (!picture) return;
  picture->SetName(AudioConst::ToneBlock_Name + std::to_string(toneBlockInfo.id));
  picture->SetParent(key_->LineTonePat ? key_->LineTonePat.Get() : key);
  picture->SetAsFirstSibling();  // drawn behind those that are nearer
  picture->SetPosition({key_->TrackX(), 0, static_cast<float>(PosZ())});
  picture->SetLocalScale({InitBlockParams.width, 1, 1});
  picture->SetActive(true);
  BlockDisappearBase::InitAll(*picture);
}

void ToneBlockBase::UpdateTone() {
  engine::SceneObject* const picture = blockObject.Get();
  if (picture) {
    engine::Vec3 place = picture->Position();
    place.z = static_cast<float>(PosZ());
    picture->SetPosition(place);
  }
  if (!isShowGuide_ && field_->IsGuiding() && PosZ() < kGuideZ) {
    // Set before sending, so the message goes out once per note.
    isShowGuide_ = true;
    Msg::Guide_Excute_Start.Send();
  }
}

void ToneBlockBase::Destroy() {
  over_ = true;
  ActiveUpdate = isInLine = false;
  if (engine::SceneObject* const picture = blockObject.Get()) {
    // RecoverAll runs while the picture is still the note's own. A second Destroy finds no picture
    // and releases nothing.
    BlockDisappearBase::RecoverAll(*picture);
    field_->ReleaseToneBlock(picture, InitBlockParams);
  }
  blockObject = nullptr;
}

}  // namespace Proj_Pvlo::Audio
