/*
 * Adds the ladder's part to the result screen: whether the step's condition was met, which buttons
 * fit that outcome, and a bar from the last reward to the next. The base fills in the common parts
 * first; then the condition of the running play mode decides between restart and next step, and
 * the ladder's position together with the reward table gives the bar.
 */
#include "game/ui/mainmenu/result/settle_break_level_ui.h"

#include <iterator>
#include <string>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/break_level_tables.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/items/item_const.h"
#include "game/progress/playfun/break_level_condition.h"
#include "game/progress/playfun/break_level_manager.h"
#include "game/progress/playfun/play_fun_break_level.h"

namespace Proj_Pvlo::UI {

namespace {

const GameFrame::LangModule& Texts() {
  return *GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
}

const PlayFun_BreakLevelManager& Ladder() {
  return Data<PlayFun_BreakLevelManager>();
}

}  // namespace

void Settle_BreakLevel_UI::InitSettleInfo() {
  SettleBase::InitSettleInfo();
  InitBreakLevelInfo();
}

void Settle_BreakLevel_UI::InitBreakLevelInfo() {
  // The cast gives null when the current play mode is not a ladder step. The result then counts as
  // not met, with an empty condition text and the level label left as it is.
  const auto* const run = dynamic_cast<const PlayFun_BreakLevel*>(Level::LevelControl::I().MainPlayFun());
  const auto* const condition = run ? run->Condition() : nullptr;
  const bool isMet = condition && condition->IsBreakLevel();
  condition_.Show(isMet, condition ? condition->ConditionShow() : "");
  if (run) textBreakLevelId->SetText(Texts().GetFormat("BreakLevelUI.Level", run->PlayFunId()));
  btnRestart->Object()->SetActive(!isMet);
  btnNext->Object()->SetActive(isMet && Ladder().NextStep());
  ShowWayToReward(isMet);
}

// From the last reward to the next one. A step that has just brought a reward still shows the way to it.
void Settle_BreakLevel_UI::ShowWayToReward(bool isMet) {
  constexpr float kFrom = 0.22f, kTo = 0.71f;  // where the marks stand on the bar
  const auto& rewards = BreakLevelTables::Instance().dicBreakLevelReward;
  // BreakLevelId is the step to play now, so one less is done. The table must hold at least one
  // reward and be walked in rising breakLevelId, or last and the loop below pick the wrong entry.
  const int done = Ladder().BreakLevelId() - 1, last = std::prev(rewards.end())->second.breakLevelId;
  const bool isOver = done >= last;
  int previous = 0;
  const BreakLevelRewardConfig* next = nullptr;
  // With rewards at 5 and 10 and 7 steps done, previous becomes 5 and next 10. With 5 done and the
  // condition just met, the loop stops at 5 itself, so the bar shows that reward as reached; if it
  // wasn't met, the bar already starts from 5 towards 10.
  for (const auto& [id, reward] : rewards) {
    next = &reward;
    if (reward.breakLevelId > done || (isMet && reward.breakLevelId == done)) break;
    previous = reward.breakLevelId;
  }
  const int target = next->breakLevelId;
  const bool isReached = done >= target;
  objTargetProgress->Child("0")->SetActive(!isOver);
  imgNextReward->Object()->SetActive(!isOver);
  ShowMark("0", isMet && previous == 0 ? 1 : previous, true);
  ShowMark("1", target, isReached);
  ItemConst::ShowReward(ItemConst::GetRewardDataByInts(next->freeReward), imgNextReward.Get(), nullptr,
                        nullptr);
  silderWeeklyProgress->HandleObject()->SetActive(!isReached);
  // 7 done between 5 and 10 gives (7 - 5) / (10 - 5) = 0.4 and a slider value of 0.22 + 0.49 * 0.4
  // = 0.416. Once all rewards are passed, previous can equal target and the share is 0 / 0, but
  // isReached then sets the slider to 1 and the share goes unused.
  const float share = static_cast<float>(done - previous) / static_cast<float>(target - previous);
  silderWeeklyProgress->SetValue(isReached ? 1 : kFrom + (kTo - kFrom) * share);
  textNextReward->SetText(isOver      ? Texts().Get("BreakLevelUI.RewardlOver")
                          : isReached ? Texts().Get("BreakLevelUI.GetReward")
                                      : Texts().GetFormat("BreakLevelUI.GetTarget", target - done));
}

void Settle_BreakLevel_UI::ShowMark(const char* mark, int step, bool isReached) {
  engine::SceneObject* const object = objTargetProgress->Child(mark);
  object->Child("lit")->SetActive(isReached);
  object->GetBelow<engine::Text>(true)->SetText(std::to_string(step));
}

void Settle_BreakLevel_UI::BindButtons() {
  SettleBase::BindButtons();
  OnTap(btnNext, [this] { StartLevel(Ladder().BreakLevelId()); });
  OnTap(imgGoBreakLevel, [this] { Leave(); });
}

}  // namespace Proj_Pvlo::UI
