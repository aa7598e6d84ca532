/*
 * Keeps the combo, health and score of one run and decides how it ends. TouchBlock turns a note's
 * distance from the line into a grade, lets items raise it, books it and ends the level when the
 * health is gone. The tone methods sound or plan notes and notice the last one, whereupon
 * PlanSuccess sets two moments that Updata waits for. SetLevel has to come before InitLevelTouch,
 * which reads the song and the health lock from the level; both leave the control switched off.
 */
#include "game/play/touch/judging/touch_control.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/audio/audio_device.h"
#include "engine/audio/synth.h"
#include "game/config/tables/music_play_config.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/note_rows.h"
#include "game/config/tables/system_tables.h"
#include "game/play/audio/notes/tone_key_base.h"
#include "game/play/touch/judging/touch_level.h"
#include "game/play/touch/lines/level_messages.h"
#include "game/progress/items/item_kinds.h"

namespace Proj_Pvlo::Touch {

namespace {

constexpr int kEndlessHP = 99999999;

const SettingConfig& Setting() {
  return SystemTables::Instance().settingConfig;
}

}  // namespace

TouchControl::TouchControl() {
  GameFrame::ControlBase<TouchControl>::ActiveUpdate(false);
  // An item is wanted while a level is set and the product is not yet in force. The function holds
  // this object, which is why OnDispose takes it away again.
  LevelItem::isWanted = [this](int productId) { return level_ && !LevelItems.ContainsKey(productId); };
}

void TouchControl::OnInit() {
  ActiveUpdate(false);
  purchaseLevelProducts.Clear();
  LevelItems.Clear();
  playTouchDetectType_ = TouchDetectType::Count;
}

void TouchControl::OnDispose() {
  LevelItem::isWanted = nullptr;
  SetLevel(nullptr);
  GameFrame::ControlBase<TouchControl>::OnDispose();
}

void TouchControl::SetLevel(TouchLevel* level) {
  // Fingers, planned tones and a planned success belong to the old level, so they are cleared
  // while it is still set.
  CallSuccessOff();
  ActiveUpdate(false);
  level_ = level;
  isSongOver_ = isOutOfHealth_ = false;
}

void TouchControl::InitFreeTouch() {
  ActiveUpdate(true);
}

void TouchControl::InitLevelTouch(int levelId) {
  ActiveUpdate(false);
  CallSuccessOff();
  nowLevelFullScore_.reset();
  purchaseLevelProducts.Clear();
  LevelItems.Clear();
  hitCount_ = 0;
  isSongOver_ = isOutOfHealth_ = false;
  levelDataPlaying_ = Player::PlayerLevelData();
  levelDataPlaying_.LevelId = levelId;
  levelHP_ = level_ && level_->IsLockLevelHP() ? kEndlessHP : Setting().AllMusic_HP;

  // With no rows both marks stay at the largest int, so that no ordinary note counts as the last
  // or starts the fade.
  lastToneId_ = levelToneCountOutId_ = std::numeric_limits<int>::max();
  if (level_ && !level_->NowLevelMusicInfo().empty()) {
    const auto& rows = level_->NowLevelMusicInfo();
    const MusicPlayConfig& last = std::prev(rows.end())->second;
    lastToneId_ = levelToneCountOutId_ = last.id;
    // Notes behind this one fade out.
    const int fadeStart = last.time - level_->Config().downTime;
    // The last row that passes is kept: with the final note at 60000 ms and a downTime of 5000, it
    // is the last one at or before 55000. If none is that early, the mark stays on the final note.
    for (const auto& [id, row] : rows)
      if (row.time <= fadeStart) levelToneCountOutId_ = id;
  }
  Msg::MainUI_InitLevelInfo.Send();
  FullScore();  // screens ask for grades when the level has gone
}

TouchDetectType TouchControl::DetectTouchByPos(double posZ) const {
  if (posZ > TouchConst::MissUpLine || posZ <= TouchConst::MissDownLine) return TouchDetectType::Miss;
  const double distance = posZ >= 0 ? posZ : -posZ;
  // A limit belongs to the worse grade: a distance of exactly GreatLine is Great, and one of
  // exactly GoodLine is Good.
  if (distance < TouchConst::GreatLine) return TouchDetectType::Perfect;
  return distance < TouchConst::GoodLine ? TouchDetectType::Great : TouchDetectType::Good;
}

void TouchControl::TouchBlock(double posZ, bool isUseItem, const Audio::NoteMoment& moment) {
  if (isOutOfHealth_) return;  // one miss can bring others along
  // Stored before anything is sent, so that whoever hears of the judgement can ask JudgedNote
  // about it.
  judged_ = moment;
  switch (DetectTouchByPos(posZ)) {
    case TouchDetectType::Perfect:
      playTouchDetectType_ = TouchPerfect();
      break;
    case TouchDetectType::Great:
      playTouchDetectType_ = TouchGreat(isUseItem);
      break;
    case TouchDetectType::Good:
      playTouchDetectType_ = TouchGood(isUseItem);
      break;
    default:
      playTouchDetectType_ = TouchMiss(isUseItem);
  }
  // The combo is told only when it beats the best of this run: after a best of 10 and a miss, the
  // next message comes with hit 11.
  if (hitCount_ > levelDataPlaying_.MaxHitCount) {
    levelDataPlaying_.MaxHitCount = hitCount_;
    Msg::Touch_Combo.Send(hitCount_);
  }
  // The grade here is the one after items, and the combo already includes this hit. A miss adds 0.
  levelDataPlaying_.BestScore += GetScore(hitCount_, playTouchDetectType_);
  Msg::Touch_ShowTouchDetect.Send(playTouchDetectType_);
  // Comes last, so that the miss is booked and told before the level ends.
  if (levelHP_ < 1) LevelOver();
}

TouchDetectType TouchControl::TouchPerfect() {
  ChangeLevelHP(GameDefine::GetGameMode_CorrectHP());
  ++hitCount_;
  ++levelDataPlaying_.PerfectCount;
  Msg::Touch_Perfect.Send();
  return TouchDetectType::Perfect;
}

TouchDetectType TouchControl::TouchGreat(bool useItem) {
  // Items are asked before anything is booked, so a raised hit counts once, under its better
  // grade.
  if (useItem && CheckLevelItemTrigger(LevelItemType::GreatToPerfect)) return TouchPerfect();
  ChangeLevelHP(GameDefine::GetGameMode_CorrectHP());
  ++hitCount_;
  ++levelDataPlaying_.GreatCount;
  Msg::Touch_Great.Send();
  return TouchDetectType::Great;
}

TouchDetectType TouchControl::TouchGood(bool useItem) {
  if (useItem && CheckLevelItemTrigger(LevelItemType::GoodToGreat)) return TouchGreat(true);
  ChangeLevelHP(GameDefine::GetGameMode_CorrectHP());
  ++hitCount_;
  ++levelDataPlaying_.GoodCount;
  Msg::Touch_Good.Send();
  return TouchDetectType::Good;
}

TouchDetectType TouchControl::TouchMiss(bool useItem) {
  // The steps can follow on from each other: with an item of each kind, a miss becomes good, then
  // great, then perfect, and the combo goes on.
  if (useItem && CheckLevelItemTrigger(LevelItemType::MissToGood)) return TouchGood(true);
  hitCount_ = 0;
  ++levelDataPlaying_.MissCount;
  ChangeLevelHP(-GameDefine::GetGameMode_MissHP());
  Msg::Touch_Miss.Send();
  return TouchDetectType::Miss;
}

bool TouchControl::CheckLevelItemTrigger(LevelItemType levelItemType) {
  for (const auto& [productId, item] : LevelItems) {
    // Triggering is tried last and only on an item of the right kind. One that refuses leaves the
    // turn to the next item.
    if (!item || item->LevelItemType() != levelItemType || !item->TriggerLevelItem()) continue;
    Msg::MainUI_RefreshLevelItem.Send(levelItemType);
    return true;
  }
  return false;
}

void TouchControl::ChangeLevelHP(int value) {
  // Endless health is recognised by its exact value, so nothing may be added to it or taken from
  // it.
  if (levelHP_ == kEndlessHP) return;
  // A gain that would pass the maximum is lost whole.
  if (levelHP_ + value > Setting().AllMusic_HP) return;
  levelHP_ = std::max(levelHP_ + value, 0);
}

int TouchControl::GetScore(int hitCount, TouchDetectType type) const {
  const auto& table = MusicTables::Instance().dicHit;
  if (table.empty()) return 0;
  // The rows have to rise by hitCount, since the first that is large enough wins: with rows for 10
  // and 50, a combo of 11 takes the second.
  auto row = std::find_if(table.begin(), table.end(),
                          [hitCount](const auto& entry) { return entry.second.hitCount >= hitCount; });
  if (row == table.end()) row = table.begin();
  switch (type) {
    case TouchDetectType::Perfect:
      return row->second.perfectScore;
    case TouchDetectType::Great:
      return row->second.greatScore;
    case TouchDetectType::Good:
      return row->second.goodScore;
    default:
      return 0;
  }
}

float TouchControl::ForceOf(const MusicPlayConfig& musicConfig, float forcePercent) const {
  if (musicConfig.id <= levelToneCountOutId_) return forcePercent;
  // The ids serve as the scale: with the mark at 100 and the last note at 120, id 110 has a share
  // of 0.5 and keeps half its force.
  const auto share = static_cast<float>(musicConfig.id - levelToneCountOutId_) /
                     static_cast<float>(lastToneId_ - levelToneCountOutId_);
  return forcePercent * (1 - share);
}

void TouchControl::PlayToneAudio(const MusicPlayConfig& musicConfig, float forcePercent) {
  if (!level_) return;
  // A planned note already has its sound in the synth, so it is only struck off the list; playing
  // it here would double it.
  if (plannedTones_.erase(musicConfig.id) == 0)
    level_->PlayTone(musicConfig, ForceOf(musicConfig, forcePercent));
  CheckTonePlayOver(musicConfig.id);
}

void TouchControl::PlanToneAudio(const MusicPlayConfig& musicConfig, double inMs) {
  if (!level_ || !ActiveUpdate() || plannedTones_.contains(musicConfig.id)) return;
  // Full force is assumed, as no touch is known yet. A note that can't be promised stays off the
  // list, and PlayToneAudio sounds it when its time comes.
  if (level_->PlanTone(musicConfig, ForceOf(musicConfig, 1), inMs)) plannedTones_.insert(musicConfig.id);
}

// They are planned again when the level goes on.
void TouchControl::TakeBackTones() {
  if (plannedTones_.empty()) return;
  // List and synth are emptied together, or PlayToneAudio would take a dropped note for one that
  // sounds and stay silent.
  plannedTones_.clear();
  engine::AudioDevice::Main().Tones().DropPlanned();
}

void TouchControl::PlayTone(const MusicPlayConfig& musicConfig) {
  if (!level_) return;
  if (musicConfig.id >= levelToneCountOutId_) {
    levelToneCountOutId_ = std::numeric_limits<int>::max();  // once
    level_->FadeBGM(static_cast<float>(level_->Config().delayTime) / 1000);
  }
  CheckTonePlayOver(musicConfig.id);
}

void TouchControl::CheckTonePlayOver(int toneId) {
  // PlayToneAudio and PlayTone both end up here, so the flag lets only the first report of the
  // last note through.
  if (!level_ || toneId < lastToneId_ || isSongOver_) return;
  isSongOver_ = true;
  // Without health the relive comes first; what follows it plans the success.
  if (levelHP_ >= 1) PlanSuccess();
}

void TouchControl::PlanSuccess() {
  Msg::MainUI_ShowMask.Send(true);
  Msg::MainUI_ClosePause.Send();
  // The last notes are played to their end, and the joy about them has its time.
  constexpr double kBreathMs = 300, kFinaleMs = 1200;
  double endMs = LevelMs();
  for (const auto& [id, row] : level_->NowLevelMusicInfo())
    endMs = std::max(endMs, static_cast<double>(row.time + HoldLength(row)));
  finaleMs_ = endMs + kBreathMs;
  // If the last note is reported at 60000 ms, a hold lasts until 61000 and delayTime is 2000, the
  // finale comes at 61300 and the success at 62500, the later of 62000 and 62500.
  successMs_ = std::max(LevelMs() + level_->Config().delayTime, *finaleMs_ + kFinaleMs);
}

void TouchControl::CallSuccessOff() {
  finaleMs_.reset();
  // The mask is taken away only if a success was planned, so calling this without a plan sends
  // nothing.
  if (std::exchange(successMs_, std::nullopt)) Msg::MainUI_ShowMask.Send(false);
}

void TouchControl::Updata(float, float) {
  if (!ActiveUpdate()) return;
  if (finaleMs_ && LevelMs() >= *finaleMs_) {
    finaleMs_.reset();
    level_->ShowFinale();
  }
  if (successMs_ && LevelMs() >= *successMs_) {
    // Cleared first, as Succeed ends the level. For the same reason nothing below may run in this
    // frame.
    CallSuccessOff();
    level_->Succeed();
    return;
  }
  UpdateTouch();
}

double TouchControl::LevelMs() const {
  const auto& keys = level_->LevelToneKeys();
  // Needs a level. Without a first key the clock reads 0.
  const Audio::ToneKeyBase* const key = keys.empty() ? nullptr : keys.begin()->second.Get();
  return key ? key->ClockMs() : 0;
}

void TouchControl::LevelOver() {
  // Notes that are still being judged must not lose the level again.
  if (!level_ || std::exchange(isOutOfHealth_, true)) return;
  ActiveUpdate(false);
  CallSuccessOff();
  // Raised before the relive is offered, because GetReliveGoldCost counts this death too.
  ++levelDataPlaying_.ReliveCount;
  if (GameDefine::PlayFun == GamePlayFun::Offline) {
    level_->Fail(false);
    return;
  }
  level_->LevelPlayPause(false, false);
  // Asked again, because the level may have been taken away by the call before.
  if (level_) level_->ShowReliveUI();
}

}  // namespace Proj_Pvlo::Touch
