#pragma once

namespace Proj_Pvlo {

enum class GamePlayMode {
  Func = 0,
  LevelPlay = 1,
  PausePlay = 2,
  FreePianoPlay = 3,
  DrumSetPlay = 4,
  NoLineKeyPlay = 5,
  NoLineNoKeyPlay = 6,
  MusicPlay = 7,
  OfflinePlay = 8,
};

// What tables, rules and screens ask of a play mode, so that none of them has to know every mode. The mode's
// own class does the rest.
struct PlayModeTraits {
  bool isSong = false;        // plays the songs of the list, which have progress
  bool isLesson = false;      // a guide leads: no pause, no score, no second go
  bool isOffline = false;     // counts nowhere, leads to no other song and always looks the same
  bool judges = false;        // touches are judged, and misses cost health
  bool waits = false;         // notes wait for the player
  bool hasRecording = false;  // the song's recording sounds under the notes
  bool hasKeyboard = false;   // its keys are white and black ones
  bool hasTracks = true;      // on which its notes come
  bool hasChords = false;     // notes that sound together belong together, and all are taps
  int keyArrangeId = 0;       // its own row of keys; 0: each level names one
  int audioSourceId = 0;      // its instrument; 0: the first one of the table

  constexpr bool CostsEnergy() const { return isSong && !isOffline; }
  // Whether its keys play notes of the type, as note files number them.
  constexpr bool Plays(int playType) const {
    constexpr int kBackground = 0, kTap = 1, kHold = 2, kSlide = 3, kWaitingTap = 11;
    switch (playType) {
      case kBackground:
        return !hasRecording;
      case kTap:
        return !waits;
      case kHold:
        return !waits && !hasChords;
      case kSlide:
        return !hasKeyboard;
      case kWaitingTap:
        return waits;
      default:
        return false;
    }
  }
};

constexpr PlayModeTraits TraitsOf(GamePlayMode mode) {
  constexpr int kPiano = 1, kDrums = 100;
  switch (mode) {
    case GamePlayMode::Func:
      return {.isLesson = true, .judges = true, .audioSourceId = kPiano};
    case GamePlayMode::LevelPlay:
      return {.isSong = true, .judges = true, .audioSourceId = kPiano};
    case GamePlayMode::PausePlay:
      return {.waits = true, .hasKeyboard = true, .audioSourceId = kPiano};
    case GamePlayMode::FreePianoPlay:
      return {.hasKeyboard = true, .keyArrangeId = 99, .audioSourceId = kPiano};
    case GamePlayMode::DrumSetPlay:
      return {.keyArrangeId = 100, .audioSourceId = kDrums};
    case GamePlayMode::NoLineKeyPlay:
      return {.judges = true, .hasKeyboard = true, .hasTracks = false, .audioSourceId = kPiano};
    case GamePlayMode::NoLineNoKeyPlay:
      return {.judges = true,
              .hasKeyboard = true,
              .hasTracks = false,
              .hasChords = true,
              .audioSourceId = kPiano};
    case GamePlayMode::MusicPlay:
      return {.isSong = true, .judges = true, .hasRecording = true, .audioSourceId = kPiano};
    case GamePlayMode::OfflinePlay:
      return {.isSong = true, .isOffline = true, .judges = true, .hasRecording = true};
  }
  return {};  // tables may name others
}

}  // namespace Proj_Pvlo
