#pragma once

#include <cstdint>

#include "framework/core/events/message.h"

// What the program as a whole tells every room.
namespace GameFrame::Msg {

inline constexpr Message<bool> GamePause{"GamePause"};                           // focus is lost, or back
inline constexpr Message<int32_t, int32_t> GameEnterNewDay{"GameEnterNewDay"};   // new day, old day
inline constexpr Message<int64_t> GF_ReceiveServerTime{"GF_ReceiveServerTime"};  // ms since 1970
// Leaving for another game: the wish, the end of the game's logic, and the end.
inline constexpr Message<> ReadyExitGame{"ReadyExitGame"};
inline constexpr Message<> MineGameExitLogic{"MineGameExitLogic"};
inline constexpr Message<> ExitGame{"ExitGame"};

}  // namespace GameFrame::Msg
