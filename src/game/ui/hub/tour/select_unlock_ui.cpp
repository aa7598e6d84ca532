/*
 * Lets the player choose one song for a tour stop and hands the choice to the tour manager. Each
 * item passes its song id to the screen through its chosen callback, and SelectMusic stores that
 * id and updates the marks of all items. The OK button reads the stored id at the time of the tap.
 */
#include "game/ui/hub/tour/select_unlock_ui.h"

#include "framework/audio/ui_audio_manager.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/tour/world_tour_manager.h"

namespace Proj_Pvlo::UI {

void SelectUnlockMusicItem::Awake() {
  OnTap(gameObject(), [this] { chosen(musicId_); });
}

void SelectUnlockMusicItem::SetData(int musicId) {
  musicId_ = musicId;
  textMusicName->SetKey(MusicTables::Instance().dicMusic.At(musicId).title);
  cover_.Show(musicId, imgMusicIcon.Get());
  gameObject()->SetActive(true);
}

void SelectUnlockUI::Awake() {
  const int worldTourId = GetArg<int>();
  for (const int musicId : GetArg<std::vector<int>>()) {
    UnlockMusicItems.push_back(MakeItem<SelectUnlockMusicItem>(songPattern_.Get(), objMusicList.Get()));
    UnlockMusicItems.back()->SetData(musicId);
    UnlockMusicItems.back()->chosen = [this](int chosen) { SelectMusic(chosen); };
  }
  // The first song is chosen in advance, so OK works without a prior tap: for songs 12, 7 and 30
  // it would confirm 12.
  if (!UnlockMusicItems.empty()) SelectMusic(UnlockMusicItems.front()->MusicId());
  textStop->SetText(GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>()->GetFormat(
      "WorldTourUI.Choice", worldTourId));
  OnTap(btnOK, [this, worldTourId] {
    Data<PlayFun_WorldTourManager>().SelectWorldTourMuisc(worldTourId, selectMusicId);
    CloseSelf();
  });
  PlaySound(AudioDefine::ui_getReward);
  ShowEffect(UiEffect::WideRewardTitle, objTitle);
}

void SelectUnlockUI::SelectMusic(int musicId) {
  selectMusicId = musicId;
  for (const auto& item : UnlockMusicItems) item->IsSelect(item->MusicId() == musicId);
}

}  // namespace Proj_Pvlo::UI
