/*
 * Saves the player's state, at once or after the last SavedAsOne has ended, and converts the times
 * of older records. The holds are counted, so they may be nested, and many requests meanwhile end
 * in a single save.
 */
#include "game/progress/account/record_manager.h"

#include "framework/core/storage/user_data_prefs.h"
#include "framework/core/time/server_time_module.h"
#include "game/config/shared/game_state.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/saved_as_one.h"

namespace Proj_Pvlo {

namespace {

int heldBack = 0;  // by so many SavedAsOne
bool isSaveDue = false;

}  // namespace

bool IsPlayerRecordOpen() {
  return GameState::EnterGame;
}

int64_t TimedRecord::Counted() const {
  using GameFrame::ServerTimeModule;
  // -1 means no record and must pass unchanged.
  if (isUniversalTime || saveTimestamp < 0) return saveTimestamp;
  // Takes the time elapsed by the local clock off the universal one: saved at 4000, now 4600 local
  // and 1000 universal, gives 400.
  return ServerTimeModule::GetNowUniversal() - (ServerTimeModule::GetNowTimestamp() - saveTimestamp);
}

void TimedRecord::NoteCounted(const PlayerTime& time) {
  saveTimestamp = time.Counted();
  isUniversalTime = true;
}

void SavePlayer() {
  // Also clears the flag when the delayed save finally runs.
  isSaveDue = heldBack > 0;
  if (isSaveDue) return;
  GameFrame::UserDataPrefs::OnSave();
  GameFrame::DataManagerPool::Instance().SaveData();
  Msg::PlayerSaved.Send();
}

SavedAsOne::SavedAsOne() {
  ++heldBack;
}
SavedAsOne::~SavedAsOne() {
  if (--heldBack == 0 && isSaveDue) SavePlayer();
}

}  // namespace Proj_Pvlo
