#pragma once

#include <cstdint>
#include <string>

#include "game/config/shared/game_state.h"

namespace Proj_Pvlo::UI {

// Texts of the loading screen. They are shown before the table of texts has been read, so they are built in.
class LoadingConst {
 public:
  static constexpr const char* Loading_CN = "加载中";
  static constexpr const char* Loading_TW = "加載中";
  static constexpr const char* Loading_EN = "Loading";

  // The step of the start that is running, in the player's language; "" for an unknown one.
  static const char* GetLoadingStateText(LoadingState state);
  // "Fetching new songs: 1.2 of 4.8 MB"
  static std::string GetDownloadText(int64_t bytes, int64_t totalBytes);
};

}  // namespace Proj_Pvlo::UI
