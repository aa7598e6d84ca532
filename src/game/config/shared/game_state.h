#pragma once

#include "framework/core/events/message.h"

namespace Proj_Pvlo {

enum class LoadingState {
  PatchSystem,
  UnZipAsset,
  InitAudioSource,
  InitConfuseReader,
  InitSetting,
  LoadOver,
  Login,
};

// Where the program is between its start and its end. The main object is one of these.
class GameState {
 public:
  // The player has entered the game: from now on leaving saves and pauses.
  static inline bool EnterGame = false;
  // False while the device shows something over the game, or the player is elsewhere.
  static inline bool HasFocus = true;
};

namespace Msg {
// The step of the start that is running.
inline constexpr GameFrame::Message<LoadingState> Loading_ShowLoadingState{"Loading_ShowLoadingState"};
}  // namespace Msg

}  // namespace Proj_Pvlo
