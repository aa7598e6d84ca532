/*
 * Shows a ladder of song levels: the next step to play, the rewards along the way and the next big
 * one. The ladder manager holds the progress; the items here read their states from it and draw
 * them anew after each claim or refresh message. Table rows are held by pointer or looked up by
 * id, never copied into the items. Awake builds the reward list once, and Entered scrolls it to
 * where the player stands each time the page is entered.
 */
#include "game/ui/hub/fun_break_level_item.h"

#include <algorithm>
#include <iterator>
#include <string>

#include "framework/audio/ui_audio_manager.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/activity_tables.h"
#include "game/config/tables/break_level_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/items/item_const.h"
#include "game/progress/playfun/break_level_condition.h"
#include "game/progress/playfun/break_level_manager.h"
#include "game/ui/common/level_looks.h"

namespace Proj_Pvlo::UI {

namespace {

PlayFun_BreakLevelManager& Ladder() {
  return Data<PlayFun_BreakLevelManager>();
}

}  // namespace

// Sets up both halves of the reward. The free one is claimed through its own item, the extra one
// through the video button. Both claims read row_, so SetData has to run before either can be
// made.
void Fun_BreakLevel_RewardItem::Awake() {
  freeReward = std::make_shared<StateRewardItem>();
  extraReward = std::make_shared<StateRewardItem>();
  for (const auto& [item, place] :
       {std::pair(freeReward, objFreeReward.Get()), {extraReward, objExtraReward.Get()}}) {
    Keep(item);
    item->InstantiateNoNewItem(place);
  }
  freeReward->getRewardCallBack = [this] {
    Ladder().GetBreakLevelReward_Free(row_->id);
    Refresh();
  };
  // A video can end after this item is gone, so the callback holds a handle and checks it instead
  // of relying on a bare this.
  btnGetExtraAD->AddVideoPlayCallBack([self = engine::Handle<Fun_BreakLevel_RewardItem>(this)](bool isOver) {
    if (self && !self->IsDisposed()) self->GetExtraReward_CallBack(isOver);
  });
}

void Fun_BreakLevel_RewardItem::SetData(const BreakLevelRewardConfig& reward) {
  row_ = &reward;
  gameObject()->SetActive(true);
  textBreakLeveId->SetText(std::to_string(reward.breakLevelId));
  Refresh();
}

// Derives the whole look from the two states. With the free part taken and the extra one waiting,
// the row counts as reached, the video button and the claimable picture show, and the normal
// picture is hidden.
void Fun_BreakLevel_RewardItem::Refresh() {
  const RewardState free = Ladder().FreeState(row_->id), extra = Ladder().ExtraState(row_->id);
  const bool isReached = free != RewardState::Lock, canGetExtra = extra == RewardState::WaitGet;
  const bool canGet = free == RewardState::WaitGet || canGetExtra;
  // A waiting extra part is passed on as Show rather than WaitGet, because the video button beside
  // it is the way to claim it.
  freeReward->SetData(ItemConst::GetRewardDataByInts(row_->freeReward), free);
  extraReward->SetData(ItemConst::GetRewardDataByInts(row_->extraReward),
                       canGetExtra ? RewardState::Show : extra);
  objExtraAD->SetActive(canGetExtra);
  imgNormal->Object()->SetActive(!canGet);
  imgNormal->SetAlpha(isReached ? 1 : 0.7f);
  imgCanGet->SetActive(canGet);
  imgGetPro->SetActive(isReached);
  textBreakLeveId->SetColor(isReached ? engine::Color{1, 1, 1, 1} : engine::Color::Hex("85739C"));
}

void Fun_BreakLevel_RewardItem::GetExtraReward_CallBack(bool isOver) {
  // A video that was not watched to its end gives nothing, and the button stays as it was.
  if (!isOver) return;
  Ladder().GetBreakLevelReward_Extra(row_->id);
  Refresh();
}

void Fun_BreakLevel_Item::Awake() {
  OnTap(btnStart, AudioDefine::none, [this] { btnStart_Click(); });
  for (const auto& [id, reward] : BreakLevelTables::Instance().dicBreakLevelReward) {
    breakLevelRewards.push_back(
        MakeItem<Fun_BreakLevel_RewardItem>(rewardPattern_.Get(), scvRewardList->Content()));
    breakLevelRewards.back()->SetData(reward);
  }
  freeNextBigReward = std::make_shared<StateRewardItem>();
  extraNextBigReward = std::make_shared<StateRewardItem>();
  Keep(freeNextBigReward);
  Keep(extraNextBigReward);
  freeNextBigReward->InstantiateNoNewItem(objFreeReward.Get());
  extraNextBigReward->InstantiateNoNewItem(objExtraReward.Get());
  // Shared by the message and the first drawing, so both take the same path. It runs last, when
  // the items it fills exist.
  const auto refresh = [this] {
    RefreshBrakeLevelInfo();
    RefreshReward();
  };
  Listen(Msg::GameInfoUI_RefreshBreakLevelInfo, refresh);
  refresh();
}

void Fun_BreakLevel_Item::Entered() {
  ScrollToStep();
  const BreakLevelConfig* const step = Ladder().NextStep();
  // No step is left at the top of the ladder, so there is no start to report.
  if (!step) return;
  const auto& row = ActivityTables::Instance().dicGameFun.At(static_cast<int>(GamePlayFun::BraekLevel));
  ReportStart(row.funReport, "", step->breakLevelId, std::to_string(step->levelId));
}

void Fun_BreakLevel_Item::RefreshBrakeLevelInfo() {
  const BreakLevelConfig* const step = Ladder().NextStep();
  objInBreakLevel->SetActive(step != nullptr);
  objOverBreakLevel->SetActive(step == nullptr);
  if (step) ShowStep(*step);
}

// Follows the step to its level and the level to its song. Both ids must be in the tables.
void Fun_BreakLevel_Item::ShowStep(const BreakLevelConfig& step) {
  const auto& tables = MusicTables::Instance();
  const LevelConfig& level = tables.dicLevel.At(step.levelId);
  const MusicConfig& song = tables.dicMusic.At(level.levelMusicId);
  textLevelId->SetText(std::to_string(step.breakLevelId));
  textMusicTitle->SetKey(song.title);
  textMusicAuthor->SetKey(song.author);
  textDiffi->SetText(DifficultName(level));
  GameFrame::UIExtension::SetSprite(imgDiffi.Get(), "nandutaitou_xxxx_" + std::to_string(level.difficultId),
                                    "PublicIcon");
  // A step may come without a condition; then only the caption is shown.
  const auto condition = PlayFun_BreakLevelConst::GetBreakLevelCondition(step);
  textCondition->SetText(GameFrame::Lang{"BreakLevelUI.Condition"}.Value() +
                         (condition ? condition->ConditionShow() : ""));
  cover_.Show(song.id, imgMusicIcon.Get());
}

void Fun_BreakLevel_Item::RefreshReward() {
  for (const auto& reward : breakLevelRewards) reward->Refresh();
  ShowNextBigReward();
}

// Picks the first big reward at or above the player's step, in table order. With big ones at 10
// and 20, step 10 still shows 10 and step 11 shows 20. Past the last big one it falls back to the
// final row, so the table needs at least one row.
void Fun_BreakLevel_Item::ShowNextBigReward() {
  const auto& rewards = BreakLevelTables::Instance().dicBreakLevelReward;
  const auto next = std::find_if(rewards.begin(), rewards.end(), [](const auto& entry) {
    return entry.second.isBigReward && entry.second.breakLevelId >= Ladder().BreakLevelId();
  });
  const BreakLevelRewardConfig& reward = (next == rewards.end() ? std::prev(rewards.end()) : next)->second;
  textNextBreakLevelId->SetText(std::to_string(reward.breakLevelId));
  freeNextBigReward->SetData(ItemConst::GetRewardDataByInts(reward.freeReward), RewardState::Show);
  extraNextBigReward->SetData(ItemConst::GetRewardDataByInts(reward.extraReward), RewardState::Show);
}

// To the first reward that waits, or the next one.
void Fun_BreakLevel_Item::ScrollToStep() {
  const auto& rewards = BreakLevelTables::Instance().dicBreakLevelReward;
  int index = 0;
  for (const auto& [id, reward] : rewards) {
    // Stops at the first free part not yet taken, whether it waits or is still locked.
    if (Ladder().FreeState(id) != RewardState::Get) break;
    ++index;
  }
  constexpr int kSeen = 4;  // rows that the list shows at once
  // At least 1, so that a list of four rows or fewer does not divide by zero.
  const int hidden = std::max(static_cast<int>(rewards.size()) - kSeen, 1);
  // Position 1 is the start of the list and 0 its end. One row before the target stays in view:
  // with 20 rows and 5 taken, (5 - 1) / 16 gives 0.25, hence 0.75. With all 20 taken, 19 / 16 is
  // cut to 1, hence 0.
  scvRewardList->SetNormalizedPosition({0, 1 - std::min(std::max(index - 1, 0) / float(hidden), 1.f)});
}

void Fun_BreakLevel_Item::btnStart_Click() {
  // The sound and the closing wait for the manager to call back. The callback captures nothing, so
  // it does not depend on this page still being there.
  Ladder().StartNextStep([] {
    GameFrame::PlaySound(AudioDefine::levelStart);
    Screens::Close("GameFunUI");
  });
}

}  // namespace Proj_Pvlo::UI
