/*
 * Holds the player for a moment before a level, with helpers to choose or, before the first song,
 * instructions. Either button ends in Start, which settles the chosen helpers and closes the
 * screen. The level itself begins only in Dispose, once the screen goes, and starts_ tells that
 * from a screen removed for another reason.
 */
#include "game/ui/mainmenu/level/level_fun_item_ui.h"

#include <algorithm>

#include "framework/core/text/text.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/control/level_control.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/play/touch/lines/level_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/player_manager.h"
#include "game/ui/common/ui_control.h"
#include "game/ui/mainmenu/level/fun_item.h"

namespace Proj_Pvlo::UI {

namespace {

// Holds only for a level of difficultId 1 while no result has a score above 0, so songs tried at a
// score of 0 still count as none. A level missing from the table gives false, and the helpers are
// shown.
bool IsFirstSong() {
  const LevelConfig* const level = MusicTables::Instance().dicLevel.Find(Level::LevelControl::I().LevelId);
  const auto& results = Data<Player::PlayerManager>().playerLevelDatas;
  return level && level->difficultId == 1 &&
         std::none_of(results.begin(), results.end(),
                      [](const auto& result) { return result.second.BestScore > 0; });
}

}  // namespace

void LevelFunItemUI::Awake() {
  UIControl::I().ShowTopUserInfoUI(true);
  // The rate buttons leave the label alone; it is rewritten when this message comes.
  Listen(Msg::Setting_RefreshLevelPlayRate, [this] { ShowRate(); });
  OnTap(btnMusicRateUp, [] { Touch::TouchControl::I().ChangeLevelPlayRate(true); });
  OnTap(btnMusicRateDown, [] { Touch::TouchControl::I().ChangeLevelPlayRate(false); });
  OnTap(btnStart, [this] { Start(); });
  OnTap(btnClose, AudioDefine::none, [this] {
    // Has to come before Start, which settles whatever is still in the list.
    Touch::TouchControl::I().purchaseLevelProducts.Clear();
    Start();
  });
  ShowEffect(UiEffect::PanelGlow, objLevelPat);
  ShowRate();
  if (IsFirstSong())
    TellHowToPlay();
  else
    InitItems();
}

// Nobody who has never missed a note wants help with it.
void LevelFunItemUI::TellHowToPlay() {
  textTitle->SetKey("LevelFunItemUI.First");
  textHint->SetKey("LevelFunItemUI.FirstHint");
  objHowTo->SetActive(true);
  const PlayModeTraits mode = GameDefine::Mode();
  // A card for each type of notes, and one for chords.
  for (int type = 1; type <= 3; ++type) objHowTo->Child(type - 1)->SetActive(mode.Plays(type));
  // Cards go by position: types 1 to 3 use children 0 to 2, which leaves child 3 for chords.
  objHowTo->Child(3)->SetActive(mode.hasChords);
  scvItemList.Object()->SetActive(false);
  // With no helpers to drop, btnStart alone is enough.
  btnClose.Object()->SetActive(false);
}

void LevelFunItemUI::ShowRate() {
  // The rate is kept in percent, so 125 reads as x1.25.
  textMusicRate->SetText(
      GameFrame::Utility::Text::Format("x{0}", Audio::AudioConst::LevelPlayRate() / 100.f));
}

void LevelFunItemUI::InitItems() {
  for (const GameProductConfig* product : GetLevelItemConfigs(Level::LevelControl::I().LevelId))
    MakeItem<FunItem>(itemPattern_.Get(), scvItemList->Content())->SetData(*product);
}

void LevelFunItemUI::Start() {
  // Set before closing, because Dispose starts the level only if it finds this true.
  starts_ = true;
  Touch::TouchControl::I().SettleLevelItem();
  CloseSelf();
}

void LevelFunItemUI::CloseBefore() {
  Audio::AudioControl::I().BG_PauseToneMusicCustom();
  // Takes back what Awake switched on.
  UIControl::I().ShowTopUserInfoUI(false);
}

void LevelFunItemUI::Dispose() {
  BaseUI::Dispose();
  // Not when the screen goes with everything else, as when the player changes the account.
  if (!starts_) return;
  // Goes out ahead of LevelStart, so that the helpers are announced before play begins.
  Msg::MainUI_InitLevelItem.Send();
  Level::LevelControl::I().LevelStart();
}

}  // namespace Proj_Pvlo::UI
