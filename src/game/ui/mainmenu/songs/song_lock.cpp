/*
 * Reads from a song's row what each way to unlock it asks for, puts that into words, and carries
 * out a purchase in gold or stones. The way serves as the index into lockParams, so the order of
 * MusicUnLockType and that of the table's values have to agree. The caption of the subscription
 * button is chosen here as well.
 */
#include "game/ui/mainmenu/songs/song_lock.h"

#include "engine/scene/scene_object.h"
#include "engine/ui/controls.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/music_tables.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/iap_manager.h"
#include "game/progress/player/player_control.h"

namespace Proj_Pvlo::UI {

int UnlockParam(int musicId, MusicUnLockType way) {
  const MusicConfig* const song = MusicTables::Instance().dicMusic.Find(musicId);
  const auto place = static_cast<size_t>(way);
  // An unknown song and a list too short for this way both give 0, which UnlockForPrice takes as
  // not for sale.
  return song && place < song->lockParams.size() ? song->lockParams[place] : 0;
}

std::string UnlockText(int musicId, MusicUnLockType way) {
  const int param = UnlockParam(musicId, way);
  // From T3_Gold on the parameter is a bare number, so 300 becomes "300". The ways before it get a
  // sentence, whose key ends in the number of the way.
  if (way >= MusicUnLockType::T3_Gold) return std::to_string(param);
  const auto* lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  const std::string key = "MusicUnlock.t" + std::to_string(static_cast<int>(way));
  if (way != MusicUnLockType::T0_CmpleteMusicId) return lang->GetFormat(key, param);
  // For this way the parameter is the id of another song, and its title goes into the sentence.
  const MusicConfig* const song = MusicTables::Instance().dicMusic.Find(param);
  return lang->GetFormat(key, song ? lang->Get(song->title) : "");
}

void UnlockForPrice(int musicId, MusicUnLockType currency) {
  const MusicConfig* const song = MusicTables::Instance().dicMusic.Find(musicId);
  const int price = UnlockParam(musicId, currency);
  // A second tap finds the song open.
  if (price <= 0 || !song || Player::PlayerConst::CheckMusicCanPlay(*song)) return;
  // Any way other than T3_Gold is charged in stones, so only the two currencies belong here.
  const ItemGetType coin =
      currency == MusicUnLockType::T3_Gold ? ItemGetType::Gold_Count : ItemGetType::Stone_Count;
  auto& player = Player::PlayerControl::I();
  // UnlockMusic runs only after Pay has returned true, so a refused payment doesn't open the song.
  if (player.Pay(coin, price, {"shop", "music", std::to_string(musicId)})) player.UnlockMusic(musicId);
}

void ShowSubscription(engine::Button* button) {
  auto* text = button ? button->Object()->GetBelow<engine::Text>(true) : nullptr;
  if (!text) return;
  text->SetKey(Data<IapManager>().GetSubscribe_AdvanceVer_Used() ? "ChapterUI.InSub" : "ChapterUI.UnlockAll");
}

}  // namespace Proj_Pvlo::UI
