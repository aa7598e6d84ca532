#pragma once

namespace Proj_Pvlo::Level {

// The names in a scene of what chords of so many notes look like. The table NoLineNoKeyArtConfig gives each
// size its pictures, by their places in one list for all of such a field.
struct ChordPictures {
  static const char* OfNote(int noteCount);
  static const char* OfBar(int noteCount);
};

}  // namespace Proj_Pvlo::Level
