/*
 * Judges whether a run meets the extra demand of a ladder step. GetBreakLevelCondition picks a
 * class by the name in the step's condition row. InitCondition then shows the starting state and
 * subscribes through Follow; from there each touch message updates the condition and sends its
 * text and verdict to the screen. OverCondition ends the events but keeps what was counted, so
 * IsBreakLevel can still be asked afterwards.
 */
#include "game/progress/playfun/break_level_condition.h"

#include <algorithm>
#include <iterator>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/break_level_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/play/touch/lines/level_messages.h"
#include "game/progress/account/player_messages.h"

namespace Proj_Pvlo {

using GameFrame::CLog;
using GameFrame::Utility::Text;

namespace {

// So many judgements of one kind, at the most or at the least.
struct Counted {
  const char* className;
  const GameFrame::Message<>& judgement;
  // True when paramInt is the most allowed, false when it is the least needed.
  bool isLimit;
};
// One class serves all these names, since they differ only in the message they count and the
// direction of the comparison. A new kind of count needs just a row here.
constexpr Counted kCounted[] = {
    {"BreakLevel_MissCountDown", Msg::Touch_Miss, true},
    {"BreakLevel_MissCountUp", Msg::Touch_Miss, false},
    {"BreakLevel_GoodCountDown", Msg::Touch_Good, true},
    {"BreakLevel_GoodCountUp", Msg::Touch_Good, false},
    {"BreakLevel_GreatCountDown", Msg::Touch_Great, true},
    {"BreakLevel_GreatCountUp", Msg::Touch_Great, false},
    {"BreakLevel_PerfectCountDown", Msg::Touch_Perfect, true},
    {"BreakLevel_PerfectCountUp", Msg::Touch_Perfect, false},
};

class BreakLevel_Count : public BreakLevelConditionBase {
 public:
  BreakLevel_Count(const BreakLevelConfig& step, const BreakLevelConditionConfig& kind,
                   const Counted& counted)
      : BreakLevelConditionBase(step, kind), counted_(counted) {}
  // With paramInt 3, a limit holds from the start through the third judgement and is broken by the
  // fourth, for good, as the count only grows. The other direction begins to hold at the third.
  bool IsBreakLevel() const override { return counted_.isLimit ? count_ <= paramInt : count_ >= paramInt; }
  std::string ConditiionRunning() const override {
    return Describe(Text::Format("{0}/{1}", count_, paramInt));
  }

 protected:
  engine::Subscription Follow() override {
    // The callback keeps this, so it must not outlive the condition; InitCondition stores the
    // subscription in events_ and OverCondition ends it.
    return counted_.judgement.Listen([this] {
      ++count_;
      ShowCondition();
    });
  }

 private:
  // Refers to a row of kCounted, which lasts as long as the program.
  const Counted& counted_;
  int count_ = 0;
};

class BreakLevel_CompleteHit : public BreakLevelConditionBase {
 public:
  using BreakLevelConditionBase::BreakLevelConditionBase;
  // Holds from the start, and one miss breaks it for the rest of the run.
  bool IsBreakLevel() const override { return !hasMissed_; }

 protected:
  engine::Subscription Follow() override {
    return Msg::Touch_Miss.Listen([this] {
      hasMissed_ = true;
      ShowCondition();
    });
  }

 private:
  bool hasMissed_ = false;
};

class BreakLevel_TargetHit : public BreakLevelConditionBase {
 public:
  using BreakLevelConditionBase::BreakLevelConditionBase;
  bool IsBreakLevel() const override { return nowMaxHitCount >= paramInt; }
  std::string ConditiionRunning() const override {
    return Describe(Text::Format("{0}/{1}", nowMaxHitCount, paramInt));
  }

 protected:
  engine::Subscription Follow() override {
    return Msg::Touch_Combo.Listen([this](int longest) {
      // Takes the value as it comes, without a maximum of its own, so a condition once met stays
      // met only while the message never sends a smaller number.
      nowMaxHitCount = longest;
      ShowCondition();
    });
  }

 private:
  int nowMaxHitCount = 0;
};

// Its parameter is a grade.
class BreakLevel_TargetSettle : public BreakLevelConditionBase {
 public:
  using BreakLevelConditionBase::BreakLevelConditionBase;
  // Grades pass up to the id asked for: with paramInt 2, ids 1 and 2 pass and 3 doesn't. Nothing
  // is stored here; each call works it out from the current BestScore.
  bool IsBreakLevel() const override {
    auto& touch = Touch::TouchControl::I();
    return touch.GetLevelScoreSettleConfig(touch.LevelDataPlaying().BestScore).id <= paramInt;
  }
  // ConditiionRunning isn't overridden, so it shows this text as well. An unknown grade gives an
  // empty text.
  std::string ConditionShow() const override {
    const SettleScoreConfig* const grade = MusicTables::Instance().dicSettleScore.Find(paramInt);
    return grade ? Describe(grade->gradeText) : "";
  }

 protected:
  // By then the score has grown; it hasn't when the single judgements are told.
  engine::Subscription Follow() override {
    return Msg::Touch_ShowTouchDetect.Listen([this] { ShowCondition(); });
  }
};

}  // namespace

BreakLevelConditionBase::BreakLevelConditionBase(const BreakLevelConfig& step,
                                                 const BreakLevelConditionConfig& kind)
    : paramInt(step.paramInt), breakLevelConditionConfig(kind) {}

std::string BreakLevelConditionBase::Describe(const std::string& value) const {
  return GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>()->GetFormat(
      breakLevelConditionConfig.des, value);
}

std::string BreakLevelConditionBase::ConditionShow() const {
  return Describe(std::to_string(paramInt));
}

void BreakLevelConditionBase::InitCondition() {
  ShowCondition();
  // Follow is virtual, so this can't move into the base constructor, where the derived part
  // doesn't exist yet.
  events_ = Follow();
}

void BreakLevelConditionBase::ShowCondition() const {
  Msg::UI_RefreshBreakLevelCondition.Send(ConditiionRunning(), IsBreakLevel());
}

std::unique_ptr<BreakLevelConditionBase> PlayFun_BreakLevelConst::GetBreakLevelCondition(
    const BreakLevelConfig& step) {
  const auto* const kind = BreakLevelTables::Instance().dicBreakLevelCondition.Find(step.conditionId);
  // Without a row the name is empty and matches no class, so the call ends in the error below and
  // returns null. Callers have to check for that.
  const std::string name = kind ? kind->className : "";
  const auto counted = std::find_if(std::begin(kCounted), std::end(kCounted),
                                    [&name](const Counted& row) { return name == row.className; });
  if (counted != std::end(kCounted)) return std::make_unique<BreakLevel_Count>(step, *kind, *counted);
  if (name == "BreakLevel_CompleteHit") return std::make_unique<BreakLevel_CompleteHit>(step, *kind);
  if (name == "BreakLevel_TargetSettle") return std::make_unique<BreakLevel_TargetSettle>(step, *kind);
  if (name == "BreakLevel_TargetHit") return std::make_unique<BreakLevel_TargetHit>(step, *kind);
  CLog::Error("错误的闯关条件类型");
  return nullptr;
}

}  // namespace Proj_Pvlo
