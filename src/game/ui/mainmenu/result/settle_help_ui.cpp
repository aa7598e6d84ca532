/*
 * Fills the help popup from the settings tables: the score share each grade needs, the points for
 * each judgement, and the bonus of a long combo in percent. Everything is written once in Awake.
 */
#include "game/ui/mainmenu/result/settle_help_ui.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <vector>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/text/text.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/game_define.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"

namespace Proj_Pvlo::UI {

using GameFrame::Utility::Text;

void SettleHelpUI::Awake() {
  OnTap(imgMask, AudioDefine::none, [this] { CloseSelf(); });
  OnTap(btnClose, AudioDefine::close, [this] { CloseSelf(); });
  ShowShares();
  ShowScores();
}

void SettleHelpUI::ShowShares() {
  std::vector<engine::Text*> shares;
  objGradeShares->CollectBelow(shares);
  auto share = shares.begin();
  // Texts and grades are paired in order. Grades beyond the last text are left out, and texts
  // beyond the last grade keep what the template says.
  for (const auto& [id, grade] : MusicTables::Instance().dicSettleScore)
    if (share != shares.end()) (*share++)->SetText(Text::Format("{0}%", grade.scorePercent));
}

void SettleHelpUI::ShowScores() {
  const auto& hits = MusicTables::Instance().dicHit;
  const HitConfig &first = hits.begin()->second, &longest = std::prev(hits.end())->second;
  textPerfectScore->SetText(std::to_string(first.perfectScore));
  textGreatScore->SetText(std::to_string(first.greatScore));
  textGoodScore->SetText(std::to_string(first.goodScore));
  const auto* texts = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  // The last entry of dicHit is compared with the first, in whole percent rounded down: 300
  // against 450 gives 100 * 450 / 300 - 100 = 50. The max keeps a first score of 0 from dividing
  // by zero. The table must not be empty.
  const int bonus = 100 * longest.perfectScore / std::max(first.perfectScore, 1) - 100;
  textComboBonus->SetText(texts->GetFormat("SettleHelpUI.Combo", bonus));
}

}  // namespace Proj_Pvlo::UI
