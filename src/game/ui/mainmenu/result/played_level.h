#pragma once

#include <string>

namespace Proj_Pvlo {
struct LevelConfig;
struct MusicConfig;
}  // namespace Proj_Pvlo

namespace Proj_Pvlo::UI {

// The level that was played last, for the screens that show how it went.
struct PlayedLevel {
  PlayedLevel();
  const LevelConfig& level;
  const MusicConfig& music;

  std::string Title() const;
  // To the song, where another of its levels may be chosen.
  void OpenSong() const;
  // To the page of the activity for which it was played.
  static void OpenActivity();
  // The id with which the activity starts the same level again.
  static int RestartId();
};

}  // namespace Proj_Pvlo::UI
