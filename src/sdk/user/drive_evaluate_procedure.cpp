/*
 * Leads a player from the game's own rating prompt to the store and a reward. StartDriveEvaluate
 * picks the mode and opens the prompt, and UserChoise takes the stars: enough of them ask for a
 * store rating and start a timed reward, and either way the prompt closes and the rating is noted
 * as shown.
 */
#include "sdk/user/drive_evaluate_procedure.h"

#include <utility>

#include "framework/core/storage/global_data.h"
#include "framework/core/storage/user_data_prefs.h"
#include "sdk/report/report_manager.h"
#include "sdk/user/app_user_manager.h"

namespace KRMSDK::Evaluate {
namespace {

constexpr double kRewardSeconds = 5;

}  // namespace

// Compares whole texts, not numbers: "3.4" is found, while "3.40" falls through to new2Point5.
EvaluateMode ModeOf(const std::string& text) {
  constexpr std::pair<const char*, EvaluateMode> kModes[] = {
      {"0", EvaluateMode::Close},          {"1", EvaluateMode::old},
      {"2.4", EvaluateMode::new2Point4},   {"2.5", EvaluateMode::new2Point5},
      {"2.51", EvaluateMode::new2Point51}, {"3.4", EvaluateMode::new3Point4},
      {"3.5", EvaluateMode::new3Point5}};
  for (const auto& [name, mode] : kModes)
    if (text == name) return mode;
  return EvaluateMode::new2Point5;
}

// The two modes ending in Point5 ask for 5 stars, the rest for 4. Four stars are thus good under
// "3.4" but not under "3.5".
int32_t MinGoodStars(EvaluateMode mode) {
  return mode == EvaluateMode::new2Point5 || mode == EvaluateMode::new3Point5 ? 5 : 4;
}

void IDriveEvaluateProcedure::StartDriveEvaluate(const std::string& mode) {
  const EvaluateMode asked = ModeOf(mode);
  // Only "3.4" and "3.5" are taken over. With "2.5" the mode stays as it was, at first new3Point4,
  // and 4 stars are enough.
  if (asked >= EvaluateMode::new3Point4) evaluateMode_ = asked;
  OpenDirveEvaluateUI();
}

void IDriveEvaluateProcedure::UserChoise(int32_t StarNum) {
  // Sets the flag and reads its old value in one step. Nothing here resets it, so one object takes
  // one choice, even if its prompt is opened again.
  if (std::exchange(isChose_, true)) return;
  ReportManager::Instance().ReportEvent("jilihaoping", std::to_string(StarNum) + "X", 0);
  if (StarNum >= MinGoodStars(evaluateMode_)) {
    AppUserManager::Instance().ShowEvaluate();
    engine::StartRoutine(this, RewardLater(this));
  }
  CloseDirveEvaluateUI();
  // Noted and saved for few stars as well.
  GameFrame::GlobalData::IsShowEvaluate = 1;
  GameFrame::UserDataPrefs::OnSave();
}

engine::Routine IDriveEvaluateProcedure::RewardLater(IDriveEvaluateProcedure* self) {
  co_await engine::RealSeconds(kRewardSeconds);
  self->SendReward();
}

}  // namespace KRMSDK::Evaluate
